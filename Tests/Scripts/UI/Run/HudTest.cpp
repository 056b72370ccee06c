#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/GameData.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIGameOverRefs.h"
#include "Presentation/Views/UIHudAbilityRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "ScreenTest.h"
#include "UI/Parts/Shown.h"
#include "UI/Run/UIGameOver.h"

using Hud = ScreenTest;

TEST_F(Hud, TheFaceTellsTheHealth)
{
    PlayerInst& player = *GameCode::Game->Player;
    const float full = player.GetMaxHealth();
    for (const auto& [share, face] :
        {std::pair(1.f, "1"), {0.75f, "1"}, {0.74f, "2"}, {0.5f, "2"}, {0.25f, "3"}, {0.24f, "4"}, {0.f, "4"}}) {
        player.Health = full * share;
        UI().Hud->UpdateValues(eHudPortion::PlayerHP);
        EXPECT_EQ(UI().Hud->Refs->PlayerMenuIcon->GetSprite()->Name, "PlayerFace_" + std::string(face)) << share;
    }
    player.Health = full;
}

TEST_F(Hud, ACooldownCountsWholeSecondsAndNeverShowsNone)
{
    GameInst& game = *GameCode::Game;
    game.EquipAbility(game.Datas->Abilities->GetAllOfTier(eAbilityTier::Fist).front()->Type);
    SavedTimer& timer = *game.SaveData->GetAbilityByTier(eAbilityTier::Fist)->Timer;
    const Ref<UIHudAbilityRefs> slot = UI().Hud->GetAbilitySlot(eAbilityTier::Fist);
    timer.Start(10);
    for (const auto& [left, text] : {std::pair(2.5f, "2"), {3.5f, "4"}, {0.4f, "1"}}) {
        timer.Value = left;
        UI().Hud->UpdateValues(eHudPortion::Abilities);
        EXPECT_EQ(slot->CooldownTimer->text(), text);
        EXPECT_FALSE(slot->UseButton->Interactable);
    }
    timer.Stop();
    UI().Hud->UpdateValues(eHudPortion::Abilities);
    EXPECT_TRUE(slot->UseButton->Interactable);
    EXPECT_FALSE(slot->CooldownTimer->Owner().IsActive());
}

