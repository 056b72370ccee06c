#pragma once
#include "UI/Run/UIUnlockPopup.h"

// A new special attack.
class UISpecialUnlock : public UIUnlockPopup {
public:
    void SetState(eUIElementState newState) override;

protected:
    Parts GetParts() const override;
    Ref<BaseDef> GetItem() const override;
    const char* GetTitle() const override { return "attack_unlock_title"; }
};
