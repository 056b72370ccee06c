#include "UI/Run/UISpecialUnlock.h"
#include "Data/Defs/AttackDef.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UISpecialUnlockRefs.h"

UIUnlockPopup::Parts UISpecialUnlock::GetParts() const
{
    const UISpecialUnlockRefs& views = *Refs();
    return {views.ContinueButton, views.TitleText, views.TapText, views.SpecialName, views.SpecialIcon, views.SpecialShine};
}

Ref<BaseDef> UISpecialUnlock::GetItem() const
{
    const Ref<UISpecialUnlockContent> content = Content();
    return content ? Ref<BaseDef>(content->SpecialAttackData) : nullptr;
}

void UISpecialUnlock::SetState(eUIElementState newState)
{
    UIUnlockPopup::SetState(newState);
    if (newState == eUIElementState::Closed)
        GameCode::Game->Tips->Check(eTip::SpecialAttacks);
}
