#pragma once
#include "Frame/ZintObject.h"
#include "Save/Stream/ZS_Attributes.h"

enum class eWRState : int { NotCollected, ReadyToCollect, Collected };
struct WaveRewardDef;

// A wave reward: a milestone of waves cleared.
struct SavedWR : ZintObject {
    int Id = 0;
    int CollectVersion = 0; // of the definition when it was collected: a changed reward can be collected again
    eWRState State = eWRState::NotCollected;
    ZS_IgnoreAttribute NOT_RELOADED bool IsDirty = false; // its row needs drawing

    bool IsReadyToCollect() const { return State == eWRState::ReadyToCollect; }
    bool IsCollected() const { return State == eWRState::Collected; }
    Ref<WaveRewardDef> Data() const;
    std::string ToString() const;

private:
    ZS_IgnoreAttribute NOT_RELOADED mutable Ref<WaveRewardDef> CachedData;
};

// Sorts rewards by the waves that they need; those without a definition come first.
struct WaveRewardComparer {
    static const WaveRewardComparer Instance;

    int Compare(const SavedWR& a, const SavedWR& b) const; // returns 0 if either has no definition
    // Returns whether a comes before b, also if either has no definition.
    bool operator()(const Ref<SavedWR>& a, const Ref<SavedWR>& b) const;
};
