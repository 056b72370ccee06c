#include "Data/GameData.h"
#include "Data/Defs/WaveRewardDef.h"
#include "Frame/Globals.h"
#include "Game/Economy/GameAch.h"
#include "Game/GameInst.h"
#include "Game/Economy/eRewardSource.h"
#include "Save/Records/SavedData.h"

// Levels open by themselves. All else waits until it is collected.
void GameInst::CheckWR(int highestWaveCleared)
{
    for (const Ref<SavedWR>& reward : SaveData->WaveRewards)
        CheckWR(*reward, highestWaveCleared);
}

void GameInst::CheckWR(SavedWR& reward, int highestWaveCleared)
{
    const Ref<WaveRewardDef> data = reward.Data();
    if (!data)
        return;
    const bool isLevel = data->RewardType == eReward::Level;
    if (highestWaveCleared < data->ReqWavesCleared) {
        reward.State = eWRState::NotCollected;
    } else if (isLevel && !reward.IsCollected()) {
        reward.State = eWRState::Collected;
        reward.CollectVersion = data->GetVersion();
        reward.IsDirty = true;
        GiveReward(eReward::Level, Truncate<uint64_t>(data->RewardValue), 0, eRewardSource::WaveReward);
    } else if (!isLevel && reward.State == eWRState::NotCollected) {
        reward.State = eWRState::ReadyToCollect;
        reward.IsDirty = true;
    }
}

bool GameInst::CanShowQuestAndAch() const
{
    return !IsInsideEvent() && Ach->CanTick();
}
