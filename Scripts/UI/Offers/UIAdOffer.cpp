/*
 * Shows the contents of a chest and hands it over once a rewarded ad has been watched. SetContent
 * takes the chest and fills the slots, ClickedWatchAd requests the ad, and OnWatchedAd gives the
 * reward. Chest is the shared state: it is emptied on a reward, so whatever is still there when
 * the next content arrives was not claimed. Turning the offer down goes through Close, which does
 * the counting for declined offers; the other paths call UIElement::Close to bypass it.
 */
#include "UI/Offers/UIAdOffer.h"
#include "Data/Defs/RarityDef.h"
#include "Data/GameMisc.h"
#include "Data/Texts/Texts.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Game/GameInst.h"
#include "Online/Server/GameServer.h"
#include "Online/Services/AdManager.h"
#include "Online/Services/GameAds.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Phone/RewardedAds.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIAdOfferRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/FramedReward.h"
#include "UI/Parts/Shown.h"

constexpr float SecondsPerHour = 3600;

// Returns the shared settings by reference, because the tickers changed through it must persist
// between offers.
static GameAdSettings& AdSettings()
{
    return *GameCode::Server->Settings->Misc->GameAds;
}

void UIAdOffer::SetCallbacks()
{
    const UIAdOfferRefs& views = *Refs();
    views.CloseButton->SetCallback([this] { Close(); });
    views.WatchAdButton->SetCallback([this] { ClickedWatchAd(); });
    views.WatchAdText->SetText(GameCode::TOKEN("ad_reward_desc"));
    views.WindowTitle->SetText(GameCode::TOKEN("ad_reward_title"));
    views.WatchAdButtonText->SetText(GameCode::TOKEN("g_ad"));
}

// Shows the rewards of a chest. A single reward stands in the middle.
void UIAdOffer::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    // A chest still held here was never awarded, so it is retired. Showing the same chest again
    // must not retire it, hence the comparison.
    if (const Ref<ChestInst> declined = std::exchange(Chest, Cast<ChestInst>(rawContent)); declined && declined != Chest)
        Objects::Retire(*declined);
    hasAskedForAd = false;
    SetShown(Refs()->WatchAdButton, true);
    if (!Chest)
        return;
    Transform& slots = *Refs()->RewardsParent;
    const int count = std::min(Chest->RewardTypes.Count(), slots.ChildCount());
    for (int slot = 0; slot < slots.ChildCount(); ++slot) {
        // A single reward is shifted by one slot: slot 0 gives -1 and stays off, slot 1 shows
        // reward 0, and slot 2 gives 1, which is past the count. Two rewards simply use slots 0
        // and 1.
        const int reward = count == 1 ? slot - 1 : slot;
        const bool isUsed = reward >= 0 && reward < count;
        slots.Child(slot).Owner().SetActive(isUsed);
        if (isUsed)
            SetReward(reward, slot);
    }
}

void UIAdOffer::SetReward(int rewardIndex, int childIndex)
{
    const UIAdOfferRefs& views = *Refs();
    const size_t slot = size_t(childIndex);
    const RewardLook look
        = RewardLook::Of(Chest->RewardTypes[size_t(rewardIndex)], Truncate(double(Chest->RewardValues[size_t(rewardIndex)])));
    FramedReward{.Icon = views.RewardIcons[slot], .Amount = views.RewardValues[slot], .RarityName = views.RewardRarityNames[slot]}
        .Show(look, "+" + GameCode::TEXT_K(Chest->GetQuantity(rewardIndex)));
    SetShown(views.RewardRarities[slot], look.Rarity.has_value());
    if (look.Rarity)
        views.RewardRarities[slot]->SetSprite(GameCode::UI->GetSprite(RarityDef::GetFrameIcon1(*look.Rarity) + "_Ad"));
}

// If the player closes the ad early, no callback comes. The offer stays open, and he can try again.
void UIAdOffer::ClickedWatchAd()
{
    if (!Chest) {
        // With no chest there is nothing to decline, so this skips the counting in the override.
        UIElement::Close();
        return;
    }
    // The first tap always goes through. Later taps are ignored while SecondsLeft is not zero, and
    // after that they may request an ad again.
    if (std::exchange(hasAskedForAd, true) && RewardedAds::SecondsLeft())
        return;
    AdManager::Instance->ShowRewardedVideoAd([this] { OnWatchedAd(true); }, [this](const std::string&) { OnWatchedAd(false); });
}

void UIAdOffer::OnWatchedAd(bool success)
{
    // Closes on failure too. The chest then stays in Chest until SetContent replaces it.
    UIElement::Close();
    if (!success || !Chest)
        return;
    // Emptied before the award, so a repeated callback finds no chest and gives nothing twice.
    const Ref<ChestInst> chest = std::exchange(Chest, nullptr);
    GameInst& game = *GameCode::Game;
    game.AwardChest(*chest, chest->Type == eChestType::AdNormal ? eRewardSource::AdBoxNormal : eRewardSource::AdBoxSuper);
    GameCode::UI->ShowRewards(chest, GameCode::TOKEN("ad_reward_title"), {.ShowImmediate = ShowImmediate});
    game.Metrics->AdBox(*chest, eMetricType::AdBoxCollect, eMetricType::AdWelcomeBackBonus);
    AdSettings().resetTicker();
    if (sourceLocation != eAdLocations::AfterWelcomeBack)
        return;
    ++game.SaveData->dailyWelcomeBackAdsWatched;
    game.Ads->ResetShowTime();
    LogWelcomeBack("Watched!");
}

void UIAdOffer::Close()
{
    // Ignores calls while the window is not fully open, so these neither tick the interstitials
    // nor log a declined offer.
    if (!IsOpened())
        return;
    if (AdSettings().TicksInterstitials.Has(sourceLocation))
        AdSettings().tickInterstitials();
    if (sourceLocation == eAdLocations::AfterWelcomeBack)
        LogWelcomeBack("Not Watched!");
    UIElement::Close();
}

void UIAdOffer::LogWelcomeBack(std::string_view outcome) const
{
    const SavedData& save = *GameCode::Game->SaveData;
    const ZintAdSettings& settings = *GameCode::Server->Settings->InternalAdsSettings;
    Log::Info(fmt::format("[Welcome Back Ads] Welcome Back Ad {}", outcome));
    Log::Info(fmt::format("[Welcome Back Ads] Welcome Back Ads Watched: {}", save.dailyWelcomeBackAdsWatched));
    Log::Info(fmt::format("[Welcome Back Ads] Welcome Back Ad Limit: {}", settings.welcomeBackAdsLimit));
    // The limit is in hours and the timer in seconds: 24 hours with 5400 seconds passed leaves 24
    // - 1.5 = 22.5.
    Log::Info(fmt::format("[Welcome Back Ads] Welcome Back Ads Reset in: {} (HRS)",
        float(settings.welcomeBackAdsRefreshHours) - save.dailyWelcomeBackAdsTimer / SecondsPerHour));
}
