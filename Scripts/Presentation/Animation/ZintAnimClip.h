#pragma once
#include "Assets/Asset.h"
#include "Frame/GameMessage.h"
#include "Frame/ZintObject.h"
#include "Presentation/Animation/eAnimTag.h"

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

// One picture of an animation, and what happens when it is shown.
struct ZintAnimFrame {
    eFrameProps Props = eFrameProps::Nothing;
    eFrameFlags Flags = eFrameFlags::Nothing;
    Ref<Sprite> Texture;
    std::string Name;    // the sprite's
    float StartTime = 0; // seconds at speed 1
    float HoldTime = 0;
    eFlipFlags Flip = eFlipFlags::Nothing; // toggled on entry
    float Alpha = 1;
    std::array<float, 4> Transform{0, 0, 1, 0};    // by eFrameTransform
    std::array<float, 5> Collision{0, 0, 0, 0, 1}; // by eFrameCollision
    List<GameMessage> Messages;

    bool HasProp(eFrameProps props) const { return int(Props) & int(props); }         // any
    bool HasFlag(eFrameFlags flags) const { return (int(flags) & ~int(Flags)) == 0; } // all
    bool IsHitFrame() const { return HasFlag(eFrameFlags::HitFrame); }
    bool CollisionIsEnabled() const { return Collision[4] == 1; }
    Vec2 Offset() const { return {Transform[0], Transform[1]}; }
    Vec2 CollisionOffset() const { return {Collision[0], Collision[1]}; }
    Vec2 CollisionSize() const { return {Collision[2], Collision[3]}; }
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

    bool HasTag(eAnimTag tag) const { return (int(tag) & ~int(Tag)) == 0; } // all bits
    bool Loop() const { return int(Flags) & int(eAnimFlags::Loop); }
    int FrameCount() const { return Frames.Count(); }
    const ZintAnimFrame* GetFrame(int index) const; // nullptr outside
    const ZintAnimFrame* GetLastFrame() const { return GetFrame(FrameCount() - 1); }
    const ZintAnimFrame* GetFrame(eFrameFlags flags) const; // the first with all of them
    std::string ToString() const { return fmt::format("{} ({})", Name, FrameCount()); }
};

// All clips of one character or of a set of effects. A request for a tag takes the first clip that has all its bits.
class ZintAnimStorage : public Asset {
public:
    List<Ref<ZintAnimClip>> Clips;

    int ClipCount() const { return Clips.Count(); }
    void AddClip(Ref<ZintAnimClip> clip);
    void Clear();
    Ref<ZintAnimClip> GetClipByTag(eAnimTag tag) const;
    Ref<ZintAnimClip> GetClipByName(const std::string& name) const;
    Ref<ZintAnimClip> GetClipByIndex(int index) const;
    int GetClipIndex(Ref<ZintAnimClip> clip) const { return Clips.IndexOf(clip); }
    bool HasClip(eAnimTag tag) const { return bool(GetClipByTag(tag)); }

    // Seconds; 0 without a clip.
    static float GetClipLength(const ZintAnimClip* clip, float speed = 1);
    float GetClipLength(eAnimTag tag) const { return GetClipLength(GetClipByTag(tag).Get()); }
    float GetClipLength(const std::string& name) const { return GetClipLength(GetClipByName(name).Get()); }

private:
    // Found once, and misses remembered, too. Clips that are added later do not change an answer until Clear.
    NOT_COPIED mutable std::unordered_map<int, Ref<ZintAnimClip>> tagLookup;
    NOT_COPIED mutable std::unordered_map<std::string, Ref<ZintAnimClip>> nameLookup;
};
