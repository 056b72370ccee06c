#pragma once
#include "Frame/ZintScript.h"
#include "Presentation/Animation/ZintAnimator.h"

enum class eFinishedAction : int { None, DestroySelf, DestroyParent, HideSelf, HideParent };

// Plays a clip on its own object: effects, portraits, sparks.
class ZintAnimScript : public ZintScript {
public:
    Ref<ZintAnimStorage> Storage;
    eAnimTag ClipTag = eAnimTag::Nothing; // above 0: chooses the clip; otherwise its name does, or it is the first
    std::string ClipName;
    bool PlayOnAwake = false; // plays while the component is live
    eFinishedAction OnFinished = eFinishedAction::None;
    bool IgnoreTS = false;
    bool UINativeSize = true;
    float Speed = 1;
    Vec2 HoldTime;                                     // seconds until it plays again, drawn between the two; none: once
    NOT_COPIED std::unique_ptr<ZintAnimator> Animator; // nothing before its first use. Reading it changes nothing

    void CheckInitialize();      // sets the animator up anew: its targets, its start, its clip and its end action
    ZintAnimator& GetAnimator(); // after that, at each call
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
