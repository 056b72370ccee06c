#include "Game/World/AudioDataAsset.h"

std::string AudioDef::ToString() const
{
    return EnumName(Type);
}

const AudioDef* AudioDataAsset::GetByType(eAudio audioType)
{
    if (const auto found = lookup.find(audioType); found != lookup.end())
        return &Items[size_t(found->second)];
    for (int i = 0; i < Items.Count(); ++i)
        if (Items[size_t(i)].Type == audioType) {
            lookup[audioType] = i;
            return &Items[size_t(i)];
        }
    return nullptr;
}

void AudioDataAsset::GetAllOfFlag(eAudioFlags flag, List<const AudioDef*>& found) const
{
    for (const AudioDef& def : Items)
        if (HasAnyFlag(def.Flags, flag))
            found.push_back(&def);
}
