#pragma once
#include "Presentation/Views/BaseRefs.h"

// One costume slot of a UICostumeRowRefs row.
class UICostumeSlotRefs : public BaseRefs {
public:
    Ref<UIZintButton> Button;
    Ref<UIZintImage> BG;
    Ref<UIZintImage> Icon;
    Ref<UIZintImage> Notif;
    Ref<UIZintImage> Lock;
    Ref<UIZintImage> Equip;
};
