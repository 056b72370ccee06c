#include "Gallery.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/GameData.h"
#include "Data/Texts/GameLOC.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Game/GameInst.h"
#include "Game/Economy/OfflineSimResult.h"
#include "Online/Settings/GameMisc.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/UIElement.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIHudAbilityRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "UI/Run/UILevelComplete.h"
#include "Presentation/Views/UILevelCompleteRefs.h"

using GameCode::TOKEN;

namespace {

void Show(const auto& part)
{
    part->Owner().SetActive(true);
}
void Hide(const auto& part)
{
    part->Owner().SetActive(false);
}

// Everything at once: what a player may see late in the game.
void FillHud()
{
    GameInst& game = *GameCode::Game;
    SavedData& data = *game.SaveData;
    game.SetTutorial(false);
    data.Currencies = {123'456'789, 98'700, 4'321, 12};
    for (int tier = 0; tier < int(eAbilityTier::Count); ++tier)
        game.EquipAbility(game.Datas->Abilities->GetAllOfTier(eAbilityTier(tier)).front()->Type);
    data.GetAbilities()[1]->Timer->Start(12);
    data.GetAbilities()[3]->Timer->Start(90);
    data.GetAbilities()[3]->Timer->Value = 30;
    GameCode::UI->CheckHudButtons();
    UIHud& hud = *GameCode::UI->Hud;
    for (int i = 0; i < hud.Refs->StatusIcons.Count(); ++i)
        hud.SetStatusIcon(i, true, GameCode::UI->GetScrollIcon(i + 2));
    for (int i = 0; i < 3; ++i) {
        UIActionSlotRefs& slot = *GameCode::UI->ActionSlots[size_t(i)];
        slot.Icon->SetSprite(GameCode::UI->GetSprite(i == 0 ? "Special_Offer_Chest_Small"
                : i == 1                                    ? "Ad_Chest_Mega"
                                                            : "Ad_Chest_Mini"));
        slot.Icon->SetNativeSize();
        Show(&slot);
    }
    Show(hud.Refs->BundleTimeBG);
    hud.Refs->BundleTimeValue->SetText("23:59:59");
    hud.ShowEventButton(eSpecialEvent::Halloween);
    Show(hud.Refs->EventButton_2);
    hud.Refs->EventIcon_2->SetSprite(GameCode::UI->GetSprite("hud_icon_pet_4"));
    hud.SetAbilityHighlight(0, true);
    UIHud::SetDirty();
}

void ShowBossButton()
{
    const UIHudRefs& views = *GameCode::UI->Hud->Refs;
    for (const Ref<UIZintText>& label : {views.WaveNumberValue, views.EnemyKillsValue})
        Hide(label);
    for (const Ref<UIZintImage>& image : {views.WaveNumberIcon, views.EnemyKillsIcon})
        Hide(image);
    Hide(views.WaveBar);
    Show(views.BossButton);
    GameCode::JuiceFadeItRetro(views.BossButtonHighlight, 0.666f, 0.3f, 0.35f);
    Show(views.BossSkull_1);
    Show(views.BossSkull_2);
    Show(views.BossText);
    views.BossText->SetText(TOKEN("wave_x", "1.23K") + " " + TOKEN("difficulty_3"));
    views.BossButtonText->SetText(TOKEN("wave_spawn_miniboss"));
    views.BossButtonText->SetColor(Color::Black());
    GameCode::UI->SetButtonType(views.BossButton, "Yellow");
    views.BossButtonHighlight->SetSprite(GameCode::UI->GetSprite("Button_Yellow_Highlight"));
}

void ShowFrenzy()
{
    const UIHudRefs& views = *GameCode::UI->Hud->Refs;
    views.FrenzyCanvas->SetEnabled(true);
    Show(views.FrenzySign);
    Show(views.FrenzyX_BG);
    Show(views.FrenzyX_Fill);
    Show(views.FrenzyRewardIcon);
    views.FrenzyX_Fill->SetWidth(28);
    views.WaveBarBG->SetSprite(GameCode::UI->GetSprite("frenzy_bar_bg"));
    views.WaveBarFill->SetSprite(GameCode::UI->GetSprite("frenzy_bar_fill"));
    views.WaveBarFill->SetWidth(70);
    Hide(views.BossWaveIcon);
    views.WaveNumberValue->SetText(TOKEN("g_frenzy"));
}

void ShowTrain()
{
    const UIHudRefs& views = *GameCode::UI->Hud->Refs;
    Hide(views.WaveInfo);
    Hide(views.WaveBar);
    Show(views.DepartCG);
    Show(views.DepartKO);
    views.DepartDest->SetText(TOKEN("depart_dest", TOKEN("level_name_5")));
    views.DepartTime->SetText(TOKEN("depart_time", "0:27"));
    views.DepartKO->SetText("14 KO");
}

void ShowGameOver()
{
    const Ref<UIGameOverContent> content = New<UIGameOverContent>();
    content->ReviveScrollData = GameCode::Datas->Scrolls->GetByType(eScroll::Revive);
    content->PlayerReviveScroll = GameCode::Game->SaveData->GetScroll(eScroll::Revive);
    content->reviveType = ReviveType::Gems;
    GameCode::UI->ShowElement(eUIElement::GameOver, true, content);
}

void ShowLevelComplete()
{
    GameCode::UI->ShowElement(eUIElement::LevelComplete, true);
    const UILevelCompleteRefs& views = *Cast<UILevelCompleteRefs>(GameCode::UI->GetActiveElement()->RefsValue);
    Show(views.StageCompleteText);
    views.StageCompleteText->SetText(TOKEN("g_stage_complete"));
    const std::pair<eStat, const char*> rows[]
        = {{eStat::EnemiesKilled, "1.23K"}, {eStat::GoldEarned, "45.6M"}, {eStat::HighestStreak, "248"}};
    for (size_t i = 0; i < std::size(rows); ++i) {
        Show(views.StatNames[i]);
        views.StatNames[i]->SetText(GameCode::GetStatName(rows[i].first) + ":");
        views.StatValues[i]->SetText(rows[i].second);
    }
    Show(views.ContinueText);
}

void ShowMap()
{
    const Ref<UIMapContent> content = New<UIMapContent>();
    content->CurrentLevel = eLevel::Midtown;
    content->NextLevel = eLevel::Mall;
    GameCode::UI->ShowElement(eUIElement::Map, false, content);
}

void ShowWelcomeBack()
{
    const Ref<OfflineSimResult> result = New<OfflineSimResult>();
    result->Success = result->IsGoldMaxed = result->IsGoldPaid = true;
    result->KillCount = 1920;
    result->WaveAdvance = 3;
    result->GoldEarned = 149'000;
    GameCode::UI->ShowElement(eUIElement::WelcomeBack, false, result);
}

void ShowBag()
{
    SavedData& data = *GameCode::Game->SaveData;
    for (const int id : {1014, 1002, 1023, 1030}) {
        const Ref<SavedGear> shirt = GameCode::Game->GenerateGear(id, id % 50);
        shirt->IsExpanded = shirt->Perks.Count() > 1;
        data.GetGears().push_back(shirt);
    }
    GameCode::UI->ShowElement(eUIElement::PlayerBag1);
}

Ref<ChestInst> MakeChest()
{
    const Ref<ChestInst> chest = New<ChestInst>();
    chest->Add(eReward::Gears, 1023);
    chest->Add(eReward::Gold, 12'345);
    chest->Add(eReward::Gems, 10);
    return chest;
}

// A screen without a line here is shown without content.
const std::map<std::string, void (*)()> Samples = {
    {"AdOffer", [] { GameCode::UI->ShowAdOffer(MakeChest(), eAdLocations::AfterFrenzy, true); }},
    {"PlayerBag1", ShowBag},
    {"Dialog",
        [] {
            GameCode::UI->ShowDialog(GameCode::TOKENS({"tut_dialog_combat_2", "tut_dialog_combat_3"}), 0, eCharacter::Sensei);
        }},
    {"Map", ShowMap},
    {"Rewards", [] { GameCode::UI->ShowRewards(MakeChest(), {}, false, true); }},
    {"WelcomeBack", ShowWelcomeBack},
    {"Confirm",
        [] {
            GameCode::UI->ShowConfirm(
                TOKEN("options_cloud_found_title"), TOKEN("gameover_tip_5") + "\n" + TOKEN("gameover_tip_9"));
        }},
    {"Question", [] { GameCode::UI->ShowQuestion(TOKEN("g_confirm"), TOKEN("exit_message"), {}); }},
    {"GameOver", ShowGameOver},
    {"LevelComplete", ShowLevelComplete},
    {"Loading", [] { GameCode::UI->ShowElement(eUIElement::Loading, true); }},
    {"Hud", [] {}},
    {"HudBoss", ShowBossButton},
    {"HudFrenzy", ShowFrenzy},
    {"HudTrain", ShowTrain},
    {"Banner", [] { GameCode::UI->ShowSpecialEvent(TOKEN("subway_fight_begin"), false, 1); }},
    {"Pointer", [] { GameCode::UI->SetPointer(GameCode::UI->Hud->Refs->ShopButton->position().XY()); }},
};

}

void Gallery::SetLanguage(const std::string& name)
{
    GameInst& game = *GameCode::Game;
    const auto language = FindEnum<eLanguage>(name);
    if (!language)
        throw std::runtime_error("there is no language " + name);
    const eLanguage before = std::exchange(game.SaveData->Language, *language);
    game.LOC->Initialize(*language);
    GameCode::UI->UpdateFonts(*GameCode::UI->RootT, before, *language);
    UIHud::SetDirty();
}

std::set<std::string> Gallery::Names()
{
    std::set<std::string> names;
    for (int type = 0; type < int(eUIElement::Count); ++type)
        names.emplace(EnumName(eUIElement(type)));
    for (const auto& [name, open] : Samples)
        names.insert(name);
    return names;
}

void Gallery::Open(const std::string& screen)
{
    FillHud();
    GameCode::UI->Hud->UpdateValues(std::exchange(UIHud::DirtyPortion, eHudPortion::None));
    if (const auto sample = Samples.find(screen); sample != Samples.end())
        sample->second();
    else
        GameCode::UI->ShowElement(FindEnum<eUIElement>(screen).value());
}
