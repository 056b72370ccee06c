#include "Allocations.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Enums.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Phone/System.h"
#include "Phone/TrustedClock.h"
#include "Render/Graphics.h"
#include "Scene/Loop.h"
#include "Scene/Scene.h"
#include "StartScene.h"

#include <benchmark/benchmark.h>

namespace fs = std::filesystem;

namespace {

constexpr int FramesToSkipTutorial = 10;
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

    // Nobody dies for good: who falls is replaced, and the fighter never does.
    void Step(int enemies)
    {
        GameBattle& battle = *GameCode::Game->Battle;
        PlayerInst& player = *GameCode::Game->Player;
        player.ResetHealth();
        if (battle.Enemies.Count() < enemies)
            battle.SpawnEnemy(eEnemy::Zombie, 5, battle.GetSpawnPos(battle.Enemies.Count() % 2 ? 1.f : -1.f));
        Loop::Step();
    }

private:
    fs::path folder;
};

// What a frame takes of one core with so many enemies on the street, up to the last quad that is handed to the graphics card.
void FrameOfAWave(benchmark::State& state)
{
    const int enemies = int(state.range(0));
    Evening evening;
    for (int i = 0; i < FramesToWarmUp; ++i)
        evening.Step(enemies);
    size_t allocations = 0, framesWithout = 0;
    std::vector<double> work;
    for (auto _ : state) {
        const size_t before = CountAllocations();
        evening.Step(enemies);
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
BENCHMARK(FrameOfAWave)->Arg(8)->Arg(16)->Arg(32)->UseManualTime()->Iterations(3600)->Unit(benchmark::kMicrosecond);

}
