#include "Render/Graphics.h"
#include "Render/Renderer.h"
#include "Render/SpritePainter.h"
#include "Scene/Scene.h"

#include <benchmark/benchmark.h>

namespace {

// Figures that walk, change their frame and are each recoloured by a palette row of their own.
struct Crowd {
    explicit Crowd(int count)
    {
        Eye = SceneObject::Create("camera")->Add<Camera>();
        const Ref<Texture> sheet = New<Texture>(512, 512);
        std::ranges::fill(sheet->AllPixels(), Color32{0, 0, 0, 3});
        sheet->Apply();
        for (int i = 0; i < 64; ++i) {
            const Ref<Sprite> frame = New<Sprite>();
            frame->Picture = sheet;
            frame->Area = {float(i % 8 * 64), float(i / 8 * 64), 40, 50};
            frame->Pivot = {20, 0};
            Frames.push_back(frame);
        }
        const Ref<Texture> colors = New<Texture>(16, 16);
        colors->Apply();
        const Ref<Material> material = New<Material>();
        material->Shader = "Pallete";
        for (int i = 0; i < count; ++i) {
            const Ref<SceneObject> body = SceneObject::Create("body");
            const Ref<SpriteRenderer> sprite = SceneObject::Create("sprite", &body->GetTransform())->Add<SpriteRenderer>();
            PropertyBlock own;
            own.Set(PropertyOf("_PalleteTex"), colors);
            own.Set(PropertyOf("_PalleteRow"), float(i % 16));
            own.Set(PropertyOf("_AlphaTex"), sheet);
            sprite->SetProperties(own);
            sprite->SetMaterial(material);
            Sprites.push_back(sprite);
        }
    }
    ~Crowd() { Scene::Clear(); }

    void Move(int frame)
    {
        for (size_t i = 0; i < Sprites.size(); ++i) {
            SpriteRenderer& sprite = *Sprites[i];
            sprite.GetTransform().Parent()->SetLocalPosition(Vec2{float((i * 37 + frame) % 300) - 150, float(i * 13 % 160) - 90});
            sprite.SetSprite(Frames[(i + frame / 5) % Frames.size()]);
            sprite.SetFlip(i % 2, false);
        }
    }

    Ref<Camera> Eye;
    std::vector<Ref<Sprite>> Frames;
    std::vector<Ref<SpriteRenderer>> Sprites;
};

// Measures all work on a frame except its pixels: a player's graphics card draws those, but here software does.
void SpritesMovedAndSubmitted(benchmark::State& state)
{
    Crowd crowd(int(state.range(0)));
    const Ref<RenderTexture> tiny = New<RenderTexture>(1, 1);
    int frame = 0;
    for (auto _ : state) {
        Clock::Advance(1.0 / 60);
        crowd.Move(++frame);
        Graphics::SetTarget(tiny.Get());
        SpritePainter::Paint(*crowd.Eye, {320, 180});
    }
    delete tiny.Get();
}
BENCHMARK(SpritesMovedAndSubmitted)->Arg(300)->Arg(10000)->Unit(benchmark::kMillisecond)->MinTime(0.5)->MinWarmUpTime(0.5);

// Measures SpritesMovedAndSubmitted without its calls into the graphics library.
void SpritesMovedAndMadeReady(benchmark::State& state)
{
    Graphics::IsWatched = false;
    SpritesMovedAndSubmitted(state);
    Graphics::IsWatched = true;
}
BENCHMARK(SpritesMovedAndMadeReady)->Arg(10000)->Unit(benchmark::kMillisecond)->MinTime(0.5)->MinWarmUpTime(0.5);

// Measures only the moving of the figures, which is a part of the two benchmarks above.
void SpritesMoved(benchmark::State& state)
{
    Crowd crowd(int(state.range(0)));
    int frame = 0;
    for (auto _ : state) {
        crowd.Move(++frame);
        state.PauseTiming();
        // Painting reads each transform, too. Without that, the next move would cost less than in the game.
        for (const Ref<SpriteRenderer>& sprite : crowd.Sprites)
            sprite->GetTransform().ToWorld();
        state.ResumeTiming();
    }
}
BENCHMARK(SpritesMoved)->Arg(10000)->Unit(benchmark::kMillisecond)->MinTime(0.5)->MinWarmUpTime(0.5);

void WholeFrameOnTheSoftwareRenderer(benchmark::State& state)
{
    Crowd crowd(int(state.range(0)));
    int frame = 0;
    for (auto _ : state) {
        Clock::Advance(1.0 / 60);
        crowd.Move(++frame);
        Renderer::DrawFrame();
        delete Renderer::CaptureScreen().Get();
    }
}
BENCHMARK(WholeFrameOnTheSoftwareRenderer)
    ->Arg(300)
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime()
    ->MinTime(0.5)
    ->MinWarmUpTime(0.5);

}
