/*
 * Gives a button one click callback together with its click sound, and sets the sprites for its
 * states.
 */
#include "Presentation/Controls/UIZintButton.h"
#include "Frame/GameEngine.h"

UIZintButton& UIZintButton::SetCallback(std::function<void()> callback)
{
    OnClick.Clear();
    if (callback)
        OnClick.Add(std::move(callback));
    // Added even when the callback is empty, so such a button still makes its sound. ClickSFX is
    // read at the click, so SetClickSFX may come later.
    OnClick.Add([self = Ref<UIZintButton>(this)] {
        if (self)
            self->CheckSFX();
    });
    return *this;
}

UIZintButton& UIZintButton::SetClickSFX(eAudio value)
{
    ClickSFX = value;
    return *this;
}

void UIZintButton::CheckSFX() const
{
    if (int(ClickSFX) > 0)
        GameEngine::SendGameMessage({eGameMessage::PlayAudio, "", int(ClickSFX)});
}

void UIZintButton::SetColor(Color value)
{
    if (Graphic* graphic = GetTarget())
        graphic->SetColor(value);
}

void UIZintButton::SetIcons(Ref<Sprite> normal, Ref<Sprite> pressed, Ref<Sprite> disabled, Ref<Sprite> highlighted)
{
    if (auto* image = Cast<Image>(GetTarget()))
        image->SetSprite(normal);
    PressedLook = pressed;
    DisabledLook = disabled;
    HighlightedLook = highlighted;
}

void UIZintButton::ClearDisabledSprite()
{
    // Call this once before each restore: a second call in a row would store the emptied look and
    // lose the sprite.
    DisabledSprite = std::exchange(DisabledLook, nullptr);
}

void UIZintButton::RestoreDisabledSprite()
{
    if (DisabledSprite)
        DisabledLook = DisabledSprite;
}
