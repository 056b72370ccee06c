/*
 * Checks what cameras show and how they turn points of the view, the screen and the world into
 * each other. The fixture supplies a hidden window and a first camera, Eye. The tests place small
 * coloured sprites, draw a frame and compare its pixels as rows of letters. Further cameras,
 * render textures and filters are then added, to see who draws in which order and onto what.
 */
#include "Engine/Render/RenderFixture.h"
#include "Render/PictureShader.h"

using CameraTest = RenderTest;

namespace {

// A window size to ask for, and the size of the picture that must come of it.
struct Size {
    int Width, Height;
    int PictureWidth, PictureHeight;
};

// Expects that all conversions of the camera agree on this point.
void ExpectPoint(const Camera& camera, Vec2 view, Vec2 screen, Vec2 world)
{
    // View points run from 0 to 1 and screen points count pixels of the picture, both from the
    // bottom left. A hundredth of a unit is allowed for rounding.
    const auto expectNear = [](Vec2 a, Vec2 b) { EXPECT_LT(Distance(a, b), 0.01f) << a.x << ", " << a.y; };
    expectNear(camera.ViewToWorld(view).XY(), world);
    expectNear(camera.ScreenToWorld(screen).XY(), world);
    expectNear(camera.WorldToView(world), view);
    expectNear(camera.WorldToScreen(world), screen);
}

}

TEST_F(CameraTest, FillsEveryWindowAndConvertsItsPoints)
{
    // The picture is always 180 world units high, at a whole number of pixels per unit, and here
    // 320 to 420 units wide. So 1366 x 768 gives 4 pixels per unit and 340 x 180 units, which is
    // 1360 x 720. The picture may be larger than its window, as for 900 x 700.
    const Size sizes[] = {{1280, 720, 1280, 720}, {1366, 768, 1360, 720}, {1920, 1017, 1920, 900}, {3440, 1440, 3360, 1440},
        {640, 1200, 640, 360}, {321, 181, 320, 180}, {900, 700, 960, 540}, {700, 300, 840, 360}, {160, 90, 320, 180}};
    Eye->GetTransform().SetLocalPosition(Vec2{1000, -20});
    for (const Size& size : sizes) {
        SCOPED_TRACE(fmt::format("{} x {}", size.Width, size.Height));
        Window::Resize(size.Width, size.Height);
        EXPECT_EQ(Window::Width(), size.PictureWidth);
        EXPECT_EQ(Window::Height(), size.PictureHeight);
        // Half the width of the view in world units: 1280 pixels at 4 per unit are 320 units, so
        // the view reaches from 840 to 1160.
        const float half = Window::Width() / float(Window::PixelScale()) / 2;
        ExpectPoint(*Eye, {0, 0}, {0, 0}, {1000 - half, -110});
        ExpectPoint(*Eye, {1, 1}, {float(Window::Width()), float(Window::Height())}, {1000 + half, 70});
        // Puts a sprite of one pixel exactly into the bottom left corner, to prove that drawing
        // agrees with the conversions.
        Place(WholeSprite(Paint({"r"})), Vec2{1000 - half, -110});
        EXPECT_EQ(Seen(int(1000 - half), -110, 2, 1), "r.");
    }
}

TEST_F(CameraTest, SeesItsLayersAndDrawsInOrderIntoItsPart)
{
    Layers::Add("Ghosts");
    const Ref<SpriteRenderer> ghost = Place(WholeSprite(Paint({"r"})), {0, 0});
    ghost->Owner().Layer = Layers::ByName("Ghosts");
    EXPECT_GT(Layers::ByName("Ghosts"), 5);
    EXPECT_EQ(Layers::ByName("Nobody"), -1);
    // The mask has a bit for each layer. Without the ghost's bit this camera skips it, and as no
    // other camera draws it, it is not seen at all.
    Eye->Mask = ~(1u << ghost->Owner().Layer);
    EXPECT_EQ(Seen(0, 0, 1, 1), ".");
    EXPECT_FALSE(ghost->IsSeen());

    const Ref<Camera> second = SceneObject::Create("second")->Add<Camera>();
    second->Order = -1;
    EXPECT_EQ(Camera::Main(), second.Get());
    EXPECT_EQ(Seen(0, 0, 1, 1), "."); // the first camera draws later, and clears what the second has drawn
    second->Order = 1;
    second->Clears = false;
    EXPECT_EQ(Seen(0, 0, 1, 1), "r");
    EXPECT_TRUE(ghost->IsSeen());
    ghost->GetTransform().SetLocalScale({4, 4, 1});
    // The part is 160 x 90 pixels at the bottom right, with its centre at (240, 45). At half size
    // the sprite of 4 x 4 units covers 2 x 2 pixels from there, hence "rr." at 240.
    second->ScreenPart = {0.5f, 0, 0.5f, 0.5f}; // the picture is half as large, and centred in that part
    EXPECT_EQ(SeenRow(45).find("rr."), 240u);
}

