#include "UI/Shop/UIMasteryPopup.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIMasteryPopupRefs.h"
#include "Save/Records/SavedData.h"

using GameCode::Game, GameCode::TEXT_K, GameCode::TOKEN;

constexpr float RewardsShift = 32;

void UIMasteryPopup::OnLoaded()
{
    UIElement::OnLoaded();
    RewardsOriginalX = UIShop::GetRewardPlaces(Refs()->RewardIcons);
}

void UIMasteryPopup::SetCallbacks()
{
    SetCloseButton(Refs()->CloseButton, eAudio::UIClose);
    Refs()->MasteryButton->SetCallback([this] { ClickedMastery(); });
}

void UIMasteryPopup::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    const UIMasteryPopupRefs& views = *Refs();
    views.WindowTitle->SetText(TOKEN("mastery_title"));
    views.MasteryButtonText->SetText(TOKEN("g_master"));
    views.CostText->SetText(TOKEN("mastery_cost"));
    const Ref<UIMasteryPopupContent> content = Content();
    if (!content)
        return;
    ShowReckoning(content->WavesCleared);
    views.TotalRewards->SetText(TOKEN("g_total_rewards"));
    UIShop::PopulateMasteryRewards(content->WavesCleared, views.RewardValues, views.RewardIcons, RewardsShift, RewardsOriginalX);
    views.LevelHeader->SetText(TOKEN("start_mastery_level"));
    views.LevelName->SetText(TOKEN(fmt::format("level_name_{}", int(content->targetLevel))));
    views.WaveHeader->SetText(TOKEN("start_mastery_wave"));
    views.WaveName->SetText(GameCode::TEXT(content->targetWaveIndexTotal));
}

void UIMasteryPopup::ShowReckoning(int wavesCleared)
{
    const UIMasteryPopupRefs& views = *Refs();
    const uint64_t base = Game->GetMasteryBasePoints(wavesCleared);
    const float bonus = Game->GetMasteryBonusPercent();
    const std::pair<std::string, std::string> rows[] = {
        {TEXT_K(wavesCleared), TEXT_K(base)},
        {GameCode::TEXT100_K(bonus) + "%", TEXT_K(Round<uint64_t>(bonus * float(base)))},
        {TEXT_K(Game->SaveData->MasteryEpicGears), TEXT_K(Game->GetMasteryGearPoints())},
        {GameCode::TEXT(Game->GetMasteryMilestoneIndex(wavesCleared) + 1),
            fmt::format("x{}", std::round(Game->GetMasteryMilestoneMul(wavesCleared) * 10) / 10)},
    };
    for (size_t i = 0; i < std::size(rows); ++i) {
        views.StatNames[i]->SetText(TOKEN(fmt::format("mastery_stat_{}", i + 1)));
        views.StatValues[i]->SetText(rows[i].first);
        views.MPValues[i]->SetText(rows[i].second);
    }
}

void UIMasteryPopup::ClickedMastery()
{
    if (Game->IsCutscene())
        Close(); // a scene has begun meanwhile, in which the shop's button is off, too
    else
        Game->DoMastery();
}
