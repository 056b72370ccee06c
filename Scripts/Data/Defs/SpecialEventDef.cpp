/*
 * Finds special events and their quests, and builds their texts from the Id.
 */
#include "Data/Defs/SpecialEventDef.h"

#include "Data/Defs/QuestDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"

Ref<SpecialEventDef> SpecialEventDef::Get(eSpecialEvent eventType)
{
    return GameCode::Datas->GetEventDef(eventType);
}

std::string SpecialEventDef::GetName(eSpecialEvent eventType)
{
    const Ref<SpecialEventDef> event = Get(eventType);
    // An event without a row yields an empty name. The result is returned by value because a
    // reference to the temporary empty string would dangle.
    return event ? event->GetName() : std::string();
}

Ref<QuestDef> SpecialEventDef::GetQuestById(int id) const
{
    // The first quest with the id wins; null means that this event has none.
    for (const Ref<QuestDef>& quest : Quests)
        if (quest->Id == id)
            return quest;
    return nullptr;
}

std::string SpecialEventDef::GetUncachedDesc()
{
    return GameCode::TOKEN(fmt::format("event_desc_{}", Id));
}

std::string SpecialEventDef::GetUncachedName()
{
    return GameCode::TOKEN(fmt::format("event_name_{}", Id));
}
