/*
 * Checks the state that a whole session shares: nested cutscenes and battle holds, time scales,
 * interval checks, the colour of the street, the screen flash and the rolling back of waves. The
 * tests call the game object and, where an effect needs time, let it go by with Fight or Pass
 * before they look at the result. Cutscenes and holds are counted, so the calls come in pairs, and
 * one release too many must leave nothing behind for the next hold.
 */
#include "Data/Defs/LevelDef.h"
#include "Game/World/GameLevel.h"
#include "Scripts/Combat/FighterTest.h"

struct SessionTest : FighterTest {
    void ExpectTint(Color expected, float precision = 0.01f)
    {
        const Color tint = Game().GlobalTint;
        EXPECT_NEAR(tint.r, expected.r, precision);
        EXPECT_NEAR(tint.g, expected.g, precision);
        EXPECT_NEAR(tint.b, expected.b, precision);
    }
};

TEST_F(SessionTest, PlayGoesOnWhenTheLastCutsceneHasEnded)
{
    const Ref<EnemyInst> enemy = Spawn(eEnemy::Zombie, 100);
    Game().PushCutscene();
    Game().PushCutscene();
    Game().PopCutscene();
    EXPECT_TRUE(Game().IsCutscene());
    // One of the two cutscenes is still pushed here, so a tick must leave the enemy idle. Only the
    // second pop lets it chase.
    Game().TickEnemies(1, true);
    EXPECT_TRUE(enemy->IsIdle()) << "until told otherwise";
    Game().PopCutscene();
    EXPECT_TRUE(Game().IsPlaying());
    Fight(0.1f);
    EXPECT_TRUE(enemy->IsChasing());

    Game().PopCutscene();
    EXPECT_EQ(Game().CutscenePushCount, 0) << "one pop too many";
    EXPECT_TRUE(Game().IsPlaying());
}

TEST_F(SessionTest, TheBattleStandsStillWhileAnybodyHoldsIt)
{
    Game().HoldBattle(); // held twice, as when the fighter dies during a super ability
    Game().HoldBattle();
    Game().ReleaseBattle();
    EXPECT_EQ(Game().BattleTimeScale, 0);
    Game().ReleaseBattle();
    EXPECT_EQ(Game().BattleTimeScale, 1);
    Game().ReleaseBattle();
    Game().HoldBattle();
    EXPECT_EQ(Game().BattleTimeScale, 0) << "letting go twice takes nothing from the next";
}

TEST_F(SessionTest, SlowMotionCannotWakeAPausedGame)
{
    Game().SetGlobalTimeScale(0);
    Game().GlobalScaleLock = true;
    // The lock was set while the scale was 0, so this request for 0.5 must have no effect.
    // InitTimeScales brings the scale back to 1 in spite of the lock.
    Game().SetGlobalTimeScale(0.5f);
    EXPECT_TRUE(Game().IsTimePaused());
    Game().InitTimeScales();
    EXPECT_EQ(Game().GetGlobalTimeScale(), 1);
}

TEST_F(SessionTest, AnIntervalMustBePassed)
{
    // With a last time of 10 and an interval of 2, the time 12 lies exactly on the limit and does
    // not count, but 12.01 does. The call that succeeds also moves last forward, so the same
    // question asked again at once fails.
    float last = 10;
    Game().FrameTime = 12;
    EXPECT_FALSE(Game().CheckLastTime(2, last, eTime::Game));
    Game().FrameTime = 12.01f;
    EXPECT_TRUE(Game().CheckLastTime(2, last, eTime::Game));
    EXPECT_FALSE(Game().CheckLastTime(2, last, eTime::Game));
}

TEST_F(SessionTest, TheStreetTakesItsNewColour)
{
    Game().SmoothSetColor({1, 0, 0, 1}, 1);
    Pass(0.4f);
    Game().SmoothSetColor({0, 0, 1, 1}, 0.5f); // takes the place of the first
    Pass(0.6f);
    ExpectTint({0, 0, 1, 1});

    Game().SetGlobalColor(Color::White());
    // Tints multiply: white becomes 0.5 after the first and 0.25 after the second. Two tints of
    // 0.2 seconds take 0.4 when they run one after the other, which fits into the 0.6 that pass.
    Game().SmoothTintColor({0.5f, 0.5f, 0.5f, 1}, 0.2f, eTime::Game);
    // Begins when the first tint has ended, and starts from its colour.
    Game().SmoothTintColor({0.5f, 0.5f, 0.5f, 1}, 0.2f, eTime::Game);
    Pass(0.6f);
    ExpectTint({0.25f, 0.25f, 0.25f, 1});

    Clock::SetTimeScale(0);
    Game().SmoothSetColor(Color::White(), 0);
    EXPECT_FALSE(Game().IsTinted()) << "at once, although time stands still";
}

TEST_F(SessionTest, AFlashCallsBackEvenWithoutAScreen)
{
    int flashed = 0, finished = 0;
    Game().ScreenFlashWhite([&] { ++flashed; }, [&] { ++finished; });
    Pass(0.1f);
    EXPECT_EQ(flashed, 1);
    EXPECT_EQ(finished, 0);
    Pass(0.3f);
    EXPECT_EQ(finished, 1);
}

TEST_F(SessionTest, WhoFailsGoesBackToTheLastBoss)
{
    SavedLevel& level = *Game().SaveData->Level;
    Game().BuildWaves(level, *LevelDef::Get(eLevel::Midtown), 2, 0);
    // Going back from wave 8 to wave 5 gives up three waves, so the cleared count falls from 20 to
    // 17. The kills counted for the wave are lost too.
    Battle().SetWave(8, {.SpawnKills = 3, .Distance = 0});
    Battle().SetWavesCleared(20);
    Game().RollBackWaves();
    EXPECT_EQ(level.WaveIndex, 5) << "the fifth is the miniboss";
    EXPECT_EQ(Battle().WavesCleared(), 17);
    EXPECT_EQ(level.SpawnKills, 0);
    EXPECT_TRUE(Battle().GetWaveAtIndex(2)->IsFrenzyWave()) << "the frenzy keeps its place";
}
