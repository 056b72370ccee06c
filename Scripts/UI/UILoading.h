#pragma once
#include "Presentation/UIElement.h"

class UILoading : public UIElement {
public:
    void SetContent(Ref<Object> rawContent) override;
};
