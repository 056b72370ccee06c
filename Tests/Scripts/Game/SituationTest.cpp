/*
 * Plays the whole game from prepared situations: one test waits for a first kill in each of seven
 * districts, the other taps a button and then starts the game a second time.
 */
#include "GameTest.h"
#include "Presentation/Views/UIHudRefs.h"

TEST_F(GameTest, PlaysOnFromEveryDistrict)
{
    using enum eLevel;
    for (const eLevel level : {Midtown, Mall, Park, Hospital, Sewer, Arcade, Outpost}) {
        SCOPED_TRACE(EnumName(level));
        Start({.Level = level, .Wave = 1, .GearLevel = 60, .Gold = 500});
        EXPECT_EQ(Game().CurrentLevel(), level);
        EXPECT_EQ(Save().Level->WaveIndex, 1);
        EXPECT_EQ(Save().Gold(), 500u);
        EXPECT_TRUE(UI().IsHudActive());
        EXPECT_TRUE(PlayUntil([] { return Save().GetStat(eStat::EnemiesKilled) > 0; }, 60));
    }
}

TEST_F(GameTest, ATapOpensTheBagAndAStartFindsTheSave)
{
    Start({.Gems = 7});
    Tap(UI().Hud->Refs->PlayerBag1Button);
    EXPECT_TRUE(UI().IsLastElementActive(eUIElement::PlayerBag1));
    // Gems() reads this entry. Finding 9 after the new start shows that the save was kept and not
    // made afresh.
    Save().Currencies[1] = 9;
    StartAgain(Situation::QuietDay());
    ASSERT_TRUE(PlayUntil([] { return GameCode::UI && UI().IsHudActive(); }));
    EXPECT_EQ(Save().Gems(), 9u);
}
