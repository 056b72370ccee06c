/*
 * Looks up waves and their spawn groups. Searches by id or type take the first match in list
 * order.
 */
#include "Data/Defs/WaveDef.h"

std::string WaveDef::ToString() const
{
    return fmt::format("{} ({})", EnumName(Type), Id);
}

Vec2 WaveDef::Group(int i) const
{
    // With two groups, an index of 2 or -1 gives the default group.
    return i >= 0 && i < SpawnGroups.Count() ? SpawnGroups[i] : DefaultGroup;
}

Ref<WaveDef> GameBattleData::GetWaveById(int id) const
{
    for (const Ref<WaveDef>& wave : Waves)
        if (wave->Id == id)
            return wave;
    // WaveExists relies on null for an unknown id.
    return nullptr;
}

Ref<WaveDef> GameBattleData::GetWaveByType(eWaveType type) const
{
    for (const Ref<WaveDef>& wave : Waves)
        if (wave->Type == type)
            return wave;
    return nullptr;
}
