#pragma once
#include "Render/Texture.h"

#include <variant>

// A number that stands for the name of a property. It stays the same while the program runs.
using PropertyId = int;
PropertyId PropertyOf(std::string_view name);

using PropertyValue = std::variant<float, Color, Ref<Texture>>;

// The values that are read for every quad, kept apart so that they need no search.
struct QuadValues {
    std::optional<Color> Tint;
    std::optional<Ref<Texture>> Palette;
    std::optional<Ref<Texture>> Lookup;
    std::optional<float> Row;
};

// Values by name for a shader. A handful at the most, so a plain list is the fastest map.
class PropertyBlock {
public:
    void Set(PropertyId id, PropertyValue value);
    const PropertyValue* Find(PropertyId id) const;
    const QuadValues& ForQuads() const { return forQuads; }

private:
    RecycledVector<std::pair<PropertyId, PropertyValue>> values;
    QuadValues forQuads;
};

// How something is drawn: a shader and its values. Unknown properties are ignored.
// Sprites and images know "Sprite" (picture times colour), "Pallete" (indexed pixels through a row of colours: _AlphaTex,
// _PalleteTex, _PalleteRow), and the manners that the program brings along (see Batch). Labels know "Glyph" (white, of the
// picture's alpha alone). Any other name draws as "Sprite". For Renderer::Blit see PictureShader. _Color tints them all.
class Material : public Asset {
public:
    std::string Shader = "Sprite";
    Ref<Material> Contour; // for a sprite's outline: the sprite is first drawn with it, a pixel further to each side
    PropertyBlock Properties;

    virtual Ref<Material> Clone() const;
};
