#include "UI/Graphic.h"
#include "UI/GlyphAtlas.h"
#include "UI/Painter.h"

static constexpr int MostTiles = 4096; // of one image: copies of a sprite of almost no size would take for ever

namespace {

// Paints parts of an image: rectangles of its local space, each with its part of the texture.
struct ImagePainter {
    const Painter& Screen;
    const Texture& Picture;
    const Material* Look;
    Matrix2D ToScreen;
    Color32 Shade;
    bool IsUpright = ToScreen.b == 0 && ToScreen.c == 0;

    // Edges of upright images lie on whole pixels, so that neighbours meet.
    Vec2 Place(Vec2 local) const
    {
        const Vec2 at = ToScreen.Point(local);
        return IsUpright ? Vec2{std::floor(at.x + 0.5f), std::floor(at.y + 0.5f)} : at;
    }
    Vec2 Point(Vec2 pixel) const { return {pixel.x / float(Picture.Width()), pixel.y / float(Picture.Height())}; }

    void Part(Rect area, Rect pixels) const
    {
        if (area.w <= 0 || area.h <= 0)
            return;
        const Vec2 a = area.Min(), b = area.Max();
        const Vec2 p = Point(pixels.Min()), q = Point(pixels.Max());
        Vertex corners[4] = {{Place(a), p, Shade}, {Place({a.x, b.y}), {p.x, q.y}, Shade}, {Place(b), q, Shade},
            {Place({b.x, a.y}), {q.x, p.y}, Shade}};
        Screen.Quad(corners, Picture, Look);
    }
};

}

void Image::SetNativeSize()
{
    if (sprite)
        GetRect().SetSize(sprite->Size());
}

// Fills the area with copies in their own size, from the lower left. The last ones are cut off.
static void PaintCopies(const ImagePainter& painter, Rect area, Rect pixels, float pixelsPerUnit)
{
    const Vec2 tile = pixels.Size() / pixelsPerUnit;
    if (tile.x <= 0 || tile.y <= 0 || area.w / tile.x * (area.h / tile.y) > MostTiles)
        return painter.Part(area, pixels);
    for (float y = 0; y < area.h - 1e-3f; y += tile.y)
        for (float x = 0; x < area.w - 1e-3f; x += tile.x) {
            const Vec2 size{std::min(tile.x, area.w - x), std::min(tile.y, area.h - y)};
            painter.Part(
                {area.x + x, area.y + y, size.x, size.y}, {pixels.x, pixels.y, size.x * pixelsPerUnit, size.y * pixelsPerUnit});
        }
}

// The corners keep their size. The edges are stretched one way, the middle both ways, or they are repeated.
static void PaintSliced(const ImagePainter& painter, Rect area, const Sprite& sprite, bool repeats = false)
{
    const float unit = 1 / sprite.PixelsPerUnit;
    const auto [left, bottom, right, top] = sprite.Border;
    const float shrinkX = std::min(1.f, area.w / std::max((left + right) * unit, 1e-3f));
    const float shrinkY = std::min(1.f, area.h / std::max((bottom + top) * unit, 1e-3f));
    const Rect& from = sprite.Area;
    const float x[] = {area.x, area.x + left * unit * shrinkX, area.x + area.w - right * unit * shrinkX, area.x + area.w};
    const float y[] = {area.y, area.y + bottom * unit * shrinkY, area.y + area.h - top * unit * shrinkY, area.y + area.h};
    const float u[] = {from.x, from.x + left, from.x + from.w - right, from.x + from.w};
    const float v[] = {from.y, from.y + bottom, from.y + from.h - top, from.y + from.h};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            const Rect pixels{u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]};
            if (repeats)
                PaintCopies(painter, part, pixels, sprite.PixelsPerUnit);
            else
                painter.Part(part, pixels);
        }
}

static Rect ShareOf(Rect whole, FillMethod method, bool fromEnd, float share)
{
    Rect part = whole;
    float& start = method == FillMethod::Horizontal ? part.x : part.y;
    float& length = method == FillMethod::Horizontal ? part.w : part.h;
    if (fromEnd)
        start += length * (1 - share);
    length *= share;
    return part;
}

