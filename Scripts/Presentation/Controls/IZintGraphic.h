#pragma once
#include "Core/Color.h"
#include "Scene/RectTransform.h"

// What effects need of a picture or a text: where it is, and its colour.
class IZintGraphic {
public:
    virtual ~IZintGraphic() = default;
    virtual Color color() const = 0;
    virtual void SetColor(Color value) = 0;
    virtual float alpha() const = 0;
    virtual void SetAlpha(float value) = 0;
    virtual RectTransform& transform() const = 0;
};
