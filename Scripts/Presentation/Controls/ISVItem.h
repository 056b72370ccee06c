#pragma once
#include "Scene/RectTransform.h"

// A row view of a pooled scroll view. It shows one data row after another, and remembers the id of the current one.
class ISVItem {
public:
    virtual ~ISVItem() = default;
    virtual Ref<RectTransform> RTValue() const = 0;
    virtual int GetDataId() const = 0;
    virtual void SetDataId(int value) = 0;
};
