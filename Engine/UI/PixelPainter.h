#pragma once
#include "UI/GlyphAtlas.h"
#include "UI/Painter.h"

// Paints rectangles that are given in dots of a pixel face. Edges of upright ones lie on whole pixels, as those of images do.
struct PixelPainter {
    const Painter& Screen;
    const Matrix2D& ToScreen;
    Vec2 Corner;
    float DotSize;

    bool IsUpright() const { return ToScreen.b == 0 && ToScreen.c == 0; }
    Vec2 Place(Vec2 dots) const
    {
        const Vec2 at = ToScreen.Point(Corner + Vec2{std::round(dots.x), std::round(dots.y)} * DotSize);
        return IsUpright() ? Vec2{std::floor(at.x + 0.5f), std::floor(at.y + 0.5f)} : at;
    }

    void Draw(const Texture& picture, Rect from, Rect to, Color color, const Material* look = nullptr) const
    {
        if (to.h <= 0 || color.a <= 0)
            return;
        const Vec2 size{float(picture.Width()), float(picture.Height())};
        const Vec2 a = to.Min(), b = to.Max(), p{from.x / size.x, from.y / size.y},
                   q{from.Max().x / size.x, from.Max().y / size.y};
        const Color32 shade = Screen.Shade(color);
        const Vec2 low = Place(a), high = Place(b);
        Vertex corners[4] = {{low, p, shade}, {IsUpright() ? Vec2{low.x, high.y} : Place({a.x, b.y}), {p.x, q.y}, shade},
            {high, q, shade}, {IsUpright() ? Vec2{high.x, low.y} : Place({b.x, a.y}), {q.x, p.y}, shade}};
        Screen.Quad(corners, picture, look);
    }

    // Draws the rows of a glyph's area from the first up to the end.
    void DrawRows(const Texture& picture, Rect area, Vec2 at, float first, float end, Color color) const
    {
        Draw(picture, {area.x, area.y + first, area.w, end - first}, {at.x, at.y + first, area.w, end - first}, color);
    }

    void Fill(Rect area, Color color) const
    {
        Draw(GlyphAtlas::WhitePage(), GlyphAtlas::WhitePixels(), area, color, &GlyphAtlas::Look());
    }
};
