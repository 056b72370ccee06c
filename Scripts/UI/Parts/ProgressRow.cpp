#include "UI/Parts/ProgressRow.h"
#include "Data/Defs/AchDef.h"
#include "Data/Defs/QuestDef.h"
#include "Data/Texts/Texts.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIAchRefs.h"
#include "Presentation/Views/UIQuestRefs.h"
#include "Save/Records/SavedAch.h"
#include "Save/Records/SavedQuest.h"
#include "UI/Parts/ListRow.h"
#include "UI/Parts/Shown.h"

constexpr Color Waiting{0.55f, 0.52f, 0.65f, 1}; // for the word on a button that has nothing to give yet

static void ShowClaim(const auto& row, bool isComplete, std::function<void()> claim)
{
    row.CollectButton->Interactable = isComplete;
    row.CollectButton->SetCallback(std::move(claim)).SetClickSFX(eAudio::UICollect2);
    row.CollectButtonText->SetText(GameCode::TOKEN("g_claim"));
    row.CollectButtonText->SetColor(isComplete ? Color::White() : Waiting);
    SetShown(row.CollectNotif_EX, isComplete);
}

static float Share(double value, double target)
{
    return target > 0 ? float(value / target) : 1;
}

bool ProgressRow::Show(
    const UIQuestRefs& row, const SavedQuest& quest, bool isOfEvent, uint64_t reward, std::function<void()> claim)
{
    const bool wasShown = IsShown(&row);
    SetShown(&row, !quest.IsCollected());
    if (quest.IsCollected())
        return wasShown;

    QuestDef& data = *quest.Data();
    if (isOfEvent)
        ListRow::SetLook(row.QuestBG, quest.IsComplete() ? eRowLook::EventChosen : eRowLook::EventPlain);
    else
        ListRow::SetLook(row.QuestBG, quest.IsComplete() ? eRowLook::Chosen : eRowLook::Plain);
    row.QuestName->SetText(data.GetName());
    row.QuestDesc->SetText(data.GetDesc());
    row.QuestProgressValue->SetText(fmt::format("{}/{}", quest.CurrentValue, data.TargetValue));
    row.QuestProgressFill->FillAmount = Share(quest.CurrentValue, data.TargetValue);
    row.QuestRewardValue->SetText("+" + GameCode::TEXT_K(reward));
    ShowClaim(row, quest.IsComplete(), std::move(claim));
    return !wasShown;
}

void ProgressRow::Show(const UIAchRefs& row, const SavedAch& achievement, uint64_t reward, std::function<void()> claim)
{
    AchDef& data = *achievement.Data();
    const bool isTicking = achievement.State == eAchState::Ticking, isComplete = achievement.State == eAchState::Complete;
    const bool isActive = isTicking || isComplete;
    ListRow::SetLook(row.AchBG, isTicking ? eRowLook::Plain : eRowLook::Chosen);
    row.AchIcon->SetSprite(data.GetIcon());
    row.AchName->SetText(data.GetName());
    row.AchDesc->SetText(data.GetDesc());
    row.AchProgressValue->SetText(
        GameCode::TEXT_K(std::min(achievement.CurrentValue, data.TargetValue)) + "/" + GameCode::TEXT_K(data.TargetValue));
    row.AchProgressFill->FillAmount = Share(double(achievement.CurrentValue), double(data.TargetValue));
    row.AchRewardValue->SetText("+" + GameCode::TEXT_K(reward));
    ShowClaim(row, isComplete, std::move(claim));
    SetShown(row.CollectButton, isActive);
    SetShown(row.CollectButtonText, isActive);
    SetShown(row.AchRewardValue, isActive);
    SetShown(row.AchDim, !isActive);
    SetShown(row.AchCheck, !isActive);
}
