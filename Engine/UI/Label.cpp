#include "UI/Label.h"
#include "UI/GlyphAtlas.h"
#include "UI/Painter.h"
#include "UI/PixelFace.h"
#include "UI/PixelPainter.h"
#include "UI/StampedLetters.h"
#include "UI/TextLayout.h"

// While a label grows or shrinks from frame to frame, its glyphs are stretched or squeezed up to these factors before
// they are drawn anew. A short text that does so alone, such as a number, is drawn anew after each FineStep.
static constexpr float CoarseStretch = 1.15f, CoarseSqueeze = 0.2f;
static constexpr float FineStep = 1.1f;
static constexpr size_t FewGlyphs = 12;

static constexpr float ThickestStamped = 1.4f; // outline of smooth letters, in layout units
static constexpr float OnGridFrom = 17;        // font size: the strokes of smaller characters would run together

static constexpr float DimmestLetters = 0.7f;
static constexpr float DarkestOutlined = 0.2f; // darker letters would drown in a dark outline

static constexpr float FootShare = 0.4f; // the share of a pixel letter's height that has the darker tone

static bool IsDark(Color color)
{
    return std::max({color.r, color.g, color.b}) < DarkestOutlined;
}

static bool HasOutline(const TextMaterial& look, Color letters)
{
    return look.OutlineWidth > 0 && look.OutlineColor.a > 0 && !(IsDark(letters) && IsDark(look.OutlineColor));
}

// Returns a lighter colour for dim letters: thin strokes in pure red or blue hardly stand out from a dark outline.
static Color Lit(Color color)
{
    const float brightness = 0.3f * color.r + 0.59f * color.g + 0.11f * color.b;
    if (IsDark(color) || brightness >= DimmestLetters)
        return color;
    return Lerp(color, Color::White().WithAlpha(color.a), (DimmestLetters - brightness) / (1 - brightness));
}

// Returns the colour of letters that fade. They fade later than their dark outline, or they would look muddy.
static Color Lingering(Color color)
{
    const float gone = 1 - color.a;
    return color.WithAlpha(1 - gone * gone * gone);
}

// Rounds the scale to steps, so that the next label that grows or shrinks finds its glyphs drawn.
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
    float FootShare, HeadShare; // heights of its lower and upper edge: 0 at the base line, 1 at the top of capitals
};

}

struct Label::Layout {
    Layout(const std::string& text, const Font& font, const TextFrame& frame)
        : Text(text.begin(), text.end())
        , Frame(frame)
        , Laid(TextLayout::Of(text, font, frame))
    {
    }

    bool Prepare(float scale, bool popsOnItsOwn, float outlineWidth);
    void Draw(float scale, float outlineWidth, bool isMoving);
    void Stamp(const Painter& painter, const Label& label, const StampedLetters& look);

    RecycledVector<char> Text;
    TextFrame Frame;
    TextLayout Laid;

    // The glyphs as they were last drawn.
    RecycledVector<GlyphQuad> Faces;
    RecycledVector<GlyphQuad> Outlines;
    float Scale = 0; // pixels to a layout unit
    float OutlineWidth = 0;
    bool IsForMoving = false;
    bool IsOnGrid = false; // large stamped characters have pixels as large as the dots of the pixel face
    int Generation = 0;
    float LastScale = 0; // the label's scale in the last picture
    int ShownInFrame = INT_MIN;
};

Label::Label()
{
    TakesPointer = false; // the pointer reaches what lies below the text
}

void Label::SetText(std::string_view value)
{
    text = value; // an assignment, which reuses the text's memory
}

