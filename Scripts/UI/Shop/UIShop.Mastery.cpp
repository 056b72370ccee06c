#include "UI/Shop/UIShop.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/GameMasteryData.h"
#include "Data/Defs/GameXPData.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Game/World/GameAudio.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UIMasteryMilestoneRefs.h"
#include "Presentation/Views/UIMasteryPurchaseRefs.h"
#include "Presentation/Views/UIRefs.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Celebrate.h"
#include "UI/Parts/ListRow.h"
#include "UI/Parts/PriceButton.h"
#include "UI/Parts/Shown.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintMath.h"

using GameCode::Game, GameCode::TEXT_K, GameCode::TOKEN, GameCode::UI;

constexpr float PageHeight = 240;
constexpr float RewardsShift = 16;
constexpr float NewBeltTime = 1.75f;
constexpr int ReachedMilestonesShown = 2;

static const GameMasteryData& Table()
{
    return *GameCode::Datas->Mastery;
}

void UIShop::LoadMastery()
{
    UIShopRefs& views = *Refs();
    GameCode::AllocateUIRefs(views.MasteryItemsList, views.MasteryItemRefs, Table().Upgrades.Count());
    views.MasteryLayout2->PerformLayout();
    RewardsOriginalX = GetRewardPlaces(views.MasteryRewardIcons);
    SetShown(views.MasteryUpgradesNotif_EX, false);
}

Ref<RectTransform> UIShop::GetMasterySection() const
{
    return Refs()->Sections[2];
}

void UIShop::SelectMastery()
{
    const UIShopRefs& views = *Refs();
    const bool isOffered = Game->CanShowMasteryPanel();
    PopulateMasteryBelt(false);
    PopulateMasteryMilestones();
    SetTabNotif(eShopTab::Mastery, false);
    SetShown(GetMasterySection(), isOffered);
    if (isOffered)
        PopulateMasteryRewards();
    PopulateMasteryPurchases();
    views.MasteryLayout1->PerformLayout();
    views.MasterySV->SetContentSize(PageHeight - (isOffered ? 0 : GetMasterySection()->Size().y));
    views.MasterySV->ResetPosition();
}

void UIShop::PopulateMasteryBelt(bool popBelt)
{
    const UIShopRefs& views = *Refs();
    const SavedProgressXP& progress = Game->SaveData->GetProgressXP();
    views.BeltText->SetText(TOKEN(fmt::format("belt_{}", progress.BeltLevel)));
    views.BeltIcon->SetSprite(UI->GetBeltIcon(progress.BeltLevel, true));
    if (popBelt) {
        GameCode::JuicePopIt(views.BeltIcon, 0.2f, 0.2f, eTime::Real);
        ShowNewBelt();
    }
    UI->SetLevelBar(
        *views.BeltLevelFill, *views.BeltLevelValue, progress.BeltLevel, progress.BeltXP, *GameCode::Datas->BeltLevels, true);
}

static Routine FadeAwayCR(Ref<CanvasGroup> sign)
{
    co_await GameCode::WaitReal(NewBeltTime);
    co_await GameCode::LerpIt([sign](float alpha) { sign->Alpha = alpha; }, 1, 0, 0.25f, eTime::Real);
    SetShown(sign, false);
}

// Shows a sign with the new belt, because a player who buys upgrades has scrolled the belt itself out of sight. The sign leaves
// the buttons free.
void UIShop::ShowNewBelt()
{
    const UIShopRefs& views = *Refs();
    views.NewBeltIcon->SetSprite(UI->GetBeltIcon(Game->SaveData->GetProgressXP().BeltLevel, true));
    views.NewBeltText->SetText(views.BeltText->text());
    views.NewBelt->Alpha = 1;
    SetShown(views.NewBelt, true);
    GameCode::JuicePopIt(&views.NewBelt->GetTransform(), 0.2f, 0.2f, eTime::Real);
    Celebrate::Spark(T, views.NewBeltIcon);
    Game->Audio->Play(eAudio::PlayerLevelUp);
    StopLocal(newBeltLeaving);
    newBeltLeaving = RunLocal(FadeAwayCR(views.NewBelt));
}

