#include "Presentation/Controls/UIZintToggle.h"

void UIZintToggle::SetCallback(std::function<void(bool)> callback)
{
    HasTransition = false;
    OnChange.Clear();
    OnChange.Add([self = Ref<UIZintToggle>(this), callback = std::move(callback)](bool value) {
        self->SetGraphic(value);
        if (callback)
            callback(value);
    });
}

void UIZintToggle::SetValue(bool value)
{
    SetOn(value);
    SetGraphic(value);
}

void UIZintToggle::SetGraphic(bool value)
{
    if (Check)
        Check->SetEnabled(value);
}
