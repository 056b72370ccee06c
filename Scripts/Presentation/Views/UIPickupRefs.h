/*
 * Binds the widgets of a pickup row, including its info popup, and exposes the row's rectangle and
 * data id through ISVItem.
 */
#pragma once
#include "Presentation/Controls/ISVItem.h"
#include "Presentation/Views/BaseRefs.h"

// One pickup row of screen PlayerBag2.
class UIPickupRefs : public BaseRefs, public ISVItem {
public:
    Ref<RectTransform> RT;
    Ref<UIZintImage> GlowBG;
    Ref<UIZintImage> MainBG;
    Ref<UIZintImage> FlashBG;
    Ref<UIZintText> NameText;
    Ref<UIZintImage> LockIcon;
    Ref<UIZintText> LockText;
    Ref<UIZintText> GiveText;
    Ref<UIZintImage> Frame;
    Ref<UIZintImage> Icon;
    Ref<UIZintButton> BuyButton;
    Ref<UIZintText> BuyText;
    // A CanvasGroup, so the popup with its contents can be faded or made untouchable as a whole.
    Ref<CanvasGroup> InfoPopup;
    Ref<UIZintButton> InfoButton;
    Ref<UIZintText> InfoDesc;
    Ref<UIZintButton> InfoPopupButton;
    // The id that ISVItem callers see through GetDataId. It starts at 0 and has to be set again
    // when the row is reused for another pickup.
    int DataInstanceId = 0;

    Ref<RectTransform> RTValue() const override { return RT; }
    int GetDataId() const override { return DataInstanceId; }
    void SetDataId(int value) override { DataInstanceId = value; }
};
