#pragma once
#include "Core/DateTime.h"
#include "Frame/ZintObject.h"

enum class eFeaturedSidekickState : int { Active, Inactive };

// The pet that the store features for a while.
struct SavedFeaturedSidekick : ZintObject {
    static constexpr DateTime LongAgo{630'822'816'000'000'000}; // 1 January 2000

    int PetIndex = 0; // the pet's place in the server's rotation
    int NewPetIndex = -1;
    bool SkipFirstNewPet = false;
    bool ShowingNewPet = false;
    eFeaturedSidekickState State = eFeaturedSidekickState::Inactive;
    float HUDShowTime = 0;
    float HUDShowTimeReset = 0;
    DateTime LastShownTime = LongAgo;
    DateTime NextRefreshTime = LongAgo;
    int PullAttempts = 0; // cards opened since the featured pet last came out of a pack
    int PopCounter = 0;
    bool ReadyToPop = false;

    float GetSecondsLeftTillNext() const;         // by the trusted clock
    void EndTurn() { NextRefreshTime = LongAgo; } // the next pet comes with the next tick
};
