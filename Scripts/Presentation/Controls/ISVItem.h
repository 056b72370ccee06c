#pragma once
#include "Scene/RectTransform.h"

// A row of a pooled scroll view. It shows one data row after the other, and remembers which.
class ISVItem {
public:
    virtual ~ISVItem() = default;
    virtual Ref<RectTransform> RTValue() const = 0;
    virtual int GetDataId() const = 0;
    virtual void SetDataId(int value) = 0;
};
