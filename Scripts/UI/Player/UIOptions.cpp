/*
 * Runs the options screen: sound switches, language, cloud, leaderboard, links, support mail and
 * two hidden developer functions. SetCallbacks ties each button to its handler, and SetContent
 * brings the view in line with the save. Handlers change the saved options or the login first and
 * then redraw from that state, so the view holds no settings of its own. Texts that depend on the
 * language are written by functions that SetContent and OnLOCChanged share. Answers from the cloud
 * come through a callback and may find the screen unloaded.
 */
#include "UI/Player/UIOptions.h"
#include "Data/Defs/LanguageDef.h"
#include "Data/GameData.h"
#include "Data/GameMisc.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintBuildSettings.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Net/WebRequest.h"
#include "Online/Server/GameServer.h"
#include "Online/Services/Help.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Online/Services/eLeaderboard.h"
#include "Phone/System.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UIOptionsRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Shown.h"

using GameCode::Game;
using GameCode::TOKEN;

constexpr int HiddenTaps = 8;

// Gives the record inside the save itself, so a change made through it is a change to the save
// data.
SavedOptions& UIOptions::Options()
{
    return *Game->SaveData->Options;
}

bool UIOptions::IsCloudEnabled()
{
    return GameCode::Platform->Cloud_IsSupported();
}

void UIOptions::OnLoaded()
{
    UIElement::OnLoaded();
    SetHeight(AppleHeight);
    // The sign-in parts are hidden here, but SetLoginState still writes their texts, so they must
    // stay in the view.
    SetShown(Refs()->SignButton, false);
    SetShown(Refs()->SignButtonText, false);
    SetShown(Refs()->SignText, false);
}

void UIOptions::SetCallbacks()
{
    const UIOptionsRefs& views = *Refs();
    SetCloseButton(views.CloseButton, eAudio::UIClose);
    views.MusicButton->SetCallback([this] { ClickedMusicButton(); });
    views.SoundButton->SetCallback([this] { ClickedSoundButton(); });
    views.LanguageButton->SetCallback([this] { ClickedLanguageButton(); });
    views.LeaderboardButton->SetCallback([this] { ClickedLeaderboardButton(); });
    views.SyncButton->SetCallback([this] { ClickedSyncButton(); });
    views.LikeButton->SetCallback([this] { ClickedLikeButton(); });
    views.SupportButton->SetCallback([this] { ClickedSupportButton(); });
    views.PrivacyButton->SetCallback([this] { ClickedPrivacyButton(); });
    views.TermsButton->SetCallback([this] { ClickedTermsButton(); });
    views.SignButton->SetCallback([this] { ClickedSignButton(); });
    views.IdButton->SetCallback([this] { ClickedPlayerId(); });
    views.VersionButton->SetCallback([this] { ClickedGameVersion(); });
    views.SyncButton->Interactable = IsCloudEnabled();
}

void UIOptions::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    SetLanguageText(Game->SaveData->Language);
    ShowSwitches();
    if (GameCode::Platform_IsGoogle())
        SetLoginState(ZintSOCIAL::LoginState);
    UpdateText();
    Refs()->SyncButton->Interactable = true;
}

// Texts

void UIOptions::OnLOCChanged(eLanguage oldLang, eLanguage newLang)
{
    UIElement::OnLOCChanged(oldLang, newLang);
    UpdateText();
    // The sign-in texts depend on the login as well as on the language, so SetLoginState writes
    // them and not UpdateText.
    if (GameCode::Platform_IsGoogle())
        SetLoginState(ZintSOCIAL::LoginState);
    // The name of the language is itself a translated text and has to be looked up again.
    SetLanguageText(newLang);
}

