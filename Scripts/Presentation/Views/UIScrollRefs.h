/*
 * Binds the widgets of a scroll row, with separate use and buy buttons, and exposes the row's
 * rectangle and data id through ISVItem.
 */
#pragma once
#include "Presentation/Controls/ISVItem.h"
#include "Presentation/Views/BaseRefs.h"

// One scroll row of screen PlayerBag2.
class UIScrollRefs : public BaseRefs, public ISVItem {
public:
    Ref<RectTransform> RT;
    Ref<UIZintText> ScrollName;
    Ref<UIZintText> ScrollDesc;
    Ref<UIZintImage> ScrollBG;
    Ref<UIZintImage> ScrollNotif_EX;
    Ref<UIZintImage> ScrollIcon;
    Ref<UIZintText> ScrollCount;
    Ref<UIZintImage> UseFill;
    Ref<UIZintText> UseText;
    Ref<UIZintButton> UseButton;
    Ref<UIZintText> BuyPrice;
    Ref<UIZintButton> BuyButton;
    // Returned by GetDataId. A reused row keeps the previous scroll's id until SetDataId replaces
    // it.
    int DataInstanceId = 0;

    Ref<RectTransform> RTValue() const override { return RT; }
    int GetDataId() const override { return DataInstanceId; }
    void SetDataId(int value) override { DataInstanceId = value; }
};
