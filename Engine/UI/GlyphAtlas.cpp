#include "UI/GlyphAtlas.h"
#include "Core/Clock.h"
#include "Render/Material.h"
#include "Render/Window.h"
#include "UI/Typeface.h"

#include <chrono>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

static constexpr int PageSide = 1022;                // with the rim that the renderer adds, four fill one of its own pages
static constexpr int FewestPages = 3, MostPages = 6; // all pages are emptied when so many are full; larger windows have more
static constexpr int Gap = 1;                        // clear pixels between glyphs
static constexpr float LargestSize = 400;            // in pixels; no screen needs more
static constexpr int WhiteSide = 4;

namespace {

// A page fills up in rows from the bottom. A glyph goes to the lowest row that it fits into without much waste.
// All pixels are white, so only their alpha is kept.
class GlyphPage final : public Texture {
public:
    GlyphPage()
    {
        cover.reserve(PageSide * PageSide);
        width = height = PageSide;
    }

    bool Place(int w, int h, int& x, int& y)
    {
        for (Row& row : rows)
            if (h <= row.Height && h * 4 >= row.Height * 3 && row.Filled + w <= PageSide)
                return Place(row, w, x, y);
        const int height = (h + 3) / 4 * 4;
        if (top + height > PageSide || w > PageSide)
            return false;
        rows.push_back({top, height, 0});
        Clear(top + height);
        top += height + Gap;
        return Place(rows.back(), w, x, y);
    }

    void Clear(int upToRow) { cover.resize(std::max(cover.size(), size_t(upToRow) * PageSide)); }

    void SetRow(int x, int y, std::span<const uint8_t> values)
    {
        std::copy(values.begin(), values.end(), cover.begin() + y * PageSide + x);
        MarkChanged(y, y);
    }

private:
    void NeedPixels() const override
    {
        pixels.assign(PageSide * PageSide, Color32{255, 255, 255, 0});
        for (size_t i = 0; i < cover.size(); ++i)
            pixels[i].a = cover[i];
    }
    void AddAlphas(int firstRow, int lastRow, std::vector<uint8_t>& alphas) const override
    {
        const auto startOf = [&](int row) { return cover.begin() + std::min<ptrdiff_t>(row * PageSide, std::ssize(cover)); };
        const size_t end = alphas.size() + size_t(lastRow + 1 - firstRow) * PageSide;
        alphas.insert(alphas.end(), startOf(firstRow), startOf(lastRow + 1));
        alphas.resize(end);
    }

    struct Row {
        int Y, Height, Filled;
    };
    static bool Place(Row& row, int w, int& x, int& y)
    {
        x = row.Filled;
        y = row.Y;
        row.Filled += w + Gap;
        return true;
    }

    std::vector<uint8_t> cover; // up to the highest row in use: clearing it all at once would hold up a frame
    std::vector<Row> rows;
    int top = 0;
};

struct Pages {
    std::vector<Ref<GlyphPage>> All;
    std::unordered_map<uint64_t, GlyphImage> Images;
    std::vector<GlyphStyle> Styles;
    int Generation = 0;
    std::vector<Ref<GlyphPage>> GivenUp; // freed in a later frame: glyphs of this one are still to be drawn from them
    int GivenUpInFrame = 0;
    double SecondsLeft = GlyphAtlas::AnyTime;
};

Pages& Shared()
{
    static Pages pages;
    return pages;
}

}

static void GiveUpPages()
{
    Pages& pages = Shared();
    pages.GivenUp.insert(pages.GivenUp.end(), pages.All.begin(), pages.All.end());
    pages.GivenUpInFrame = Clock::Frame();
    pages.All.clear();
    pages.Images.clear();
}

void GlyphAtlas::MakeRoom()
{
    if (Shared().All.size() > 1)
        GiveUpPages();
}

static GlyphPage& AddPage()
{
    Pages& pages = Shared();
    const int pagesOfWindow = Window::Width() * Window::Height() / (PageSide * PageSide) + 1;
    if (std::ssize(pages.All) >= std::min(FewestPages * pagesOfWindow, MostPages))
        GiveUpPages();
    const Ref<GlyphPage> page = New<GlyphPage>();
    page->Name = "Glyphs";
    if (pages.All.empty()) {
        ++pages.Generation;
        int x = 0, y = 0;
        page->Place(WhiteSide, WhiteSide, x, y);
        static constexpr uint8_t white[WhiteSide] = {255, 255, 255, 255};
        for (int row = 0; row < WhiteSide; ++row)
            page->SetRow(x, y + row, white);
        page->Apply();
    }
    pages.All.push_back(page);
    return *page;
}

static GlyphPage& FirstPage()
{
    Pages& pages = Shared();
    return pages.All.empty() ? AddPage() : *pages.All.front();
}

void GlyphAtlas::Prepare()
{
    FirstPage().Clear(PageSide);
}

const Material& GlyphAtlas::Look()
{
    static Material& look = *[] {
        const Ref<Material> made = New<Material>();
        made->Shader = "Glyph";
        return made.Get();
    }();
    return look;
}

const Texture& GlyphAtlas::WhitePage()
{
    return FirstPage();
}

