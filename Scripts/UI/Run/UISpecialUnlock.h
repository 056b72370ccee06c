#pragma once
#include "UI/Parts/Screen.h"
#include "UI/Run/UIUnlockPopup.h"

class UISpecialUnlockRefs;
struct UISpecialUnlockContent;

// Announces a new special attack.
class UISpecialUnlock : public Screen<UISpecialUnlockRefs, UISpecialUnlockContent, UIUnlockPopup> {
public:
    void SetState(eUIElementState newState) override;

protected:
    Parts GetParts() const override;
    Ref<BaseDef> GetItem() const override;
    const char* GetTitle() const override { return "attack_unlock_title"; }
};