// The game wipes its screen like this: the first camera draws the world into a texture. A second camera shows that texture
// through a material, and draws what it sees itself on top.
TEST_F(CameraTest, SecondCameraShowsTheWorldThroughATransition)
{
    Window::Resize(640, 360);
    Place(WholeSprite(Paint({"rr", "rr"})), {0, 0});
    const Ref<SpriteRenderer> fighter = Place(WholeSprite(Paint({"g"})), {1, 0});
    // Only the second camera's mask singles this layer out, so the fighter stays visible above the
    // wipe.
    fighter->Owner().Layer = 9;

    const Ref<Texture> shape = New<Texture>(320, 180);
    for (int y = 0; y < 180; ++y)
        for (int x = 0; x < 320; ++x)
            shape->SetPixel(x, y, x < 161 ? Color32{50, 50, 50, 255} : Color32{200, 200, 200, 255});
    shape->Apply();
    const Ref<RenderTexture> aside = New<RenderTexture>(640, 360);
    // The second camera's own picture arrives as _MainTex. Its colours are added unweighted, as
    // they are already multiplied by their alpha.
    PictureShader::Add("Wipe", R"(
uniform sampler2D _MainTex, _World, _Shape;
uniform vec4 _Color;
uniform float _Cutoff;
in vec2 point;
out vec4 result;
void main() {
    vec4 above = texture(_MainTex, point);
    vec3 below = texture(_Shape, point).r < _Cutoff ? _Color.rgb : texture(_World, point).rgb;
    result = vec4(below * (1. - above.a) + above.rgb, 1);
}
)");
    const Ref<Material> wipe = New<Material>();
    wipe->Shader = "Wipe";
    wipe->Properties.Set(PropertyOf("_World"), Ref<Texture>(aside));
    wipe->Properties.Set(PropertyOf("_Shape"), shape);
    wipe->Properties.Set(PropertyOf("_Color"), Color(0, 0, 1, 0));
    const auto seenAt = [&](float cutoff) {
        wipe->Properties.Set(PropertyOf("_Cutoff"), cutoff);
        return Seen(-1, 0, 4, 2);
    };

    const float aspect = Eye->Aspect();
    Eye->Target = aside;
    // Drawing into a texture of the same proportions must not change the aspect.
    EXPECT_EQ(Eye->Aspect(), aspect);
    const Ref<Camera> second = SceneObject::Create("second")->Add<Camera>();
    second->Order = 1;
    second->Mask = 1u << 9;
    second->Filter = [&](Texture& picture, RenderTexture* target) { Renderer::Blit(picture, target, wipe.Get()); };

    EXPECT_EQ(seenAt(0), ".rr./.rg.");
    // Dark is 50 / 255, about 0.2, and light 200 / 255, about 0.8. A cutoff of 0.5 therefore turns
    // the two left columns blue and leaves the others.
    EXPECT_EQ(seenAt(0.5f), "bbr./bbg.");
    EXPECT_EQ(seenAt(1), "bbbb/bbgb");
    second->Owner().SetActive(false);
    Eye->Target = nullptr;
    EXPECT_EQ(Seen(-1, 0, 4, 2), ".rr./.rg.");
}

TEST_F(CameraTest, FilterThatCopiesNothingOrFailsLeavesTheScreenDark)
{
    Place(WholeSprite(Paint({"r"})), {0, 0});
    Eye->Filter = [](Texture&, RenderTexture*) {};
    EXPECT_EQ(Seen(0, 0, 1, 1), ".");
    // An exception in a filter must not escape from drawing the frame. It only leaves the screen
    // dark.
    Eye->Filter = [](Texture&, RenderTexture*) { throw GameError("no material"); };
    EXPECT_EQ(Seen(0, 0, 1, 1), ".");
    Eye->Filter = [](Texture& picture, RenderTexture* target) { Renderer::Blit(picture, target); };
    EXPECT_EQ(Seen(0, 0, 1, 1), "r");
}
