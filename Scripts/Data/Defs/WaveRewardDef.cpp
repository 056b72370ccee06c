/*
 * Computes the saved version of a wave reward and lists rewards from a given wave on.
 */
#include "Data/Defs/WaveRewardDef.h"

#include "Data/Texts/Texts.h"

#include <bit>

namespace {

// Returns the same number on every machine, because saved games keep it.
uint32_t HashOf(float value)
{
    // NaN has many bit patterns; all of them must give one number.
    if (std::isnan(value))
        return 0x7F800000;
    // 0 and -0 are equal but differ in their bits, so both become 0.
    return value == 0 ? 0 : std::bit_cast<uint32_t>(value);
}

}

int WaveRewardDef::GetVersion() const
{
    // For other rewards a new value leaves the version unchanged.
    if (RewardType != eReward::Pet && RewardType != eReward::Level)
        return int(RewardType);
    // Unsigned arithmetic wraps on overflow, where signed would be undefined. For Pet (6) the
    // first part is (527 + 6) * 31 = 16523.
    return int((17u * 31 + uint32_t(RewardType)) * 31 + HashOf(RewardValue));
}

std::string WaveRewardDef::ToString() const
{
    return fmt::format("{} ({}:{})", ReqWavesCleared, EnumName(RewardType), GameCode::PlainText(RewardValue));
}

void GameWRData::GetListAtWave(int wavesCleared, List<Ref<WaveRewardDef>>& outList) const
{
    // The bound is inclusive: wave 10 still lists a reward for wave 10.
    for (const Ref<WaveRewardDef>& reward : Items)
        if (reward->ReqWavesCleared >= wavesCleared)
            outList.push_back(reward);
}
