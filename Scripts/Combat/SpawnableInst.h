#pragma once
#include "Combat/eSpawnable.h"
#include "Core/Color.h"
#include "Core/Vec.h"
#include "Frame/ZintObject.h"
#include "Save/SavedTimer.h"

class SpawnableRefs;

// How an effect looks and behaves, where it differs from its template. Shares count of its lifetime.
struct SpawnParams {
    std::optional<float> ScaleTo;
    std::optional<float> ScaleFrom;
    float ScaleDuration = 0; // share; 0: at once
    float FadeOutDelay = 0;  // seconds
    float FadeOutDelayTimer = 0;
    float FadeOutDuration = 0; // share
    float StartingAlpha = 0;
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
    std::optional<SpawnParams> Params;
    bool IgnoreTS = false;

    bool IsDestroyed() const { return !Refs; }
    std::string ToString() const;
};
