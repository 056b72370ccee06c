#include "Combat/Battle/GameBattle.h"
#include "Data/LayerIDs.h"
#include "Game/Views/TrainRefs.h"
#include "Game/World/GameLevel.h"
#include "Render/SpriteRenderer.h"
#include "Scripts/Game/Scenes/SceneTest.h"

struct SubwayTest : SceneTest {
    void SetUp() override
    {
        Start({.Level = eLevel::Subway, .GearLevel = 200});
        Save().GetLevel().Next = eLevel::Park;
        ASSERT_TRUE(PlayUntil([] { return Game().IsTrainZippingBy; }));
        ASSERT_TRUE(PlayUntil([] { return !Game().IsTrainZippingBy; }));
    }
    static List<Ref<TrainRefs>> Trains()
    {
        List<Ref<TrainRefs>> trains;
        Game().Level->T->Owner().FindAllBelow(trains, true);
        return trains;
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
    EXPECT_TRUE(Trains().empty());
}

TEST_F(SubwayTest, HeBoardsOutOfADashAndNoOtherTrainPassesMeanwhile)
{
    const auto fighter = [] { return Game().Player->RefsValue; };
    ASSERT_TRUE(PlayUntil([] { return Game().DepartState == eDepartState::Ticking && !Game().IsTrainZippingBy; }, 90));
    Game().TrainDepart();
    Game().TrainZipTimer = 0;
    Play(0.5f);
    Game().Player->PerformDash(0, 0, 0, 10);
    const auto isBoarding = [&] {
        Game().Battle->KillAllEnemies(false); // they would stop his dash
        EXPECT_EQ(Trains().size(), 1u);
        EXPECT_EQ(fighter()->BodyR->SortingLayer(), SortLayerIDs::Default) << "no part of the platform hides him";
        return Game().IsCutscene();
    };
    ASSERT_TRUE(PlayUntil(isBoarding, 6)); // a banner may slow time down
    const Bounds door = Trains().at(0)->DoorsR[0]->GetBounds();
    ASSERT_TRUE(PlayUntil([&] { return !fighter()->Owner().IsActive(); }, 10));
    EXPECT_NEAR(Game().Player->Position().x, door.Max().x, door.Size().x);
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
    EXPECT_TRUE(Trains().empty());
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
