/*
 * Gives each cell of a drawing the texture of its material. Roughen runs for one cell at a time:
 * it stores the finish and the cell's place in the pattern, then shifts light or accent by that
 * finish. Ice and Fray run over a whole canvas afterwards and rely on the finish and grain that
 * Roughen stored. Both read from a copy of the canvas, so their result doesn't depend on cells
 * they have already changed.
 */
#include "FigureScene.h"

// Surfaces. Small patterns keep to the picture's pixels and move with their bone; folds turn with it, too.
namespace Figure {

namespace {

// Returns a number between 0 and 1, always the same for the same place.
float Noise(int x, int y)
{
    // Unsigned arithmetic wraps without harm, so negative places work as well. The result can be 0
    // but stays below 1, which lets callers scale it and cut it to a whole number.
    uint32_t bits = uint32_t(x) * 0x9e3779b1u + uint32_t(y) * 0x85ebca77u + 0x165667b1u;
    bits = (bits ^ bits >> 15) * 0x2c1b3c6du;
    return float((bits ^ bits >> 13) >> 8 & 0xffff) / 0x10000;
}

int Wrapped(int value, int period)
{
    // The remainder of a negative number is negative in C++; adding the period mends that. For -1
    // and 4: -1, then 3, so patterns run on across the anchor instead of mirroring there.
    return (value % period + period) % period;
}

int Tile(int value, int period)
{
    // Rounds down, also below zero: -1 with period 4 gives (-1 - 3) / 4 = -1, not 0.
    return (value - Wrapped(value, period)) / period;
}

// A few long valleys slant across the bone. They grow out of the shade and end in the light.
void Fold(Cell& cell, const Form& form, Vec point, float zoom)
{
    constexpr float Apart = 9, Slant = 0.5f, EndsAt = 0.72f;
    const Vec along = Unit(form.Turn.Y * Vec{1, 1, 0}), away = point - form.Anchor;
    // The noise depends on the bone alone: it shifts all folds of one bone together, so that
    // neighbouring bones don't show theirs at the same places.
    const float down = Dot(away, along) + Dot(away, Turned(along, 90)) * Slant + Noise(0, form.Bone) * Apart;
    const float across = down - std::floor(down / Apart) * Apart;
    // A valley narrows as the light grows: at light 0.3 it is 1.68 wide, at 0.6 it would be 0.48
    // and is held at 1.1 divided by the zoom, about one pixel.
    if (cell.Light > 0.15f && cell.Light < EndsAt && across < std::max(1.1f / zoom, (EndsAt - cell.Light) * 4))
        cell.Accent = -1;
}

void Comb(Cell& cell)
{
    // Every strip of 4 columns slides by 0 to 5 rows of its own, otherwise the tufts would line up
    // in rows.
    const int x = cell.GrainX, y = cell.GrainY + int(Noise(Tile(x, 4), 0) * 6);
    cell.Light += (Noise(x, Tile(y, 3)) - 0.5f) * 0.3f;
    const int inX = Wrapped(x, 4), inY = Wrapped(y, 6);
    if ((inX == 1 && inY < 2) || (inX == 2 && inY == 2))
        cell.Accent = -1;
}

void Scale(Cell& cell)
{
    // Each row of scales is 3 pixels high and moves on by 2, half a scale's width, so that the
    // scales overlap like tiles.
    const int inX = Wrapped(cell.GrainX + 2 * Tile(cell.GrainY, 3), 4), inY = Wrapped(cell.GrainY, 3);
    if (inY == 0 ? inX != 0 : inY == 1 && inX == 0)
        cell.Accent = -1;
}

// Hard light with a slanting glint; rivets along the upper and lower edges of boxes and drums.
void Polish(Cell& cell, const Form& form, Vec point, float zoom)
{
    constexpr float Inset = 1.8f, Apart = 4.5f, LeastPlate = 3.5f;
    // Spreads the light away from the middle: 0.8 becomes 0.905, 0.2 becomes 0.095.
    cell.Light = 0.5f + (cell.Light - 0.5f) * 1.35f;
    const Vec away = point - form.Middle;
    const float glint = away.x - away.y * 0.6f + form.Reach * 0.25f;
    if (std::abs(glint) < 0.9f || (form.Reach > 8 && std::abs(glint - 2.6f) < 0.45f))
        cell.Accent = 1;
    // Rivets sit 1.8 inside both edges; on a thinner plate the two rows would run into each other.
    if ((form.Shape != Solid::Box && form.Shape != Solid::Drum) || form.Size.y < LeastPlate)
        return;
    const float fromEdge = std::abs(std::abs(form.Turn.In(away).y) - form.Size.y + Inset);
    const float fromRivet = std::abs(std::remainder(Dot(away, Turned(form.Turn.Y, 90)), Apart));
    if (std::max(fromEdge, fromRivet) < std::max(0.5f / zoom, 0.4f))
        cell.Accent = -2;
}

}

void Roughen(Cell& cell, const Form& form, Vec point, float zoom)
{
    cell.Finish = form.Finish;
    // The anchor is rounded by itself, so the pattern moves with its bone in whole pixels and
    // doesn't flicker.
    cell.GrainX = int(std::floor(point.x * zoom) - std::round(form.Anchor.x * zoom));
    cell.GrainY = int(std::floor(point.y * zoom) - std::round(form.Anchor.y * zoom));
    switch (form.Finish) {
    case Surface::Plain:
    case Surface::Iced:
        return;
    case Surface::Cloth:
    case Surface::Rags:
        return Fold(cell, form, point, zoom);
    case Surface::Fur:
        return Comb(cell);
    case Surface::Scales:
        return Scale(cell);
    case Surface::Metal:
        return Polish(cell, form, point, zoom);
    case Surface::Sequins:
        // Every second pixel, as on a chessboard, gets an accent, and about three in ten of those
        // sparkle. Depth goes into the noise, so the sparkle changes as the surface moves nearer
        // or farther.
        if (Wrapped(cell.GrainX + cell.GrainY, 2) == 0)
            cell.Accent = Noise(cell.GrainX, cell.GrainY + int(point.z)) < 0.3f ? 2 : -1;
    }
}

void Ice(Canvas& canvas, float zoom)
{
    enum Tone { Side, Toasted, Dough, Risen, Sugar };
    const int thick = int(std::lround(2 * zoom)), inset = int(std::lround(5 * zoom));
    const Canvas before = canvas;
    for (int y = 0; y < canvas.Height; ++y)
        for (int x = 0; x < canvas.Width; ++x) {
            Cell& cell = canvas.At(x, y);
            if (cell.Finish != Surface::Iced || cell.Fixed)
                continue;
            // The biscuit's top is the cut-out without the side that shows to the left and below.
            const auto isCutOut = [&](int dx, int dy) {
                const Cell& other = before.Get(x + dx, y + dy);
                return other.Group == cell.Group || (other.Fixed && other.Depth > cell.Depth); // or what is stuck on it
            };
            // A spot belongs to the top only if the cut-out also covers the spot 2 to the left and
            // 1 below, at zoom 1.
            const auto isTop = [&](int dx, int dy) { return isCutOut(dx, dy) && isCutOut(dx - thick, dy + thick / 2); };
            // Stays at 99 if no edge lies within the searched square, which counts as deep inside.
            // The square reaches past the widest ring, 4.2 plus 0.35 of noise.
            float toEdge = 99;
            for (int dy = -inset - 1; dy <= inset + 1; ++dy)
                for (int dx = -inset - 1; dx <= inset + 1; ++dx)
                    if (!isTop(dx, dy))
                        toEdge = std::min(toEdge, std::hypot(float(dx), float(dy)) / zoom);
            const float pore = Noise(cell.GrainX, cell.GrainY);
            const float inward = toEdge + (pore - 0.5f) * 0.7f;
            if (toEdge < 1.2f)
                cell.Tone = toEdge == 0 ? Side : isTop(0, -1) ? Toasted : Risen;
            else if (inward < 4.2f)
                cell.Tone = toEdge < 2.2f && !isTop(0, 2) ? Toasted : Dough;
            else
                cell.Tone = pore < 0.025f ? Dough : pore > 0.985f ? Sugar : Risen;
            // Keeps Fray from growing fur or rags over the finished biscuit.
            cell.Fixed = true;
        }
}

void Fray(Canvas& canvas)
{
    // Without the copy, grown pixels would grow again and the fringe would run on.
    const Canvas before = canvas;
    for (int y = 0; y < canvas.Height; ++y)
        for (int x = 0; x < canvas.Width; ++x) {
            const Cell& cell = before.Get(x, y);
            if (cell.Finish != Surface::Fur && cell.Finish != Surface::Rags)
                continue;
            // Grows over clear pixels, and over other materials that lie no nearer.
            const auto grow = [&](int dx, int dy) {
                const Cell& other = before.Get(x + dx, y + dy);
                if (canvas.Contains(x + dx, y + dy) && other.Material != cell.Material && !other.Fixed
                    && other.Depth < cell.Depth + 0.5f)
                    canvas.At(x + dx, y + dy) = cell;
            };
            // The lowest rows get no teeth, which would hang into the street.
            const bool isOnGround = canvas.Top - y <= 2;
            // Fur repeats teeth of 2, 1 and 0 pixels, rags 2, 1, 0 and 0. They show only at
            // borders, because grow leaves cells of the same material alone.
            if (const int tooth = Wrapped(cell.GrainX, cell.Finish == Surface::Fur ? 3 : 4); tooth < 2 && !isOnGround) {
                grow(0, 1);
                if (tooth == 0)
                    grow(0, 2);
            }
            if (cell.Finish == Surface::Rags)
                continue;
            if (Wrapped(cell.GrainX, 4) == 0)
                grow(0, -1);
            if (const int tuft = Wrapped(cell.GrainY, 4); tuft < 2)
                for (int side : {-1, 1}) {
                    grow(side, 0);
                    if (tuft == 0)
                        grow(2 * side, 0);
                }
        }
}

}
