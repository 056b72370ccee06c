// Tests faults that random taps have found.
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "GameTest.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/eUIElement.h"
#include "UI/Offers/UIRewards.h"

using BadlyTreatedTest = GameTest;

TEST_F(BadlyTreatedTest, AShopThatOpensAsTheHudComesBackCanBeClosed)
{
    Start();
    UI().CollapseElements();
    Play(1);
    UI().ClickedCurrencyButton();
    UI().ShowHud();
    Play(1);
    ASSERT_TRUE(UI().IsLastElementActive(eUIElement::Shop));
    EXPECT_LT(UI().Hud->T->SiblingIndex(), Screen(eUIElement::Shop).T->SiblingIndex());
    PressBack();
    Play(1);
    EXPECT_TRUE(UI().IsHudActive() && UI().Hud->IsInteractable());
    EXPECT_EQ(Game().GetGlobalTimeScale(), 1);
}

TEST_F(BadlyTreatedTest, AMasteryIsNotHeldUpByWhatFollowsTheWelcomeThatItCloses)
{
    Start({.WavesCleared = 100});
    Loop::SetPaused(true);
    TrustedClock::Simulate(Situation::QuietDay().AddSeconds(3600).UnixSeconds());
    Loop::SetPaused(false);
    ASSERT_TRUE(PlayUntil([] { return Screen(eUIElement::WelcomeBack).IsOpened(); }));
    Game().DoMastery();
    const auto isInTheWay
        = [] { return UI().GetActiveElement(eUIElement::Rewards) || UI().GetActiveElement(eUIElement::AdOffer); };
    ASSERT_TRUE(PlayUntil([&] { return Game().IsMastery || isInTheWay(); }));
    ASSERT_TRUE(PlayUntil([&] { return !Game().IsMastery || isInTheWay(); }, 60));
    EXPECT_FALSE(isInTheWay());

    const auto isGoldShown = [] {
        if (UI().IsLastElementActive(eUIElement::AdOffer))
            Input::PressBack(); // closes the offer that belongs to the mastery
        return Game().IsPlaying() && UI().GetActiveElement(eUIElement::Rewards);
    };
    ASSERT_TRUE(PlayUntil(isGoldShown, 60));
    EXPECT_EQ(Save().MasteryCount, 1);
    EXPECT_EQ(Screen<UIRewards>(eUIElement::Rewards).Content()->Title, GameCode::TOKEN("wb_title"));
}

TEST_F(BadlyTreatedTest, ARestartLeavesNothingOfItsSession)
{
    Start();
    const Ref<GameInst> session = GameCode::Game;
    const Ref<GameData> content = session->Datas;
    const Ref<SavedData> record = session->SaveData;
    const auto picturesAfterRestart = [] {
        GameEngine::Restart();
        Loop::Step();
        int count = 0;
        Objects::ForEach([&](Object& object) { count += object.Type().Name == "Texture"; });
        return count;
    };
    const int pictures = picturesAfterRestart();
    EXPECT_EQ(picturesAfterRestart(), pictures);
    Play(61);
    EXPECT_FALSE(session || content || record);
}
