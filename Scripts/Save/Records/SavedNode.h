#pragma once
#include "Frame/ZintObject.h"

enum class eLevel : int;
enum class eNodeState : int { Locked, Unlocked };
struct LevelDef;

// A level on the map.
struct SavedNode : Object {
    eLevel Level{};
    eNodeState State = eNodeState::Locked;
    bool ThumbsUpFlag = false;  // shown as done
    bool NewUnlockFlag = false; // the map has not shown the unlocking yet

    bool IsLocked() const { return State == eNodeState::Locked; }
    Ref<LevelDef> Data() const;
    std::string ToString() const;

private:
    NOT_RELOADED mutable Ref<LevelDef> CachedData;
};
