#pragma once
#include "Presentation/Views/BaseRefs.h"

// An enemy's health bar.
class UICmpBarRefs : public BaseRefs {
public:
    Ref<CanvasGroup> BarGroup;
    Ref<CanvasGroup> Trough; // all of it but the face
    Ref<UIZintText> BarText;
    Ref<UIZintImage> BarBG;
    Ref<UIZintImage> BarFill;
    Ref<UIZintImage> Face; // only a boss's has one,
    Ref<UIZintImage> Ring; // and this round it
    bool IsOfBoss = false;
    NOT_COPIED float Openness = 0;          // 0..1, as it comes and goes; the FightLayout draws it so
    NOT_COPIED Vec2 Berth;                  // how far it keeps off the faces around and other bars, for as long as it shows
    NOT_COPIED float HitTime = -INFINITY;   // of its owner's last hit, on the real clock
    NOT_COPIED float LeaveTime = -INFINITY; // when it was last hidden, on the same
};
