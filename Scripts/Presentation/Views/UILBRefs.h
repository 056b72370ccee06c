/*
 * Binds the widgets of a leaderboard row and exposes its rectangle and data id through ISVItem, so
 * that code can handle the row without knowing its concrete type.
 */
#pragma once
#include "Presentation/Controls/ISVItem.h"
#include "Presentation/Views/BaseRefs.h"

// One leaderboard row of screen PlayerMenu.
class UILBRefs : public BaseRefs, public ISVItem {
public:
    Ref<RectTransform> RT;
    Ref<UIZintImage> BG;
    Ref<UIZintImage> Icon;
    Ref<UIZintImage> Frame;
    Ref<UIZintImage> Trophy;
    Ref<UIZintText> Name;
    Ref<UIZintText> Score;
    Ref<UIZintText> Rank;
    // Backs GetDataId and SetDataId, so writing the field and calling the setter have the same
    // effect.
    int DataId = 0;

    Ref<RectTransform> RTValue() const override { return RT; }
    int GetDataId() const override { return DataId; }
    void SetDataId(int value) override { DataId = value; }
};
