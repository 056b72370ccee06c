#include "Save/Records/SavedNode.h"
#include "Data/Defs/LevelDef.h"

Ref<LevelDef> SavedNode::Data() const
{
    if (!CachedData)
        CachedData = LevelDef::Get(Level);
    return CachedData;
}

std::string SavedNode::ToString() const
{
    return fmt::format("{} ({})", EnumName(Level), EnumName(State));
}
