#include "UI/Label.h"
#include "UI/GlyphAtlas.h"
#include "UI/Painter.h"
#include "UI/TextLayout.h"

// While a label grows or shrinks from frame to frame, its glyphs are stretched up to this much before they are drawn anew.
// Numbers that pop on their own are few glyphs, and get a finer look than the texts of a whole window that pops.
static constexpr float CoarseStretch = 1.15f, CoarseSqueeze = 0.2f;
static constexpr float FineStep = 1.06f;
static constexpr size_t FewGlyphs = 12;

// In steps, so that the next label on the same way finds its glyphs drawn.
static float NearestStep(float scale)
{
    return std::pow(FineStep, std::round(std::log(scale) / std::log(FineStep)));
}

namespace {

// A glyph as it lies in the atlas, in pixels from the label's lower left corner.
struct GlyphQuad {
    const Texture* Page;
    Rect Area;
    Vec2 Place;
    int Part;
    float FootShare, HeadShare; // how high its edges stand between base line and capitals
};

}

struct Label::Layout {
    Layout(const std::string& text, const Font& font, const TextFrame& frame)
        : Text(text)
        , Frame(frame)
        , Laid(TextLayout::Of(text, font, frame))
    {
    }

    void Draw(float scale, float outlineWidth);

    std::string Text;
    TextFrame Frame;
    TextLayout Laid;

    // The glyphs as they were last drawn.
    std::vector<GlyphQuad> Faces;
    std::vector<GlyphQuad> Outlines;
    float Scale = 0; // pixels to a layout unit
    float OutlineWidth = 0;
    int Generation = 0;
    float LastScale = 0; // asked for in the last picture
};

Label::Label()
{
    TakesPointer = false; // what lies below the text does
}

void Label::SetText(std::string value)
{
    text = std::move(value);
}

const Label::Layout* Label::UpToDate() const
{
    const Font* shown = font.Get();
    if (!shown)
        return nullptr;
    const TextFrame frame{GetRect().Size(), fontSize, MinSize, LineSpacing, style, shown->Id(), TextLayout::Language(), Align, Anchor, Wraps,
        Shrinks, HasTags};
    if (!layout || layout->Frame != frame || layout->Text != text)
        layout = std::make_shared<Layout>(text, *shown, frame);
    return layout.get();
}

Vec2 Label::TextSize() const
{
    const Layout* now = UpToDate();
    return now ? now->Laid.Size : Vec2{};
}

bool Label::IsCut() const
{
    const Layout* now = UpToDate();
    return now && now->Laid.IsCut;
}

float Label::CaretX(size_t byte) const
{
    const Layout* now = UpToDate();
    if (!now || now->Laid.Carets.empty())
        return 0;
    for (const TextLayout::Caret& caret : now->Laid.Carets)
        if (caret.Byte >= byte)
            return caret.X;
    return now->Laid.Carets.back().X;
}

void Label::Layout::Draw(float scale, float outlineWidth)
{
    Scale = scale;
    OutlineWidth = outlineWidth;
    Generation = GlyphAtlas::Generation();
    Faces.clear();
    Outlines.clear();
    for (const TextLayout::Glyph& glyph : Laid.Glyphs) {
        const Vec2 pen = glyph.Pen * scale;
        const float column = std::floor(pen.x), row = std::floor(pen.y + 0.5f);
        const float capitals = std::max(1.f, Laid.CapHeight * glyph.Size * scale);
        const auto add = [&](std::vector<GlyphQuad>& quads, float outline) {
            const GlyphImage image = GlyphAtlas::Find(glyph.Style, glyph.Number, glyph.Size * scale, pen.x - column, outline);
            if (!image.Page)
                return;
            const float foot = image.Offset.y / capitals, head = (image.Offset.y + image.Area.h) / capitals;
            quads.push_back({image.Page, image.Area, image.Offset + Vec2{column, row}, glyph.Part, std::clamp(foot, 0.f, 1.f),
                std::clamp(head, 0.f, 1.f)});
        };
        add(Faces, 0);
        if (outlineWidth > 0)
            add(Outlines, outlineWidth * Laid.FontSize * scale);
    }
    GlyphAtlas::Apply();
}

