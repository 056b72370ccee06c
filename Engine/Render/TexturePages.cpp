#include "Render/TexturePages.h"
#include "Render/Batch.h"
#include "Render/TiledPicture.h"

#include <epoxy/gl.h>

#include <bit>

static_assert(TiledPicture::TilesIn(TiledPicture::MaxSide) <= 64, "a row of tiles is one number of MissingTiles");

constinit TexturePages TexturePages::both[] = {TexturePages(Colors), TexturePages(Indices)};

// Returns how high a picture of that width would stand if its left edge were at that step of the outline; -1 when it would reach
// past the right edge of the page.
int TexturePages::HeightAt(size_t step, int width) const
{
    if (outline[step].X + width > Width)
        return -1;
    int y = 0;
    for (int covered = 0; covered < width; covered += outline[step++].Width)
        y = std::max(y, outline[step].Y);
    return y;
}

void TexturePages::SetDown(size_t step, int width, int top)
{
    const Step added{outline[step].X, top, width};
    const int end = added.X + width;
    while (step < outline.size() && outline[step].X + outline[step].Width <= end)
        outline.erase(outline.begin() + step);
    if (step < outline.size() && outline[step].X < end) {
        outline[step].Width -= end - outline[step].X;
        outline[step].X = end;
    }
    outline.insert(outline.begin() + step, added);
}

// Takes the smallest hole that is large enough. What is left of it, right of the picture and above it, becomes new holes.
bool TexturePages::FindHole(int width, int height, PagePlace& place)
{
    const Hole* best = nullptr;
    for (const Hole& hole : holes)
        if (hole.Width >= width && hole.Height >= height && (!best || hole.Width * hole.Height < best->Width * best->Height))
            best = &hole;
    if (!best)
        return false;
    const Hole hole = *best;
    holes.erase(holes.begin() + (best - holes.data()));
    place = {uint16_t(hole.X), uint16_t(hole.Y), uint16_t(hole.Layer), generation};
    if (hole.Width > width)
        holes.push_back({hole.X + width, hole.Y, hole.Width - width, height, hole.Layer});
    if (hole.Height > height)
        holes.push_back({hole.X, hole.Y + height, hole.Width, hole.Height - height, hole.Layer});
    return true;
}

bool TexturePages::Find(int width, int height, PagePlace& place)
{
    if (FindHole(width, height, place))
        return true;
    size_t best = outline.size();
    int bestY = Height - height + 1;
    for (size_t step = 0; step < outline.size(); ++step) {
        const int y = HeightAt(step, width);
        if (y >= 0 && y < bestY) {
            best = step;
            bestY = y;
        }
    }
    if (best == outline.size())
        return false;
    place = {uint16_t(outline[best].X), uint16_t(bestY), uint16_t(layers - 1), generation};
    SetDown(best, width, bestY + height);
    return true;
}

// Makes a texture for that many layers, and copies the present ones to it.
void TexturePages::MakeRoom(int count)
{
    room = count;
    const unsigned old = std::exchange(handle, 0);
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D_ARRAY, handle);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, kind == Indices ? GL_R8 : GL_RGBA8, Width, Height, room);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    if (layers) {
        unsigned reader = 0;
        GLint present = 0;
        glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &present);
        glGenFramebuffers(1, &reader);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, reader);
        for (int layer = 0; layer < layers; ++layer) {
            glFramebufferTextureLayer(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, old, 0, layer);
            glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, layer, 0, 0, Width, Height);
        }
        glBindFramebuffer(GL_READ_FRAMEBUFFER, unsigned(present));
        glDeleteFramebuffers(1, &reader);
        glDeleteTextures(1, &old);
    }
}

void TexturePages::AddLayer()
{
    if (layers == room)
        MakeRoom(room + 1);
    // What is still free in the last layer becomes holes, for smaller pictures.
    for (const Step& step : outline)
        if (layers && step.Y < Height)
            holes.push_back({step.X, step.Y, step.Width, Height - step.Y, layers - 1});
    ++layers;
    outline = {{0, 0, Width}};
}

void TexturePages::Prepare()
{
    if (context == Graphics::Generation())
        return;
    context = Graphics::Generation();
    layers = 0;
    MakeRoom(UsualLayers[kind]);
    StartAnew();
}

void TexturePages::StartAnew()
{
    ++generation;
    startedAt = Clock::Frame();
    layers = 0;
    holes.clear();
    AddLayer();
}

// Returns whether another layer may be used. To empty the pages is far cheaper than to make room for a new layer, so that is made
// only when a single frame needs it.
bool TexturePages::MayGrow() const
{
    return layers < room || (layers < MaxLayers && Clock::Frame() - startedAt <= 1);
}

