#pragma once
#include "Render/Layers.h"
#include "Render/Material.h"
#include "Scene/Component.h"

// Draws one sprite at its object's place. Sprites are drawn by sorting layer, then by order, then as they were made; the last one
// is in front.
class SpriteRenderer : public Component {
public:
    PROPERTY Ref<Sprite> GetSprite() const { return sprite; }
    void SetSprite(Ref<Sprite> value) { sprite = value; }
    PROPERTY Color GetColor() const { return color; } // multiplies the picture
    void SetColor(Color value) { color = value; }
    PROPERTY bool FlipX() const { return flipX; } // about the pivot; children stay
    PROPERTY bool FlipY() const { return flipY; }
    void SetFlip(bool x, bool y)
    {
        flipX = x;
        flipY = y;
    }
    void SetFlipX(bool value) { SetFlip(value, flipY); }
    void SetFlipY(bool value) { SetFlip(flipX, value); }
    Vec2 Shift() const { return shift; } // the sprite is drawn that far from its place; its bounds stay there
    void SetShift(Vec2 value) { shift = value; }
    int SortingLayer() const { return sortingLayer; } // see SortingLayers
    int SortingOrder() const { return sortingOrder; }
    void SetSorting(int layer, int order);
    Ref<Material> GetMaterial() const { return material; } // shared; nothing: the plain one
    void SetMaterial(Ref<Material> value);

    // Values of this renderer alone, on top of its material's.
    const PropertyBlock& Properties() const { return properties; }
    void SetProperties(PropertyBlock value);

    Bounds GetBounds() const; // of the drawn sprite in the world; also while hidden
    bool IsSeen() const;      // by any camera

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    friend class Renderer;
    friend class SpritePainter;

    Rect LocalRect(const Sprite& shown) const
    {
        const Vec2 size = shown.Area.Size();
        const Vec2 before{flipX ? size.x - shown.Pivot.x : shown.Pivot.x, flipY ? size.y - shown.Pivot.y : shown.Pivot.y};
        const float scale = 1 / shown.PixelsPerUnit;
        return {-before.x * scale, -before.y * scale, size.x * scale, size.y * scale};
    }

    Ref<Sprite> sprite;
    Ref<Material> material;
    Color color = Color::White();
    Vec2 shift;
    int sortingLayer = 0;
    int sortingOrder = 0;
    bool flipX = false;
    bool flipY = false;
    PropertyBlock properties;
};
