#pragma once
#include "Frame/ZintObject.h"

enum class eQuestState : int { Ticking, Complete, Collected };
enum class eSpecialEvent : int;
struct QuestDef;

// A quest of the day or of an event.
struct SavedQuest : ZintObject {
    int Id = 0;
    int CurrentValue = 0;
    eQuestState State = eQuestState::Ticking;
    int RewardFinalValue = 0;
    eSpecialEvent EventType{}; // None: from the main table
    NOT_SAVED bool IsDirty = false;

    bool IsTicking() const { return State == eQuestState::Ticking; }
    bool IsComplete() const { return State == eQuestState::Complete; }
    bool IsCollected() const { return State == eQuestState::Collected; }
    float GetProgress() const;
    Ref<QuestDef> Data() const;
    std::string ToString() const;

private:
    NOT_RELOADED mutable Ref<QuestDef> CachedData;
};
