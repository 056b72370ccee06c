/*
 * Holds the shared parts of the user interface: the main canvas, an input shield, a flash overlay,
 * the pointer that guides the player, and the currency display.
 */
#pragma once
#include "Presentation/Views/BaseRefs.h"

class CanvasScaler;
class PointerEvents;
class RayCaster;
class UICurrencyRefs;

// The UI root template object "UIRoot".
class UIRootRefs : public BaseRefs {
public:
    Ref<Transform> CmpParent;
    Ref<PointerEvents> Events;
    Ref<Canvas> MainCanvas;
    Ref<CanvasScaler> MainScaler;
    Ref<UIZintImage> ShieldImage;
    Ref<UIZintButton> ShieldButton;
    // The shield has its own canvas, group and ray caster, so it can be layered, faded and made to
    // catch input apart from the main canvas.
    Ref<Canvas> ShieldCanvas;
    Ref<CanvasGroup> ShieldGroup;
    Ref<RayCaster> ShieldCaster;
    Ref<UIZintImage> FlashOverlay;
    Ref<UIZintButton> SkipButton;
    Ref<RectTransform> PointerParent;
    List<Ref<RectTransform>> PointerShields;
    Ref<UIZintImage> PointerHand;
    Ref<UIZintImage> PointerCircle;
    Ref<UIZintButton> PointerButton;
    Ref<UIZintImage> SpecialEventBG;
    Ref<UIZintText> SpecialEventText;
    Ref<UICurrencyRefs> Currency;
};
