#include "Game/GameInst.h"
#include "Data/Defs/QuestDef.h"
#include "Data/Defs/WaveRewardDef.h"
#include "Data/GameData.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/Economy/GameAch.h"
#include "Game/Economy/GameQuests.h"
#include "Presentation/Controls/UIZintLayout.h"
#include "Presentation/Views/UIQuestRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Celebrate.h"

void GameInst::HandleCollectQuest(SavedQuest& quest, const Ref<UIQuestRefs>& row, const Ref<UIZintLayout>& layout)
{
    if (!quest.IsComplete())
        return;
    Quests->Pay(quest);
    GameCode::RunDelayed(0.1f, [row, layout] {
        if (!row)
            return;
        row->Owner().SetActive(false);
        layout->PerformLayout();
    });
    Celebrate::Claimed(row->T->Parent(), row->T, row->QuestFlash, row->QuestRewardIcon);
    Celebrate::NameScroll(row->QuestRewardIcon, quest.Data()->RewardType, quest.RewardFinalValue);
}

uint64_t GameInst::GetQuestRewardAmount(eReward rewardType, float rewardValue)
{
    if (GetIsCurrencyReward(rewardType))
        return GetCurrencyAmount(rewardType, rewardValue);
    return rewardType == eReward::Scrolls || rewardType == eReward::Gears ? 1 : 0;
}

void GameInst::GiveQuestReward(eReward rewardType, uint64_t rewardAmount, int rewardSubValue, eRewardSource source)
{
    if (GetIsCurrencyReward(rewardType))
        GiveReward(rewardType, rewardAmount, 0, source);
    else if (rewardType == eReward::Scrolls)
        GiveReward(rewardType, rewardAmount, rewardSubValue, source);
    else if (rewardType == eReward::Gears)
        SaveData->AddGear(GetRewardedGear(rewardSubValue), source);
    else if (rewardType == eReward::Pet || rewardType == eReward::Level)
        GiveReward(rewardType, uint64_t(rewardSubValue), 0, source);
}

// A reward that unlocks a level is given at once. All others wait until the player collects them.
void GameInst::CheckWR(int highestWaveCleared)
{
    for (const Ref<WaveRewardDef>& data : Datas->WRData->Items) {
        if (!SaveData->GetWR(data->Id)) { // a new player's first session
            SaveData->WaveRewards.push_back(New<SavedWR>());
            SaveData->WaveRewards.back()->Id = data->Id;
        }
        CheckWR(*SaveData->GetWR(data->Id), highestWaveCleared);
    }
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
