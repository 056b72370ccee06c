#include "UI/Font.h"
#include "UI/GlyphAtlas.h"
#include "UI/PixelFace.h"
#include "UI/TextLayout.h"
#include "UI/Typeface.h"

void Font::Prepare() const
{
    GlyphAtlas::WhitePage();
    for (const FontFace& face : Faces)
        Typeface::Open(face.File, face.Number);
    for (int cut = 0; Pixels && cut < Pixels->Cuts.Count(); ++cut)
        Pixels->PictureOf(cut);
}

void Font::SetLanguage(std::string_view language)
{
    TextLayout::SetLanguage(language);
}

Ref<Material> TextMaterial::Clone() const
{
    const Ref<TextMaterial> copy = New<TextMaterial>();
    copy->Name = Name;
    copy->Shader = Shader;
    copy->Properties = Properties;
    copy->OutlineColor = OutlineColor;
    copy->OutlineWidth = OutlineWidth;
    copy->ShadowColor = ShadowColor;
    copy->ShadowOffset = ShadowOffset;
    copy->FootColor = FootColor;
    return copy;
}