// Shows the last two milestones that the player has reached, then the next ones.
void UIShop::PopulateMasteryMilestones()
{
    const UIShopRefs& views = *Refs();
    const List<MilestoneDef>& milestones = Table().Milestones;
    const int reached = Game->GetMasteryMilestoneIndex(Game->Battle->WavesCleared()) + 1;
    int index
        = reached == milestones.Count() ? reached - views.MilestoneRefs.Count() : std::max(reached - ReachedMilestonesShown, 0);
    views.MilestoneText->SetText(TOKEN("mastery_milestone"));
    for (const Ref<UIMasteryMilestoneRefs>& card : views.MilestoneRefs) {
        SetShown(card, index >= 0 && index < milestones.Count());
        if (IsShown(card)) {
            const MilestoneDef& milestone = milestones[index];
            const bool isScroll = milestone.Reward == eMasteryReward::Scroll;
            ListRow::SetLook(card->BG, index < reached ? eRowLook::Own : eRowLook::Plain);
            card->WaveValue->SetText(GameCode::TEXT(milestone.ReqWavesCleared));
            card->PointsValue->SetText(fmt::format("{}x", std::round(milestone.MasteryPointMul * 100) / 100));
            card->MidIcon->SetSprite(UI->GetSprite(isScroll ? "Icon_Reward_Scroll_Light" : "Icon_Reward_Chest_Light"));
            card->MidIcon->SetNativeSize();
            card->MidValue->SetText("+1");
        }
        ++index;
    }
}

// What a mastery would pay now

void UIShop::PopulateMasteryRewards()
{
    const UIShopRefs& views = *Refs();
    const int waves = Game->GetMasteryWavesCleared();
    views.WavesClearedText->SetText(TOKEN("mastery_waves_cleared"));
    views.WavesClearedValue->SetText(TEXT_K(waves));
    views.MasteryButtonText->SetText(TOKEN("g_master"));
    PopulateMasteryRewards(waves, views.MasteryRewardValues, views.MasteryRewardIcons, RewardsShift, RewardsOriginalX);
}

UIShop::RewardPlaces UIShop::GetRewardPlaces(const List<Ref<UIZintImage>>& icons)
{
    return {icons[0]->localPosition().x, icons[1]->localPosition().x, icons[2]->localPosition().x};
}

void UIShop::PopulateMasteryRewards(int wavesCleared, const List<Ref<UIZintText>>& values, const List<Ref<UIZintImage>>& icons,
    float offset, const RewardPlaces& rewardsLocalX)
{
    uint64_t points = 0;
    int chests = 0, scrolls = 0;
    Game->GetMasteryRewards(wavesCleared, points, chests, scrolls);
    const std::array amounts{points, uint64_t(chests), uint64_t(scrolls)};
    for (size_t i = 0; i < amounts.size(); ++i) {
        values[i]->SetText("+" + TEXT_K(amounts[i]));
        icons[i]->SetLocalPosition({rewardsLocalX[i] + (scrolls > 0 ? 0 : offset), icons[i]->localPosition().y, 0});
    }
    SetShown(icons[2], scrolls > 0);
}

void UIShop::TickMasteryButton()
{
    const UIShopRefs& views = *Refs();
    const bool isOffered = Game->CanShowMasteryPanel();
    views.MasteryButton->Interactable = isOffered && (!Game->IsCutscene() || Game->Tips->IsActive(eTip::Mastery_1));
    SetShown(views.MasteryGlow_Button, views.MasteryButton->Interactable);
    SetShown(views.MasteryGlow_Tab, isOffered);
}

eLevel UIShop::CalculateMasteryDestinationWave(int& originalWaveIndex, int& apprWaveIndexTotal)
{
    const Vec2 kept = Table().WaveRespawnRange;
    apprWaveIndexTotal = ZintMath::Round((kept.x + kept.y) * 0.5f * float(Game->GetMasteryWavesCleared()));
    originalWaveIndex = Game->SaveData->GetLevel().WaveIndex;
    return Game->GetMasteryLevel(apprWaveIndexTotal, originalWaveIndex);
}

void UIShop::ClickedMastery()
{
    const Ref<UIMasteryPopupContent> content = New<UIMasteryPopupContent>();
    content->targetLevel = CalculateMasteryDestinationWave(content->targetWaveIndex, content->targetWaveIndexTotal);
    content->WavesCleared = Game->GetMasteryWavesCleared();
    UI->ShowElement(eUIElement::MasteryPopup, content);
}

// Permanent upgrades: a row for each, in the order of the table

static PriceButton PriceOf(const UIMasteryPurchaseRefs& row, const MasteryUpgradeDef& upgrade)
{
    return {row.BuyValue, eCurrency::MP, upgrade.GetCost(Game->SaveData->GetMasteryUpgradeCount(upgrade.Attrib))};
}