Rect GlyphAtlas::WhitePixels()
{
    return {1, 1, WhiteSide - 2, WhiteSide - 2};
}

int GlyphAtlas::Generation()
{
    FirstPage();
    return Shared().Generation;
}

int GlyphAtlas::NumberOf(const GlyphStyle& style)
{
    auto& styles = Shared().Styles;
    const auto found = std::find(styles.begin(), styles.end(), style);
    if (found != styles.end())
        return int(found - styles.begin());
    styles.push_back(style);
    return int(styles.size()) - 1;
}

GlyphStyle GlyphAtlas::StyleOf(int number)
{
    return Shared().Styles.at(size_t(number));
}

static GlyphImage Store(const FT_Bitmap& bitmap, int left, int top)
{
    const int w = int(bitmap.width), h = int(bitmap.rows);
    if (!w || !h)
        return {};
    FirstPage();
    GlyphPage* page = Shared().All.back().Get();
    int x = 0, y = 0;
    if (!page->Place(w, h, x, y)) {
        page = &AddPage();
        if (!page->Place(w, h, x, y))
            return {};
    }
    for (int row = 0; row < h; ++row)
        page->SetRow(x, y + h - 1 - row, {bitmap.buffer + ptrdiff_t(row) * bitmap.pitch, size_t(w)});
    return {page, {float(x), float(y), float(w), float(h)}, {float(left), float(top - h)}};
}

static FT_Pos Fixed(float pixels)
{
    return FT_Pos(std::lround(pixels * 64));
}

static GlyphImage Draw(const GlyphStyle& style, unsigned glyph, float size, float penX, float outline)
{
    FT_Face face = style.Face->Outlines;
    FT_Set_Char_Size(face, 0, Fixed(size), 72, 72);
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
        return {};
    FT_Outline& shape = face->glyph->outline;
    if (style.Weight > 0) {
        const FT_Pos added = Fixed(style.Weight * size);
        FT_Outline_Embolden(&shape, added);
        FT_Outline_Translate(&shape, -added / 2, -added / 2);
    }
    if (style.Slant != 0) {
        const FT_Matrix lean{0x10000, FT_Fixed(style.Slant * 0x10000), 0, 0x10000};
        FT_Outline_Transform(&shape, &lean);
    }
    FT_Outline_Translate(&shape, Fixed(penX), 0);

    FT_Glyph drawn = nullptr;
    if (FT_Get_Glyph(face->glyph, &drawn))
        return {};
    if (outline > 0) {
        FT_Stroker stroker = nullptr;
        if (!FT_Stroker_New(face->glyph->library, &stroker)) {
            FT_Stroker_Set(stroker, Fixed(outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
            FT_Glyph_StrokeBorder(&drawn, stroker, false, true);
            FT_Stroker_Done(stroker);
        }
    }
    GlyphImage image;
    if (!FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, nullptr, true)) {
        const auto* picture = reinterpret_cast<FT_BitmapGlyph>(drawn);
        if (style.IsHard)
            for (uint8_t& cover :
                std::span(picture->bitmap.buffer, picture->bitmap.rows * size_t(std::abs(picture->bitmap.pitch))))
                cover = cover < 150 ? 0 : 255;
        image = Store(picture->bitmap, picture->left, picture->top);
    }
    FT_Done_Glyph(drawn);
    return image;
}

static std::optional<GlyphImage> FindOrDraw(int style, unsigned glyph, float size, float penX, float outline, bool mayDraw)
{
    const auto quarters = [](float length) { return uint64_t(std::lround(length * 4)); };
    size = std::min(size, LargestSize);
    const uint64_t key = uint64_t(glyph & 0xffff) | uint64_t(style & 0xff) << 16 | quarters(size) << 24 | quarters(penX) << 40
        | quarters(std::min(outline, 60.f)) << 44;
    Pages& pages = Shared();
    if (const auto found = pages.Images.find(key); found != pages.Images.end())
        return found->second;
    if (!mayDraw)
        return std::nullopt;
    const auto start = std::chrono::steady_clock::now();
    const GlyphImage image
        = Draw(pages.Styles.at(size_t(style)), glyph, quarters(size) / 4.f, quarters(penX) / 4.f, quarters(outline) / 4.f);
    pages.SecondsLeft -= std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    return pages.Images[key] = image;
}

GlyphImage GlyphAtlas::Find(int style, unsigned glyph, float size, float penX, float outline)
{
    return *FindOrDraw(style, glyph, size, penX, outline, true);
}

std::optional<GlyphImage> GlyphAtlas::FindInTime(int style, unsigned glyph, float size, float penX, float outline)
{
    return FindOrDraw(style, glyph, size, penX, outline, Shared().SecondsLeft > 0);
}

void GlyphAtlas::AllowSeconds(double seconds)
{
    Shared().SecondsLeft = seconds;
}

void GlyphAtlas::Apply()
{
    Pages& pages = Shared();
    for (const Ref<GlyphPage>& page : pages.All)
        page->Apply();
    if (pages.GivenUpInFrame != Clock::Frame())
        for (const Ref<GlyphPage>& page : std::exchange(pages.GivenUp, {}))
            delete page.Get();
}
