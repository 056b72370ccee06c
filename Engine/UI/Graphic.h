#pragma once
#include "Render/Material.h"
#include "Scene/RectTransform.h"

class Painter;

// The base of everything that a canvas draws.
class Graphic : public Component {
public:
    virtual Color GetColor() const { return color; }
    virtual void SetColor(Color value) { color = value; }
    Ref<Material> GetMaterial() const { return material; }
    void SetMaterial(Ref<Material> value) { material = value; }
    RectTransform& GetRect() const { return static_cast<RectTransform&>(GetTransform()); }

    bool TakesPointer = true; // hit by the pointer

protected:
    friend class CanvasRenderer;
    virtual void Paint(Painter&) const { }

    Color color = Color::White();
    Ref<Material> material;
};

enum class ImageMode { Simple, Sliced, Tiled, Filled };
enum class FillMethod { Horizontal, Vertical, Radial };

// A sprite, or without one a plain rectangle in its colour.
class Image : public Graphic {
public:
    Ref<Sprite> GetSprite() const { return sprite; }
    void SetSprite(Ref<Sprite> value) { sprite = value; }

    // Shown in place of the sprite while it is set: the pressed or disabled look of a control.
    void SetStateSprite(Ref<Sprite> value) { stateSprite = value; }

    ImageMode Mode = ImageMode::Simple;
    FillMethod Fill = FillMethod::Horizontal;
    bool FillsFromEnd = false; // from the right, the top, or counter-clockwise
    float FillAmount = 1;      // 0..1; not-a-number counts as 0
    bool PreservesAspect = false;

    void SetNativeSize(); // the sprite's own size in layout units

protected:
    void Paint(Painter& painter) const override;

private:
    Ref<Sprite> sprite;
    NOT_COPIED Ref<Sprite> stateSprite;
};
