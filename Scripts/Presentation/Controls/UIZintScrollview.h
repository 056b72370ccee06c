#pragma once
#include "Presentation/Controls/UIZintLayout.h"
#include "UI/Controls.h"

// Scroll positions go from 0 at the top or left end to 1 at the other end.
class UIZintScrollview : public ScrollView {
public:
    UIZintScrollview() { Deceleration = 0.005f; }

    void SetContentSize(UIZintLayout& layout);            // performs the layout and takes its length
    void SetContentSize(float value);                     // along the scroll axis
    void SetOnScroll(std::function<void(Vec2)> callback); // replaces the earlier callback
    void SetPosition1D(float value);
    float GetPosition1D() const;
    void SetPosition2D(Vec2 value) { SetPosition({value.x, 1 - value.y}); }
    void SetHorizontalPosition(float value) { SetPosition({value, Position().y}); }
    void SetVerticalPosition(float value) { SetPosition({Position().x, 1 - value}); }
    void ResetPosition() { SetPosition1D(0); }
    void ShowRow(const Transform& row); // of a vertical list: in the middle, or on the first page if it fits there

protected:
    void LateTick() override;
};
