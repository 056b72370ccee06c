#include "Presentation/Animation/ZintAnimClip.h"
#include "Render/Texture.h"

void ZintAnimFrame::SetSprite(Ref<Sprite> sprite)
{
    Texture = sprite;
    Name = sprite ? sprite->Name : "";
}

void ZintAnimClip::AddFrame(const ZintAnimFrame& frame)
{
    if (std::ranges::none_of(Frames, [&](const ZintAnimFrame& own) { return &own == &frame; }))
        Frames.push_back(frame);
}

const ZintAnimFrame* ZintAnimClip::GetFrame(int index) const
{
    return index >= 0 && index < FrameCount() ? &Frames[index] : nullptr;
}

const ZintAnimFrame* ZintAnimClip::GetFrame(eFrameFlags flags) const
{
    for (const ZintAnimFrame& frame : Frames)
        if (frame.HasFlag(flags))
            return &frame;
    return nullptr;
}

void ZintAnimStorage::AddClip(Ref<ZintAnimClip> clip)
{
    if (!Clips.Has(clip))
        Clips.push_back(clip);
}

void ZintAnimStorage::Clear()
{
    Clips.clear();
    tagLookup.clear();
    nameLookup.clear();
}

Ref<ZintAnimClip> ZintAnimStorage::GetClipByTag(eAnimTag tag) const
{
    const auto [found, isNew] = tagLookup.try_emplace(int(tag));
    if (isNew)
        for (const Ref<ZintAnimClip>& clip : Clips)
            if (clip->HasTag(tag)) {
                found->second = clip;
                break;
            }
    return found->second;
}

Ref<ZintAnimClip> ZintAnimStorage::GetClipByName(const std::string& name) const
{
    if (name.empty())
        return nullptr;
    const auto [found, isNew] = nameLookup.try_emplace(name);
    if (isNew)
        for (const Ref<ZintAnimClip>& clip : Clips)
            if (clip->Name == name) {
                found->second = clip;
                break;
            }
    return found->second;
}

Ref<ZintAnimClip> ZintAnimStorage::GetClipByIndex(int index) const
{
    return IsValidIndex(index) ? Clips[index] : nullptr;
}

float ZintAnimStorage::GetClipLength(const ZintAnimClip* clip, float speed)
{
    const ZintAnimFrame* last = clip ? clip->GetLastFrame() : nullptr;
    return last ? (last->StartTime + last->HoldTime) / speed : 0;
}
