#include "Presentation/Animation/ZintAnimator.h"
#include "Combat/Actors/CollisionBox.h"
#include "Frame/GameEngine.h"
#include "Render/SpriteRenderer.h"
#include "Scene/RectTransform.h"
#include "UI/Graphic.h"

ZintAnimator::ZintAnimator(
    Ref<ZintAnimStorage> storage, Ref<Transform> transform, Ref<Component> target, Ref<CollisionBox> box, Vec2 start)
    : Storage(storage)
{
    SetTargets(transform, target, box, start);
}

void ZintAnimator::SetTargets(Ref<Transform> transform, Ref<Component> target, Ref<CollisionBox> box, Vec2 start)
{
    TargetT = transform;
    Target = target;
    TargetC = box;
    StartLocalPos = start;
    TargetRnd = Cast<SpriteRenderer>(target);
    TargetImg = Cast<Image>(target);
}

bool ZintAnimator::PlayByClip(Ref<ZintAnimClip> clip, int startIndex, bool reverse)
{
    if (!clip) {
        IsPlaying = false;
        return false;
    }
    CurrentClip = clip;
    IsPlaying = true;
    IsReverse = reverse;
    PlaybackTime = 0;
    const int last = clip->FrameCount() - 1;
    startIndex = startIndex < 0 ? last : std::min(startIndex, last);
    if (const ZintAnimFrame* start = startIndex > 0 ? clip->GetFrame(startIndex) : nullptr)
        PlaybackTime = start->StartTime;
    BeginPass(startIndex);
    return true;
}

bool ZintAnimator::PlayByTag(eAnimTag tag, int startIndex, bool reverse)
{
    return PlayByClip(Storage ? Storage->GetClipByTag(tag) : nullptr, startIndex, reverse);
}

bool ZintAnimator::PlayByName(const std::string& name, int startIndex, bool reverse)
{
    return PlayByClip(Storage ? Storage->GetClipByName(name) : nullptr, startIndex, reverse);
}

bool ZintAnimator::PlayByIndex(int clipIndex, int startIndex, bool reverse)
{
    return PlayByClip(Storage ? Storage->GetClipByIndex(clipIndex) : nullptr, startIndex, reverse);
}

bool ZintAnimator::PlayByNameIfNotAlready(const std::string& name, int startIndex, bool reverse)
{
    const Ref<ZintAnimClip> clip = Storage ? Storage->GetClipByName(name) : nullptr;
    if (!clip || (CurrentClip && CurrentClip->Name == clip->Name))
        return false;
    return PlayByClip(clip, startIndex, reverse);
}

static float EndOf(const ZintAnimFrame& frame, const ZintAnimFrame* following)
{
    return following ? following->StartTime : frame.StartTime + frame.HoldTime;
}

void ZintAnimator::BeginPass(int startIndex)
{
    if (const ZintAnimFrame* start = CurrentClip->GetFrame(startIndex))
        turningTime = PlaybackTime + EndOf(*start, CurrentClip->GetFrame(startIndex + 1));
    SetFrame(startIndex);
}

// Returns the playback time at which the current frame ends. Playback time counts up in a reversed clip, too, and each frame
// lasts as long as it does forward.
float ZintAnimator::NextFrameTime(const ZintAnimFrame& current, const ZintAnimFrame* next) const
{
    return IsReverse ? turningTime - current.StartTime : EndOf(current, next);
}

void ZintAnimator::Tick(float dt)
{
    const ZintAnimClip* clip = IsPlaying ? CurrentClip.Get() : nullptr;
    const ZintAnimFrame* current = clip ? clip->GetFrame(FrameIndex) : nullptr;
    if (!current)
        return;
    const int nextIndex = GetNextFrameIndex();
    const ZintAnimFrame* next = clip->GetFrame(nextIndex);
    PlaybackTime += Speed * dt;
    if (PlaybackTime < NextFrameTime(*current, next))
        return;
    if (next) {
        Apply(*next, nextIndex);
        return;
    }

    PlaybackTime = 0;
    if (IsLoopable(*clip))
        BeginPass(GetFirstFrameIndex());
    else
        IsPlaying = false;
    if (const auto finished = OnFinished) // copied, because the callback may replace itself
        finished();
}

