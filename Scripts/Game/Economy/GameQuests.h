#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"
#include "Game/Economy/QuestContext.h"

struct QuestDef;
struct SavedQuest;

// Draws, counts and rewards the quests: three of the day, and those of a special event.
class GameQuests : public ZintObject {
public:
    bool NotifyEventUI = false; // the event has something new

    void Tick(eQuest questType, int tickValue, const QuestContext& context); // something has happened that they may count
    void TickDt(float dt);
    void Refresh_Normal(); // what was collected makes room for the next
    void Refresh_Event();
    float GetNextRefreshTime(bool localTime) const; // seconds to midnight

    static bool CheckTick(const QuestDef& quest, const QuestContext& context, int& tickValue); // may count by a value of its own
    static bool IsQuestValid(const QuestDef& quest);                                           // the player can do it by now
    Ref<SavedQuest> GenerateQuest(const Ref<QuestDef>& data);
    Ref<SavedQuest> GenerateQuest(eQuestDifficulty difficulty);
    void AssignRewardValue(SavedQuest& quest, const Ref<QuestDef>& data);
};
