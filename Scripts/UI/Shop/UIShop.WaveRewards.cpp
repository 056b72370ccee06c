#include "UI/Shop/UIShop.h"
#include "Data/Defs/WaveRewardDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIRefs.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Presentation/Views/UIWRItemRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Celebrate.h"
#include "UI/Parts/ClaimCell.h"
#include "UI/Parts/Shown.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintGameObjectExtensions.h"
#include "Util/ZintMath.h"

using GameCode::Game, GameCode::TOKEN;

constexpr float GlideWait = 0.3f, GlideTime = 0.25f; // after a claim, whose flash ends first

static const List<Ref<WaveRewardDef>>& Track()
{
    return GameCode::Datas->WRData->Items;
}

// Returns the saved record of a reward, and makes all records if there are none: a player who has not cleared a wave has none.
static SavedWR& SavedAt(int index)
{
    SavedData& save = *Game->SaveData;
    const int id = Track()[index]->Id;
    if (!save.GetWR(id))
        Game->CheckWR(save.GetHighestWaveCleared());
    return *save.GetWR(id);
}

void UIShop::LoadWaveRewards()
{
    UIShopRefs& views = *Refs();
    GameCode::AllocateUIRefs(views.WRList, views.WRRefs, Track().Count());
    WRStepWidth = views.WRList[0]->RT->Size().x + views.WRLayout->Spacing.x;
    views.WRBar->SetWidth(WRStepWidth * float(Track().Count()));
    const float lead = views.WRLayout->GetTransform().LocalPosition().x; // the bar begins before the first cell
    views.WRScrollview->SetContentSize(lead + 2 * views.WRLayout->PerformLayout().Extents.x);
    for (const Ref<UIWRItemRefs>& cell : views.WRList) {
        SetParent(cell->Notch, &views.WRBar->GetTransform()); // the notch stays still when its cell pops
        SetShown(cell->CollectNotif_EX, false);
    }
}

// Returns the place of the first reward from there on that the player has yet to claim. Those that are ready come first.
static int NextToClaim(int from)
{
    const auto isClaimed
        = [](const Ref<WaveRewardDef>& reward) { return Game->SaveData->GetWRState(reward->Id) == eWRState::Collected; };
    return int(std::find_if_not(Track().begin() + from, Track().end(), isClaimed) - Track().begin());
}

// Returns the scroll position that shows a reward in the middle.
float UIShop::GetWRPosition(int index) const
{
    const UIShopRefs& views = *Refs();
    const float left = views.WRLayout->GetTransform().LocalPosition().x + float(index) * WRStepWidth;
    const float seen = static_cast<const RectTransform&>(views.WRScrollview->GetTransform()).Size().x;
    return (left + (views.WRList[0]->RT->Size().x - seen) / 2) / (views.WRScrollview->Content->Size().x - seen);
}

void UIShop::SelectWaveRewards()
{
    UpdateWR();
    StopLocal(trackGliding);
    Refs()->WRScrollview->SetPosition1D(GetWRPosition(NextToClaim(0)));
}

static Routine GlideCR(Ref<UIZintScrollview> track, float to)
{
    co_await GameCode::WaitReal(GlideWait);
    const auto move = [track](float position) { track->SetPosition1D(position); };
    co_await GameCode::LerpIt(move, track->GetPosition1D(), to, GlideTime, eTime::Real);
}

int UIShop::GetNextWRIndex(int wavesCleared)
{
    const auto next
        = std::ranges::find_if(Track(), [=](const Ref<WaveRewardDef>& it) { return it->ReqWavesCleared > wavesCleared; });
    return std::min(int(next - Track().begin()), Track().Count() - 1);
}

uint64_t UIShop::GetWRRewardAmount(eReward type, float rewardValue)
{
    if (type == eReward::Scrolls)
        return Truncate<uint64_t>(rewardValue) * uint64_t(eScroll::Count);
    if (type == eReward::Gems || type == eReward::Gold || type == eReward::MP)
        return Game->GetQuestRewardAmount(type, rewardValue);
    return type == eReward::Pet || type == eReward::Level ? 1 : 0;
}

static ClaimCell::Reward RewardAt(int index)
{
    const WaveRewardDef& data = *Track()[index];
    return {data.RewardType, UIShop::GetWRRewardAmount(data.RewardType, data.RewardValue), Truncate(data.RewardValue)};
}

void UIShop::UpdateWR()
{
    const UIShopRefs& views = *Refs();
    const int best = Game->SaveData->GetHighestWaveCleared(), next = GetNextWRIndex(best);
    const int from = next > 0 ? Track()[next - 1]->ReqWavesCleared : 0;
    const float share = ZintMath::Remap01(float(best), float(from), float(Track()[next]->ReqWavesCleared), 0, 1);
    views.WRWavesCleared->SetText(TOKEN("wr_wavescleared", best));
    views.WRFill->SetWidth(std::max((float(next) + share) * WRStepWidth - 1, 0.f));
    for (int i = 0; i < Track().Count(); ++i)
        UpdateWR(i);
}

void UIShop::UpdateWR(int index)
{
    using enum ClaimCell::eState;
    SavedWR& saved = SavedAt(index);
    const UIWRItemRefs& cell = *Refs()->WRList[index];
    const ClaimCell::Reward reward = RewardAt(index);
    const ClaimCell::eState state = saved.IsCollected() ? Claimed : saved.IsReadyToCollect() ? Ready : OutOfReach;
    ClaimCell::Show(cell, reward, state, [this, index] { ClickedWRCollect(index); });
    if (reward.Type == eReward::Scrolls) {
        cell.ItemIcon->SetSprite(GameCode::UI->GetSprite(fmt::format("ScrollPile_{}", reward.Value + 1)));
        cell.ItemIcon->SetNativeSize();
    }
    cell.ItemIcon->SetWidth(std::min(cell.ItemIcon->Width(), cell.RT->Size().x - 2));
    cell.WaveNum->SetText(TOKEN("g_wave") + "\n" + GameCode::TEXT_K(Track()[index]->ReqWavesCleared));
    saved.IsDirty = false;
}

void UIShop::ClickedWRCollect(int index)
{
    SavedWR& saved = SavedAt(index);
    if (!saved.IsReadyToCollect())
        return;
    const ClaimCell::Reward reward = RewardAt(index);
    saved.State = eWRState::Collected;
    saved.CollectVersion = saved.Data()->GetVersion();
    Game->GiveQuestReward(reward.Type, reward.Amount, reward.Value, eRewardSource::DailyReward);
    UpdateWR(index);
    UIHud::SetDirty(eHudPortion::Wave);
    const UIWRItemRefs& cell = *Refs()->WRList[index];
    Celebrate::Claimed(T, cell.T, cell.Flash, cell.CheckIcon);
    Celebrate::NameScroll(cell.ItemIcon, reward.Type, reward.Value);
    StopLocal(trackGliding);
    trackGliding = RunLocal(GlideCR(Refs()->WRScrollview, GetWRPosition(NextToClaim(index))));
    Game->Metrics->SubmitWR(*saved.Data());
}

void UIShop::TickWR()
{
    for (int i = 0; i < Track().Count(); ++i) {
        if (!SavedAt(i).IsDirty)
            continue;
        UpdateWR(i);
        Celebrate::BecameReady(T, Refs()->WRList[i]->T);
    }
}
