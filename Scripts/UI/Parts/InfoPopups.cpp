#include "UI/Parts/InfoPopups.h"
#include "Presentation/Juice/Juice.h"
#include "UI/Canvas.h"
#include "UI/Input.h"
#include "UI/Parts/Shown.h"

void InfoPopups::SetOpen(const Ref<CanvasGroup>& popup, bool isOpen)
{
    const bool isThere = IsShown(popup) && popup->BlocksPointer; // a popup that is closing takes no taps
    if (isThere == isOpen)
        return;
    SetOpenAtOnce(popup, true);
    const Ref<Transform> place = &popup->GetTransform();
    if (isOpen) {
        GameCode::JuicePopIt(place, 0.05f, 0.15f, eTime::Real);
        GameCode::JuiceFadeItIn(popup, 0.075f, eTime::Real);
        return;
    }
    popup->BlocksPointer = false;
    GameCode::JuiceScaleIt(place, 1, 0.1f, 0.1f, eTime::Real);
    GameCode::JuiceFadeItOut(popup, 0.15f, eTime::Real, {}, eCallback::HideTarget);
}

void InfoPopups::SetOpenAtOnce(const Ref<CanvasGroup>& popup, bool isOpen)
{
    const Ref<Transform> place = &popup->GetTransform();
    GameCode::JuiceClearRecord(popup);
    GameCode::JuiceClearRecord(place);
    place->SetLocalScale({1, 1, 1});
    popup->Alpha = 1;
    popup->BlocksPointer = true;
    SetShown(popup, isOpen);
}

bool InfoPopups::TakePress()
{
    if (!Input::PointerPressed())
        return false;
    closedByPress.clear();
    return true;
}
