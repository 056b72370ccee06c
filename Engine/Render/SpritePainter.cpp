#include "Render/SpritePainter.h"
#include "Render/Batch.h"
#include "Render/Camera.h"
#include "Render/SpriteRenderer.h"
#include "Scene/Transform.h"

// An entry of the list of live sprites. It holds all that sorting needs, so that sorting doesn't read the sprites themselves.
struct PaintedSprite {
    uint64_t Order; // sorting layer, then order within it
    int Id;         // for equal orders: as the sprites were made
    SpriteRenderer* Sprite;
    const Transform* Place;

    bool operator<(const PaintedSprite& o) const { return Order != o.Order ? Order < o.Order : Id < o.Id; }
};

static std::vector<PaintedSprite> sprites;
static bool hasGaps = false;
static bool isSorted = true;

static void CloseGaps()
{
    if (std::exchange(hasGaps, false))
        std::erase_if(sprites, [](const PaintedSprite& entry) { return !entry.Sprite; });
}

void SpritePainter::Add(SpriteRenderer& sprite)
{
    if (hasGaps && sprites.size() == sprites.capacity()) // Paint closes gaps, too, but may not run for a long time
        CloseGaps();
    sprites.push_back({0, sprite.Id(), &sprite, &sprite.GetTransform()});
    OrderChanged();
}

void SpritePainter::OrderChanged()
{
    isSorted = false;
}

void SpritePainter::Remove(SpriteRenderer& sprite)
{
    if (const auto found = std::ranges::find(sprites, &sprite, &PaintedSprite::Sprite); found != sprites.end())
        found->Sprite = nullptr;
    hasGaps = true;
}

bool SpritePainter::Shows(const Texture& picture)
{
    return std::ranges::any_of(sprites, [&](const PaintedSprite& entry) {
        const Sprite* sprite = entry.Sprite ? entry.Sprite->sprite.Get() : nullptr;
        return sprite && sprite->Picture.Id() == picture.Id();
    });
}

void SpritePainter::Sort()
{
    CloseGaps();
    if (std::exchange(isSorted, true))
        return;
    const auto fromLowest = [](int value) { return uint32_t(value) ^ 0x80000000u; };
    for (PaintedSprite& entry : sprites)
        entry.Order = uint64_t(fromLowest(entry.Sprite->sortingLayer)) << 32 | fromLowest(entry.Sprite->sortingOrder);
    if (!std::is_sorted(sprites.begin(), sprites.end()))
        std::sort(sprites.begin(), sprites.end());
}

// Rounds to whole pixels. Many places lie halfway between two pixels, some of them not quite exactly: the nudge makes all of
// these round the same way.
Vec2 SpritePainter::WholePixels(Vec2 point) const
{
    static constexpr Vec2 Nudge{0.01f, 0.01f};
    static constexpr Vec2 Whole{3 << 22, 3 << 22}; // floats as large as this have no fraction: the sum is rounded
    return (point * pixels + Nudge + Whole - Whole) * unitsPerPixel;
}

// Loads the next sprites into the processor's cache. They lie all over the memory, and waiting for it would take longer than
// painting them.
void SpritePainter::FetchAhead(size_t present)
{
    static constexpr size_t Near = 4, Far = 8, CacheLine = 64;
    const auto fetch = [](const auto* thing) {
        for (size_t offset = 0; offset < sizeof *thing; offset += CacheLine)
            __builtin_prefetch(reinterpret_cast<const char*>(thing) + offset);
    };
    if (present + Far >= sprites.size())
        return;
    fetch(sprites[present + Far].Sprite);
    fetch(sprites[present + Far].Place);
    const PaintedSprite& soon = sprites[present + Near];
    if (soon.Place->parent)
        fetch(soon.Place->parent);
}

void SpritePainter::Paint(const Camera& camera, Vec2 targetSize)
{
    Sort();
    SpritePainter painter;
    painter.mask = camera.Mask;
    painter.pixels = targetSize.y / (camera.Size * 2);
    painter.unitsPerPixel = 1 / painter.pixels;
    painter.frame = Clock::Frame();
    const Vec2 center = camera.GetTransform().Position2(), settled = painter.WholePixels(center);
    painter.move = center - std::exchange(camera.paintedFrom, center);
    painter.shift = settled - center;
    const Vec2 size = targetSize / painter.pixels, corner = settled - size * 0.5f;
    painter.view = {corner.x, corner.y, size.x, size.y};

    painter.batch.SetProjection(painter.view);
    for (size_t i = 0; i < sprites.size(); ++i) {
        FetchAhead(i);
        painter.Paint(*sprites[i].Sprite, *sprites[i].Place);
    }
    painter.batch.Flush();
}

