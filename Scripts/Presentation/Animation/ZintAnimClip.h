#pragma once
#include "Assets/Asset.h"
#include "Data/eAnimTag.h"
#include "Frame/GameMessage.h"
#include "Frame/ZintObject.h"

class Sprite;

// Which optional parts of a frame apply.
enum class eFrameProps : int {
    Nothing = 0,
    Position = 1,
    Rotation = 2,
    Scale = 4,
    Alpha = 8,
    Collision = 16,
    Flip = 32,
    Transform = 7,
    All = 31
};

enum class eFrameTransform : int { OffsetX, OffsetY, Scale, Rotation, Count };
enum class eFrameCollision : int { OffsetX, OffsetY, SizeX, SizeY, IsEnabled, Count };

enum class eFrameFlags : int {
    Nothing = 0,
    HitFrame = 1, // the blow lands
    UNUSED_0 = 2,
    SwitchFrame = 4, // from here on the next attack may start
};

enum class eFlipFlags : int { Nothing = 0, FlipX = 1, FlipY = 2, Both = 3 };
enum class eAnimFlags : int { Nothing = 0, Loop = 1 };

template <class E> E WithBits(E set, E bits, bool areOn)
{
    return E(areOn ? int(set) | int(bits) : int(set) & ~int(bits));
}

// One picture of an animation, and what happens when it is shown.
struct ZintAnimFrame {
    eFrameProps Props = eFrameProps::Nothing;
    eFrameFlags Flags = eFrameFlags::Nothing;
    Ref<Sprite> Texture;
    std::string Name;    // name of the sprite
    float StartTime = 0; // seconds at speed 1
    float HoldTime = 0;
    eFlipFlags Flip = eFlipFlags::Nothing; // toggled when the frame is shown
    float Alpha = 1;
    std::array<float, 4> Transform{0, 0, 1, 0};    // indexed by eFrameTransform
    std::array<float, 5> Collision{0, 0, 0, 0, 1}; // indexed by eFrameCollision
    List<GameMessage> Messages;

    bool HasProp(eFrameProps props) const { return int(Props) & int(props); }         // true if one of the bits is set
    bool HasFlag(eFrameFlags flags) const { return (int(flags) & ~int(Flags)) == 0; } // true if all bits are set
    bool IsHitFrame() const { return HasFlag(eFrameFlags::HitFrame); }
    void SetProp(eFrameProps props, bool value) { Props = WithBits(Props, props, value); }
    void SetFlag(eFrameFlags flags, bool value) { Flags = WithBits(Flags, flags, value); }

    float TransformOffsetX() const { return Transform[0]; }
    void SetTransformOffsetX(float value) { Transform[0] = value; }
    float TransformOffsetY() const { return Transform[1]; }
    void SetTransformOffsetY(float value) { Transform[1] = value; }
    float TransformScale() const { return Transform[2]; }
    void SetTransformScale(float value) { Transform[2] = value; }
    float TransformRotation() const { return Transform[3]; }
    void SetTransformRotation(float value) { Transform[3] = value; }
    float CollisionOffsetX() const { return Collision[0]; }
    void SetCollisionOffsetX(float value) { Collision[0] = value; }
    float CollisionOffsetY() const { return Collision[1]; }
    void SetCollisionOffsetY(float value) { Collision[1] = value; }
    float CollisionSizeX() const { return Collision[2]; }
    void SetCollisionSizeX(float value) { Collision[2] = value; }
    float CollisionSizeY() const { return Collision[3]; }
    void SetCollisionSizeY(float value) { Collision[3] = value; }
    bool CollisionIsEnabled() const { return Collision[4] == 1; }
    void SetCollisionIsEnabled(bool value) { Collision[4] = value; }
    // Called before the values are edited. Both arrays always exist, with defaults, so there is nothing to do.
    void CheckTransform() { }
    void CheckCollision() { }

    Vec2 Offset() const { return {Transform[0], Transform[1]}; }
    Vec2 CollisionOffset() const { return {Collision[0], Collision[1]}; }
    Vec2 CollisionSize() const { return {Collision[2], Collision[3]}; }
    Ref<Sprite> GetSprite() const { return Texture; }
    void SetSprite(Ref<Sprite> sprite);
    std::string ToString() const { return Name.empty() ? "<frame>" : Name; }
};

// A named, tagged row of frames in playing order.
class ZintAnimClip : public ZintObject {
public:
    std::string Name;
    eAnimTag Tag = eAnimTag::Nothing;
    MARKED(BitmaskAttribute{}) eAnimFlags Flags = eAnimFlags::Nothing;
    List<ZintAnimFrame> Frames;

    bool HasTag(eAnimTag tag) const { return (int(tag) & ~int(Tag)) == 0; }  // true if all bits are set
    bool HasFlag(eAnimFlags flags) const { return int(Flags) & int(flags); } // true if one of the bits is set
    void SetFlag(eAnimFlags flags, bool value) { Flags = WithBits(Flags, flags, value); }
    bool Loop() const { return HasFlag(eAnimFlags::Loop); }
    void SetLoop(bool value) { SetFlag(eAnimFlags::Loop, value); }
    void AddFrame(const ZintAnimFrame& frame); // does nothing if the frame already belongs to this clip
    int FrameCount() const { return Frames.Count(); }
    const ZintAnimFrame* GetFrame(int index) const; // nullptr if there is no such frame
    const ZintAnimFrame* GetLastFrame() const { return GetFrame(FrameCount() - 1); }
    const ZintAnimFrame* GetFrame(eFrameFlags flags) const; // the first frame that has all these flags
    std::string ToString() const { return fmt::format("{} ({})", Name, FrameCount()); }
};

// All clips of one character or of a set of effects. A request for a tag takes the first clip that has all its bits.
class ZintAnimStorage : public Asset {
public:
    List<Ref<ZintAnimClip>> Clips;

    int ClipCount() const { return Clips.Count(); }
    bool IsValidIndex(int index) const { return index >= 0 && index < ClipCount(); }
    void Initialize(List<Ref<ZintAnimClip>> clips) { Clips = std::move(clips); }
    void AddClip(Ref<ZintAnimClip> clip);
    void Clear();
    Ref<ZintAnimClip> GetClipByTag(eAnimTag tag) const;
    Ref<ZintAnimClip> GetClipByName(const std::string& name) const;
    Ref<ZintAnimClip> GetClipByIndex(int index) const;
    int GetClipIndex(Ref<ZintAnimClip> clip) const { return Clips.IndexOf(clip); }
    bool HasClip(eAnimTag tag) const { return bool(GetClipByTag(tag)); }

    // Returns seconds; 0 without a clip.
    static float GetClipLength(const ZintAnimClip* clip, float speed = 1);
    float GetClipLength(eAnimTag tag) const { return GetClipLength(GetClipByTag(tag).Get()); }
    float GetClipLength(const std::string& name) const { return GetClipLength(GetClipByName(name).Get()); }

private:
    // These remember each search, also one that found nothing: a clip that is added later may not be found until Clear is called.
    NOT_COPIED mutable std::unordered_map<int, Ref<ZintAnimClip>> tagLookup;
    NOT_COPIED mutable std::unordered_map<std::string, Ref<ZintAnimClip>> nameLookup;
};
