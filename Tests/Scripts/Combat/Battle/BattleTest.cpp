/*
 * Drives GameBattle by hand, with a chosen time and walked distance for each tick, and reads the
 * outcome from its substate, its enemy list and the saved level. A test about waves fills in the
 * fixture's WaveDef first and then calls Begin or SetWave, which makes the battle start from it.
 * Tests about positions and the camera skip that step and place their own enemies with Spawn. The
 * definition sits in the game data that the whole suite shares, so the fixture puts it there and
 * takes it out again.
 */
#include "Combat/FightTest.h"
#include "Data/Defs/LevelDef.h"
#include "Data/GameParams.h"
#include "Scripts/Save/SaveSession.h"

#include <numeric>

// A level whose only wave is the one that a test describes.
struct BattleTest : FightTest {
    // FightTest's constructor has already built the data, the save and the battle when this runs.
    // Both saved waves name the same definition by its Id, so when wave 0 is cleared there is an
    // index 1 to move on to, and WaveIndex can show it.
    BattleTest()
    {
        GameCode::Platform = Platform;
        Wave->Id = 5000;
        Wave->SpawnRate = 0;
        GameCode::Datas->Battle->Waves.push_back(Wave);
        Game().SaveData->Level->Waves.clear();
        for (int i = 0; i < 2; ++i) {
            const Ref<SavedWave> saved = New<SavedWave>();
            saved->Id = Wave->Id;
            saved->Index = i;
            Game().SaveData->Level->Waves.push_back(saved);
        }
    }
    ~BattleTest()
    {
        // The game data is loaded once for the suite and outlives the test; without this, later
        // tests would find the wave in it.
        std::erase(GameCode::Datas->Battle->Waves, Wave);
        delete Platform.Get();
    }

    // SetWave fills SpawnList itself, as the mastery test shows, so the list is replaced after
    // that call and not before. With a single entry, the wave's ordinary enemies are rats.
    void Begin(float distance = 0)
    {
        Battle().SetWave(0, {.Distance = distance});
        Battle().SpawnList = {{int(eEnemy::Rat), 1}};
    }
    // Killing alone does not move the wave on. The battle notices the empty street in its next
    // tick, which lasts one frame and walks no distance.
    void ClearStreet()
    {
        Battle().KillAllEnemies(false);
        Battle().Tick(Clock::FrameSeconds, 0);
    }

    const Ref<SavePlatform> Platform = New<SavePlatform>();
    // A new definition for each test, so values set in one do not reach the next.
    const Ref<WaveDef> Wave = New<WaveDef>();
};

TEST_F(BattleTest, GroupsComeOneAfterTheOther)
{
    Wave->SpawnCount = 10;
    // The first number of a group is its share of SpawnCount: 0.3 of 10 gives the 3 enemies of the
    // first fight, 0.7 of 10 the 7 of the second.
    Wave->SpawnGroups = {{0.3f, 0.5f}, {0.7f, 0.5f}};
    Begin(20);
    GameBattle& battle = Battle();
    // The wave begins after a walk of 20: the first tick leaves 10 to go, the second ends the
    // wait.
    battle.Tick(1, 10);
    EXPECT_TRUE(battle.IsWaiting()) << "the fighter has not walked far enough";
    battle.Tick(1, 10);
    EXPECT_EQ(battle.SubState, eBattleSubstate::Fighting);
    for (int i = 0; i < 20; ++i)
        battle.Tick(1, 0);
    EXPECT_EQ(battle.Enemies.Count(), 3);
    EXPECT_EQ(battle.SubState, eBattleSubstate::Grinding);
    // There is a new walk before the second group; the 50 walked below cover it.
    EXPECT_GE(battle.SpawnDistance, 32);

    ClearStreet();
    EXPECT_TRUE(battle.IsWaiting());
    battle.Tick(1, 50);
    for (int i = 0; i < 20; ++i)
        battle.Tick(1, 0);
    EXPECT_EQ(battle.Enemies.Count(), 7);

    // 3 and 7 make the full 10, so this time an empty street clears the wave instead of starting
    // another wait.
    battle.KillAllEnemies(false);
    battle.Tick(1, 0);
    EXPECT_EQ(battle.CurrentLevel->WaveIndex, 1) << "cleared";
    EXPECT_EQ(battle.WavesCleared(), 1);
}

TEST_F(BattleTest, NoMoreAtOnceThanTheWaveAllows)
{
    Wave->SpawnCount = 20;
    Wave->SpawnAtOnce = 4;
    Begin();
    for (int i = 0; i < 20; ++i)
        Battle().Tick(1, 1);
    EXPECT_EQ(Battle().Enemies.Count(), 4);
    // Just the first two are held to a side; where the third and fourth stand is left open.
    for (const Ref<EnemyInst>& enemy : Battle().Enemies)
        if (enemy == Battle().Enemies[0] || enemy == Battle().Enemies[1])
            EXPECT_GT(enemy->Position().x, 0) << "the first ones come from ahead";
    // A death frees one of the 4 places while more of the 20 are still to come, and a single frame
    // is enough to fill it.
    Game().KillEnemy(Battle().Enemies[0]);
    Battle().Tick(Clock::FrameSeconds, 0);
    EXPECT_EQ(Battle().Enemies.Count(), 4) << "the next one comes at once";
}

