#pragma once
#include "Data/Defs/BaseDef.h"
#include "Data/Enums.h"
#include "Data/GameDataRecord.h"

// A short goal, of the street or of a special event.
struct QuestDef : BaseDef {
    eQuest Type = eQuest::KillEnemy;
    int TargetValue = 0;
    // What counts, by Type: an eEnemy, eScroll, ePickup, eAbility or eGearType (-1: any), or the streak to reach.
    int TargetSubValue = 0;
    eQuestDifficulty Difficulty = eQuestDifficulty::Easy;
    eQuestCondition Condition = eQuestCondition::None;
    int ConditionValue = 0; // the level, enemy or event; -1: none
    eReward RewardType = eReward::Gems;
    // For gold and mastery points, 1 is the average price of an upgrade. Else a number, or the eScroll or eRarity of one thing.
    int RewardValue = 0;
    int NameTokenId = 0;
    int DescTokenId = 0;
    int Variant = 0; // from 2 on the name gets a roman numeral
    bool IsDisabled = false;

    QuestDef() = default;
    QuestDef(int id, eQuestDifficulty difficulty, eQuest type);

    std::string GetUncachedDesc() override;
    std::string GetUncachedName() override;
    std::string ToString() const override;

private:
    std::string FillTarget(std::string text) const;
    std::string FillCondition(std::string text) const;
};

struct GameQuestData : GameDataRecord<QuestDef> {
    EnumArray<eQuestDifficulty, List<Ref<QuestDef>>> LookupByDifficulty; // the quest logic shuffles these
};
