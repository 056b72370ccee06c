#include "Render/DebugDraw.h"
#include "Render/Batch.h"
#include "Render/Camera.h"
#include "Render/Window.h"
#include "Scene/Scene.h"
#include "UI/Input.h"

#include <numbers>

namespace DebugDraw {

constexpr int CircleSides = 24;
constexpr int ButtonTextSize = 26;

// Letters from the space to the underscore, three dots wide and five high: an octal digit for each row. So no font has to be
// loaded.
constexpr int GlyphWidth = 3, GlyphHeight = 5;
constexpr uint16_t Glyphs[] = {000000, 022202, 055000, 057575, 036236, 051245, 025257, 022000, 012221, 042224, 052500, 002720,
    000024, 000700, 000002, 011244, 075557, 026227, 071747, 071317, 055711, 074717, 074757, 071122, 075757, 075717, 002020,
    002024, 012421, 007070, 042124, 061202, 025743, 025755, 065656, 034443, 065556, 074647, 074644, 034553, 055755, 072227,
    011152, 055655, 044447, 057755, 065555, 025552, 065644, 025563, 065655, 034216, 072222, 055557, 055552, 055775, 055255,
    055222, 071247, 032223, 044211, 062226, 025000, 000007};

static std::vector<Shape> shapes;
static Shape open; // between Begin and End
static int openCorners = 0;
static Vec2 texturePoint;
static bool isOnScreen = false;

OnScreen::OnScreen()
    : wasOnScreen(std::exchange(isOnScreen, true))
{
}

OnScreen::~OnScreen()
{
    isOnScreen = wasOnScreen;
}

static Vec2 ToScreen(Vec2 point, bool isThere)
{
    return isThere || !Camera::Main() ? point : Camera::Main()->WorldToScreen(point);
}

static void Add(Shape shape)
{
    shape.Tint = CurrentColor;
    shape.IsOnScreen = isOnScreen;
    if (IsOn)
        shapes.push_back(shape);
}

void Line(Vec3 from, Vec3 to)
{
    Add({.Kind = Primitive::Lines, .Corners = {from.XY(), to.XY()}});
}

void Box(Vec3 center, Vec3 size, bool isSolid)
{
    const Vec2 min = (center - size / 2).XY(), max = (center + size / 2).XY();
    const Shape box{.Kind = Primitive::Quads, .Corners = {min, {min.x, max.y}, max, {max.x, min.y}}};
    if (isSolid)
        return Add(box);
    for (int side = 0; side < 4; ++side)
        Line(box.Corners[side], box.Corners[(side + 1) % 4]);
}

void Circle(Vec3 center, float radius, bool isSolid)
{
    const auto rim = [&](int side) {
        const float angle = side * 2 * std::numbers::pi_v<float> / CircleSides;
        return center.XY() + Vec2{std::cos(angle), std::sin(angle)} * radius;
    };
    for (int side = 0; side < CircleSides; ++side)
        if (isSolid)
            Add({.Kind = Primitive::Quads, .Corners = {center.XY(), rim(side), rim(side + 1), center.XY()}});
        else
            Line(rim(side), rim(side + 1));
}

static void Letter(Vec2 topLeft, char character, float dot, bool isBold)
{
    const size_t index = size_t(std::toupper(uint8_t(character)) - ' ');
    const unsigned dots = Glyphs[index < std::size(Glyphs) ? index : '?' - ' '];
    for (int i = 0; i < GlyphWidth * GlyphHeight; ++i)
        if (dots >> (GlyphWidth * GlyphHeight - 1 - i) & 1)
            Box(topLeft + Vec2{i % GlyphWidth + 0.5f, -(i / GlyphWidth) - 0.5f} * dot, {dot + isBold, dot}, true);
}

void Text(Vec3 topLeft, std::string_view text, int size, bool isBold)
{
    const Vec2 start = ToScreen(topLeft.XY(), isOnScreen);
    const float dot = float(std::max(1, Round(size / float(GlyphHeight + 1))));
    const OnScreen screen;
    Vec2 place{float(Round(start.x)), float(Round(start.y))};
    for (const char character : text) {
        if (character == '\n') {
            place = {float(Round(start.x)), place.y - dot * (GlyphHeight + 1)};
            continue;
        }
        Letter(place, character, dot, isBold);
        place.x += dot * (GlyphWidth + 1);
    }
}

bool Button(Rect area, std::string_view text)
{
    const OnScreen screen;
    const Color ink = std::exchange(CurrentColor, Color::Black().WithAlpha(0.75f));
    Box(area.Center(), area.Size(), true);
    CurrentColor = ink;
    Box(area.Center(), area.Size(), false);
    Text(Vec2{area.x + ButtonTextSize, area.Center().y + ButtonTextSize / 2}, text, ButtonTextSize);
    return Input::PointerPressed() && area.Contains(Input::PointerPosition());
}

void Begin(Primitive primitive, Ref<Texture> picture, Ref<Material> material)
{
    open = {.Kind = primitive, .Picture = picture, .Look = material};
    openCorners = 0;
}

void TexCoord(Vec2 point)
{
    texturePoint = point;
}

void Vertex(Vec3 position)
{
    open.Corners[openCorners] = position.XY();
    open.Points[openCorners] = texturePoint;
    if (++openCorners < (open.Kind == Primitive::Lines ? 2 : 4))
        return;
    Add(open);
    openCorners = 0;
}

void End()
{
    Begin(Primitive::Lines);
    texturePoint = {};
}

const std::vector<Shape>& Shapes()
{
    return shapes;
}

static const Texture& Blank()
{
    static Ref<Texture> blank;
    if (!blank) {
        blank = New<Texture>(1, 1);
        blank->SetPixel(0, 0, {255, 255, 255, 255});
        blank->Apply();
    }
    return *blank;
}

static void PaintShape(const Shape& shape)
{
    ::Vertex corners[4];
    for (int i = 0; i < 4; ++i)
        corners[i] = {ToScreen(shape.Corners[i], shape.IsOnScreen), shape.Picture ? shape.Points[i] : Vec2{0.5f, 0.5f},
            Color32(shape.Tint)};
    if (shape.Kind == Primitive::Lines) {
        const Vec2 from = corners[0].Position, to = corners[1].Position;
        const Vec2 along = (to - from).Normalized() * std::max(0.5f, Window::PixelScale() / 4.f), side{-along.y, along.x};
        corners[0].Position = from - along - side;
        corners[1].Position = from - along + side;
        corners[2].Position = to + along + side;
        corners[3].Position = to + along - side;
    }
    Batch::Shared().Quad(corners, shape.Picture ? *shape.Picture : Blank(), shape.Look.Get());
}

void Paint()
{
    if (IsOn)
        Scene::SendDrawGizmos();
    for (const Shape& shape : shapes)
        PaintShape(shape);
    shapes.clear();
}

}
