#include "Combat/Battle/GameBattle.h"
#include "Game/Views/TrainRefs.h"
#include "Game/World/GameLevel.h"
#include "Scripts/Game/Scenes/SceneTest.h"

struct SubwayTest : SceneTest {
    void SetUp() override
    {
        Start({.Level = eLevel::Subway, .GearLevel = 200});
        Save().GetLevel().Next = eLevel::Park;
        ASSERT_TRUE(PlayUntil([] { return Game().IsTrainZippingBy; }));
        ASSERT_TRUE(PlayUntil([] { return !Game().IsTrainZippingBy; }));
    }
    static int Trains()
    {
        List<Ref<TrainRefs>> trains;
        Game().Level->T->Owner().FindAllBelow(trains, true);
        return trains.Count();
    }
};

TEST_F(SubwayTest, TheCountdownBringsOneTrainToTheNextDistrict)
{
    ASSERT_TRUE(PlayUntil([] { return Game().DepartState == eDepartState::Ticking; }, 90));
    Game().DepartTimer = 2;
    ASSERT_TRUE(PlayUntil([] { return Game().DepartState == eDepartState::Leaving; }, 10));
    Play(0.5f);
    Game().TrainDepart(); // the game calls this again if the player clears the wave now
    ASSERT_TRUE(PlayUntil([] { return !Game().IsSubway; }));
    ExpectPlaying();
    Play(3);
    EXPECT_TRUE(Game().IsPlaying());
    EXPECT_EQ(Game().CurrentLevel(), eLevel::Park);
    EXPECT_EQ(Trains(), 0);
}

TEST_F(SubwayTest, WhoFallsBeforeTheDoorsOpenIsNotCarriedOff)
{
    for (const bool isTrackBusy : {true, false}) {
        ASSERT_TRUE(PlayUntil([] { return !Game().IsTrainZippingBy; }));
        if (isTrackBusy)
            Game().TrainZipBy(true);
        Game().TrainDepart();
        Play(0.5f);
        Kill(*Game().Player);
        ASSERT_TRUE(PlayUntil([] { return UI().IsLastElementActive(eUIElement::GameOver); }));
        PressBack();
        ASSERT_TRUE(TapOnUntil([] { return Game().IsPlaying(); }));
        EXPECT_FALSE(PlayUntil([] { return Game().DepartState == eDepartState::Leaving || !Game().IsSubway; }, 4));
    }
}

TEST_F(SubwayTest, TrainsStayBehindWithTheirStreet)
{
    Game().TrainZipBy(true);
    Game().TrainDepart();
    Play(0.3f);
    Game().GotoLevel(eLevel::Mall);
    Play(5);
    EXPECT_EQ(Trains(), 0);
    EXPECT_FALSE(Game().IsTrainZippingBy);
    EXPECT_EQ(Game().Level->Data->Type, eLevel::Mall);
}

TEST_F(SubwayTest, TheViewFollowsTheFightAsFarAsTheExitStaysInSight)
{
    ASSERT_TRUE(PlayUntil([] { return Game().DepartState == eDepartState::Ticking; }, 90));
    const float exit = Game().Level->ExitPoint->x;
    const GameCamera& camera = *Game().Camera;
    for (const int side : {1, -1}) {
        for (int i = 0; i < 300; ++i) {
            Game().Player->SetX(exit + float(side) * 140);
            Play(1 / 60.f);
        }
        EXPECT_LT(std::abs(Game().Player->Position().x - camera.Center.x), 100) << side;
        EXPECT_LT(std::abs(exit - camera.Center.x), 120) << side;
    }
}
