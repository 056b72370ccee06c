#include "Render/TexturePages.h"
#include "Render/Batch.h"
#include "Render/Graphics.h"

#include <epoxy/gl.h>

static constexpr int MaxLayers = 8;

// The upper outline of what a layer holds: pictures are set down where they end lowest.
struct Step {
    int X, Y, Width;
};

static std::vector<Step> outline;
static int layer = 0;
static int layers = 0;
static unsigned handle = 0;
static int context = 0;
static int generation = 0;

static void ClearOutline()
{
    outline = {{0, 0, TexturePages::Side}};
}

void TexturePages::StartAnew()
{
    // What is collected was meant for the old places.
    Batch::Shared().Flush();
    const bool isNew = context != Graphics::Generation();
    if (isNew)
        layers = 0;
    if (layers < MaxLayers) {
        if (!isNew)
            glDeleteTextures(1, &handle);
        layers = std::max(1, layers * 2);
        glGenTextures(1, &handle);
        glBindTexture(GL_TEXTURE_2D_ARRAY, handle);
        glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_RGBA8, Side, Side, layers);
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
        glTexParameteri(GL_TEXTURE_2D_ARRAY, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    }
    context = Graphics::Generation();
    ++generation;
    layer = 0;
    ClearOutline();
}

// How high a picture of that width would stand on the outline from that step on; -1 when it reaches past the side.
static int HeightAt(size_t step, int width)
{
    if (outline[step].X + width > TexturePages::Side)
        return -1;
    int y = 0;
    for (int covered = 0; covered < width; covered += outline[step++].Width)
        y = std::max(y, outline[step].Y);
    return y;
}

static void SetDown(size_t step, int width, int top)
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
    for (; layer < layers; ++layer, ClearOutline()) {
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
            continue;
        place = {uint16_t(outline[best].X), uint16_t(bestY), uint16_t(layer), generation};
        SetDown(best, width, bestY + height);
        return true;
    }
    return false;
}

const PagePlace* TexturePages::PlaceOf(const Texture& texture)
{
    if (texture.place.Generation == generation && context == Graphics::Generation()) [[likely]]
        return &texture.place;
    // With its outermost pixels doubled on all sides: a quad's edge may read a hair beyond the picture.
    const int width = texture.width + 2, height = texture.height + 2;
    if (texture.Filter != TextureFilter::Point || texture.pixels.empty() || width > Side || height > Side
        || &texture.Type() == &TypeOf<RenderTexture>())
        return nullptr;
    if (context != Graphics::Generation())
        StartAnew();
    while (!Find(width, height, texture.place))
        StartAnew();
    ++texture.place.X;
    ++texture.place.Y;
    Upload(texture, 0, texture.height - 1);
    return &texture.place;
}

void TexturePages::Update(const Texture& texture, int firstRow, int lastRow)
{
    if (Graphics::IsReady() && texture.place.Generation == generation && context == Graphics::Generation())
        Upload(texture, firstRow, lastRow);
}

void TexturePages::Upload(const Texture& texture, int firstRow, int lastRow)
{
    const auto put = [&](int x, int y, int width, int height, int fromX, int fromY) {
        glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, texture.place.X + x, texture.place.Y + y, texture.place.Layer, width, height, 1,
            GL_RGBA, GL_UNSIGNED_BYTE, texture.pixels.data() + size_t(fromY) * texture.width + fromX);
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
}

unsigned TexturePages::Handle()
{
    return handle;
}
