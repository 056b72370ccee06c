#include "Render/Texture.h"
#include "Render/Graphics.h"
#include "Render/TexturePages.h"
#include "Render/TiledPicture.h"

#include <epoxy/gl.h>
#include <png.h>

// Larger pictures are refused before any memory is taken for them.
static constexpr int MaxSide = TiledPicture::MaxSide;

static size_t PixelCount(int width, int height)
{
    if (width < 1 || height < 1 || width > MaxSide || height > MaxSide)
        throw GameError(fmt::format("A picture of {} x {} pixels", width, height));
    return size_t(width) * height;
}

Texture::Texture(int width, int height)
    : width(width)
    , height(height)
    , pixels(PixelCount(width, height))
{
}

Texture::~Texture()
{
    TexturePages::Remove(*this);
    if (HasHandle())
        glDeleteTextures(1, &handle);
}

void Texture::ReleaseMemory()
{
    if (!tiles)
        return;
    TexturePages::Remove(*this);
    std::ranges::fill(places, PagePlace());
    if (HasHandle())
        glDeleteTextures(1, &handle);
    handle = 0;
    std::vector<Color32>().swap(pixels);
}

static std::nullptr_t ReportUnreadable(std::string_view reason)
{
    Log::Error(fmt::format("A picture cannot be read: {}", reason));
    return nullptr;
}

Ref<Texture> Texture::FromPng(std::string_view file)
{
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size()))
        return ReportUnreadable(image.message);
    if (image.width > MaxSide || image.height > MaxSide) {
        png_image_free(&image);
        return ReportUnreadable(fmt::format("{} x {} pixels are too many", image.width, image.height));
    }
    const Ref<Texture> texture = New<Texture>(int(image.width), int(image.height));
    image.format = PNG_FORMAT_RGBA;
    if (png_image_finish_read(&image, nullptr, texture->pixels.data(), -texture->width * 4, nullptr))
        return texture;
    delete texture.Get();
    return ReportUnreadable(image.message);
}

Ref<Texture> Texture::FromTiles(std::string file)
{
    std::optional<TiledPicture> tiles = TiledPicture::Read(std::move(file));
    if (!tiles)
        return ReportUnreadable("it is not made of tiles, or breaks off");
    const Ref<Texture> texture = New<Texture>();
    texture->width = tiles->Width();
    texture->height = tiles->Height();
    texture->tiles = std::make_shared<TiledPicture>(std::move(*tiles));
    return texture;
}

std::span<const Color32> Texture::UnpackTile(int column, int row) const
{
    const std::span<const uint8_t> bytes = tiles->Unpack(column, row);
    if (bytes.empty())
        ReportUnreadable(Name + " has a damaged tile");
    return {reinterpret_cast<const Color32*>(bytes.data()), bytes.size() / sizeof(Color32)};
}

void Texture::NeedPixels() const
{
    if (!pixels.empty() || !tiles)
        return;
    pixels.resize(PixelCount(width, height));
    for (int row = 0; row < TiledPicture::TilesIn(height); ++row)
        for (int column = 0; column < TiledPicture::TilesIn(width); ++column) {
            const TiledPicture::Tile tile = tiles->TileAt(column, row);
            const std::span<const Color32> unpacked = UnpackTile(column, row);
            for (int y = 0; y < tile.Height && !unpacked.empty(); ++y)
                std::copy_n(unpacked.begin() + y * tile.Width, tile.Width, pixels.begin() + (tile.Y + y) * width + tile.X);
        }
}

void Texture::AddAlphas(int firstRow, int lastRow, std::vector<uint8_t>& alphas) const
{
    NeedPixels();
    const auto from = pixels.begin() + ptrdiff_t(firstRow) * width, to = pixels.begin() + ptrdiff_t(lastRow + 1) * width;
    std::transform(from, to, std::back_inserter(alphas), [](const Color32& pixel) { return pixel.a; });
}

void Texture::ForgetPixels() const
{
    static constexpr size_t WorthIt = 128 * 128; // pixels. Palettes are smaller, and stay because they are often read
    if (tiles && pixels.size() > WorthIt)
        std::vector<Color32>().swap(pixels);
}

std::string Texture::ToPng() const
{
    NeedPixels();
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = width;
    image.height = height;
    image.format = PNG_FORMAT_RGBA;
    image.flags = PNG_IMAGE_FLAG_FAST;
    std::string file(PNG_IMAGE_PNG_SIZE_MAX(image), '\0');
    png_alloc_size_t size = file.size();
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, pixels.data(), -width * 4, nullptr))
        throw GameError(fmt::format("A picture cannot be written: {}", image.message));
    file.resize(size);
    return file;
}

Color32 Texture::Pixel(int x, int y) const
{
    NeedPixels();
    if (x < 0 || x >= width)
        RaiseOutside(x, width);
    return At(pixels, size_t(y) * width + x);
}

void Texture::SetPixel(int x, int y, Color32 color)
{
    NeedPixels();
    if (x < 0 || x >= width)
        RaiseOutside(x, width);
    At(pixels, size_t(y) * width + x) = color;
    MarkChanged(y, y);
}

void Texture::MarkChanged(int firstRow, int lastRow)
{
    tiles = nullptr;
    firstChanged = lastChanged < 0 ? firstRow : std::min(firstChanged, firstRow);
    lastChanged = std::max(lastChanged, lastRow);
}

std::span<Color32> Texture::AllPixels()
{
    NeedPixels();
    MarkChanged(0, height - 1);
    return pixels;
}

void Texture::Apply()
{
    if (lastChanged < 0)
        return;
    ++version;
    TexturePages::Update(*this, firstChanged, lastChanged);
    lastChanged = -1;
}

bool Texture::HasHandle() const
{
    return handle && handleGeneration == Graphics::Generation();
}

unsigned Texture::Handle() const
{
    if (!Graphics::IsReady() || !width)
        return 0;
    if (!HasHandle() || handleVersion != version)
        Upload();
    return handle;
}

static void MakeTexture(unsigned& handle, TextureFilter filter)
{
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D, handle);
    const GLint kind = filter == TextureFilter::Smooth ? GL_LINEAR : GL_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, kind);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, kind);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

void Texture::Upload() const
{
    NeedPixels();
    if (!HasHandle())
        MakeTexture(handle, Filter);
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    handleGeneration = Graphics::Generation();
    handleVersion = version;
    ForgetPixels();
}

RenderTexture::RenderTexture(int width, int height)
{
    PixelCount(width, height);
    this->width = width;
    this->height = height;
}

RenderTexture::~RenderTexture()
{
    if (HasHandle())
        glDeleteFramebuffers(1, &framebuffer);
}

void RenderTexture::Make() const
{
    MakeTexture(handle, Filter);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    GLint present = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &present);
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, handle, 0);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(present));
    handleGeneration = Graphics::Generation();
}

unsigned RenderTexture::Handle() const
{
    if (Graphics::IsReady() && !HasHandle())
        Make();
    return handle;
}

unsigned RenderTexture::Framebuffer()
{
    Handle();
    pixels.clear(); // stale
    return framebuffer;
}

void RenderTexture::NeedPixels() const
{
    if (!pixels.empty())
        return;
    pixels.resize(PixelCount(width, height));
    if (!Handle())
        return;
    GLint present = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &present);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    Graphics::ReadPixels({0, 0, width, height}, pixels.data());
    glBindFramebuffer(GL_FRAMEBUFFER, unsigned(present));
}