const ZintAnimFrame* ZintAnimator::SetFrame(int index)
{
    const ZintAnimFrame* frame = CurrentClip ? CurrentClip->GetFrame(index) : nullptr;
    if (frame)
        Apply(*frame, index);
    return frame;
}

const ZintAnimFrame* ZintAnimator::SetFrame(eFrameFlags flags)
{
    const ZintAnimFrame* frame = CurrentClip ? CurrentClip->GetFrame(flags) : nullptr;
    if (frame)
        Apply(*frame, int(frame - CurrentClip->Frames.data()));
    return frame;
}

void ZintAnimator::Apply(const ZintAnimFrame& frame, int index)
{
    FrameIndex = index;
    if (Transform* transform = TargetT.Get()) {
        // The frame's offset is added to the start height. Sideways it counts from 0, not from the start position.
        if (frame.HasProp(eFrameProps::Position) && !OverrideIgnorePosition)
            transform->SetLocalPosition((frame.Offset() + Vec2{0, StartLocalPos.y}) * PositionOffsetMul);
        if (frame.HasProp(eFrameProps::Rotation))
            transform->SetLocalEulerZ(frame.TransformRotation());
    }
    ShowSprite(frame);
    ApplyColliderModifications(frame);
    for (const GameMessage& message : frame.Messages)
        GameEngine::SendGameMessage(message);
    if (const auto entered = OnFrameEnter) // copied, because the callback may replace itself
        entered(*CurrentClip, frame, index);
}

void ZintAnimator::ShowSprite(const ZintAnimFrame& frame)
{
    if (SpriteRenderer* renderer = TargetRnd.Get()) {
        renderer->SetEnabled(bool(frame.Texture));
        renderer->SetSprite(frame.Texture);
        if (frame.HasProp(eFrameProps::Flip))
            renderer->SetFlip(renderer->FlipX() != bool(int(frame.Flip) & int(eFlipFlags::FlipX)),
                renderer->FlipY() != bool(int(frame.Flip) & int(eFlipFlags::FlipY)));
        return;
    }
    Image* image = TargetImg.Get();
    if (!image)
        return;
    image->SetEnabled(bool(frame.Texture));
    image->SetSprite(frame.Texture);
    if (!UINativeSize || !frame.Texture)
        return;
    image->SetNativeSize();
    const Vec2 pixels = frame.Texture->Area.Size(), pivot = frame.Texture->Pivot;
    image->GetRect().SetPivot({pivot.x / pixels.x, pivot.y / pixels.y});
}

void ZintAnimator::ApplyColliderModifications(const ZintAnimFrame& frame)
{
    CollisionBox* box = TargetC.Get();
    if (!box)
        return;
    box->IsEnabled = frame.HasProp(eFrameProps::Collision) && frame.CollisionIsEnabled();
    if (const SpriteRenderer* renderer = TargetRnd.Get(); renderer && frame.HasProp(eFrameProps::Collision))
        box->Scale.x = renderer->FlipX() ? -1 : 1;
    if (!box->IsEnabled)
        return;
    box->Offset = frame.CollisionOffset();
    box->Size = frame.CollisionSize() * ColliderSizeMul;
}

bool ZintAnimator::IsOnFrame(eFrameFlags flags) const
{
    const ZintAnimFrame* frame = GetCurrentFrame();
    return frame && frame->HasFlag(flags);
}

void ZintAnimator::ResetFlip()
{
    if (TargetRnd)
        TargetRnd->SetFlip(false, false);
}

void ZintAnimator::ResetPosition()
{
    if (TargetT)
        TargetT->SetLocalPosition(Vec3(StartLocalPos));
}
