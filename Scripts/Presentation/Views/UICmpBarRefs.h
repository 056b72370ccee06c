#pragma once
#include "Presentation/Views/BaseRefs.h"

// An enemy's health bar.
class UICmpBarRefs : public BaseRefs {
public:
    Ref<CanvasGroup> BarGroup;
    Ref<CanvasGroup> Trough; // the whole bar without the face
    Ref<UIZintText> BarText;
    Ref<UIZintImage> BarBG;
    Ref<UIZintImage> BarFill;
    Ref<UIZintImage> Face; // only a boss's bar has one
    Ref<UIZintImage> Ring; // drawn around the face
    bool IsOfBoss = false;
    NOT_COPIED float Openness = 0;          // 0..1, how far the bar has faded in; the FightLayout uses it
    NOT_COPIED Vec2 Berth;                  // how far the bar was moved to keep off faces and other bars, while it shows
    NOT_COPIED float HitTime = -INFINITY;   // real time of its owner's last hit
    NOT_COPIED float LeaveTime = -INFINITY; // real time when the bar was last hidden
};
