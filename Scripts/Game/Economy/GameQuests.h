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
    bool NotifyEventUI = false; // the event has new quests that the player has not seen

    void Tick(eQuest questType, int tickValue, const QuestContext& context); // counts something that the player has done
    void TickDt(float dt);
    void Refresh_Normal(); // replaces collected quests by new ones
    void Refresh_Event();
    float GetNextRefreshTime(bool localTime) const; // seconds to midnight

    // Returns whether the quest counts this. May replace tickValue.
    static bool CheckTick(const QuestDef& quest, const QuestContext& context, int& tickValue);
    static bool CheckLevelOrEventCondition(const QuestDef& quest, const QuestContext& context);
    static bool IsInvalidQuest(const Ref<SavedQuest>& quest);
    static bool IsAnyInvalid(const List<Ref<SavedQuest>>& quests) { return std::ranges::any_of(quests, IsInvalidQuest); }
    static Ref<SavedQuest> GetCompletedQuest(const List<Ref<SavedQuest>>& quests);
    static bool HasCompletedQuest(const List<Ref<SavedQuest>>& quests) { return bool(GetCompletedQuest(quests)); }
    void OnQuestComplete(SavedQuest&) { } // does nothing: the HUD finds complete quests by itself

    static bool IsQuestValid(const QuestDef& quest); // Returns whether the player can do the quest by now.
    Ref<SavedQuest> GenerateQuest(const Ref<QuestDef>& data);
    Ref<SavedQuest> GenerateQuest(int id); // null if it is unknown or disabled
    Ref<SavedQuest> GenerateQuest(eQuestDifficulty difficulty);
    void AssignRewardValue(SavedQuest& quest, const Ref<QuestDef>& data);
    void Pay(SavedQuest& quest); // gives the reward, and marks the quest as collected

private:
    PlayedSeconds exactTimer;
    PlayedSeconds exactEventTimer;
};
