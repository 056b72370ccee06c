#pragma once
#include "UI/Parts/Screen.h"
#include "UI/Run/UIUnlockPopup.h"

class UIAbilityUnlockRefs;
struct UIAbilityUnlockContent;

// A new ability. Its icon flies to where it can be used from now on.
class UIAbilityUnlock : public Screen<UIAbilityUnlockRefs, UIAbilityUnlockContent, UIUnlockPopup> {
public:
    void SetState(eUIElementState newState) override;

protected:
    Parts GetParts() const override;
    Ref<BaseDef> GetItem() const override;
    const char* GetTitle() const override { return "ability_unlock_title"; }
    void OnContinue() override;
};
