#include "Combat/Battle/GameBattle.h"
#include "Presentation/Screens/RectInfo.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Scripts/Game/Scenes/SceneTest.h"

// A player who taps anywhere, presses the back key, minimises the window, wins and loses at any moment. Whenever he calms down,
// the fight must go on.
struct ImpatientPlayerTest : SceneTest {
    RandomSource chance{1};

    void Fidget()
    {
        const float roll = chance.Value();
        const Ref<UIElement> top = UI().GetActiveElement();
        // Taps there might quit the game or erase the save.
        if (top && (top->Type() == eUIElement::Question || top->Type() == eUIElement::Options)) {
            PressBack();
        } else if (roll < 0.55f) {
            Input::PressPointer(UI().GetRootRect().Size * Vec2{chance.Value(), chance.Value()});
            Input::ReleasePointer();
        } else if (roll < 0.7f) {
            PressBack();
        } else if (roll < 0.72f) {
            Loop::SetPaused(true);
            Loop::SetPaused(false);
        } else if (roll < 0.73f && Game().IsPlaying() && !Game().IsTimePaused()) {
            Kill(*Game().Player);
        } else if (Game().IsPlaying() && !Game().IsTimePaused()) {
            Win();
        }
        Play(0.05f + chance.Value() * 0.3f);
    }
    static void Win()
    {
        GameBattle& battle = *Game().Battle;
        battle.TriggerBOMB();
        if (Game().IsCutscene())
            return;
        for (const Ref<EnemyInst>& enemy : List<Ref<EnemyInst>>(battle.Enemies))
            if (!enemy->IsDead())
                Kill(*enemy);
        if (Game().IsSubway)
            Game().TrainDepart();
        else if (!battle.IsOnBOMBWave())
            battle.SetSpawnKills(std::max(battle.SpawnKills(), battle.SpawnTotal() - 1));
    }
    static bool CalmsDown()
    {
        const auto isFighting
            = [] { return Game().IsPlaying() && UI().IsHudActive() && UI().Hud->IsInteractable() && !Game().IsTimePaused(); };
        for (int round = 0; round < 40 && !TapOnUntil(isFighting, 3); ++round) {
            const Ref<UIElement> top = UI().GetActiveElement();
            if (!top || !top->IsInteractable() || UI().IsPointerActive || top == UI().Hud)
                continue;
            if (Game().Tips->IsActive() && top->Type() != eUIElement::Dialog)
                top->Close(); // as its close button does
            else
                PressBack();
        }
        return isFighting();
    }
};

TEST_F(ImpatientPlayerTest, IsNeverStuck)
{
    const int seed
        // The seed is 0. With --gtest_shuffle, each run has another one.
        = testing::UnitTest::GetInstance()->random_seed() * int(GTEST_FLAG_GET(shuffle));
    chance.Seed(uint32_t(seed));
    for (const int wave : {-1, 4, 13}) {
        if (wave < 0)
            StartNewPlayer();
        else
            Start({.Wave = wave, .GearLevel = 20, .Gold = 100'000, .Gems = 100, .AreTipsSeen = false});
        for (int fit = 0; fit < 4; ++fit) {
            for (int i = 0; i < 100; ++i)
                Fidget();
            ASSERT_TRUE(CalmsDown()) << "seed " << seed << ", wave " << wave << ", " << Game().CutscenePushCount
                                     << " scenes, tip " << int(Game().Tips->ActiveTipType.value_or(eTip::Count)) << ", "
                                     << UI().GetElementsLog();
        }
    }
}

// This player is rich, taps any button that he sees, mostly twice, and masters whenever he may.
TEST_F(ImpatientPlayerTest, IsNeverStuckInTheShop)
{
    const int seed = testing::UnitTest::GetInstance()->random_seed() * int(GTEST_FLAG_GET(shuffle));
    chance.Seed(uint32_t(seed));
    Store::AnswerWith(true);
    RewardedAds::AnswerWith(RewardedAds::Outcome::Watched);
    Start({.Level = eLevel::Park, .Wave = 2, .WavesCleared = 120, .GearLevel = 200, .Gems = 700, .MP = 20'000});
    for (int fit = 0; fit < 5; ++fit) {
        for (int i = 0; i < 20; ++i)
            Fidget();
        for (int i = 0; i < 80; ++i) {
            const Ref<UIElement> top = UI().GetActiveElement();
            List<Ref<UIZintButton>> buttons;
            if (top == UI().Hud)
                buttons = {UI().Hud->Refs->ShopButton};
            else if (top && top->Type() != eUIElement::Question && top->Type() != eUIElement::Options)
                top->T->Owner().FindAllBelow(buttons, false);
            if (buttons.empty()) {
                Fidget();
                continue;
            }
            const Ref<UIZintButton> button = buttons[size_t(chance.Value() * 0.999f * float(buttons.size()))];
            for (int tap = 0; tap < 2 && button; ++tap)
                Tap(button);
            Play(chance.Value() * 0.3f);
        }
        ASSERT_TRUE(CalmsDown()) << "seed " << seed << ", " << UI().GetElementsLog();
        if (Game().CanShowMasteryPanel() && !Game().IsSaveHeld)
            Game().DoMastery();
    }
    EXPECT_GT(Save().MasteryCount, 0);
}
