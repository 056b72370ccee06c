#include "UI/Run/UIAbilityUnlock.h"
#include "Data/Defs/AbilityDef.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIAbilityUnlockRefs.h"
#include "Presentation/Views/UIHudAbilityRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "UI/Run/UIHud.h"

UIUnlockPopup::Parts UIAbilityUnlock::GetParts() const
{
    const UIAbilityUnlockRefs& views = *Refs();
    return {views.ContinueButton, views.TitleText, views.TapText, views.AbilityName, views.AbilityIcon, views.AbilityShine};
}

Ref<BaseDef> UIAbilityUnlock::GetItem() const
{
    return Content() ? Ref<BaseDef>(Content()->AbilityData) : nullptr;
}

void UIAbilityUnlock::OnContinue()
{
    const UIHudRefs& hud = *GameCode::UI->Hud->Refs;
    const Ref<UIHudAbilityRefs> slot = Content()->AbilitySlotUI;
    const Ref<Transform> target = slot ? slot->T : Ref<Transform>(&hud.PlayerMenuButton->transform());
    const Ref<UIZintImage> icon = GetParts().Icon;
    RunLocal(GameCode::UI->FlyToTargetCR(icon, icon->GetSprite(), target->Position(), {.OnFinished = [target] {
        target->Owner().SetActive(true);
        UIHud::SetDirty(eHudPortion::Abilities);
    }}));
}

void UIAbilityUnlock::SetState(eUIElementState newState)
{
    UIUnlockPopup::SetState(newState);
    if (newState == eUIElementState::Closed && GameCode::Game->IsTutorial() && Content())
        GameCode::Game->Tips->Check(eTip::Abilities, false, Content()->AbilityData);
}
