#pragma once
#include "Render/Material.h"

// How letters look, apart from their colour. Lengths are shares of the font size.
class TextMaterial : public Material {
public:
    Color OutlineColor{0, 0, 0, 1};
    float OutlineWidth = 0;
    Color ShadowColor{0, 0, 0, 0}; // of letters and outline, behind both
    Vec2 ShadowOffset;
    Color FootColor = Color::White(); // multiplies the label's colour, more and more towards the foot of the letters

    Ref<Material> Clone() const override;
};