void UIShop::PopulateMasteryPurchases()
{
    const UIShopRefs& views = *Refs();
    views.MasteryUpgradesTitle->SetText(TOKEN("shop_mastery_purchases"));
    GameCode::ShowUIRefs(views.MasteryItemsList, Table().Upgrades.Count());
    for (const MasteryUpgradeDef& upgrade : Table().Upgrades)
        SetMasteryUpgradeUI(GetMasteryUpgradeUI(upgrade.Attrib), upgrade, Game->SaveData->GetMasteryUpgradeCount(upgrade.Attrib));
}

Ref<UIMasteryPurchaseRefs> UIShop::GetMasteryUpgradeUI(eAttrib attrib) const
{
    const MasteryUpgradeDef* upgrade = Table().GetMasteryUpgrade(attrib);
    return upgrade ? Refs()->MasteryItemsList[int(upgrade - Table().Upgrades.data())] : nullptr;
}

void UIShop::SetMasteryUpgradeUI(const Ref<UIMasteryPurchaseRefs>& row, const MasteryUpgradeDef& upgrade, int upgradeCount)
{
    const eAttrib attrib = upgrade.Attrib;
    const bool canUpgrade = upgrade.CanUpgrade(upgradeCount);
    row->AttribIcon->SetSprite(UI->GetAttribIcon(attrib));
    row->CurrentValue->SetText(
        GameCode::TEXT100_K(1 + upgrade.GetValueTotal(upgradeCount)) + "% " + GameCode::GetAttribName(attrib));
    row->CurrentCount->SetText(GameCode::TEXT(upgradeCount + 1));
    GameCode::SetCurrencyLabel(row->BuyValue, upgrade.GetCost(upgradeCount), eCurrency::MP);
    row->BuyButton->SetCallback([this, row, attrib] { ClickedBuyMasteryUpgrade(row, attrib); });
    row->AttribValue->SetText("+" + GameCode::TEXT100_K(upgrade.GetValueSingle(upgradeCount)) + "%");
    row->MaxedText->SetText(TOKEN("g_maxed"));
    SetShown(row->BuyButton, canUpgrade);
    SetShown(row->AttribValue, canUpgrade);
    SetShown(row->MaxedText, !canUpgrade);
    if (!canUpgrade)
        GameCode::JuicePopIt(row->MaxedText, 0.2f, 0.2f, eTime::Real);
}

void UIShop::UpdateMasteryPurchasePrices()
{
    for (const MasteryUpgradeDef& upgrade : Table().Upgrades)
        PriceOf(*GetMasteryUpgradeUI(upgrade.Attrib), upgrade).Show();
}

static int CountUpgrade(SavedData& save, eAttrib attrib)
{
    if (!save.GetMasteryUpgrade(attrib)) {
        save.MasteryUpgrades.push_back(New<SavedMasteryUpgrade>());
        save.MasteryUpgrades.back()->Attrib = attrib;
    }
    return ++save.GetMasteryUpgrade(attrib)->Count;
}

static void CelebrateUpgrade(const Ref<Transform>& screen, const UIMasteryPurchaseRefs& row)
{
    GameCode::JuicePopIt(row.BuyButton, 0.05f, 0.1f, eTime::Real);
    GameCode::JuicePopGreenIt(row.CurrentValue);
    GameCode::JuicePopGreenIt(row.AttribValue);
    Celebrate::Spark(screen, row.BuyIcon);
    Celebrate::Upgraded(screen, row.CurrentCount, row.BuyIcon);
    Game->SpawnTapRing(row.CurrentCount->position(), screen, 0.75f);
    Game->Audio->Play(eAudio::UIUpgrade);
    Game->Audio->Play(eAudio::UISpendGold_1);
}

void UIShop::ClickedBuyMasteryUpgrade(const Ref<UIMasteryPurchaseRefs>& row, eAttrib attrib)
{
    const MasteryUpgradeDef* upgrade = Table().GetMasteryUpgrade(attrib);
    if (!upgrade || !upgrade->CanUpgrade(Game->SaveData->GetMasteryUpgradeCount(attrib)))
        return;
    const PriceButton price = PriceOf(*row, *upgrade);
    if (!price.Pay())
        return;
    SetShown(Refs()->MasteryUpgradesNotif_EX, false);
    PopulateMasteryBelt(Game->ModBeltXP(Truncate(double(price.Price))));
    const int count = CountUpgrade(*Game->SaveData, attrib);
    Game->Player->RebuildAttribsCache();

    PopulateMasteryRewards();
    UpdateMasteryPurchasePrices();
    UIHud::SetDirty(eHudPortion::Currency);
    SetMasteryUpgradeUI(row, *upgrade, count);
    CelebrateUpgrade(T, *row);
    Game->Metrics->SubmitMasteryPurchase(attrib);
    ++Game->SessionStats->TotalMasteryUpgrades;
}
