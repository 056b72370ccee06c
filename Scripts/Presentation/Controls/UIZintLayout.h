#pragma once
#include "Frame/ZintScript.h"
#include "Scene/RectTransform.h"

enum class eLayoutType : int { Vertical, Horizontal, Grid }; // a grid is laid out as a vertical stack
enum class eAlignmentType : int { Left, Right, Top, Bottom, Center };

// Stacks its active children along one axis, only in PerformLayout: call that after showing, hiding or resizing a child.
class UIZintLayout : public ZintScript {
public:
    eLayoutType LayoutType = eLayoutType::Vertical;
    eAlignmentType AlignmentType = eAlignmentType::Top;
    Vec2 Spacing;                   // after each child
    bool KeepOtherEdge = false;     // if false, each child also moves to the top edge, or to the left one in a vertical layout
    NOT_COPIED Bounds LayoutBounds; // result of the last PerformLayout: centre in the world, extents in layout units

    inline static float GlobalCanvasScale = 1; // screen pixels per layout unit

    MARKED(ShowAttribute{}) Bounds PerformLayout() { return PerformLayout(LayoutType, AlignmentType); }
    Bounds PerformLayout(eLayoutType layout, eAlignmentType alignment);
    bool IsIncludedInLayout(const RectTransform& child) const;
    Bounds GetChildBounds() const; // in the world

private:
    Bounds Center(eLayoutType layout);
};

// On a child, tells whether the layout leaves that child alone.
class UIZintLayoutElement : public ZintScript {
public:
    bool IgnoreLayout = false;
};
