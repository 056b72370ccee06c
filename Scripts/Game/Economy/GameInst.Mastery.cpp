#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/GameData.h"
#include "Data/Defs/GameMasteryData.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Presentation/Screens/GameUI.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"

int GameInst::GetFirstMilestoneWaves() const
{
    return Datas->Mastery->Milestones.front().ReqWavesCleared;
}

bool GameInst::CanShowMasteryTab() const
{
    return !IsInsideEvent() && (Tips->ActiveTipType == eTip::Mastery_1 || Tips->IsSeen(eTip::Mastery_1));
}

bool GameInst::CanShowMasteryPanel() const
{
    return !IsInsideEvent() && UI->Hud->CanShowMasteryPanel();
}

int GameInst::GetMasteryUpCount() const
{
    const auto canBuy = [&](const MasteryUpgradeDef& upgrade) {
        const int count = SaveData->GetMasteryUpgradeCount(upgrade.Attrib);
        return upgrade.CanUpgrade(count) && HasCurrency(eCurrency::MP, upgrade.GetCost(count));
    };
    return int(std::ranges::count_if(Datas->Mastery->Upgrades, canBuy));
}

bool GameInst::CanMaster() const
{
    return false;
}

bool GameInst::NeverMasteredBefore() const
{
    return SaveData->MasteryCount == 0;
}