void UIOptions::UpdateText()
{
    const UIOptionsRefs& views = *Refs();
    views.WindowTitle->SetText(TOKEN("options_title"));
    views.LeaderboardText->SetText(TOKEN("options_leaderboard"));
    views.SyncText->SetText(TOKEN("options_sync"));
    views.LikeText->SetText(TOKEN("options_like"));
    views.SupportText->SetText(TOKEN("options_support"));
    views.PrivacyText->SetText(TOKEN("options_privacy"));
    views.TermsText->SetText(TOKEN("options_terms"));
    // The id and the version are put into translated sentences. The build number below has no
    // words around it and reads the same in every language.
    views.IdText->SetText(TOKEN("options_id", Game->SaveData->PlayerId));
    views.VersionText->SetText(TOKEN("options_version", GameCode::BuildSettings().GameVersion));
    views.BuildNumberText->SetText(fmt::format("({})", GameCode::BuildSettings().BuildVersion));
}

void UIOptions::SetLanguageText(eLanguage language)
{
    Refs()->LanguageName->SetText(TOKEN(GameCode::Datas->GetLanguage(language)->LangName));
}

void UIOptions::ClickedLanguageButton()
{
    GameCode::UI->ShowElement(eUIElement::LanguageMenu);
}

// Sound and music

void UIOptions::ClickedMusicButton()
{
    Toggle(eOptionFlags::MuteMusic);
}

void UIOptions::ClickedSoundButton()
{
    Toggle(eOptionFlags::MuteSound);
}

void UIOptions::Toggle(eOptionFlags flag)
{
    // The flag must be flipped first, because both the switches and the volume are then set from
    // the saved options.
    Options().ToggleFlag(flag);
    ShowSwitches();
    Game->Audio->ApplyVolumeSettings(Options());
}

void UIOptions::ShowSwitches()
{
    const auto show = [](const Ref<UIZintButton>& button, const Ref<UIZintImage>& stroke, eOptionFlags mute) {
        // The flags say what is muted, not what is on: a set flag gives a red button and shows the
        // stroke, a cleared one a green button without it.
        GameCode::UI->SetButtonType(button, Options().HasFlag(mute) ? "Red" : "Green");
        SetShown(stroke, Options().HasFlag(mute));
    };
    show(Refs()->MusicButton, Refs()->MusicOff, eOptionFlags::MuteMusic);
    show(Refs()->SoundButton, Refs()->SoundOff, eOptionFlags::MuteSound);
}

// The games service

void UIOptions::SetLoginState(eZintSocialLogin state)
{
    const UIOptionsRefs& views = *Refs();
    const bool isIn = state == eZintSocialLogin::LoggedIn, isPending = state == eZintSocialLogin::LoggingIn;
    views.SignButton->Interactable = !isPending;
    if (!isPending)
        views.SignButtonText->SetText(TOKEN(isIn ? "options_sign_out" : "options_sign_in"));
    views.SignText->SetText(TOKEN(isPending ? "options_signing_in" : isIn ? "options_signed_in" : "options_signed_out"));
    SetSocialButtonState(*views.SyncButton, state);
    SetSocialButtonState(*views.LeaderboardButton, state);
}

void UIOptions::SetSocialButtonState(UIZintButton& button, eZintSocialLogin state)
{
    // An attempt still under way counts as signed out here; the button comes on when the login has
    // succeeded.
    button.Interactable = state == eZintSocialLogin::LoggedIn;
}

void UIOptions::ClickedSignButton()
{
    // Signing in starts at once, while signing out asks first. The pending state is shown before
    // Login is called, so that it cannot cover a result which Login itself might show.
    if (!ZintSOCIAL::IsLoggedIn()) {
        SetLoginState(eZintSocialLogin::LoggingIn);
        Game->Login(true);
        return;
    }
    GameCode::UI->ShowQuestion(TOKEN("g_confirm"), TOKEN("options_confirm_signout"), [this] {
        SetLoginState(eZintSocialLogin::LoggedOut);
        Game->Login(false);
    });
}

void UIOptions::ClickedLeaderboardButton()
{
    GameCode::RunInterrupt([] { ZintSOCIAL::ShowLeaderboardUI(GameInst::GetLBId(eLeaderboard::BestWave)); });
}

