#pragma once
#include "Presentation/Controls/ISVItem.h"
#include "Presentation/Views/BaseRefs.h"

// One gear row of screen PlayerBag1.
class UIGearRefs : public BaseRefs, public ISVItem {
public:
    Ref<RectTransform> RT;
    Ref<UIZintText> GearName;
    Ref<UIZintText> GearLevel;
    Ref<UIZintImage> GearBG;
    Ref<UIZintImage> GearFlash;
    Ref<UIZintImage> GearFrame;
    Ref<UIZintImage> GearIcon;
    Ref<UIZintImage> GearNotif_EX;
    Ref<CanvasGroup> PerkPopup;
    Ref<UIZintImage> PerkStars;
    List<Ref<UIZintImage>> PerkIconsV;
    List<Ref<UIZintText>> PerkDescs;
    Ref<UIZintButton> PerkInfoButton;
    Ref<UIZintButton> PerkPopupButton;
    Ref<UIZintText> AttribValue;
    Ref<UIZintImage> AttribIcon;
    Ref<UIZintText> EquipText;
    Ref<UIZintText> UpgradePrice;
    Ref<UIZintImage> UpgradeIcon;
    Ref<UIZintText> SellPrice;
    Ref<UIZintImage> SellIcon;
    Ref<UIZintButton> EquipButton;
    Ref<UIZintButton> UpgradeButton;
    Ref<UIZintButton> SellButton;
    Ref<UIZintButton> YesButton;
    Ref<UIZintButton> NoButton;
    int DataInstanceId = 0;

    Ref<RectTransform> RTValue() const override { return RT; }
    int GetDataId() const override { return DataInstanceId; }
    void SetDataId(int value) override { DataInstanceId = value; }
};
