/*
 * Builds the stage for the tests of controls: an offscreen window, a root canvas that takes the
 * pointer, two fonts and plain pictures drawn in code. The Add functions go through Place, which
 * turns a rectangle in layout units into anchors, size and position. Frames then plays the
 * engine's steps by hand, and Tap is built on it. Window and scene are shared state, so one
 * gallery has to be gone before the next is made.
 */
#include "Gallery.h"
#include "Render/Renderer.h"
#include "Render/Window.h"
#include "Scene/Scene.h"
#include "UI/GlyphAtlas.h"
#include "UI/Input.h"

#include <fstream>

// The given file comes first and two further faces follow, all with the same slant and weight. The
// last one brings the East Asian signs that the layout tests need.
static Ref<Font> MakeFont(std::string file, float slant, float weight)
{
    const Ref<Font> font = New<Font>();
    font->Faces
        = {{file, 0, weight, slant}, {"/usr/share/fonts/truetype/roboto/unhinted/RobotoCondensed-Bold.ttf", 0, weight, slant},
            {"/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc", 0, weight, slant}};
    return font;
}

Gallery::Gallery(bool hasPicture)
{
    Input::ReleasePointer(); // an earlier test may have left it pressed
    Input::NextFrame();
    GlyphAtlas::AllowSeconds(GlyphAtlas::AnyTime);
    Window::Open({.Title = "Tests", .IsOffscreen = true, .HasPicture = hasPicture});
    const Ref<SceneObject> root = SceneObject::CreateRect("Root");
    root->Add<Canvas>();
    root->Add<CanvasScaler>();
    root->Add<RayCaster>();
    // A bare pointer: the scene keeps the object after the local reference goes, so Root is valid
    // until the scene is cleared.
    Root = &root->GetTransform();
    Body = MakeFont("/usr/share/fonts/truetype/roboto/unhinted/RobotoCondensed-Bold.ttf", 0, 0);
    Title = MakeFont("/usr/share/fonts/opentype/bebas-neue/BebasNeue-Bold.otf", 0.18f, 0.02f);
    const Ref<TextMaterial> outlined = New<TextMaterial>();
    outlined->OutlineColor = Color::From({22, 14, 30, 255});
    outlined->OutlineWidth = 0.09f;
    outlined->ShadowColor = Color::From({22, 14, 30, 255});
    outlined->ShadowOffset = {0.03f, -0.08f};
    outlined->FootColor = {1, 0.62f, 0.4f, 1};
    Title->DefaultMaterial = outlined;
}

Gallery::~Gallery()
{
    // The scene goes first, so that its objects are destroyed while the window is still open.
    Scene::Clear();
    Window::Close();
}

Ref<SceneObject> Gallery::Place(std::string name, Rect area, Transform* parent)
{
    const Ref<SceneObject> object = SceneObject::CreateRect(std::move(name), parent ? parent : Root);
    auto& rect = static_cast<RectTransform&>(object->GetTransform());
    // Both anchors lie in the parent's lower left corner, so the position counts from there. It is
    // the centre that is set, because a new rectangle has its pivot in the middle: {10, 20, 5, 5}
    // is placed at (12.5, 22.5) with a size of 5 x 5.
    rect.SetAnchors({0, 0}, {0, 0});
    rect.SetSizeDelta(area.Size());
    rect.SetAnchoredPosition(area.Center());
    return object;
}

Ref<Image> Gallery::AddImage(Rect area, Ref<Sprite> sprite, Transform* parent)
{
    const Ref<Image> image = Add<Image>("Image", area, parent);
    image->SetSprite(sprite);
    return image;
}

Ref<Label> Gallery::AddLabel(Rect area, std::string text, float size, Ref<Font> font, Transform* parent)
{
    const Ref<Label> label = Add<Label>("Label", area, parent);
    label->SetFont(font ? font : Body);
    label->SetText(std::move(text));
    label->SetFontSize(size);
    return label;
}

Ref<Button> Gallery::AddButton(Rect area, std::string text, Transform* parent)
{
    const Ref<Image> image = AddImage(area, Frame({40, 100, 60, 255}, {80, 190, 90, 255}), parent);
    // Sliced, so that the border keeps its width while the small picture is stretched to the
    // button's area.
    image->Mode = ImageMode::Sliced;
    const Ref<Button> button = image->Owner().Add<Button>();
    button->Target = image;
    button->HighlightedLook = Frame({60, 140, 80, 255}, {130, 230, 130, 255});
    button->PressedLook = Frame({20, 60, 40, 255}, {50, 130, 70, 255}, true);
    button->DisabledLook = Frame({70, 66, 80, 255}, {120, 112, 130, 255});
    // The label is a child of the picture, so its area starts at 0, 0 and it is drawn on top.
    AddLabel({0, 0, area.w, area.h}, std::move(text), 8, Title, &image->GetTransform());
    return button;
}

Ref<Sprite> Gallery::Frame(Color32 edge, Color32 inside, bool isSunk)
{
    constexpr int side = 12;
    const Ref<Texture> picture = New<Texture>(side, side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            // The distance to the nearest edge: (0, 5) gives 0 and the dark outline, (1, 5) gives
            // 1 and the edge colour, (5, 5) gives 5 and the inside.
            const int rim = std::min({x, y, side - 1 - x, side - 1 - y});
            const bool isCorner = (x == 0 || x == side - 1) && (y == 0 || y == side - 1);
            Color32 color = rim == 0 ? Color32{22, 14, 30, 255} : rim == 1 ? edge : inside;
            // Unless the frame is sunk, row 10 is white from x = 1 to 10, a light along one side
            // that makes the button look raised.
            if (rim == 1 && y == side - 2 && !isSunk)
                color = {255, 255, 255, 255};
            picture->SetPixel(x, y, isCorner ? Color32{} : color);
        }
    picture->Apply();
    const Ref<Sprite> sprite = New<Sprite>();
    sprite->Picture = picture;
    sprite->Area = {0, 0, side, side};
    sprite->Border = {4, 4, 4, 4};
    return sprite;
}

// Input has to move on before the pointer events are worked out, and these come before the tick.
// Destroyed objects leave before the picture is drawn. Waiting routines are not resumed here. A
// count of zero or less plays nothing.
void Gallery::Frames(int count)
{
    while (count-- > 0) {
        Input::NextFrame();
        Clock::Advance(Clock::FrameSeconds);
        PointerEvents::Update();
        Scene::Tick();
        Scene::EndFrame();
        Renderer::DrawFrame();
    }
}

void Gallery::Tap(Vec2 place)
{
    // Layout units become pixels: at a scale of 4, (20, 20) is pressed at (80, 80). Press and
    // release get a frame each, so that the controls see both states.
    Input::PressPointer(place * float(Window::PixelScale()));
    Frames();
    Input::ReleasePointer();
    Frames();
}

void Gallery::Save(const std::string& name) const
{
    const char* folder = std::getenv("TEST_PICTURES");
    if (!folder)
        return;
    const Ref<Texture> picture = Renderer::CaptureScreen();
    // The folder must exist already, since opening a file stream doesn't create one. Binary mode
    // keeps the PNG's bytes unchanged.
    std::ofstream(std::string(folder) + "/" + name + ".png", std::ios::binary) << picture->ToPng();
}