TEST_F(Hud, BalancesAreDrawnWhenTheyChange)
{
    GameInst& game = *GameCode::Game;
    const UICurrencyRefs& balances = *UI().RootRefs->Currency;
    game.SetCurrency(eCurrency::Gold, 1'239);
    UIHud::SetDirty(eCurrency::Gold);
    UI().IsPoppingGold = true; // as if a notice were shown in place of the balance
    Play(0.05f);
    EXPECT_NE(balances.GoldValue->text(), "1.23K");
    UI().IsPoppingGold = false;
    UIHud::SetDirty(eCurrency::Gold);
    Play(0.05f);
    EXPECT_EQ(balances.GoldValue->text(), "1.23K");
}

TEST_F(Hud, BalancesComeAndGoWithIt)
{
    const Ref<CanvasGroup> balances = UI().RootRefs->Currency->CG;
    EXPECT_EQ(balances->Alpha, 1);
    UI().Hud->Close();
    Play(0.5f);
    EXPECT_EQ(balances->Alpha, 0);
    UI().ShowHud();
    Play(0.2f); // the HUD can be closed as soon as it is open
    while (!UI().Hud->IsOpened())
        Loop::Step();
    UI().Hud->Close();
    Play(0.5f);
    EXPECT_EQ(balances->Alpha, 0);
}

TEST_F(Hud, OnlyButtonsTakeTapsFromTheFight)
{
    EXPECT_FALSE(UI().IsInputBlocked({640, 300}));
    EXPECT_FALSE(UI().IsInputBlocked({640, 610})); // the wave bar
    EXPECT_TRUE(UI().IsInputBlocked(UI().Hud->Refs->OptionsButton->position().XY()));
    UI().SetPointer(Vec2{640, 300}, {}, false);
    EXPECT_TRUE(UI().IsInputBlocked({10, 700}));
    EXPECT_TRUE(UI().IsInputBlocked({1270, 10}));
    EXPECT_EQ(UI().RaycastAtPoint({640, 300})->Name, "PointerButton");
}

TEST_F(Hud, PicturesByName)
{
    EXPECT_FALSE(UI().GetSprite(""));
    EXPECT_EQ(UI().GetSprite("Currency_1")->Name, "Currency_1");
    Errors.clear();
    EXPECT_EQ(UI().GetSprite("Nobody"), UI().DefaultIcon);
    EXPECT_EQ(UI().GetSprite("Nobody"), UI().DefaultIcon);
    EXPECT_EQ(Errors.size(), 2u);
    Errors.clear();
    EXPECT_EQ(UI().GetAttribIcon(eAttrib::GoldRateOffline)->Name, "Currency_1");
    EXPECT_EQ(UI().GetRewardIcon(eReward::Gears)->Name, "Icon_Gear_Pickup");

    const Ref<UIZintButton> tab = UI().Hud->Refs->ShopButton;
    Cast<UIZintImage>(tab->GetTarget())->SetSprite(UI().GetSprite("Tab_Normal"));
    UI().SetHighlight(tab, true);
    EXPECT_EQ(Cast<UIZintImage>(tab->GetTarget())->GetSprite()->Name, "Tab_Highlight");
}

TEST_F(Hud, TheCountdownWritesEachSecondAndCallsOnce)
{
    const Ref<UIZintText> label = UI().Hud->Refs->BossText;
    float left = 1.5f;
    int calls = 0, changes = 0;
    for (int i = 0; i < 8; ++i)
        changes += UI().TickTapToContinue(0.25f, left, label, [&] { ++calls; });
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(changes, 2); // 1, then 0
}

// Knocked out

struct GameOver : ScreenTest {
    UIGameOver& Open(ReviveType offer, int scrolls)
    {
        const Ref<UIGameOverContent> content = New<UIGameOverContent>();
        content->ReviveScrollData = GameCode::Datas->Scrolls->GetByType(eScroll::Revive);
        content->PlayerReviveScroll = GameCode::Game->SaveData->GetScroll(eScroll::Revive);
        content->PlayerReviveScroll->Count = scrolls;
        content->reviveType = offer;
        UIGameOver& screen = *Cast<UIGameOver>(UI().ShowElement(eUIElement::GameOver, true, content));
        Play(1);
        return screen;
    }
    static const UIGameOverRefs& Views(UIGameOver& screen) { return *Cast<UIGameOverRefs>(screen.RefsValue); }
};

TEST_F(GameOver, AScrollIsUsedBeforeGems)
{
    UIGameOver& screen = Open(ReviveType::ReviveScroll, 3);
    EXPECT_EQ(Views(screen).ReviveValue->text(), "x3");
    EXPECT_TRUE(Views(screen).ReviveButton->Owner().IsActive());
    screen.ClickedRevive();
    EXPECT_TRUE(screen.HasClickedRevive);
    EXPECT_EQ(Views(screen).ReviveValue->text(), "x2");
}

TEST_F(GameOver, WithoutGemsNobodyGetsUp)
{
    GameInst& game = *GameCode::Game;
    game.SetCurrency(eCurrency::Gems, 0);
    UIGameOver& screen = Open(ReviveType::Gems, 3);
    screen.ClickedRevive();
    EXPECT_FALSE(screen.HasClickedRevive);
    game.SetCurrency(eCurrency::Gems, 1000);
    screen.ClickedRevive();
    EXPECT_TRUE(screen.HasClickedRevive);
    EXPECT_EQ(game.GetCurrency(eCurrency::Gems), 1000u - unsigned(screen.Content()->ReviveScrollData->BuyPrice));
}

TEST_F(GameOver, NothingIsChosenUntilTheButtonsHaveBeenRead)
{
    const std::map<std::string, std::function<void(const UIGameOverRefs&)>> choices = {
        {"the back key", [](const UIGameOverRefs&) { PressBack(); }},
        {"beside the buttons",
            [](const UIGameOverRefs&) {
                Input::PressPointer({100, 300});
                Input::ReleasePointer();
                Play(0.1f);
            }},
        {"skip", [](const UIGameOverRefs& views) { Tap(views.SkipButton); }},
        {"revive", [](const UIGameOverRefs& views) { Tap(views.ReviveButton); }},
    };
    for (const auto& [name, choose] : choices) {
        SCOPED_TRACE(name);
        Game().SetCurrency(eCurrency::Gems, 1000);
        UIGameOver& screen = Open(ReviveType::Gems, 0);
        const auto hasChosen = [&] { return screen.HasClickedPlayAgain || screen.HasClickedRevive; };
        ASSERT_TRUE(PlayUntil([&] { return IsShown(Views(screen).ReviveButton); }));
        choose(Views(screen));
        EXPECT_FALSE(hasChosen());
        Input::PressPointer({100, 300});
        Play(1);
        Input::ReleasePointer();
        Play(2.5f);
        EXPECT_FALSE(hasChosen()) << "it was pressed before";
        choose(Views(screen));
        EXPECT_TRUE(hasChosen());
        screen.Close();
        Play(0.5f);
    }
}

TEST_F(GameOver, TheCountWaitsWhileSomethingLiesAboveIt)
{
    UIGameOver& screen = Open(ReviveType::None, 0);
    UI().ShowConfirm("", "");
    const float left = screen.AutoTapTimer;
    Play(15);
    EXPECT_EQ(screen.AutoTapTimer, left);
    Screen(eUIElement::Confirm).Close();
    Play(12);
    EXPECT_TRUE(screen.HasClickedPlayAgain);
}