TEST_F(BattleTest, KillsOfABiggerWaveEndASmallOne)
{
    Wave->SpawnCount = 5;
    // 12 kills against a count of 5 would leave -7 to spawn; the remainder stops at 0, and the
    // wave then ends without a fight.
    Battle().SetWave(0, {.SpawnKills = 12, .Distance = 0});
    EXPECT_EQ(Battle().SpawnTotalRemaining, 0);
    Battle().Tick(1, 1);
    Battle().Tick(1, 0);
    EXPECT_EQ(Battle().CurrentLevel->WaveIndex, 1);
}

TEST_F(BattleTest, BossesComeWhenTheyAreCalled)
{
    Wave->Type = eWaveType::Boss;
    Wave->SpawnCount = 10;
    Begin();
    GameBattle& battle = Battle();
    // Thirty seconds without a call: SpawnCount does not end a boss wave, and SpawnAtOnce alone
    // limits the crowd.
    for (int i = 0; i < 30; ++i)
        battle.Tick(1, 1);
    EXPECT_TRUE(battle.IsGrindingBOMB());
    EXPECT_EQ(battle.Enemies.Count(), Wave->SpawnAtOnce) << "until then they come without end";
    battle.KillAllEnemies(false);
    battle.Tick(Clock::FrameSeconds, 0);
    EXPECT_TRUE(battle.IsGrindingBOMB()) << "an empty street does not clear the wave";

    // Puts the battle where it would be after the boss's entrance, without playing one. Restarting
    // the wave then has to drop this boss and go back to waiting for a call.
    battle.SubState = eBattleSubstate::Fighting;
    const Ref<EnemyInst> boss = battle.ActiveBoss = Spawn(eEnemy::UncleBarry, 40);
    battle.TriggerBOMB();
    EXPECT_EQ(battle.ActiveBoss, boss) << "a second call changes nothing";
    battle.RestartWave();
    EXPECT_TRUE(battle.IsGrindingBOMB());
    EXPECT_FALSE(battle.ActiveBoss);
}

// The fighter opens the chest later, in a cutscene in which nothing is saved.
TEST_F(BattleTest, TheSaveAfterAMinibossHoldsItsChest)
{
    // Adds the number of gears to all currency amounts, so the sum grows whichever of the two the
    // chest gives. The uint64_t start value makes the whole sum run in 64 bits.
    const auto countBelongings = [](const SavedData& save) {
        return std::accumulate(save.Currencies.begin(), save.Currencies.end(), uint64_t(save.Gears.Count()));
    };
    StoredZip shared;
    shared.Add("manifest.json", R"({"MinibossChest": {"kind": "template", "file": "chest"}})");
    shared.Add("chest", R"([{"name": "Chest", "parent": -1, "components": [{"type": "Transform"}, {"type": "SpriteRenderer"},
        {"type": "MinibossChestRefs", "fields": {"T": "#0.0", "BodyT": "#0.0", "R": "#0.1"}}]}])");
    // The bundle has to be on disk before the tick below asks for the chest.
    System::WriteWhole(ZintResources::GetBundlePath("shared"), shared.Bytes());
    PlayerRefs& fighter = *Game().Player->Refs();
    fighter.TopR = fighter.MidR = fighter.LowR = fighter.BodyR; // the fighter turns to the chest, which flips all his parts
    Wave->Type = eWaveType::Miniboss;
    Wave->SpawnCount = 5;
    Begin();
    Battle().SubState = eBattleSubstate::Fighting;
    Battle().ActiveMiniboss = Spawn(eEnemy::Abobo, 40);
    Battle().ActiveMiniboss->SetHealth(0);
    Game().CutscenePushCount = 1; // as if a cutscene ran already: beginning one would need the whole screen and a pet
    const uint64_t before = countBelongings(*Game().SaveData);
    Battle().Tick(Clock::FrameSeconds, 0);
    // Read back from the disk, not from memory: the file itself must hold both the next wave and
    // the loot.
    const Ref<SavedData> saved = Game().LoadDataFromDisk();
    EXPECT_EQ(saved->Level->WaveIndex, 1);
    EXPECT_GT(countBelongings(*saved), before);
}