// A figure that moves less on the screen than the world does is moving along with the camera. It then gets the same shift to
// whole pixels as the camera.
void SpritePainter::Follow(const Transform& whole, Vec2 place) const
{
    PixelHold& hold = whole.hold;
    if (hold.Frame == frame)
        return;
    if (hold.Frame == frame - 1) {
        const Vec2 onScreen = place - hold.Place - move;
        if (std::abs(onScreen.x) < std::abs(move.x))
            hold.Shift.x = shift.x;
        if (std::abs(onScreen.y) < std::abs(move.y))
            hold.Shift.y = shift.y;
    } else {
        hold.Shift = {};
    }
    hold.Place = place;
    hold.Frame = frame;
}

Vec2 SpritePainter::Settle(const Transform& transform, Vec2 corner, bool isUpright) const
{
    // The figure or layer that the sprite belongs to: the topmost object that has a place of its own.
    const Transform* whole = &transform;
    for (const Transform* above = transform.parent; above; above = above->parent)
        if (above->localPosition.x != 0 || above->localPosition.y != 0)
            whole = above;
    const Matrix2D& matrix = whole->toWorld; // up to date, because the sprite's own is
    const Vec2 place{matrix.tx, matrix.ty};
    Follow(*whole, place);

    // A sprite that is turned or stretched has no edges that could lie on pixels.
    const Vec2 within = corner - place;
    return WholePixels(place + whole->hold.Shift) + (isUpright ? WholePixels(within) : within);
}

void SpritePainter::Paint(const SpriteRenderer& renderer, const Transform& transform) const
{
    const Sprite* sprite = renderer.sprite.Get();
    const Texture* picture = sprite ? sprite->Picture.Get() : nullptr;
    if (!picture || (mask != ~0u && !(mask >> (renderer.Owner().Layer & 31) & 1)))
        return;
    const Matrix2D& matrix = transform.ToWorld();
    const Rect local = renderer.LocalRect(*sprite);
    const bool isUpright = matrix.b == 0 && matrix.c == 0 && std::abs(matrix.a) == 1 && std::abs(matrix.d) == 1;
    const Vec2 corner = Settle(transform, matrix.Point(local.Min()), isUpright) + renderer.shift;
    const Vec2 right = Vec2{matrix.a, matrix.b} * local.w, up = Vec2{matrix.c, matrix.d} * local.h;

    const Vec2 apart = corner + (right + up) * 0.5f - view.Center();
    const Vec2 size{std::abs(right.x) + std::abs(up.x), std::abs(right.y) + std::abs(up.y)};
    if (renderer.color.a <= 0 || std::abs(apart.x) * 2 >= size.x + view.w || std::abs(apart.y) * 2 >= size.y + view.h)
        return;

    const Vec2 pixel{1 / float(picture->Width()), 1 / float(picture->Height())};
    Vec2 from = sprite->Area.Min() * pixel, to = sprite->Area.Max() * pixel;
    if (renderer.flipX)
        std::swap(from.x, to.x);
    if (renderer.flipY)
        std::swap(from.y, to.y);
    const Color32 paint = renderer.color == Color::White() ? Color32{255, 255, 255, 255} : Color32(renderer.color);
    const auto draw = [&](Vec2 start, const Material* material) {
        batch.Quad({{start, from, paint}, {start + up, {from.x, to.y}, paint}, {start + up + right, to, paint},
                       {start + right, {to.x, from.y}, paint}},
            *picture, material, &renderer.properties);
    };
    const Material* material = renderer.material.Get();
    if (const Material* contour = material ? material->Contour.Get() : nullptr)
        for (const Vec2 side : {Vec2{-1, 0}, Vec2{1, 0}, Vec2{0, -1}, Vec2{0, 1}})
            draw(corner + side * unitsPerPixel, contour);
    draw(corner, material);
}
