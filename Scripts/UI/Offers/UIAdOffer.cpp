#include "UI/Offers/UIAdOffer.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/RarityDef.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Game/GameInst.h"
#include "Game/Economy/eRewardSource.h"
#include "Online/Services/AdManager.h"
#include "Online/Settings/GameMisc.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIAdOfferRefs.h"
#include "Save/Records/SavedData.h"

void UIAdOffer::SetCallbacks()
{
    const UIAdOfferRefs& views = *Refs();
    views.CloseButton->SetCallback([this] { Close(); });
    views.WatchAdButton->SetCallback([this] { ClickedWatchAd(); });
    views.WatchAdText->SetText(GameCode::TOKEN("ad_reward_desc"));
    views.WindowTitle->SetText(GameCode::TOKEN("ad_reward_title"));
    views.WatchAdButtonText->SetText(GameCode::TOKEN("g_ad"));
}

// One reward stands in the middle.
void UIAdOffer::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    Chest = Cast<ChestInst>(rawContent);
    if (!Chest)
        return;
    Transform& slots = *Refs()->RewardsParent;
    const int count = std::min(Chest->RewardTypes.Count(), slots.ChildCount());
    for (int slot = 0; slot < slots.ChildCount(); ++slot) {
        const int reward = count == 1 ? slot - 1 : slot;
        const bool isUsed = reward >= 0 && reward < count;
        slots.Child(slot).Owner().SetActive(isUsed);
        if (isUsed)
            SetReward(reward, slot);
    }
}

void UIAdOffer::SetReward(int rewardIndex, int slot)
{
    GameUI& ui = *GameCode::UI;
    const UIAdOfferRefs& views = *Refs();
    const size_t place = size_t(slot);
    const eReward type = Chest->RewardTypes[size_t(rewardIndex)];
    const int value = Truncate(double(Chest->RewardValues[size_t(rewardIndex)]));
    const Ref<GearDef> gear = type == eReward::Gears ? GearDef::Get(value) : nullptr;
    const bool hasName = gear && gear->Rarity != eRarity::Common;
    views.RewardRarities[place]->Owner().SetActive(bool(gear));
    views.RewardRarityNames[place]->Owner().SetActive(hasName);
    if (gear)
        views.RewardRarities[place]->SetSprite(ui.GetSprite(RarityDef::GetFrameIcon1(gear->Rarity) + "_Ad"));
    if (hasName) {
        views.RewardRarityNames[place]->SetText(RarityDef::GetName(gear->Rarity));
        if (GameCode::Game->CanChangeFontMaterial())
            ui.SetFontMaterial(views.RewardRarityNames[place], RarityDef::GetMaterialName(gear->Rarity));
    }
    views.RewardIcons[place]->SetSprite(ui.GetRewardIcon(type, true, value));
    views.RewardIcons[place]->SetNativeSize();
    views.RewardValues[place]->SetText("+" + GameCode::TEXT_K(Chest->GetQuantity(rewardIndex)));
}

void UIAdOffer::ClickedWatchAd()
{
    AdManager::Instance->ShowRewardedVideoAd([this] { OnWatchedAd(true); }, [this](const std::string&) { OnWatchedAd(false); });
}

void UIAdOffer::OnWatchedAd(bool success)
{
    Close();
    if (!success || !Chest)
        return;
    GameInst& game = *GameCode::Game;
    game.AwardChest(*Chest, Chest->Type == eChestType::AdNormal ? eRewardSource::AdBoxNormal : eRewardSource::AdBoxSuper);
    GameCode::UI->ShowRewards(Chest, GameCode::TOKEN("ad_reward_title"), false, ShowImmediate);
    if (sourceLocation == eAdLocations::AfterWelcomeBack)
        ++game.SaveData->dailyWelcomeBackAdsWatched;
}
