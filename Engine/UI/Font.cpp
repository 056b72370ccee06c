#include "UI/Font.h"
#include "UI/GlyphAtlas.h"
#include "UI/PixelFace.h"
#include "UI/StampedLetters.h"
#include "UI/TextLayout.h"
#include "UI/Typeface.h"

void Font::Prepare() const
{
    GlyphAtlas::Prepare();
    for (const FontFace& face : Faces)
        Typeface::Open(face.File, face.Number);
    // The first text in each script takes longer, since the faces read their tables for it. This sample makes them do so now.
    static constexpr float Size = 8, OutlineWidth = 1;
    const TextLayout sample = TextLayout::Of("Ag1 中あ한", *this, {.Size = {100, 100}, .FontSize = Size});
    for (const TextLayout::Glyph& glyph : sample.Glyphs)
        GlyphAtlas::Find(glyph.Style, glyph.Number, Size, 0, OutlineWidth);
    for (int cut = 0; Pixels && cut < Pixels->Cuts.Count(); ++cut)
        Pixels->PictureOf(cut);
}

void Font::SetLanguage(std::string_view language)
{
    TextLayout::SetLanguage(language);
}

template <class T> static Ref<T> CopyOf(const T& look)
{
    const Ref<T> copy = New<T>();
    copy->Name = look.Name;
    copy->Shader = look.Shader;
    copy->Properties = look.Properties;
    copy->OutlineColor = look.OutlineColor;
    copy->OutlineWidth = look.OutlineWidth;
    copy->ShadowColor = look.ShadowColor;
    copy->ShadowOffset = look.ShadowOffset;
    copy->FootColor = look.FootColor;
    return copy;
}

Ref<Material> TextMaterial::Clone() const
{
    return CopyOf(*this);
}

Ref<Material> StampedLetters::Clone() const
{
    const Ref<StampedLetters> copy = CopyOf(*this);
    copy->Inks = Inks;
    copy->Depth = Depth;
    copy->Pops = Pops;
    copy->IsThrown = IsThrown;
    copy->Band = Band;
    return copy;
}
