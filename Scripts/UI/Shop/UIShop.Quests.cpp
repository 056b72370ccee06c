#include "UI/Shop/UIShop.h"
#include "Data/Defs/AchDef.h"
#include "Data/Defs/QuestDef.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/Economy/GameAch.h"
#include "Game/GameInst.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIAchRefs.h"
#include "Presentation/Views/UIQuestRefs.h"
#include "Presentation/Views/UIRefs.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Celebrate.h"
#include "UI/Parts/ProgressRow.h"
#include "UI/Parts/Shown.h"
#include "UI/Parts/TimeLeft.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintListExtensions.h"

using GameCode::Game, GameCode::TOKEN, GameCode::UI;

void UIShop::LoadQuests()
{
    UIShopRefs& views = *Refs();
    GameCode::AllocateUIRefs(views.AchList, views.AchRefs, int(eAchType::Count));
    views.QDRLayout->PerformLayout();
    for (const Ref<UIQuestRefs>& row : views.QuestRefs)
        SetShown(row->CollectNotif_EX, false);
}

// Returns the first row with a reward that is ready, or the first row of all.
static const Transform& FirstToCollect(const UIShopRefs& views)
{
    const List<Ref<SavedQuest>>& quests = Game->SaveData->Quests;
    if (std::ranges::none_of(quests, [](const Ref<SavedQuest>& quest) { return quest->IsComplete(); }))
        for (const Ref<UIAchRefs>& row : views.AchList)
            if (const Ref<SavedAch> ach = Game->SaveData->GetCurrentAch(eAchType(row->Index)); ach && ach->IsComplete())
                return *row->T;
    return *views.QuestRefs[0]->T;
}

void UIShop::SelectQuests()
{
    const UIShopRefs& views = *Refs();
    views.QuestBannerText->SetText(TOKEN("shop_quest_banner"));
    views.AchBannerText->SetText(TOKEN("g_achievements"));
    UpdateQuests();
    UpdateAchs();
    TickQuests();
    views.QuestSV->SetContentSize(*views.QDRLayout);
    views.QuestSV->ShowRow(FirstToCollect(views));
}

Ref<Sprite> UIShop::GetQuestCurrencyRewardIcon(eReward type)
{
    if (type == eReward::Gems || type == eReward::Gold)
        return UI->GetSprite(type == eReward::Gems ? "QuestGems" : "QuestCoins");
    return type == eReward::MP ? UI->GetSprite("QuestJade") : UI->DefaultIcon;
}

void UIShop::SetQuestRewardIcon(const Ref<UIZintImage>& image, eReward type, int value)
{
    if (type == eReward::Scrolls || type == eReward::Gears)
        image->SetSprite(UI->GetRewardIcon(type, false, value));
    else if (type < eReward::Gears)
        image->SetSprite(GetQuestCurrencyRewardIcon(type));
    image->SetNativeSize();
}

// Quests

void UIShop::UpdateQuests()
{
    for (int i = 0; i < Refs()->QuestRefs.Count(); ++i)
        UpdateQuest(i);
}

void UIShop::UpdateQuest(int index)
{
    const UIShopRefs& views = *Refs();
    UIQuestRefs& row = *views.QuestRefs[index];
    const Ref<SavedQuest> quest = GetValueOrDefaultAt(Game->SaveData->Quests, index);
    row.Index = index;
    if (!quest || !quest->Data()) { // a free slot, until the next frame
        SetShown(&row, false);
        return;
    }
    const eReward type = quest->Data()->RewardType;
    const uint64_t amount = Game->GetQuestRewardAmount(type, float(quest->RewardFinalValue));
    if (ProgressRow::Show(row, *quest, false, amount, [this, index] { ClickedQuestCollect(index); }))
        views.QuestSV->SetContentSize(*views.QDRLayout);
    SetQuestRewardIcon(row.QuestRewardIcon, type, quest->RewardFinalValue);
    quest->IsDirty = false;
}

