#pragma once
#include "Render/Renderer.h"
#include "Render/Window.h"
#include "Scene/Scene.h"

// A hidden window and a camera at the origin, with functions that tell what the camera shows.
struct RenderTest : testing::Test {
    RenderTest()
    {
        if (!Window::IsOpen()) // opening takes longer than the tests
            Window::Open({.IsOffscreen = true});
        Window::Resize(320, 180);
        Eye = SceneObject::Create("camera")->Add<Camera>();
    }
    ~RenderTest() override { Scene::Clear(); }

    // Makes a picture from rows of letters, the top one first: r g b w, and . for clear.
    static Ref<Texture> Paint(std::initializer_list<std::string_view> rows)
    {
        const Ref<Texture> texture = New<Texture>(int(rows.begin()->size()), int(rows.size()));
        int y = int(rows.size());
        for (std::string_view row : rows) {
            --y;
            for (size_t x = 0; x < row.size(); ++x)
                texture->SetPixel(int(x), y, ColorOf(row[x]));
        }
        texture->Apply();
        return texture;
    }

    static Ref<Sprite> WholeSprite(Ref<Texture> texture, Vec2 pivot = {})
    {
        const Ref<Sprite> sprite = New<Sprite>();
        sprite->Picture = texture;
        sprite->Area = {0, 0, float(texture->Width()), float(texture->Height())};
        sprite->Pivot = pivot;
        return sprite;
    }

    static Ref<SpriteRenderer> Place(Ref<Sprite> sprite, Vec2 position)
    {
        const Ref<SceneObject> object = SceneObject::Create("sprite");
        object->GetTransform().SetLocalPosition(position);
        const Ref<SpriteRenderer> renderer = object->Add<SpriteRenderer>();
        renderer->SetSprite(sprite);
        return renderer;
    }

    // Draws a frame. Returns what it shows of this part of the world, as rows of letters.
    std::string Seen(int left, int bottom, int width, int height)
    {
        const Ref<Texture> screen = DrawFrame();
        std::string rows;
        for (int y = bottom + height - 1; y >= bottom; --y) {
            for (int x = left; x < left + width; ++x) {
                const Vec2 point = Eye->WorldToScreen({x + 0.5f, y + 0.5f});
                rows += LetterOf(screen->Pixel(int(point.x), int(point.y)));
            }
            rows += y > bottom ? "/" : "";
        }
        delete screen.Get();
        return rows;
    }

    // Draws a frame. Returns a whole row of its pixels, as letters.
    static std::string SeenRow(int y)
    {
        const Ref<Texture> screen = DrawFrame();
        std::string row;
        for (int x = 0; x < screen->Width(); ++x)
            row += LetterOf(screen->Pixel(x, y));
        delete screen.Get();
        return row;
    }

    static Ref<Texture> DrawFrame()
    {
        Clock::Advance(1.0 / 60);
        Renderer::DrawFrame();
        return Renderer::CaptureScreen();
    }

    static Color32 ColorOf(char letter)
    {
        for (const auto& [key, color] : Letters)
            if (key == letter)
                return color;
        return {};
    }
    static char LetterOf(Color32 color)
    {
        for (const auto& [key, known] : Letters)
            if (known.r == color.r && known.g == color.g && known.b == color.b)
                return key;
        return '?';
    }
    static constexpr std::pair<char, Color32> Letters[] = {{'r', {255, 0, 0, 255}}, {'g', {0, 255, 0, 255}},
        {'b', {0, 0, 255, 255}}, {'w', {255, 255, 255, 255}}, {'R', {128, 0, 0, 255}}, {'.', {0, 0, 0, 0}}};

    Ref<Camera> Eye;
};
