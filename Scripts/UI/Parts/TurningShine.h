#pragma once
#include "Frame/ZintScript.h"

class UIElement;
class UIZintImage;

// Turns its object slowly, on real time. Every Part_Shine has it.
class Turning : public ZintScript {
public:
    float DegreesPerSecond = 6;

protected:
    void Tick() override;
};

// The shine breathes and turns for as long as it is shown. Starting it twice does no harm.
void StartTurningShine(UIElement& screen, const Ref<UIZintImage>& shine);
