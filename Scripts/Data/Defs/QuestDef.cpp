/*
 * Builds the name and description of a quest from text tokens and the quest's own numbers. The
 * description passes through three steps: the goal's number, then the target, then the condition,
 * each of which replaces its own placeholder. What TargetSubValue and ConditionValue mean depends
 * on Type and Condition, so those pairs must be set together.
 */
#include "Data/Defs/QuestDef.h"

#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/PickupDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Util/ZintUtils.Text.h"

using GameCode::Fill;
using GameCode::TOKEN;

QuestDef::QuestDef(int id, eQuestDifficulty difficulty, eQuest type)
{
    Id = id;
    Difficulty = difficulty;
    Type = type;
    // The field's default of 0 would name a real target, such as the first scroll, so a quest made
    // here starts with -1 for "any".
    TargetSubValue = -1;
    ConditionValue = -1;
}

std::string QuestDef::GetUncachedDesc()
{
    std::string text = Fill(TOKEN(fmt::format("quest_desc_{}", DescTokenId)), "{VALUE}", std::to_string(TargetValue));
    // Target and condition can both fill {ENEMY}; the target goes first and so has the first claim
    // on it.
    return FillCondition(FillTarget(std::move(text)));
}

std::string QuestDef::FillTarget(std::string text) const
{
    // For "any" the text is returned as it is in most cases, so its token should hold no
    // placeholder for the target.
    const bool isAny = TargetSubValue < 0;
    switch (Type) {
    case eQuest::KillEnemy:
        return isAny ? text : Fill(std::move(text), "{ENEMY}", EnemyDef::GetName(eEnemy(TargetSubValue), 1));
    case eQuest::UseScroll:
        return isAny ? text
                     : Fill(std::move(text), "{SCROLL}", GameCode::Datas->Scrolls->GetByType(eScroll(TargetSubValue))->GetName());
    case eQuest::UsePickup:
        return isAny ? text : Fill(std::move(text), "{PICKUP}", PickupDef::Get(ePickup(TargetSubValue))->GetName());
    case eQuest::UseAbility: {
        // There is no test for "any" here: when the lookup finds no ability, the words for any
        // ability fill the placeholder.
        const Ref<AbilityDef> ability = GameCode::Datas->Abilities->GetByType(eAbility(TargetSubValue));
        return Fill(std::move(text), "{ABILITY}", ability ? ability->GetName() : TOKEN("quest_any_ability"));
    }
    case eQuest::UpgradeGear:
        // Gear texts count from 1, so Head (0) uses gear_type_1.
        return isAny ? text : Fill(std::move(text), "{GEAR}", TOKEN(fmt::format("gear_type_{}", TargetSubValue + 1)));
    case eQuest::ReachHitStreak:
        // Here the value is the streak itself and not an enumeration, so 50 is printed as "50".
        return Fill(std::move(text), "{NUMBER}", std::to_string(TargetSubValue));
    default:
        return text;
    }
}

std::string QuestDef::FillCondition(std::string text) const
{
    // ConditionValue is cast without a check, so it must fit the Condition. An event's name goes
    // into {LEVEL}, the same placeholder as a level's.
    switch (Condition) {
    case eQuestCondition::InLevel:
        return Fill(std::move(text), "{LEVEL}", LevelDef::GetName(eLevel(ConditionValue)));
    case eQuestCondition::OnEnemy:
        return Fill(std::move(text), "{ENEMY}", EnemyDef::GetName(eEnemy(ConditionValue), 1));
    case eQuestCondition::InEvent:
        return Fill(std::move(text), "{LEVEL}", SpecialEventDef::GetName(eSpecialEvent(ConditionValue)));
    default:
        return text;
    }
}

std::string QuestDef::GetUncachedName()
{
    const std::string name = TOKEN(fmt::format("quest_name_{}", NameTokenId));
    // Variants 0 and 1 show the bare name. Nothing is put between name and numeral here.
    return Variant >= 2 ? name + ZintUtils::GetRomanNumber(Variant) : name;
}

std::string QuestDef::ToString() const
{
    return fmt::format("{} (Id: {}, Target: {}, {})", EnumName(Type), Id, TargetValue, EnumName(Difficulty));
}