// Paints the whole sliced image, but cuts off what lies outside of the part: so a bar keeps its round end.
static void PaintSlicedShare(const ImagePainter& whole, Rect area, const Sprite& sprite, Rect part)
{
    const Vec2 a = whole.Place(part.Min()), b = whole.Place(part.Max());
    Vec2 min{std::min(a.x, b.x), std::min(a.y, b.y)}, max{std::max(a.x, b.x), std::max(a.y, b.y)};
    Painter screen = whole.Screen;
    if (screen.Clip) {
        min = {std::max(min.x, screen.Clip->x), std::max(min.y, screen.Clip->y)};
        max = {std::min(max.x, screen.Clip->Max().x), std::min(max.y, screen.Clip->Max().y)};
    }
    screen.Clip = Rect{min.x, min.y, std::max(0.f, max.x - min.x), std::max(0.f, max.y - min.y)};
    PaintSliced({screen, whole.Picture, whole.Look, whole.ToScreen, whole.Shade}, area, sprite);
}

// Returns where a ray from the middle meets the edge of the unit square. A full turn is 1, from the top and clockwise.
static Vec2 OnEdge(float turn)
{
    const float angle = turn * 6.283185307f;
    const Vec2 ray{std::sin(angle), std::cos(angle)};
    return Vec2{0.5f, 0.5f} + ray * (0.5f / std::max(std::abs(ray.x), std::abs(ray.y)));
}

// Fills the image like a clock face, with triangles from the middle to the edge. At each odd eighth of a turn lies a corner of
// the rectangle.
static void PaintRadial(const ImagePainter& painter, Rect area, Rect pixels, bool isCounterClockwise, float share)
{
    const auto corner = [&](Vec2 at) {
        if (isCounterClockwise)
            at.x = 1 - at.x;
        return Vertex{painter.ToScreen.Point(area.Min() + at * area.Size()), painter.Point(pixels.Min() + at * pixels.Size()),
            painter.Shade};
    };
    for (float from = 0; from < share;) {
        const float nextCorner = (std::floor(from * 4 - 0.5f) + 1.5f) / 4;
        const float to = std::min(share, nextCorner);
        const Vertex end = corner(OnEdge(to));
        Vertex triangle[4] = {corner({0.5f, 0.5f}), corner(OnEdge(from)), end, end};
        painter.Screen.Quad(triangle, painter.Picture, painter.Look);
        from = to;
    }
}

void Image::Paint(Painter& screen) const
{
    const Sprite* shown = stateSprite ? stateSprite.Get() : sprite.Get();
    const Texture* picture = shown ? shown->Picture.Get() : &GlyphAtlas::WhitePage();
    if (!picture)
        return;
    const Material* look = shown || material ? material.Get() : &GlyphAtlas::Look();
    const ImagePainter painter{screen, *picture, look, GetRect().ToWorld(), screen.Shade(color)};
    Rect area = GetRect().LocalRect();
    const Rect pixels = shown ? shown->Area : GlyphAtlas::WhitePixels();
    if (PreservesAspect && shown && pixels.w > 0 && pixels.h > 0) {
        const float scale = std::min(area.w / pixels.w, area.h / pixels.h);
        const Vec2 size = pixels.Size() * scale, rest = area.Size() - size;
        area = {area.x + rest.x / 2, area.y + rest.y / 2, size.x, size.y};
    }

    if (Mode == ImageMode::Filled) {
        const float share = FillAmount > 0 ? std::min(FillAmount, 1.f) : 0;
        if (Fill == FillMethod::Radial && share < 1)
            return PaintRadial(painter, area, pixels, FillsFromEnd, share);
        if (shown && shown->Border != std::array<float, 4>{} && painter.IsUpright)
            return PaintSlicedShare(painter, area, *shown, ShareOf(area, Fill, FillsFromEnd, share));
        return painter.Part(ShareOf(area, Fill, FillsFromEnd, share), ShareOf(pixels, Fill, FillsFromEnd, share));
    }
    if (shown && Mode == ImageMode::Sliced)
        return PaintSliced(painter, area, *shown);
    if (shown && Mode == ImageMode::Tiled)
        return PaintSliced(painter, area, *shown, true);
    painter.Part(area, pixels);
}
