#include "Render/SpritePainter.h"
#include "Render/Batch.h"
#include "Render/Camera.h"
#include "Render/SpriteRenderer.h"
#include "Scene/Transform.h"

// A list by itself: sorting walks over it alone, not over the sprites.
struct PaintedSprite {
    uint64_t Order; // sorting layer, then order within it
    int Id;         // then as they were made
    SpriteRenderer* Sprite;

    bool operator<(const PaintedSprite& o) const { return Order != o.Order ? Order < o.Order : Id < o.Id; }
};

static std::vector<PaintedSprite> sprites;
static bool hasGaps = false;

static void CloseGaps()
{
    if (std::exchange(hasGaps, false))
        std::erase_if(sprites, [](const PaintedSprite& entry) { return !entry.Sprite; });
}

void SpritePainter::Add(SpriteRenderer& sprite)
{
    if (hasGaps && sprites.size() == sprites.capacity()) // while nothing is drawn, nobody else closes them
        CloseGaps();
    sprites.push_back({0, sprite.Id(), &sprite});
}

void SpritePainter::Remove(SpriteRenderer& sprite)
{
    for (PaintedSprite& entry : sprites)
        if (entry.Sprite == &sprite)
            entry.Sprite = nullptr;
    hasGaps = true;
}

void SpritePainter::Sort()
{
    CloseGaps();
    const auto fromLowest = [](int value) { return uint32_t(value) ^ 0x80000000u; };
    for (PaintedSprite& entry : sprites)
        entry.Order = uint64_t(fromLowest(entry.Sprite->sortingLayer)) << 32 | fromLowest(entry.Sprite->sortingOrder);
    if (!std::is_sorted(sprites.begin(), sprites.end()))
        std::sort(sprites.begin(), sprites.end());
}

// To the nearest ones. Slightly off the middle: places exactly between two pixels are common, and nearly exact ones, too.
Vec2 SpritePainter::WholePixels(Vec2 point) const
{
    static constexpr float JustAboveHalf = 0.51f;
    return {std::floor(point.x * pixels + JustAboveHalf) / pixels, std::floor(point.y * pixels + JustAboveHalf) / pixels};
}

void SpritePainter::Paint(const Camera& camera, Vec2 targetSize)
{
    Sort();
    SpritePainter painter;
    painter.mask = camera.Mask;
    painter.pixels = targetSize.y / (camera.Size * 2);
    const Vec2 center = camera.GetTransform().Position2(), settled = painter.WholePixels(center);
    painter.move = center - std::exchange(camera.paintedFrom, center);
    painter.shift = settled - center;
    const Vec2 size = targetSize / painter.pixels, corner = settled - size * 0.5f;
    painter.view = {corner.x, corner.y, size.x, size.y};

    Batch::Shared().SetProjection(painter.view);
    for (const PaintedSprite& entry : sprites)
        painter.Paint(*entry.Sprite);
    Batch::Shared().Flush();
}

// What moves less on the screen than the street does moves along with the camera.
void SpritePainter::Follow(const Transform& whole, Vec2 place) const
{
    PixelHold& hold = whole.hold;
    if (hold.Frame == Clock::Frame())
        return;
    if (hold.Frame == Clock::Frame() - 1) {
        const Vec2 onScreen = place - hold.Place - move;
        if (std::abs(onScreen.x) < std::abs(move.x))
            hold.Shift.x = shift.x;
        if (std::abs(onScreen.y) < std::abs(move.y))
            hold.Shift.y = shift.y;
    } else {
        hold.Shift = {};
    }
    hold.Place = place;
    hold.Frame = Clock::Frame();
}

Vec2 SpritePainter::Settle(const Transform& transform, Vec2 corner, bool isUpright) const
{
    // The figure or layer that the sprite belongs to: the topmost object that has a place of its own.
    const Transform* whole = &transform;
    for (const Transform* above = transform.parent; above; above = above->parent)
        if (above->localPosition.x != 0 || above->localPosition.y != 0)
            whole = above;
    const Matrix2D& matrix = whole->ToWorld();
    const Vec2 place{matrix.tx, matrix.ty};
    Follow(*whole, place);

    // What is turned or stretched has no edges that could lie on pixels.
    const Vec2 within = corner - place;
    return WholePixels(place + whole->hold.Shift) + (isUpright ? WholePixels(within) : within);
}

void SpritePainter::Paint(SpriteRenderer& renderer) const
{
    const Sprite* sprite = renderer.sprite.Get();
    const Texture* picture = sprite ? sprite->Picture.Get() : nullptr;
    if (!picture || !(mask >> (renderer.Owner().Layer & 31) & 1))
        return;
    const Transform& transform = renderer.GetTransform();
    const Matrix2D& matrix = transform.ToWorld();
    const Rect local = renderer.LocalRect(*sprite);
    const bool isUpright = matrix.b == 0 && matrix.c == 0 && std::abs(matrix.a) == 1 && std::abs(matrix.d) == 1;
    const Vec2 corner = Settle(transform, matrix.Point(local.Min()), isUpright);
    const Vec2 right = matrix.Direction({local.w, 0}), up = matrix.Direction({0, local.h});
    const Vec2 corners[] = {corner, corner + up, corner + up + right, corner + right};

    const auto [left, rightmost] = std::minmax({corners[0].x, corners[1].x, corners[2].x, corners[3].x});
    const auto [bottom, top] = std::minmax({corners[0].y, corners[1].y, corners[2].y, corners[3].y});
    if (renderer.color.a <= 0 || rightmost <= view.x || left >= view.x + view.w || top <= view.y || bottom >= view.y + view.h)
        return;

    Vec2 from{sprite->Area.x / picture->Width(), sprite->Area.y / picture->Height()};
    Vec2 to{sprite->Area.Max().x / picture->Width(), sprite->Area.Max().y / picture->Height()};
    if (renderer.flipX)
        std::swap(from.x, to.x);
    if (renderer.flipY)
        std::swap(from.y, to.y);
    const Color32 paint(renderer.color);
    const PropertyBlock& own = renderer.properties;
    Batch::Shared().Quad({{corners[0], from, paint}, {corners[1], {from.x, to.y}, paint}, {corners[2], to, paint},
                             {corners[3], {to.x, from.y}, paint}},
        *picture, renderer.material.Get(), own.IsEmpty() ? nullptr : &own);
}
