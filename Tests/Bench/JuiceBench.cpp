#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"
#include "Render/SpriteRenderer.h"
#include "Scene/Scene.h"

#include <benchmark/benchmark.h>

// A busy moment: many things move, hover, fade and flash at the same time.
static void EffectsOfAFrame(benchmark::State& state)
{
    GameCode::Game = New<GameInst>();
    for (int i = 0; i < state.range(0) / 4; ++i) {
        const Ref<SpriteRenderer> thing = SceneObject::Create("thing")->Add<SpriteRenderer>();
        const Ref<Transform> place = &thing->GetTransform();
        GameCode::JuiceMoveItWorld(place, GameCode::ToOffsetX(100), 1e9f);
        GameCode::JuiceHoverIt(place, 5, 1);
        GameCode::JuiceFadeItPingPong(thing, 0, 1, 1);
        GameCode::JuiceColorIt(thing, {}, Color::White(), 1e9f, {.PingPong = true});
    }
    for (auto _ : state)
        GameCode::JuiceTick(1.f / 60, 1.f / 60);
    Scene::Clear();
}
BENCHMARK(EffectsOfAFrame)->Arg(100)->Arg(400)->Unit(benchmark::kMicrosecond);
