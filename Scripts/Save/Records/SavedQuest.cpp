#include "Save/Records/SavedQuest.h"
#include "Data/Defs/QuestDef.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/GameData.h"

float SavedQuest::GetProgress() const
{
    const int target = Data()->TargetValue;
    return target ? float(CurrentValue) / float(target) : 1;
}

Ref<QuestDef> SavedQuest::Data() const
{
    if (CachedData)
        return CachedData;
    if (EventType == eSpecialEvent::None)
        CachedData = GameCode::Datas->Quests->GetById(Id);
    else if (const Ref<SpecialEventDef> event = SpecialEventDef::Get(EventType))
        CachedData = event->GetQuestById(Id);
    return CachedData;
}

std::string SavedQuest::ToString() const
{
    return Data() ? Data()->ToString() : fmt::format("<invalid id ({})>", Id);
}
