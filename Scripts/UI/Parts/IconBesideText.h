#pragma once
#include "Frame/ZintScript.h"

class UIZintImage;
class UIZintText;

// Keeps an icon and a label together in the middle of its rectangle, whatever the label says and whichever of them is shown.
// The label stretches over the rectangle, and both have their pivots in the middle.
class IconBesideText : public ZintScript {
public:
    Ref<UIZintImage> Icon;
    Ref<UIZintText> Text;
    float Gap = 1;

protected:
    void OnEnable() override { Arrange(); }
    void LateTick() override { Arrange(); }

private:
    void Arrange() const;
};