// If the player is signed out, no answer comes: the button stays off until the screen opens again.
void UIOptions::ClickedSyncButton()
{
    // The button is off while the answer is awaited, so that one tap cannot be followed by a
    // second load. HandleCloudData turns it on again.
    Refs()->SyncButton->Interactable = false;
    GameCode::Platform->Cloud_Load([this](std::optional<IPlatform::Bytes> bytes) { HandleCloudData(std::move(bytes)); });
}

void UIOptions::HandleCloudData(std::optional<std::vector<uint8_t>> bytes)
{
    // An unloaded screen has no view, and Refs() below would give nothing.
    if (!IsLoaded()) // the game has been restarted meanwhile
        return;
    // A load that brought no bytes is passed on too. If LoadDataFromCloud returns false for
    // whatever reason, the player gets the same message, and the button comes back in both cases.
    if (!Game->LoadDataFromCloud(std::move(bytes)))
        GameCode::UI->ShowConfirm(TOKEN("options_cloud_notfound_title"), TOKEN("options_cloud_notfound_message"));
    Refs()->SyncButton->Interactable = true;
}

// The studio

void UIOptions::ClickedLikeButton()
{
    GameCode::OpenLink(GameParams::StoreLink, true);
}

void UIOptions::ClickedPrivacyButton()
{
    GameCode::OpenLink(GameParams::PrivacyLink, true);
}

void UIOptions::ClickedTermsButton()
{
    GameCode::OpenLink(GameParams::TermsLink, true);
}

std::string UIOptions::SupportMailLink()
{
    // The player writes above the line; below it stand the device, the system, the game version
    // and the player id, filled in by their numbers.
    const std::string body = fmt::format("Please enter your message here\n\n\n\n______\n\nPlease Do Not Modify This\n\n"
                                         "Device: {0}\n\nOS: {1}\n\nGame Version: {2}\n\nPlayer ID: {3}\n\n______",
        System::DeviceModel(), System::OperatingSystem(), GameCode::BuildSettings().GameVersion, Game->SaveData->PlayerId);
    // Subject and body are escaped because their spaces and line breaks, or an ampersand in a
    // device name, would otherwise break the link or cut the text short.
    return fmt::format(
        "mailto:{}?subject={}&body={}", contactEmail, WebRequest::Escape("VQR Support Request"), WebRequest::Escape(body));
}

void UIOptions::ClickedSupportButton()
{
    if (std::string_view(contactEmail).ends_with(".example")) // only a placeholder: opens the help page instead
        return GameCode::OpenLink(GameParams::SupportLink, true);
    // The link is built now and kept by the callback, so it is still there when the player
    // answers.
    GameCode::UI->ShowQuestion(
        TOKEN("g_confirm"), TOKEN("outside_app_redirect"), [link = SupportMailLink()] { GameCode::OpenLink(link); });
}

// Counts a tap and tells whether it was the eighth. The count stands last in the condition, so
// taps that are not allowed or come without a connection do not add to it, but do not clear it
// either. Taps 1 to 7 return false; the eighth returns true and sets the count to 0, so the next
// success takes eight more.
static bool IsLastHiddenTap(int& count, bool isAllowed)
{
    if (!isAllowed || !GameCode::Server->IsConnected || ++count < HiddenTaps)
        return false;
    count = 0;
    return true;
}

void UIOptions::ClickedPlayerId()
{
    // The id and the version have counters of their own, so taps on one do not help the other. The
    // last tap merely opens a question; the download starts from its callback.
    if (IsLastHiddenTap(UserIdTapCount, GameCode::Datas->Misc->CanDownloadData))
        GameCode::UI->ShowQuestion(TOKEN("options_devdown_title"), TOKEN("options_devdown_msg"),
            [] { GameCode::Server->DownloadCustomData(Game->SaveData->PlayerId); });
}

void UIOptions::ClickedGameVersion()
{
    // The same way in as for the download, but with a permission of its own: a build may allow one
    // and not the other.
    if (IsLastHiddenTap(VersionTapCount, GameCode::Datas->Misc->CanUploadData))
        GameCode::UI->ShowQuestion(TOKEN("options_devup_title"), TOKEN("options_devup_msg"),
            [] { GameCode::Server->UploadCustomData(Game->SaveData->PlayerId, true); });
}
