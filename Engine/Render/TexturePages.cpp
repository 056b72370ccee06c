#include "Render/TexturePages.h"
#include "Render/Batch.h"
#include "Render/Graphics.h"

#include <epoxy/gl.h>

TexturePages& TexturePages::Of(Kind kind)
{
    static TexturePages pages[] = {TexturePages(Colors), TexturePages(Indices)};
    return pages[kind];
}

bool TexturePages::IsCurrent(const PagePlace& place) const
{
    return place.Generation == generation && context == Graphics::Generation();
}

// How high a picture of that width would stand on the outline from that step on; -1 when it reaches past the side.
int TexturePages::HeightAt(size_t step, int width) const
{
    if (outline[step].X + width > Side)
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

bool TexturePages::Find(int width, int height, PagePlace& place)
{
    size_t best = outline.size();
    int bestY = Side - height + 1;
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

void TexturePages::AddLayer()
{
    const unsigned old = std::exchange(handle, 0);
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D_ARRAY, handle);
    glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, kind == Indices ? GL_R8 : GL_RGBA8, Side, Side, layers + 1);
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
            glCopyTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, 0, layer, 0, 0, Side, Side);
        }
        glBindFramebuffer(GL_READ_FRAMEBUFFER, unsigned(present));
        glDeleteFramebuffers(1, &reader);
        glDeleteTextures(1, &old);
    }
    ++layers;
    outline = {{0, 0, Side}};
}

void TexturePages::StartAnew()
{
    // What is collected was meant for the old places.
    Batch::Shared().Flush();
    if (context == Graphics::Generation())
        glDeleteTextures(1, &handle);
    context = Graphics::Generation();
    ++generation;
    layers = 0;
    AddLayer();
}

const PagePlace* TexturePages::PlaceOf(const Texture& texture)
{
    PagePlace& place = texture.places[kind];
    if (IsCurrent(place)) [[likely]]
        return &place;
    // With its outermost pixels doubled on all sides: a quad's edge may read a hair beyond the picture.
    const int width = texture.width + 2, height = texture.height + 2;
    if (texture.Filter != TextureFilter::Point || !texture.width || width > Side || height > Side
        || &texture.Type() == &TypeOf<RenderTexture>())
        return nullptr;
    if (context != Graphics::Generation())
        StartAnew();
    while (!Find(width, height, place))
        layers < MaxLayers ? AddLayer() : StartAnew();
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

void TexturePages::Upload(const Texture& texture, int firstRow, int lastRow)
{
    texture.NeedPixels();
    const auto* data = reinterpret_cast<const uint8_t*>(texture.pixels.data());
    std::vector<uint8_t> indices;
    if (kind == Indices) {
        indices.reserve(texture.pixels.size());
        for (const Color32& pixel : texture.pixels)
            indices.push_back(pixel.a);
        data = indices.data();
    }
    const PagePlace place = texture.places[kind];
    const auto put = [&](int x, int y, int width, int height, int fromX, int fromY) {
        const size_t first = size_t(fromY) * texture.width + fromX;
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
