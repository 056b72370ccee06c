#pragma once
#include "Frame/ZintObject.h"

struct QuestDef;
struct SavedQuest;

// Draws, counts and rewards the quests.
class GameQuests : public ZintObject {
public:
    void TickDt(float dt) { }
    void AssignRewardValue(SavedQuest& quest, const Ref<QuestDef>& data);
};
