#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/WaveDef.h"
#include "Data/Enums.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Phone/System.h"
#include "Phone/TrustedClock.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/Graphics.h"
#include "Save/Records/SavedData.h"
#include "Scene/Loop.h"
#include "Scene/Scene.h"
#include "Situation/Allocations.h"
#include "Situation/Situation.h"
#include "Situation/Sparring.h"
#include "StartScene.h"

#include <benchmark/benchmark.h>

namespace fs = std::filesystem;

namespace {

constexpr int FramesToSkipTutorial = 10;
constexpr int LateLevel = 40;
constexpr int FramesToWarmUp = 30 * 60;

// The whole game of a new player, past the tutorial, on a simulated clock.
class Evening {
public:
    Evening()
    {
        std::string pattern = (fs::temp_directory_path() / "vqr-bench-XXXXXX").string();
        folder = mkdtemp(pattern.data());
        System::SetFolders(folder, fs::read_symlink("/proc/self/exe").parent_path().parent_path() / "bundles");
        Log::SetQuiet(true);
        Random::Shared().Seed(3);
        Graphics::IsWatched = false;
        Loop::Start({.Window = {.IsOffscreen = true}, .IsSimulated = true, .IsSilent = true, .LoadStartScene = LoadStartScene});
        for (int i = 0; i < FramesToSkipTutorial; ++i)
            Loop::Step();
        GameCode::Game->SkipTutorial();
    }
    ~Evening()
    {
        Loop::Quit();
        Scene::Clear();
        Graphics::IsWatched = true;
        fs::remove_all(folder);
    }

    // Plays a frame. Replaces dead enemies and heals the fighter, so that the fight never ends.
    void Step(int enemies, int level = 5)
    {
        GameBattle& battle = *GameCode::Game->Battle;
        PlayerInst& player = *GameCode::Game->Player;
        player.ResetHealth();
        if (battle.Enemies.Count() < enemies)
            battle.SpawnEnemy(eEnemy::Zombie, level, battle.GetSpawnPos(battle.Enemies.Count() % 2 ? 1.f : -1.f));
        Loop::Step();
    }

private:
    fs::path folder;
};

// Measures how long one core works on a frame, up to the last quad that is handed to the graphics card.
void MeasureFrames(benchmark::State& state, const std::function<void()>& step)
{
    for (int i = 0; i < FramesToWarmUp; ++i)
        step();
    size_t allocations = 0, framesWithout = 0;
    std::vector<double> work;
    for (auto _ : state) {
        const size_t before = CountAllocations();
        step();
        const size_t made = CountAllocations() - before;
        allocations += made;
        framesWithout += made == 0;
        work.push_back(Loop::WorkSeconds() * 1000);
        state.SetIterationTime(Loop::WorkSeconds());
    }
    std::sort(work.begin(), work.end());
    state.counters["p99_ms"] = work[work.size() * 99 / 100];
    state.counters["allocations"] = double(allocations) / double(work.size());
    state.counters["frames_without"] = double(framesWithout) / double(work.size());
}

void FrameOfAWave(benchmark::State& state)
{
    Evening evening;
    MeasureFrames(state, [&] { evening.Step(int(state.range(0))); });
}
BENCHMARK(FrameOfAWave)->Arg(8)->Arg(16)->Arg(32)->UseManualTime()->Iterations(3600)->Unit(benchmark::kMicrosecond);

int MostEnemiesAtOnce()
{
    int most = 0;
    for (const Ref<WaveDef>& wave : GameCode::Datas->Battle->Waves)
        most = std::max(most, wave->SpawnAtOnce);
    return most;
}

// Uses each scroll and the super again as soon as its effect has ended.
void KeepEverythingGoing()
{
    GameInst& game = *GameCode::Game;
    for (const Ref<SavedScroll>& scroll : game.SaveData->Scrolls)
        if (scroll->Count = 1; scroll->Type != eScroll::Teleport && game.CanUseScroll(scroll))
            game.UseScroll(scroll);
    if (game.IsPlaying() && !game.Player->GetActiveAbility())
        game.Player->UseAbilityByType(eAbility::PathOfTheDragon);
    game.UI->ShowRequests.clear(); // the screens for what the player unlocks would pause the fight
}

// As many enemies as any wave has at once, a pet, a super and all scrolls.
void FrameOfTheHeaviestWave(benchmark::State& state)
{
    Evening evening;
    Situation{.Level = eLevel::Park, .PlayerLevel = 30, .GearLevel = 30, .Pet = ePet(state.range(0))}.Arrange();
    Sparring::ClearStreet();
    const int enemies = MostEnemiesAtOnce();
    state.counters["enemies"] = enemies;
    MeasureFrames(state, [&] {
        KeepEverythingGoing();
        evening.Step(enemies, LateLevel);
    });
}
BENCHMARK(FrameOfTheHeaviestWave)
    ->Arg(int(ePet::Robot))
    ->Arg(int(ePet::Vincent))
    ->UseManualTime()
    ->Iterations(3600)
    ->Unit(benchmark::kMicrosecond);

// Measures how long all cores together work on a frame and its pixels on a machine without a graphics card, while a crowd around
// the fighter is hit again and again.
void CrowdOnTheSoftwareRenderer(benchmark::State& state)
{
    Evening evening;
    constexpr int LongLife = 1000000;
    Situation{.Level = eLevel::Midtown, .PlayerLevel = 30, .GearLevel = 30}.Arrange();
    const List<Ref<EnemyInst>> crowd = Sparring::GatherCrowd();
    for (const Ref<EnemyInst>& enemy : crowd)
        enemy->SetHealth(LongLife);
    int frame = 0;
    const auto step = [&] {
        Sparring::HoldFighter();
        if (++frame % 30 == 0)
            for (const Ref<EnemyInst>& enemy : crowd)
                enemy->TakeDamage(DamageParams(1));
        Loop::Step();
    };
    Graphics::IsWatched = true;
    for (int i = 0; i < 120; ++i)
        step();
    for (auto _ : state)
        step();
    Graphics::IsWatched = false;
    state.counters["enemies"] = GameCode::Game->Battle->Enemies.Count();
}
BENCHMARK(CrowdOnTheSoftwareRenderer)->MeasureProcessCPUTime()->Iterations(600)->Unit(benchmark::kMillisecond);

}
