#pragma once
#include "Presentation/Animation/ZintAnimClip.h"

class CollisionBox;
class Image;
class SpriteRenderer;
class Transform;

// Plays one clip at a time on one target. Its owner ticks it.
class ZintAnimator : public Recycled {
public:
    using FrameEnterCallback = std::function<void(ZintAnimClip& clip, const ZintAnimFrame& frame, int index)>;

    ZintAnimator() = default;
    ZintAnimator(
        Ref<ZintAnimStorage> storage, Ref<Transform> transform, Ref<Component> target, Ref<CollisionBox> box, Vec2 start);
    void SetTargets(Ref<Transform> transform, Ref<Component> target, Ref<CollisionBox> box, Vec2 start);

    // A start index below 0 means the last frame. If the clip is not found, these stop the animator and return false.
    bool PlayByClip(Ref<ZintAnimClip> clip, int startIndex = 0, bool reverse = false);
    bool PlayByTag(eAnimTag tag, int startIndex = 0, bool reverse = false);
    bool PlayByName(const std::string& name, int startIndex = 0, bool reverse = false);
    bool PlayByIndex(int clipIndex, int startIndex = 0, bool reverse = false);
    // Changes nothing if the clip is not found.
    bool PlayByNameIfNotAlready(const std::string& name, int startIndex = 0, bool reverse = false);
    bool PlayCurrentClip(int startIndex = 0, bool reverse = false) { return PlayByClip(CurrentClip, startIndex, reverse); }
    void Stop() { IsPlaying = false; }
    void Pause() { IsPlaying = false; }
    void Resume() { IsPlaying = true; }
    void Tick(float dt); // moves on by one frame at most

    const ZintAnimFrame* SetFrame(int index); // returns nullptr and changes nothing if the clip has no such frame
    const ZintAnimFrame* SetFrame(eFrameFlags flags);
    void ApplyColliderModifications(const ZintAnimFrame& frame);

    // Stays true after the clip has ended.
    bool IsPlayingTag(eAnimTag tag) const { return CurrentClip && CurrentClip->HasTag(tag); }
    bool IsPlayingName(const std::string& name) const { return CurrentClip && CurrentClip->Name == name; }
    static bool IsLoopable(const ZintAnimClip& clip) { return clip.Loop(); }
    bool IsOnFrame(eFrameFlags flags) const;
    bool IsOnLastFrame() const { return FrameIndex == GetLastFrameIndex(); }
    int GetFirstFrameIndex() const { return IsReverse ? GetCurrentFrameCount() - 1 : 0; }
    int GetLastFrameIndex() const { return IsReverse ? 0 : GetCurrentFrameCount() - 1; }
    int GetNextFrameIndex() const { return IsReverse ? FrameIndex - 1 : FrameIndex + 1; }
    int GetPreviousFrameIndex() const { return IsReverse ? FrameIndex + 1 : FrameIndex - 1; }
    float GetClipLength() const { return ZintAnimStorage::GetClipLength(CurrentClip.Get(), Speed); }
    int GetCurrentClipIndex() const { return Storage ? Storage->GetClipIndex(CurrentClip) : -1; }
    const ZintAnimFrame* GetCurrentFrame() const { return CurrentClip ? CurrentClip->GetFrame(FrameIndex) : nullptr; }
    int GetCurrentFrameCount() const { return CurrentClip ? CurrentClip->FrameCount() : 0; }
    void ResetFlip();
    void ResetPosition();

    float Speed = 1;
    bool IsReverse = false;
    Ref<ZintAnimStorage> Storage;
    bool UINativeSize = true; // images take each frame's size and pivot
    Ref<ZintAnimClip> CurrentClip;
    int FrameIndex = 0;
    bool IsPlaying = false;
    std::function<void()> OnFinished; // called at every end of the clip, also when it loops
    FrameEnterCallback OnFrameEnter;  // called after the frame has been applied
    bool OverrideIgnorePosition = false;
    Vec2 ColliderSizeMul{1, 1};
    Vec2 PositionOffsetMul{1, 1};
    float PlaybackTime = 0;
    Ref<SpriteRenderer> TargetRnd;
    Ref<Image> TargetImg;
    Ref<Component> Target;
    Ref<Transform> TargetT;
    Ref<CollisionBox> TargetC;
    Vec2 StartLocalPos;

private:
    void Apply(const ZintAnimFrame& frame, int index);
    void ShowSprite(const ZintAnimFrame& frame);
    float NextFrameTime(const ZintAnimFrame& current, const ZintAnimFrame* next) const;
    void BeginPass(int startIndex);

    float turningTime = 0; // a frame of a reversed clip ends at this playback time minus the frame's StartTime
};
