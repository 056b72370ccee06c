#include "Data/GameData.h"
#include "Data/Texts/GameLOC.h"
#include "Data/Texts/Texts.h"
#include "Frame/RegisterTypes.h"

#include <benchmark/benchmark.h>

namespace {

// Every start of the game does this before its first picture.
void BuildContent(benchmark::State& state)
{
    RegisterGameTypes();
    for (auto _ : state)
        New<GameData>()->Initialize();
}
BENCHMARK(BuildContent)->Unit(benchmark::kMillisecond)->Iterations(50);

void FindText(benchmark::State& state)
{
    New<GameLOC>()->PrimaryLanguage = GameLOC::ParseTable("level_name_3;Midtown\ng_wave;Wave");
    for (auto _ : state)
        benchmark::DoNotOptimize(GameCode::TOKEN("level_name_3"));
}
BENCHMARK(FindText);

}