TEST_F(BattleTest, SkippingCountsTheWavesBetween)
{
    Wave->SpawnCount = 5;
    Begin();
    Spawn(eEnemy::Rat, 50);
    // Both saved waves share one definition, so the predicate says the same of either. The index
    // stays at 0 and nothing counts as cleared, yet the street is emptied. Without a predicate the
    // battle moves on by one wave and counts it.
    Battle().GoToNextWave([](const WaveDef& wave) { return wave.IsNormalWave(); });
    EXPECT_EQ(Battle().CurrentLevel->WaveIndex, 0);
    EXPECT_EQ(Battle().WavesCleared(), 0);
    EXPECT_TRUE(Battle().Enemies.empty());
    Battle().GoToNextWave();
    EXPECT_EQ(Battle().CurrentLevel->WaveIndex, 1);
    EXPECT_EQ(Battle().WavesCleared(), 1);
}

TEST_F(BattleTest, MasteryFightsWhoeverWasMet)
{
    Wave->Type = eWaveType::Mastery;
    Wave->SpawnCount = -1;
    Game().SaveData->Beastiary.clear();
    Game().SaveData->Level->Current = eLevel::Mastery;
    Battle().SetWave(0, {.Distance = 0});
    EXPECT_EQ(Battle().SpawnList.Count(), 5) << "the usual ones for somebody who has met nobody";
    Game().SaveData->Beastiary = {eEnemy::Rat, eEnemy::Abobo};
    // The list is built in SetWave, so a change to the Beastiary shows after another call.
    Battle().SetWave(0, {.Distance = 0});
    ASSERT_EQ(Battle().SpawnList.Count(), 2);
    EXPECT_EQ(Battle().SpawnList[0].Weight, 4);
    EXPECT_EQ(Battle().SpawnList[1].Weight, 1);
}

TEST_F(BattleTest, WhoStandsWhere)
{
    const Ref<EnemyInst> left = Spawn(eEnemy::Rat, -30), near = Spawn(eEnemy::Zombie, 20), far = Spawn(eEnemy::Rat, 60);
    const GameBattle& battle = Battle();
    EXPECT_EQ(battle.GetClosestEnemyInDirection(eFacing::Right, 0), near);
    EXPECT_EQ(battle.GetClosestEnemyInDirection(eFacing::Left, 0), left);
    // The search leaves out an enemy who stands exactly at the starting point, while the range
    // below includes its end: the zombie at 20 counts within 20.
    EXPECT_FALSE(battle.GetClosestEnemyInDirection(eFacing::Left, -30)) << "nobody is beside himself";
    EXPECT_EQ(battle.GetFurthestEnemyOnScreenInDirection(eFacing::Right, 0), far);
    EXPECT_EQ(battle.GetEnemyCount(0, eFacing::Right), 2);
    EXPECT_EQ(battle.GetEnemyCountInRange(0, 20, eFacing::Right), 1);
    // The zombie stays in the list with no health. Searches by direction and the count of one type
    // pass over him, but the count without a type still includes him.
    near->Health = 0;
    EXPECT_EQ(battle.GetClosestEnemyInDirection(eFacing::Right, 0), far);
    EXPECT_EQ(battle.GetLiveEnemyCount(), 3) << "the street is not empty yet";
    EXPECT_EQ(battle.GetLiveEnemyCount(eEnemy::Zombie), 0);
    // The answer is held within the given range: 40 is its far end, and on the left the rat is 30
    // away, nearer than 50, which gives -50. The height 5 comes from the given point, not from the
    // enemies.
    EXPECT_EQ(battle.GetAverageEnemiesPos({0, 5}, 1, 10, 40), (Vec2{40, 5}));
    EXPECT_EQ(battle.GetAverageEnemiesPos({0, 5}, -1, 50, 90), (Vec2{-50, 5}));
}

TEST_F(BattleTest, TheViewGoesBackForAFightButNotForAWalk)
{
    GameCamera& camera = *Game().Camera;
    camera.Reset({.EntryPoint = {}, .CameraMinPoint = camera.Min});
    camera.ClampPoint = camera.Min;
    const float start = camera.Min.x;
    // Puts the fighter 8 from the view's present left edge and runs 60 frames. The battle ticks
    // before the camera in each, so the camera follows with what the battle has just decided.
    const auto standAtTheEdge = [&] {
        Game().Player->SetX(camera.Min.x + 8);
        for (int i = 0; i < 60; ++i) {
            Battle().Tick(Clock::FrameSeconds, 0);
            camera.FollowTarget(Game().Player->Position());
        }
    };
    standAtTheEdge();
    EXPECT_EQ(camera.Min.x, start) << "nobody is there";

    // The rat stands 30 beyond the left edge, out of view, so the camera has a reason to go back.
    Spawn(eEnemy::Rat, start - 30);
    Game().IsSubway = true;
    standAtTheEdge();
    EXPECT_EQ(camera.Min.x, start) << "a station ends there";
    Game().IsSubway = false;
    standAtTheEdge();
    EXPECT_GT(Game().Player->Position().x - camera.Min.x, 100);
    EXPECT_LT(camera.Min.x, start - 30) << "he doesn't see whom he fights";
}
