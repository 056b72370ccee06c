#pragma once
#include "Frame/ZintScript.h"
#include "Presentation/Animation/ZintAnimator.h"

enum class eFinishedAction : int { None, DestroySelf, DestroyParent, HideSelf, HideParent };

// Plays a clip on its own object: effects, portraits, sparks.
class ZintAnimScript : public ZintScript {
public:
    Ref<ZintAnimStorage> Storage;
    eAnimTag ClipTag = eAnimTag::Nothing; // if 0 or below, ClipName chooses the clip; without a name it is the first one
    std::string ClipName;
    bool PlayOnAwake = false; // starts when the component is enabled, and stops when it is disabled
    eFinishedAction OnFinished = eFinishedAction::None;
    bool IgnoreTS = false;
    bool UINativeSize = true;
    float Speed = 1;
    Vec2 HoldTime; // seconds until the clip plays again, a random value from this range; if 0 it plays once
    NOT_COPIED std::unique_ptr<ZintAnimator> Animator; // empty before its first use

    void CheckInitialize();      // sets the animator up anew: its targets, its start, its clip and its end action
    ZintAnimator& GetAnimator(); // calls CheckInitialize each time
    void PlayClip();
    Ref<ZintAnimClip> GetClip() const;
    void SetSpeed(float value);
    void SetFrame(int index);
    bool IsPlaying() const { return Animator && Animator->IsPlaying; }

protected:
    void OnEnable() override;
    void OnDisable() override;
    void Tick() override;

private:
    void ExecuteOnFinished();

    NOT_COPIED float playTimer = 0;
};
