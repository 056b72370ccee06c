#pragma once
#include "Frame/ZintScript.h"
#include "Presentation/FloatingTexts/FreeRoom.h"

class RectTransform;
class UICmpBarRefs;
struct FadingText;

// Keeps all that floats over the fight apart, by one rule. Each frame they take their room in the order of their rank: the HUD's
// own parts, a boss's bar, the hit counter, titles, the fighter's bar, other bars, numbers. Each is drawn at the free place
// nearest to the one it wants, and not at all where there is none. It moves them by their pivots: positions and times stay
// those that their owners set.
class FightLayout : public ZintScript {
public:
    Ref<RectTransform> Field;          // nothing is drawn outside it
    List<Ref<RectTransform>> Fixtures; // parts of the HUD that reach into it, while they show

    void LateTick() override;

private:
    struct Manner;

    void TakeFixtures();
    void TakeFighterBar();
    void PlaceTexts(bool numbers);
    void PlaceText(FadingText& text, const Manner& manner);
    void PlaceBars(bool ofBosses);
    void PlaceBar(UICmpBarRefs& bar);
    Rect AreaOf(const RectTransform& rect, Rect local) const;

    NOT_COPIED FreeRoom room;
    NOT_COPIED float unit = 1; // screen pixels to a layout unit
};
