/*
 * Adds up playing time, the time in each wave and the currency earned, until a report takes the
 * counters.
 */
#include "Online/Server/GameSessionStats.h"

void GameSessionStats::CountSeconds(float& part, uint64_t& whole, float dt)
{
    part += dt;
    if (part < 1)
        return;
    part = 0;
    ++whole;
}

void GameSessionStats::IncCurrencyMetric(eCurrency currency, eRewardSource source, uint64_t amount)
{
    if (currency == eCurrency::Gold)
        GoldEarned += amount;
    else if (currency == eCurrency::MP)
        JadeEarned += amount;
    else if (currency == eCurrency::Gems)
        GemsEarned += amount;
    // An amount without a source still counts in the totals above, but is not listed by source.
    if (source != eRewardSource::None)
        TrackList[currency][source] += amount;
}

void GameSessionStats::IncWaveMetric(int waveIndex)
{
    if (waveIndex < 0 || size_t(waveIndex) >= WaveList.size())
        return;
    WaveList[size_t(waveIndex)] += TimeSpentInWave;
    TimeSpentInWave = 0;
}
