#pragma once
#include "UI/Parts/Screen.h"
#include "UI/Run/UIUnlockPopup.h"

class UIAbilityUnlockRefs;
struct UIAbilityUnlockContent;

// Announces a new ability. Its icon flies to the button with which the player can use it.
class UIAbilityUnlock : public Screen<UIAbilityUnlockRefs, UIAbilityUnlockContent, UIUnlockPopup> {
public:
    void SetState(eUIElementState newState) override;

protected:
    Parts GetParts() const override;
    Ref<BaseDef> GetItem() const override;
    const char* GetTitle() const override { return "ability_unlock_title"; }
    void OnContinue() override;
};
