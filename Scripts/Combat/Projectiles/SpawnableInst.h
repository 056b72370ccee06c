#pragma once
#include "Core/Color.h"
#include "Core/Vec.h"
#include "Data/eSpawnable.h"
#include "Frame/ZintObject.h"
#include "Save/Records/SavedTimer.h"
#include "Util/Space.h"

class SpawnableRefs;
class Transform;
enum class eAnimTag : int;

// How an effect is shown, where that differs from its template. Shares are shares of its lifetime.
struct SpawnParams {
    Space RelativeTo = Space::World; // the position is relative to the world, or to the parent
    float Lifetime = 0;              // seconds; 0: as long as the clip, -1: until the effect's view is destroyed
    eAnimTag ClipTag{};
    std::string ClipName;
    float AnimSpeed = 1;
    Ref<Transform> Parent; // nothing: the top of the scene
    bool IgnoreTS = false;

    Vec2 Shift; // offset of the picture from the effect's position; usually Shift() of the actor that causes it

    std::optional<float> ScaleTo;
    std::optional<float> ScaleFrom;
    float ScaleDuration = 0;   // share; 0: at once
    float FadeOutDelay = 0;    // seconds
    float FadeOutDuration = 0; // share
    std::optional<::Color> Color;
    std::optional<int> SortOrder;
    std::optional<int> PalleteRow;
    std::optional<int> Layer;
    std::optional<bool> IsFlipped;
    std::function<bool()> GetIsFlipped; // asked every frame
    std::function<Vec2()> GetPosition;  // in the world, asked every frame
};

// A short effect that is being shown.
class SpawnableInst : public ZintObject {
public:
    eSpawnable Type = eSpawnable::None;
    Ref<SpawnableRefs> Refs;
    SavedTimer Timer; // the effect's remaining lifetime
    SpawnParams Params;
    float FadeOutDelayTimer = 0;
    float StartingAlpha = 1;

    bool IsDestroyed() const { return !Refs; }
    std::string ToString() const;
};