const Label::Layout* Label::UpToDate() const
{
    const Font* shown = font.Get();
    if (!shown)
        return nullptr;
    const TextFrame frame{.Size = GetRect().Size(),
        .FontSize = fontSize,
        .MinSize = MinSize,
        .LineSpacing = LineSpacing,
        .Style = style,
        .Font = shown->Id(),
        .Language = TextLayout::Language(),
        .Align = Align,
        .Anchor = Anchor,
        .Wraps = Wraps,
        .Shrinks = Shrinks,
        .HasTags = HasTags,
        .LargestCut = LargestCut,
        .LargestSize = LargestSize};
    if (!layout || layout->Frame != frame || std::string_view(layout->Text.data(), layout->Text.size()) != text)
        layout = std::allocate_shared<Layout>(Recycling::Allocator<Layout>(), text, *shown, frame);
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

Rect Label::TextArea() const
{
    const Layout* now = UpToDate();
    const auto* stamped = dynamic_cast<const StampedLetters*>(&Look());
    const Rect area = !now ? Rect{} : stamped ? stamped->AreaOf(font->Pixels.Get(), now->Laid) : now->Laid.Area;
    const Vec2 corner = GetRect().LocalRect().Min();
    return {corner.x + area.x, corner.y + area.y, area.w, area.h};
}

bool Label::LacksGlyph() const
{
    const Layout* now = UpToDate();
    return now && now->Laid.LacksGlyph;
}

bool Label::IsInPixels() const
{
    return LetterCut() >= 0;
}

int Label::LetterCut() const
{
    const Layout* now = UpToDate();
    return now ? now->Laid.PixelCut : -1;
}

float Label::LetterSize() const
{
    const Layout* now = UpToDate();
    return now ? now->Laid.FontSize : 0;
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

static int Hardened(int number)
{
    GlyphStyle style = GlyphAtlas::StyleOf(number);
    style.IsHard = true;
    style.Weight = 0; // or its strokes would run together
    return GlyphAtlas::NumberOf(style);
}

// Draws the glyphs for that scale. A label that grows or shrinks doesn't lie on whole pixels anyway: one picture of a glyph then
// serves all places. When the frame has no time for all glyphs, the label stays as it was, and tries again in the next frame.
void Label::Layout::Draw(float scale, float outlineWidth, bool isMoving)
{
    const int generation = GlyphAtlas::Generation();
    const bool wouldBlink = Generation != generation && ShownInFrame >= Clock::Frame() - 1;
    RecycledVector<GlyphQuad> faces, outlines;
    bool isWhole = true;
    for (const TextLayout::Glyph& glyph : Laid.Glyphs) {
        const Vec2 pen = glyph.Pen * scale;
        const float column = isMoving ? pen.x : std::floor(pen.x), row = std::floor(pen.y + 0.5f);
        const float size = glyph.Size * scale, capitals = std::max(1.f, Laid.CapHeight * size);
        const int style = IsOnGrid ? Hardened(glyph.Style) : glyph.Style;
        const auto add = [&](RecycledVector<GlyphQuad>& quads, float outline) {
            const std::optional<GlyphImage> image = wouldBlink
                ? GlyphAtlas::Find(style, glyph.Number, size, pen.x - column, outline)
                : GlyphAtlas::FindInTime(style, glyph.Number, size, pen.x - column, outline);
            isWhole = isWhole && image;
            if (!image || !image->Page)
                return;
            const float foot = image->Offset.y / capitals, head = (image->Offset.y + image->Area.h) / capitals;
            quads.push_back({image->Page, image->Area, image->Offset + Vec2{column, row}, glyph.Part, std::clamp(foot, 0.f, 1.f),
                std::clamp(head, 0.f, 1.f)});
        };
        add(faces, 0);
        if (outlineWidth > 0)
            add(outlines, outlineWidth * Laid.FontSize * scale);
    }
    GlyphAtlas::Apply();
    if (!isWhole)
        return;
    Faces.swap(faces);
    Outlines.swap(outlines);
    Scale = scale;
    OutlineWidth = outlineWidth;
    IsForMoving = isMoving;
    Generation = generation;
}

// Makes sure that the glyphs are drawn in the label's scale on the screen, or near it while that changes. Returns false if there
// are none to show yet.
bool Label::Layout::Prepare(float scale, bool popsOnItsOwn, float outlineWidth)
{
    const float lastScale = std::exchange(LastScale, scale);
    const bool isResting = lastScale == scale || lastScale == 0;
    const bool isStale = Generation != GlyphAtlas::Generation() || OutlineWidth != outlineWidth;
    const bool isFine = popsOnItsOwn && Laid.Glyphs.size() <= FewGlyphs;
    const float stretch = isFine ? std::sqrt(FineStep) : CoarseStretch, squeeze = isFine ? 1 / stretch : CoarseSqueeze;
    if (isResting && (isStale || IsForMoving || scale != Scale))
        Draw(scale, outlineWidth, false);
    else if (isStale || scale > Scale * stretch || scale < Scale * squeeze)
        Draw(NearestStep(scale), outlineWidth, true);
    if (Scale != 0 && Generation != GlyphAtlas::Generation())
        Draw(Scale, outlineWidth, IsForMoving); // the atlas was emptied meanwhile
    if (Generation != GlyphAtlas::Generation())
        return false;
    ShownInFrame = Clock::Frame();
    return true;
}

namespace {

// Paints rectangles that are given in pixels of the drawn glyphs. While the label rests, they lie on whole pixels of the screen.
class GlyphPainter {
public:
    GlyphPainter(const Painter& screen, const Matrix2D& toScreen, Vec2 corner, float drawnScale, bool isAtRest)
        : screen(screen)
        , toScreen(toScreen)
        , corner(corner)
        , unit(1 / drawnScale)
        , isExact(isAtRest && toScreen.b == 0 && toScreen.c == 0 && toScreen.a > 0 && toScreen.d > 0)
    {
        const Vec2 exact = toScreen.Point(corner);
        origin = {std::floor(exact.x + 0.5f), std::floor(exact.y + 0.5f)};
    }

    void Draw(const Texture& page, const Rect& area, const Rect& to, Color32 foot, Color32 head) const
    {
        const float u = 1 / float(page.Width()), v = 1 / float(page.Height());
        const Vec2 a = to.Min(), b = to.Max(), p{area.x * u, area.y * v}, q{(area.x + area.w) * u, (area.y + area.h) * v};
        Vertex corners[4] = {{Place(a), p, foot}, {Place({a.x, b.y}), {p.x, q.y}, head}, {Place(b), q, head},
            {Place({b.x, a.y}), {q.x, p.y}, foot}};
        screen.Quad(corners, page, &GlyphAtlas::Look());
    }
    void Draw(const GlyphQuad& quad, Vec2 offset, Color32 foot, Color32 head) const
    {
        const Vec2 at = quad.Place + offset;
        Draw(*quad.Page, quad.Area, {at.x, at.y, quad.Area.w, quad.Area.h}, foot, head);
    }
    void DrawAll(const RecycledVector<GlyphQuad>& quads, Vec2 offset, Color color) const
    {
        const Color32 shade = screen.Shade(color);
        for (const GlyphQuad& quad : quads)
            Draw(quad, offset, shade, shade);
    }
    void DrawInBands(const GlyphQuad& quad, std::span<const Color> tones) const // from its top
    {
        const float count = float(tones.size()), span = std::max(quad.HeadShare - quad.FootShare, 0.01f);
        float top = quad.Area.h;
        for (size_t tone = 0; tone < tones.size() && top > 0; ++tone) {
            const float row = std::round(((count - 1 - float(tone)) / count - quad.FootShare) / span * quad.Area.h);
            const float foot = tone + 1 < tones.size() ? std::clamp(row, 0.f, top) : 0;
            const Color32 shade = screen.Shade(tones[tone]);
            if (foot < top)
                Draw(*quad.Page, {quad.Area.x, quad.Area.y + foot, quad.Area.w, top - foot},
                    {quad.Place.x, quad.Place.y + foot, quad.Area.w, top - foot}, shade, shade);
            top = foot;
        }
    }

private:
    Vec2 Place(Vec2 pixels) const { return isExact ? origin + pixels : toScreen.Point(corner + pixels * unit); }

    const Painter& screen;
    const Matrix2D& toScreen;
    Vec2 corner;
    float unit;
    bool isExact;
    Vec2 origin;
};

}

const TextMaterial& Label::Look() const
{
    static const Ref<TextMaterial> plain = New<TextMaterial>();
    if (const auto* own = dynamic_cast<const TextMaterial*>(material.Get()))
        return *own;
    const TextMaterial* fonts = font->DefaultMaterial.Get();
    return fonts ? *fonts : *plain;
}

void Label::PaintPixels(Painter& painter) const
{
    const TextLayout& laid = layout->Laid;
    const PixelFace& face = *font->Pixels;
    const TextMaterial& look = Look();
    const PixelPainter pixels{painter, GetRect().ToWorld(), GetRect().LocalRect().Min(), face.DotSize};
    const float dots = 1 / face.DotSize; // to a unit
    const auto faded = [&](Color value) { return value.WithAlpha(value.a * color.a); };
    const auto forGlyphs = [&](auto draw) {
        for (const TextLayout::Glyph& each : laid.PixelGlyphs()) {
            const PixelFace::Glyph& glyph = face.GlyphOf(each.Cut, each.Number);
            draw(each, face.Cuts[size_t(each.Cut)], face.PictureOf(each.Cut), glyph, each.Pen * dots + glyph.Offset);
        }
    };

    if (HasOutline(look, color))
        forGlyphs(
            [&](const TextLayout::Glyph&, const PixelCut& cut, const Texture& picture, const PixelFace::Glyph& glyph, Vec2 at) {
                const Color ink = faded(look.OutlineColor);
                if (cut.Height <= SmallPrint && look.ShadowColor.a > 0) {
                    pixels.DrawRows(picture, glyph.Face, at - Vec2{0, 1}, 0, glyph.Face.h, ink);
                    return;
                }
                pixels.DrawRows(picture, glyph.Outline, at, 0, glyph.Outline.h, ink);
                if (cut.Shadow > 0)
                    pixels.DrawRows(picture, glyph.Outline, at - Vec2{0, float(cut.Shadow)}, 0, glyph.Outline.h, ink);
            });

    forGlyphs(
        [&](const TextLayout::Glyph& each, const PixelCut& cut, const Texture& picture, const PixelFace::Glyph& glyph, Vec2 at) {
            // The block that a letter stands on shows only below the base line, so that the holes in the letter stay clean.
            for (int fall = 1; fall <= cut.Shadow && look.ShadowColor != look.OutlineColor; ++fall)
                pixels.DrawRows(picture, glyph.Face, at - Vec2{0, float(fall)}, 0,
                    std::min(float(fall) - glyph.Offset.y, glyph.Face.h), faded(look.ShadowColor));
            const std::optional<Color>& own = laid.Parts[size_t(each.Part)].Format.Fill;
            const Color fill = Lingering(Lit(own ? faded(*own) : color));
            const float foot = std::clamp(std::round(float(cut.Height) * FootShare) - glyph.Offset.y, 0.f, glyph.Face.h);
            pixels.DrawRows(picture, glyph.Face, at, 0, foot, fill * look.FootColor);
            pixels.DrawRows(picture, glyph.Face, at, foot, glyph.Face.h, fill);
        });
    if (laid.PixelCut < 0)
        return;
    for (const TextLayout::Bar& bar : laid.Bars)
        pixels.Fill({bar.Area.x * dots - 1, bar.Area.y * dots, bar.Area.w * dots + 1, std::max(1.f, bar.Area.h * dots)},
            bar.HasFill ? faded(bar.Fill) : color);
}

// Returns the matrix for letters that keep their own size, whatever the label's scale is. Their middle stays where it is, and
// they lie on the grid of the pictures.
static Matrix2D Unscaled(const RectTransform& rect, Rect letters)
{
    const float unit = rect.ToWorld().a / rect.LocalScale().x;
    const Vec2 corner = rect.ToWorld().Point(rect.LocalRect().Min() + letters.Center()) / unit - letters.Center();
    return {unit, 0, 0, unit, std::round(corner.x) * unit, std::round(corner.y) * unit};
}

void Label::Layout::Stamp(const Painter& painter, const Label& label, const StampedLetters& look)
{
    const Rect letters = look.AreaOf(label.GetFont()->Pixels.Get(), Laid);
    const Matrix2D toScreen = Unscaled(label.GetRect(), letters);
    const PixelPainter pixels{painter, toScreen, {}, 1};
    const StampedLetters::Moment moment = look.MomentOf(label.GetColor(), label.GetRect().LocalScale().x);
    if (moment.Tones.empty())
        return;
    look.PaintBand(pixels, letters);
    if (Laid.PixelCut < 0) {
        IsOnGrid = std::ranges::all_of(Laid.Glyphs, [](const TextLayout::Glyph& it) { return it.Size >= OnGridFrom; });
        if (!Prepare(IsOnGrid ? 1 : toScreen.a, false, std::min(look.OutlineWidth, ThickestStamped / Laid.FontSize)))
            return;
        const GlyphPainter glyphs(painter, toScreen, {}, Scale, !IsOnGrid);
        const float depth = IsOnGrid ? float(look.Depth / 2) : 0;
        glyphs.DrawAll(Outlines, {0, IsOnGrid ? -depth : -float(look.Depth + 1) * Scale / 2}, look.OutlineColor);
        glyphs.DrawAll(Outlines, {}, look.OutlineColor);
        for (float fall = 1; fall <= depth; ++fall)
            glyphs.DrawAll(Faces, {0, -fall}, moment.Side);
        for (const GlyphQuad& quad : Faces)
            glyphs.DrawInBands(quad, moment.Tones);
    }
    if (const PixelFace* face = label.GetFont()->Pixels.Get())
        look.PaintLetters(pixels, *face, Laid, moment);
}

void Label::Paint(Painter& painter) const
{
    const Matrix2D& toScreen = GetRect().ToWorld();
    const float scale = std::sqrt(std::abs(toScreen.a * toScreen.d - toScreen.b * toScreen.c));
    if (text.empty() || scale <= 0 || !UpToDate())
        return;
    const TextMaterial& look = Look();
    if (const auto* stamped = dynamic_cast<const StampedLetters*>(&look))
        return layout->Stamp(painter, *this, *stamped);
    if (layout->Laid.PixelCut >= 0 || !layout->Laid.Digits.empty())
        PaintPixels(painter);
    if (layout->Laid.PixelCut >= 0)
        return;
    const float outline = HasOutline(look, color) ? look.OutlineWidth : 0;
    layout->IsOnGrid = false;
    if (!layout->Prepare(scale, GetRect().LocalScale().x != 1, outline))
        return;

    const GlyphPainter glyphs(painter, toScreen, GetRect().LocalRect().Min(), layout->Scale, layout->Scale == scale);
    const auto faded = [&](Color value) { return value.WithAlpha(value.a * color.a); };
    if (look.ShadowColor.a > 0 && !(IsDark(color) && IsDark(look.ShadowColor))) {
        const Vec2 offset = look.ShadowOffset * (layout->Laid.FontSize * layout->Scale);
        const auto& shapes = outline > 0 ? layout->Outlines : layout->Faces;
        glyphs.DrawAll(shapes, {std::round(offset.x), std::round(offset.y)}, faded(look.ShadowColor));
    }
    if (outline > 0)
        glyphs.DrawAll(layout->Outlines, {}, faded(look.OutlineColor));

    for (const GlyphQuad& quad : layout->Faces) {
        const std::optional<Color>& own = layout->Laid.Parts[size_t(quad.Part)].Format.Fill;
        const Color fill = Lit(own ? faded(*own) : color), foot = fill * look.FootColor;
        glyphs.Draw(quad, {}, painter.Shade(Lerp(foot, fill, quad.FootShare)), painter.Shade(Lerp(foot, fill, quad.HeadShare)));
    }
    for (const TextLayout::Bar& bar : layout->Laid.Bars) {
        const Rect area = bar.Area;
        const float unit = layout->Scale, height = std::max(1.f, std::round(area.h * unit));
        const Color32 shade = painter.Shade(bar.HasFill ? faded(bar.Fill) : color);
        glyphs.Draw(GlyphAtlas::WhitePage(), GlyphAtlas::WhitePixels(),
            {area.x * unit, std::round(area.y * unit), area.w * unit, height}, shade, shade);
    }
}
