#pragma once
#include "Data/eAudio.h"
#include "UI/Controls.h"

// A button with one callback and its click sound.
class UIZintButton : public Button {
public:
    bool IsHighlightOn = false;
    eAudio ClickSFX = eAudio::None;
    float SFXVolume = 1;        // set in templates, but not used: the sound plays at full volume
    Ref<Sprite> DisabledSprite; // keeps the disabled look between ClearDisabledSprite and RestoreDisabledSprite

    // Replaces the earlier callback. The values are copied now, not at the click.
    UIZintButton& SetCallback(std::function<void()> callback);
    template <class A, class F> UIZintButton& SetCallback(A value, F callback)
    {
        return SetCallback([=] { callback(value); });
    }
    template <class A, class B, class F> UIZintButton& SetCallback(A first, B second, F callback)
    {
        return SetCallback([=] { callback(first, second); });
    }
    UIZintButton& SetClickSFX(eAudio value);
    void Click() { OnClick.Fire(); } // works also when the button is not interactable

    void SetColor(Color value); // of the target graphic
    void SetIcons(Ref<Sprite> normal, Ref<Sprite> pressed, Ref<Sprite> disabled, Ref<Sprite> highlighted = nullptr);
    void SetDisabledIcon(Ref<Sprite> value) { DisabledLook = value; }
    void ClearDisabledSprite(); // a disabled button then keeps its normal look
    void RestoreDisabledSprite();

    Transform& transform() const { return GetTransform(); }
    Vec3 position() const { return transform().Position(); }
    void SetPosition(Vec3 value) { transform().SetPosition(value); }
    Vec3 localPosition() const { return transform().LocalPosition(); }
    void SetLocalPosition(Vec3 value) { transform().SetLocalPosition(value); }

private:
    void CheckSFX() const;
};
