#include "Render/TexturePages.h"
#include "Render/Batch.h"

#include <epoxy/gl.h>

constinit TexturePages TexturePages::both[] = {TexturePages(Colors), TexturePages(Indices)};

// How high a picture of that width would stand on the outline from that step on; -1 when it reaches past the side.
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

// Takes the smallest hole that is large enough, and leaves what lies right of the picture and above it.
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

// Making room copies all that there is.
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
    // What is still free of the last layer goes to smaller pictures.
    for (const Step& step : outline)
        if (layers && step.Y < Height)
            holes.push_back({step.X, step.Y, step.Width, Height - step.Y, layers - 1});
    ++layers;
    outline = {{0, 0, Width}};
}

void TexturePages::StartAnew()
{
    // What is collected was meant for the old places.
    Batch::Shared().Flush();
    if (context == Graphics::Generation())
        glDeleteTextures(1, &handle);
    context = Graphics::Generation();
    ++generation;
    startedAt = Clock::Frame();
    layers = 0;
    holes.clear();
    MakeRoom(FirstLayers);
    AddLayer();
}

bool TexturePages::MayGrow() const
{
    return layers < UsualLayers || (layers < MaxLayers && Clock::Frame() - startedAt < SettledFrames);
}

const PagePlace* TexturePages::Add(const Texture& texture)
{
    PagePlace& place = texture.places[kind];
    // With its outermost pixels doubled on all sides: a quad's edge may read a hair beyond the picture.
    const int width = texture.width + 2, height = texture.height + 2;
    if (texture.Filter != TextureFilter::Point || !texture.width || width > Width || height > Height
        || &texture.Type() == &TypeOf<RenderTexture>())
        return nullptr;
    if (!Graphics::IsDrawing())
        return &place; // any will do
    if (context != Graphics::Generation())
        StartAnew();
    while (!Find(width, height, place))
        MayGrow() ? AddLayer() : StartAnew();
    ++place.X;
    ++place.Y;
    Upload(texture, 0, texture.height - 1);
    return &place;
}

void TexturePages::Update(const Texture& texture, int firstRow, int lastRow)
{
    for (const Kind kind : {Colors, Indices})
        if (Graphics::IsReady() && Of(kind).IsCurrent(texture.places[kind]))
            Of(kind).Upload(texture, firstRow, lastRow);
}

void TexturePages::Remove(const Texture& texture)
{
    for (const Kind kind : {Colors, Indices})
        if (const PagePlace& place = texture.places[kind]; Graphics::IsReady() && Of(kind).IsCurrent(place))
            Of(kind).holes.push_back({place.X - 1, place.Y - 1, texture.width + 2, texture.height + 2, place.Layer});
}

void TexturePages::Upload(const Texture& texture, int firstRow, int lastRow)
{
    const uint8_t* data = nullptr;
    static std::vector<uint8_t> indices;
    indices.clear();
    if (kind == Indices) {
        texture.AddAlphas(firstRow, lastRow, indices);
        data = indices.data();
    } else {
        texture.NeedPixels();
        data = reinterpret_cast<const uint8_t*>(&texture.pixels[size_t(firstRow) * texture.width]);
    }
    const PagePlace place = texture.places[kind];
    const auto put = [&](int x, int y, int width, int height, int fromX, int fromY) {
        const size_t first = size_t(fromY - firstRow) * texture.width + fromX;
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, place.X + x, place.Y + y, place.Layer, width, height, 1,
            kind == Indices ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, data + first * (kind == Indices ? 1 : 4));
    };
    const int right = texture.width - 1, top = texture.height - 1, rows = lastRow - firstRow + 1;
    glBindTexture(GL_TEXTURE_2D_ARRAY, handle);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, texture.width);
    put(0, firstRow, texture.width, rows, 0, firstRow);
    put(-1, firstRow, 1, rows, 0, firstRow);
    put(right + 1, firstRow, 1, rows, right, firstRow);
    if (firstRow == 0)
        put(0, -1, texture.width, 1, 0, 0);
    if (lastRow == top)
        put(0, top + 1, texture.width, 1, 0, top);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    texture.ForgetPixels();
}