void UIShop::ClickedQuestCollect(int index)
{
    const UIShopRefs& views = *Refs();
    Game->HandleCollectQuest(*Game->SaveData->Quests[index], views.QuestRefs[index], views.QDRLayout);
}

void UIShop::TickQuests()
{
    const UIShopRefs& views = *Refs();
    for (int i = 0; i < views.QuestRefs.Count(); ++i) {
        const Ref<SavedQuest> quest = GetValueOrDefaultAt(Game->SaveData->Quests, i);
        if (!quest || !quest->IsDirty)
            continue;
        UpdateQuest(i);
        if (quest->IsComplete())
            Celebrate::BecameReady(T, views.QuestRefs[i]->T);
    }
    TimeLeft::Show(views.QuestTimer, "quest_collect_time", Game->SaveData->QuestRefreshTimer, eTimeFormat::Units);
}

// Achievements: a row for each type, with the current one of its chain

void UIShop::UpdateAchs()
{
    for (int type = 0; type < int(eAchType::Count); ++type)
        UpdateAch(eAchType(type));
}

void UIShop::UpdateAch(eAchType type)
{
    UIAchRefs& row = *Refs()->AchList[int(type)];
    const Ref<SavedAch> ach = Game->SaveData->GetCurrentAch(type);
    row.Index = int(type);
    SetShown(&row, bool(ach));
    if (!ach)
        return;
    const AchDef& data = *ach->Data();
    const uint64_t amount = Game->GetQuestRewardAmount(data.RewardType, float(data.RewardValue));
    ProgressRow::Show(row, *ach, amount, [this, type] { ClickedAchCollect(type); });
    SetQuestRewardIcon(row.AchRewardIcon, data.RewardType, data.RewardValue);
    ach->IsDirty = false;
}

static void MoveOnFrom(const Ref<SavedAch>& collected, eAchType type)
{
    const List<Ref<SavedAch>>& chain = Game->SaveData->GetAllAchOfType(type);
    if (collected == chain.back())
        return;
    SavedAch& next = **std::next(std::ranges::find(chain, collected));
    collected->IsCurrent = false;
    next.IsCurrent = true;
    next.State = next.CurrentValue < next.Data()->TargetValue ? eAchState::Ticking : eAchState::Complete;
    Game->Ach->Tick(type, 0);
}

void UIShop::ClickedAchCollect(eAchType type)
{
    const Ref<SavedAch> ach = Game->SaveData->GetCurrentAch(type);
    if (!ach || !ach->IsComplete())
        return;
    const AchDef& data = *ach->Data();
    ach->State = eAchState::Collected;
    MoveOnFrom(ach, type);
    const uint64_t amount = Game->GetQuestRewardAmount(data.RewardType, float(data.RewardValue));
    Game->GiveQuestReward(data.RewardType, amount, data.RewardValue, eRewardSource::AchReward);
    UIHud::SetDirty(eHudPortion::Currency);

    const UIAchRefs& row = *Refs()->AchList[int(type)];
    row.CollectButton->SetCallback([] {}); // no second click counts until the row shows the next achievement
    GameCode::RunDelayed(0.1f, [self = Ref<UIShop>(this), type] { self->UpdateAch(type); });
    Celebrate::Claimed(T, row.T, row.AchFlash, row.AchRewardIcon);
    Celebrate::NameScroll(row.AchRewardIcon, data.RewardType, data.RewardValue);
    Game->Metrics->SubmitAchCollect(data);
}

void UIShop::TickAchs()
{
    for (int type = 0; type < int(eAchType::Count); ++type) {
        const Ref<SavedAch> ach = Game->SaveData->GetCurrentAch(eAchType(type));
        if (!ach || !ach->IsDirty)
            continue;
        UpdateAch(eAchType(type));
        if (ach->IsComplete())
            Celebrate::BecameReady(T, Refs()->AchList[type]->T);
    }
}
