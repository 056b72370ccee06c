#include "Scene/Scene.h"

#include <benchmark/benchmark.h>

// Reaches an object through its Ref, as nearly every line of the game does.
static void ReferToAThing(benchmark::State& state)
{
    std::vector<Ref<SceneObject>> objects;
    for (int i = 0; i < 1000; ++i)
        objects.push_back(SceneObject::Create("thing"));
    size_t next = 0;
    for (auto _ : state) {
        benchmark::DoNotOptimize(objects[next]->Layer);
        next = next == 999 ? 0 : next + 1;
    }
    Scene::Clear();
}
BENCHMARK(ReferToAThing);

static Routine Forever()
{
    while (true)
        co_await NextFrame();
}

// A frame in which a thousand routines each take one step.
static void ResumeAThousandRoutines(benchmark::State& state)
{
    const Ref<SceneObject> object = SceneObject::Create("host");
    for (int i = 0; i < 1000; ++i)
        object->GetTransform().Run(Forever());
    for (auto _ : state) {
        Clock::Advance(Clock::FrameSeconds);
        Routines::Resume();
    }
    Scene::Clear();
    Routines::Resume();
    state.SetItemsProcessed(state.iterations() * 1000);
}
BENCHMARK(ResumeAThousandRoutines)->Unit(benchmark::kMicrosecond);
