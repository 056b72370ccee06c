#include "UI/Player/UIOptions.h"
#include "Data/GameData.h"
#include "Data/Defs/LanguageDef.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/World/GameAudio.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIOptionsRefs.h"
#include "Presentation/Screens/eUIElement.h"
#include "Save/Records/SavedData.h"

static SavedOptions& Options()
{
    return *GameCode::Game->SaveData->Options;
}

void UIOptions::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    ShowSwitches();
    UpdateText();
}

void UIOptions::SetCallbacks()
{
    const UIOptionsRefs& views = *Refs();
    SetCloseButton(views.CloseButton, eAudio::UIClose);
    views.MusicButton->SetCallback([this] { Toggle(eOptionFlags::MuteMusic); });
    views.SoundButton->SetCallback([this] { Toggle(eOptionFlags::MuteSound); });
    views.LanguageButton->SetCallback([] { GameCode::UI->ShowElement(eUIElement::LanguageMenu); });
}

void UIOptions::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Opening || newState == eUIElementState::Opened)
        GameCode::UI->SetCurrencyOverlay(false);
}

void UIOptions::OnLOCChanged(eLanguage oldLang, eLanguage newLang)
{
    UIElement::OnLOCChanged(oldLang, newLang);
    UpdateText();
}

void UIOptions::Toggle(eOptionFlags flag)
{
    Options().ToggleFlag(flag);
    ShowSwitches();
    GameCode::Game->Audio->ApplyVolumeSettings(Options());
}

void UIOptions::ShowSwitches()
{
    GameCode::UI->SetButtonType(Refs()->MusicButton, Options().HasFlag(eOptionFlags::MuteMusic) ? "Red" : "Green");
    GameCode::UI->SetButtonType(Refs()->SoundButton, Options().HasFlag(eOptionFlags::MuteSound) ? "Red" : "Green");
}

void UIOptions::UpdateText()
{
    const UIOptionsRefs& views = *Refs();
    const SavedData& data = *GameCode::Game->SaveData;
    views.WindowTitle->SetText(GameCode::TOKEN("options_title"));
    views.LanguageName->SetText(GameCode::TOKEN(GameCode::Datas->Languages[size_t(data.Language)]->LangName));
    views.IdText->SetText(GameCode::TOKEN("options_id", data.PlayerId));
    views.VersionText->SetText(GameCode::TOKEN("options_version", GameCode::BuildSettings().GameVersion));
    views.BuildNumberText->SetText(fmt::format("({})", GameCode::BuildSettings().BuildVersion));
}