void Label::Paint(Painter& painter) const
{
    if (text.empty() || !UpToDate())
        return;
    Layout& now = *layout;
    const Matrix2D& toScreen = GetRect().ToWorld();
    const float scale = std::sqrt(std::abs(toScreen.a * toScreen.d - toScreen.b * toScreen.c));
    if (scale <= 0)
        return;

    static const TextMaterial plain;
    const auto* chosen = dynamic_cast<const TextMaterial*>(material.Get());
    const TextMaterial* fontsOwn = font->DefaultMaterial.Get();
    const TextMaterial& look = chosen ? *chosen : fontsOwn ? *fontsOwn : plain;
    const float outline = look.OutlineColor.a > 0 ? look.OutlineWidth : 0;
    const bool isResting = scale == std::exchange(now.LastScale, scale) || now.Scale == 0;
    const bool isStale = now.Generation != GlyphAtlas::Generation() || now.OutlineWidth != outline;
    const bool isFine = now.Laid.Glyphs.size() <= FewGlyphs && GetRect().LocalScale().x != 1;
    const float stretch = isFine ? std::sqrt(FineStep) : CoarseStretch, squeeze = isFine ? 1 / stretch : CoarseSqueeze;
    if (isResting && (isStale || scale != now.Scale))
        now.Draw(scale, outline);
    else if (isStale || scale > now.Scale * stretch || scale < now.Scale * squeeze)
        now.Draw(NearestStep(scale), outline);
    if (now.Generation != GlyphAtlas::Generation())
        now.Draw(now.Scale, outline); // the atlas was emptied on the way

    // At rest the glyphs lie on whole pixels.
    const Vec2 corner = GetRect().LocalRect().Min();
    const bool isExact = now.Scale == scale && toScreen.b == 0 && toScreen.c == 0 && toScreen.a > 0 && toScreen.d > 0;
    const Vec2 exact = toScreen.Point(corner);
    const Vec2 origin{std::floor(exact.x + 0.5f), std::floor(exact.y + 0.5f)};
    const float unit = 1 / now.Scale;
    const auto place = [&](Vec2 pixels) { return isExact ? origin + pixels : toScreen.Point(corner + pixels * unit); };

    const auto draw = [&](const Texture& page, const Rect& area, const Rect& to, Color32 foot, Color32 head) {
        const float u = 1 / float(page.Width()), v = 1 / float(page.Height());
        const Vec2 a = to.Min(), b = to.Max(), p{area.x * u, area.y * v}, q{(area.x + area.w) * u, (area.y + area.h) * v};
        Vertex corners[4] = {
            {place(a), p, foot}, {place({a.x, b.y}), {p.x, q.y}, head}, {place(b), q, head}, {place({b.x, a.y}), {q.x, p.y}, foot}};
        painter.Quad(corners, page);
    };
    const auto drawFlat = [&](const std::vector<GlyphQuad>& quads, Color color, Vec2 offset) {
        const Color32 shade = painter.Shade(color.WithAlpha(color.a * this->color.a));
        for (const GlyphQuad& quad : quads)
            draw(*quad.Page, quad.Area, {quad.Place.x + offset.x, quad.Place.y + offset.y, quad.Area.w, quad.Area.h}, shade, shade);
    };

    if (look.ShadowColor.a > 0) {
        const Vec2 offset = look.ShadowOffset * (now.Laid.FontSize * now.Scale);
        drawFlat(outline > 0 ? now.Outlines : now.Faces, look.ShadowColor, {std::round(offset.x), std::round(offset.y)});
    }
    if (outline > 0)
        drawFlat(now.Outlines, look.OutlineColor, {});

    const bool isFlat = look.FootColor == Color::White();
    int part = -1;
    Color fill;
    for (const GlyphQuad& quad : now.Faces) {
        if (quad.Part != std::exchange(part, quad.Part)) {
            const auto& own = now.Laid.Parts[size_t(part)].Format.Fill;
            fill = own ? own->WithAlpha(own->a * color.a) : color;
        }
        const auto shade = [&](float height) {
            return painter.Shade(isFlat ? fill : Lerp(fill * look.FootColor, fill, height));
        };
        const Color32 foot = shade(quad.FootShare);
        draw(*quad.Page, quad.Area, {quad.Place.x, quad.Place.y, quad.Area.w, quad.Area.h}, foot, isFlat ? foot : shade(quad.HeadShare));
    }
    for (const TextLayout::Bar& bar : now.Laid.Bars) {
        const Rect area{bar.Area.x * now.Scale, std::round(bar.Area.y * now.Scale), bar.Area.w * now.Scale,
            std::max(1.f, std::round(bar.Area.h * now.Scale))};
        const Color32 shade = painter.Shade(bar.HasFill ? bar.Fill.WithAlpha(bar.Fill.a * color.a) : color);
        draw(GlyphAtlas::WhitePage(), GlyphAtlas::WhitePixels(), area, shade, shade);
    }
}