const PagePlace* TexturePages::Add(const Texture& texture)
{
    PagePlace& place = texture.places[kind];
    // The picture's outermost pixels are doubled on all sides, since a quad's edge may read a hair beyond the picture.
    const int width = texture.width + 2, height = texture.height + 2;
    if (texture.Filter != TextureFilter::Point || !texture.width || width > Width || height > Height
        || &texture.Type() == &TypeOf<RenderTexture>())
        return nullptr;
    if (!Graphics::IsReady())
        return &(place = {}); // nothing is drawn: any place will do
    Prepare();
    while (!Find(width, height, place)) {
        Batch::Shared().Flush(); // the collected quads refer to the pages as they are now
        MayGrow() ? AddLayer() : StartAnew();
    }
    ++place.X;
    ++place.Y;
    place.MissingTiles.assign(size_t(TiledPicture::TilesIn(texture.height)), ~uint64_t(0));
    return &place;
}

void TexturePages::FillIn(const Texture& texture, const Vertex (&shown)[4])
{
    std::vector<uint64_t>& missing = texture.places[kind].MissingTiles;
    if (!texture.tiles) {
        missing.clear();
        UploadRows(texture, 0, texture.height - 1);
        return;
    }
    // With one pixel more on each side, which the quad's edges may read.
    const auto tilesAlong = [&](float Vec2::*axis, int length) {
        const auto [least, most]
            = std::minmax({shown[0].Point.*axis, shown[1].Point.*axis, shown[2].Point.*axis, shown[3].Point.*axis});
        const auto tileAt
            = [&](float pixel) { return int(std::min(float(length - 1), std::max(0.f, pixel))) / TiledPicture::TileSide; };
        return std::pair(tileAt(least * float(length) - 1), tileAt(most * float(length) + 1));
    };
    const auto [left, right] = tilesAlong(&Vec2::x, texture.width);
    const auto [bottom, top] = tilesAlong(&Vec2::y, texture.height);
    const uint64_t columns = (uint64_t(2) << right) - (uint64_t(1) << left);
    for (int row = bottom; row <= top; ++row) {
        for (uint64_t wanted = missing[size_t(row)] & columns; wanted; wanted &= wanted - 1)
            UploadTile(texture, std::countr_zero(wanted), row);
        missing[size_t(row)] &= ~columns;
    }
    if (left == 0 && bottom == 0 && right + 1 == TiledPicture::TilesIn(texture.width) && top + 1 == std::ssize(missing))
        missing.clear();
}

void TexturePages::Update(const Texture& texture, int firstRow, int lastRow)
{
    for (const Kind kind : {Colors, Indices})
        if (Graphics::IsReady() && Of(kind).IsCurrent(texture.places[kind]))
            Of(kind).UploadRows(texture, firstRow, lastRow);
}

void TexturePages::Remove(const Texture& texture)
{
    for (const Kind kind : {Colors, Indices})
        if (const PagePlace& place = texture.places[kind]; Graphics::IsReady() && Of(kind).IsCurrent(place))
            Of(kind).holes.push_back({place.X - 1, place.Y - 1, texture.width + 2, texture.height + 2, place.Layer});
}

static std::vector<uint8_t> alphas; // of the present upload; kept, so that the next one costs no allocation

void TexturePages::UploadTile(const Texture& texture, int column, int row)
{
    const std::span<const Color32> pixels = texture.UnpackTile(column, row);
    if (pixels.empty())
        return;
    const auto [x, y, width, height] = texture.tiles->TileAt(column, row);
    if (kind == Colors)
        return Upload(texture, {x, y, width, height}, pixels.data());
    alphas.resize(pixels.size());
    std::ranges::transform(pixels, alphas.data(), &Color32::a);
    Upload(texture, {x, y, width, height}, alphas.data());
}

void TexturePages::UploadRows(const Texture& texture, int firstRow, int lastRow)
{
    const Graphics::Area rows{0, firstRow, texture.width, lastRow - firstRow + 1};
    if (kind == Colors) {
        texture.NeedPixels();
        return Upload(texture, rows, &texture.pixels[size_t(firstRow) * texture.width]);
    }
    alphas.clear();
    texture.AddAlphas(firstRow, lastRow, alphas);
    Upload(texture, rows, alphas.data());
}

// Uploads the part. Where it lies at the picture's edge, its outermost pixels are doubled there.
void TexturePages::Upload(const Texture& texture, Graphics::Area part, const void* values)
{
    const PagePlace& place = texture.places[kind];
    const auto put = [&](int x, int y, int width, int height, int fromX, int fromY) {
        const size_t first = size_t(fromY) * part.Width + fromX;
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, place.X + part.X + x, place.Y + part.Y + y, place.Layer, width, height, 1,
            kind == Indices ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE,
            static_cast<const uint8_t*>(values) + first * (kind == Indices ? 1 : sizeof(Color32)));
    };
    glBindTexture(GL_TEXTURE_2D_ARRAY, handle);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, part.Width);
    put(0, 0, part.Width, part.Height, 0, 0);
    if (part.X == 0)
        put(-1, 0, 1, part.Height, 0, 0);
    if (part.X + part.Width == texture.width)
        put(part.Width, 0, 1, part.Height, part.Width - 1, 0);
    if (part.Y == 0)
        put(0, -1, part.Width, 1, 0, 0);
    if (part.Y + part.Height == texture.height)
        put(0, part.Height, part.Width, 1, 0, part.Height - 1);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
}
