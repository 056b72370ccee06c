/*
 * Declares a screen that writes its texts when content arrives.
 */
#pragma once
#include "UI/Parts/Screen.h"

class UILoadingRefs;

class UILoading : public Screen<UILoadingRefs> {
public:
    void SetContent(Ref<Object> rawContent) override;
};
