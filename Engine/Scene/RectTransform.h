#pragma once
#include "Scene/Transform.h"

enum class RectEdge { Left, Right, Top, Bottom };

// A rectangle of the user interface. Its corners hang on two anchor points of its parent's rectangle (shares 0..1).
// Always up to date: after a change its corners can be read at once.
class RectTransform final : public Transform {
public:
    RectTransform()
        : Transform(Rectangle::Yes)
    {
    }

    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    Vec2 Pivot() const { return pivot; }
    Vec2 SizeDelta() const { return sizeDelta; }               // the size, while both anchors of an axis coincide
    Vec2 AnchoredPosition() const { return anchoredPosition; } // of the pivot, from the anchor point
    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 pivot);
    void SetSizeDelta(Vec2 size);
    void SetAnchoredPosition(Vec2 position);

    Vec2 Size() const;
    Rect LocalRect() const;                      // relative to the pivot
    void WorldCorners(Vec3 (&corners)[4]) const; // bottom left, top left, top right, bottom right

    void SetSize(Vec2 size); // the resulting size, whatever the anchors are
    // Moves both anchors of the axis to that edge of the parent, and the rectangle's near side to that distance from it.
    void SetInsetFromEdge(RectEdge edge, float distance, float size);

private:
    void ResolveRect() const override;
    void OnMoved(Vec3 position) override;
    Vec2 AnchorPoint(Vec2& size) const;

    Vec2 anchorMin{0.5f, 0.5f};
    Vec2 anchorMax{0.5f, 0.5f};
    Vec2 pivot{0.5f, 0.5f};
    Vec2 sizeDelta{100, 100};
    Vec2 anchoredPosition;
    NOT_COPIED mutable Vec2 size;
};
