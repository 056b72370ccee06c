#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"
#include "Game/Economy/QuestContext.h"
#include "Save/Records/PlayedSeconds.h"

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
    static bool CheckLevelOrEventCondition(const QuestDef& quest, const QuestContext& context);
    static bool IsInvalidQuest(const Ref<SavedQuest>& quest);
    static bool IsAnyInvalid(const List<Ref<SavedQuest>>& quests) { return std::ranges::any_of(quests, IsInvalidQuest); }
    static Ref<SavedQuest> GetCompletedQuest(const List<Ref<SavedQuest>>& quests);
    static bool HasCompletedQuest(const List<Ref<SavedQuest>>& quests) { return bool(GetCompletedQuest(quests)); }
    void OnQuestComplete(SavedQuest&) { } // the HUD finds it by itself

    static bool IsQuestValid(const QuestDef& quest); // the player can do it by now
    Ref<SavedQuest> GenerateQuest(const Ref<QuestDef>& data);
    Ref<SavedQuest> GenerateQuest(int id); // nothing for one that is unknown or disabled
    Ref<SavedQuest> GenerateQuest(eQuestDifficulty difficulty);
    void AssignRewardValue(SavedQuest& quest, const Ref<QuestDef>& data);
    void Pay(SavedQuest& quest); // it is collected, then

private:
    PlayedSeconds exactTimer;
    PlayedSeconds exactEventTimer;
};
