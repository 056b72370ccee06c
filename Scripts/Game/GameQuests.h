#pragma once
#include "Data/Enums.h"
#include "Frame/ZintObject.h"
#include "Game/QuestContext.h"

struct QuestDef;
struct SavedQuest;

// Draws, counts and rewards the quests.
class GameQuests : public ZintObject {
public:
    void Tick(eQuest questType, int tickValue, const QuestContext& context) { }
    void TickDt(float dt) { }
    void AssignRewardValue(SavedQuest& quest, const Ref<QuestDef>& data);
};
