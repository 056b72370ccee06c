#pragma once
#include "UI/Controls.h"

class UIZintToggle : public Toggle {
public:
    void SetCallback(std::function<void(bool)> callback); // replaces the earlier callback
    void SetValue(bool value);
    void SetGraphic(bool value); // shows or hides the check mark
};
