#pragma once
#include "Combat/Projectiles/eSpawnable.h"
#include "Core/Color.h"
#include "Core/Vec.h"
#include "Frame/ZintObject.h"
#include "Save/Records/SavedTimer.h"
#include "Util/Space.h"

class SpawnableRefs;
class Transform;
enum class eAnimTag : int;

// How an effect is shown, where that differs from its template. Shares count of its lifetime.
struct SpawnParams {
    Space RelativeTo = Space::World; // what its position counts in: the world, or its parent
    float Lifetime = 0;              // seconds; 0: as long as its clip, -1: until its view goes
    eAnimTag ClipTag{};
    std::string ClipName;
    float AnimSpeed = 1;
    Ref<Transform> Parent; // nothing: the top of the scene
    bool IgnoreTS = false;

    Vec2 Shift; // its picture lies so far from its place: where the body that gives it off is drawn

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

// A short effect on its way.
class SpawnableInst : public ZintObject {
public:
    eSpawnable Type = eSpawnable::None;
    Ref<SpawnableRefs> Refs;
    SavedTimer Timer; // what is left of its life
    SpawnParams Params;
    float FadeOutDelayTimer = 0;
    float StartingAlpha = 1;

    bool IsDestroyed() const { return !Refs; }
    std::string ToString() const;
};
