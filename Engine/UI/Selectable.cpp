#include "UI/Canvas.h"
#include "UI/Controls.h"

bool Selectable::IsInteractable() const
{
    if (!Interactable || !IsLive())
        return false;
    for (const Transform* above = &GetTransform(); above; above = above->Parent())
        for (const Component* component : above->Owner().Components())
            if (const auto* group = dynamic_cast<const CanvasGroup*>(component); group && group->IsLive() && !group->Interactable)
                return false;
    return true;
}

Graphic* Selectable::GetTarget() const
{
    Graphic* target = Target.Get();
    return target ? target : Owner().Find<Image>();
}

void Selectable::ShowState(bool groupsAllow)
{
    auto* image = dynamic_cast<Image*>(GetTarget());
    if (!image)
        return;
    Ref<Sprite> look;
    if (!HasTransition)
        look = nullptr;
    else if (!Interactable || !groupsAllow)
        look = DisabledLook;
    else if (isPressed && isHovered)
        look = PressedLook;
    else if (IsSelected())
        look = SelectedLook;
    else if (isHovered)
        look = HighlightedLook;
    image->SetStateSprite(look);
}

void Button::OnRelease(Vec2, bool isOver)
{
    if (isOver)
        OnClick.Fire();
}

void Toggle::SetOn(bool on)
{
    if (isOn == on)
        return;
    isOn = on;
    if (Check)
        Check->SetEnabled(on);
    OnChange.Fire(on);
}

void Toggle::OnRelease(Vec2, bool isOver)
{
    if (isOver)
        SetOn(!isOn);
}
