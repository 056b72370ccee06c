#include "UI/Font.h"
#include "UI/TextLayout.h"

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
