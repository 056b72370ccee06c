#pragma once

class UIElement;
class UIZintImage;

// A Part_Shine breathes and turns for as long as it is shown. Starting it twice does no harm.
void StartTurningShine(UIElement& screen, const Ref<UIZintImage>& shine);
