#pragma once
#include "Presentation/Screens/UIElement.h"

class UILoading : public UIElement {
public:
    void SetContent(Ref<Object> rawContent) override;
};
