#pragma once
#include "Frame/ZintScript.h"
#include "Scene/RectTransform.h"

enum class eLayoutType : int { Vertical, Horizontal, Grid }; // a grid is laid out as a vertical stack
enum class eAlignmentType : int { Left, Right, Top, Bottom, Center };

// Stacks its active children along one axis. Only when asked: whoever shows, hides or resizes a child performs it again.
class UIZintLayout : public ZintScript {
public:
    eLayoutType LayoutType = eLayoutType::Vertical;
    eAlignmentType AlignmentType = eAlignmentType::Top;
    Vec2 Spacing;                   // after each child
    bool KeepOtherEdge = false;     // otherwise each child also moves to the top edge, or to the left one
    NOT_COPIED Bounds LayoutBounds; // of the last time: centre in the world, extents in layout units

    inline static float GlobalCanvasScale = 1; // screen pixels to a layout unit

    MARKED(ShowAttribute{}) Bounds PerformLayout() { return PerformLayout(LayoutType, AlignmentType); }
    Bounds PerformLayout(eLayoutType layout, eAlignmentType alignment);
    bool IsIncludedInLayout(const RectTransform& child) const;
    Bounds GetChildBounds() const; // in the world

private:
    Bounds Center(eLayoutType layout);
};

// On a child that the layout around it leaves alone.
class UIZintLayoutElement : public ZintScript {
public:
    bool IgnoreLayout = false;
};
