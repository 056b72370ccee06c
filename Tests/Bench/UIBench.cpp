/*
 * Times frames of a canvas that holds forty buttons, each with four icons and a label. The scene
 * is built once, before the timed loop. Each round then changes some labels, updates the pointer,
 * ticks the scene and draws the canvas, in this order. The target has a single pixel, so filling
 * pixels costs next to nothing.
 */
#include "Render/Batch.h"
#include "Render/Graphics.h"
#include "Scene/Scene.h"
#include "UI/CanvasRenderer.h"
#include "UI/Controls.h"
#include "UI/Pointer.h"

#include <benchmark/benchmark.h>

namespace {

// The interface over a usual fight: panels with buttons, icons and numbers, some of which change all the time.
struct Interface {
    Interface()
    {
        const Ref<SceneObject> root = SceneObject::CreateRect("Root");
        root->Add<Canvas>();
        root->Add<CanvasScaler>();
        root->Add<RayCaster>();
        const Ref<Texture> sheet = New<Texture>(128, 128);
        sheet->Apply();
        const Ref<Sprite> icon = New<Sprite>();
        icon->Picture = sheet;
        icon->Area = {0, 0, 16, 16};
        const Ref<Font> font = New<Font>();
        font->Faces = {{"/usr/share/fonts/truetype/roboto/unhinted/RobotoCondensed-Bold.ttf"}};
        const Ref<TextMaterial> outlined = New<TextMaterial>();
        outlined->OutlineWidth = 0.1f;
        font->DefaultMaterial = outlined;

        for (int i = 0; i < 40; ++i) {
            const auto place = [&](std::string name, Vec2 at, Transform& parent) {
                const Ref<SceneObject> object = SceneObject::CreateRect(std::move(name), &parent);
                auto& rect = static_cast<RectTransform&>(object->GetTransform());
                rect.SetSizeDelta({30, 16});
                rect.SetAnchoredPosition(at);
                return object;
            };
            // Eight columns and five rows, 35 and 20 apart, which leaves gaps between buttons of
            // 30 by 16. Button 10 is in column 2 and row 1, so it lies at (2 * 35 - 120, 1 * 20 -
            // 40) = (-50, -20).
            const Ref<SceneObject> button
                = place("Button", {float(i % 8) * 35 - 120, float(i / 8) * 20 - 40}, root->GetTransform());
            button->Add<Image>()->SetSprite(icon);
            button->Add<Button>();
            for (int part = 0; part < 4; ++part)
                place("Icon", {float(part), 0}, button->GetTransform())->Add<Image>()->SetSprite(icon);
            const Ref<Label> label = place("Label", {}, button->GetTransform())->Add<Label>();
            label->SetFont(font);
            label->SetText("Wave " + std::to_string(i));
            Labels.push_back(label);
        }
    }
    ~Interface() { Scene::Clear(); }

    std::vector<Ref<Label>> Labels;
};

// Measures the pointer, components, layout and submission of a frame, but not its pixels.
void InterfaceOfAFight(benchmark::State& state)
{
    Interface screen;
    const Ref<RenderTexture> tiny = New<RenderTexture>(1, 1);
    int frame = 0;
    for (auto _ : state) {
        Clock::Advance(1.0 / 60);
        // The argument must not exceed the forty labels, as the index is not checked. The counter
        // goes up per label, not per frame: four labels show 1 to 4, then 5 to 8, so each text
        // really changes.
        for (int i = 0; i < int(state.range(0)); ++i)
            screen.Labels[size_t(i)]->SetText("Hits " + std::to_string(++frame % 1000));
        PointerEvents::Update();
        Scene::Tick();
        Graphics::SetTarget(tiny.Get());
        CanvasRenderer::Draw();
    }
    delete tiny.Get();
}
// Without changing labels this gives the base cost of a frame. The difference to the second run is
// the price of four new texts.
BENCHMARK(InterfaceOfAFight)->ArgName("changing labels")->Arg(0)->Arg(4)->Unit(benchmark::kMicrosecond);

}
