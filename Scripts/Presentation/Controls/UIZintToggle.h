#pragma once
#include "UI/Controls.h"

class UIZintToggle : public Toggle {
public:
    void SetCallback(std::function<void(bool)> callback); // replaces whatever was bound before
    void SetValue(bool value);
    void SetGraphic(bool value); // shows the check
};
