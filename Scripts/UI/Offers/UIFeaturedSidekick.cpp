#include "UI/Offers/UIFeaturedSidekick.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/Texts/Texts.h"
#include "Data/eAnimTag.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Online/Server/GameServer.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UIFeaturedSidekickRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/FramedReward.h"
#include "UI/Parts/PetPreview.h"
#include "UI/Parts/PriceButton.h"
#include "UI/Parts/Shown.h"
#include "UI/Parts/TimeLeft.h"

using GameCode::Game;
using GameCode::TOKEN;

constexpr int CloseToMaxed = 5; // levels

static const FeaturedSidekickSettings& Settings()
{
    return *GameCode::Server->Settings->FeaturedPetSettings;
}

static Ref<PetDef> FindFeaturedPet()
{
    SavedFeaturedSidekick& offer = *Game->SaveData->FeaturedSidekickInfo;
    int& index = offer.ShowingNewPet ? offer.NewPetIndex : offer.PetIndex;
    if (index >= Settings().PetRotation.Count())
        index = 0;
    const Ref<FeaturedSidekickItem> item = Settings().GetFeaturedPet(index);
    return item ? PetDef::Get(item->PetType) : nullptr;
}

Ref<StoreItemDef> UIFeaturedSidekick::GetCardPack()
{
    return Game->GetCardPack();
}

void UIFeaturedSidekick::UpdatePanels()
{
    if (!GameCode::Server->IsConnected)
        return;
    const Ref<PetDef> pet = FindFeaturedPet();
    petOnSale = ePet::None;
    if (!pet)
        return;
    ShowPet(*pet);
    ShowPrices(*pet);
}

void UIFeaturedSidekick::ShowPet(const PetDef& pet) const
{
    const UIFeaturedSidekickRefs& views = *Refs();
    const auto ofPet = [&](std::string_view token) { return TOKEN(fmt::format("{}{}", token, int(pet.Type))); };
    views.TitleText->SetText(TOKEN("featured_sidekick_title"));
    views.SidekickNameText->SetText(ofPet("pet_name_"));
    views.DescriptionText_1->SetText(ofPet("pet_desc_"));
    const List<int>& pity = Settings().PityPullThreshold;
    const bool hasPity = int(pet.Rarity) < pity.Count();
    const char* promise
        = Game->SaveData->IsPetUnlocked(pet.Type) ? "featured_sidekick_promo_owned" : "featured_sidekick_promo_text";
    views.PromoText->SetText(hasPity ? TOKEN(promise, pity[size_t(pet.Rarity)]) : "");
    views.PromoText2->SetText(TOKEN("featured_sidekick_promo_text_2"));
    views.BonusText->SetText(TOKEN("featured_sidekick_bonus_text"));

    const bool isInCardsOnly = pet.UnlockMethod == ePetUnlock::ExclusiveToCardPack;
    views.DescriptionText_2->SetText(isInCardsOnly ? ofPet("pet_exlusive_desc_") : "");
    SetShown(views.DescriptionText_2, isInCardsOnly);
    SetShown(views.ButtonPromptText, !isInCardsOnly);
    SetShown(views.FeaturedBuyButton, !isInCardsOnly);

    FramedReward{.Frame = views.RewardFrame_1, .RarityName = views.RarityText}.ShowRarity(pet.Rarity);
    PetPreview::Loop(views.RewardIcon_1, pet, eAnimTag::Idle);
    PetPreview::Loop(views.Ability, pet, pet.PreviewAnim2);
}

void UIFeaturedSidekick::ShowPrices(const PetDef& pet)
{
    const UIFeaturedSidekickRefs& views = *Refs();
    const SavedData& save = *Game->SaveData;
    const auto show = [](const Ref<UIZintText>& label, const Ref<UIZintText>& struck, int now, int before) {
        label->SetText(std::to_string(now));
        PriceButton{label, eCurrency::Gems, uint64_t(now)}.ShowOldPrice(struck, uint64_t(before));
    };
    float discount = 0;
    show(views.CardBuyPrice, views.CardBuyStriked, Game->GetCardPackCost(*GetCardPack(), discount), GetCardPack()->PriceValue);

    PetState = !save.IsPetUnlocked(pet.Type)             ? eFeaturedPetState::Unlock
        : save.IsPetCloseToMaxed(pet.Type, CloseToMaxed) ? eFeaturedPetState::Max
                                                         : eFeaturedPetState::Upgrade;
    const int fullPrice = PetState == eFeaturedPetState::Unlock ? pet.UnlockGemPrice : pet.UpgradeGemPrice;
    price = fullPrice - Truncate(std::clamp(GameCode::Server->DiscountOfCurrentFeaturedSale(), 0.f, 1.f) * float(fullPrice));
    show(views.FeaturedPrice, views.FeaturedPriceStriked, price, fullPrice);

    const bool isMaxed = save.IsPetMaxed(pet.Type);
    views.ButtonPromptText->SetText(isMaxed ? TOKEN("g_maxed") : TOKEN(fmt::format("sidekick_option_{}", int(PetState) + 1)));
    views.FeaturedBuyButton->Interactable = !isMaxed;
    if (!isMaxed && pet.UnlockMethod != ePetUnlock::ExclusiveToCardPack)
        petOnSale = pet.Type;
}

void UIFeaturedSidekick::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    TimeCache = -1;
}

void UIFeaturedSidekick::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Opening)
        UpdatePanels();
}

void UIFeaturedSidekick::SetCallbacks()
{
    Refs()->FeaturedBuyButton->SetCallback([this] { BuyFeatured(); });
    Refs()->CardBuyButton->SetCallback([] { Game->ClickedCardBuy(); });
    Refs()->CloseButton->SetCallback([this] { CloseWindow(); });
}

void UIFeaturedSidekick::Tick(float dt)
{
    UIElement::Tick(dt);
    if (IsClosed())
        return;
    TickFeaturedTimerUI(Game->SaveData->FeaturedSidekickInfo->GetSecondsLeftTillNext());
    const bool isCovered = !GameCode::UI->IsLastElementActive(Type());
    if (std::exchange(wasCovered, isCovered) && !isCovered)
        UpdatePanels();
}

void UIFeaturedSidekick::TickFeaturedTimerUI(float timeLeft)
{
    TimeLeft::Tick(Refs()->TimerValue, TimeCache, "feature_sidekick_ends_in", timeLeft, eTimeFormat::Units);
}

void UIFeaturedSidekick::CloseWindow()
{
    GameCode::UI->RemoveAllRequests(eUIElement::FeaturedSidekick);
    Close();
}

void UIFeaturedSidekick::BuyFeatured()
{
    if (petOnSale == ePet::None || !GameCode::UI->IsLastElementActive(Type()))
        return;
    if (!PriceButton{Refs()->FeaturedPrice, eCurrency::Gems, uint64_t(price)}.PayOrOffer())
        return;
    RewardFeaturedSidekick(petOnSale);
    Game->Audio->Play(eAudio::UiGemSpend);
}

void UIFeaturedSidekick::RewardFeaturedSidekick(ePet petType)
{
    SavedPet& pet = *Game->SaveData->GetPet(petType);
    switch (PetState) {
    case eFeaturedPetState::Unlock:
        pet.LockState = ePetLock::Unlocked;
        Game->Metrics->Submit(eMetricType::FeaturedSidekickPurchase);
        break;
    case eFeaturedPetState::Upgrade:
        ++pet.Level;
        pet.HasJustUpgraded = true;
        Game->Metrics->Submit(eMetricType::FeaturedSidekickUpgrade);
        break;
    case eFeaturedPetState::Max:
        pet.Level = SavedPet::MaxLevel;
        pet.HasJustUpgraded = true;
        Game->Metrics->Submit(eMetricType::FeaturedSidekickMaxLevelPurchase);
        Game->SaveData->FeaturedSidekickInfo->EndTurn();
        break;
    }

    const Ref<UICardReward> card = New<UICardReward>();
    card->Pet = petType;
    card->IsNew = PetState == eFeaturedPetState::Unlock;
    const Ref<UICardRewardContent> content = New<UICardRewardContent>();
    content->Cards = {card};
    content->HasTappedSplash = true;
    GameCode::UI->ShowElement(eUIElement::CardRewards, content);

    Game->Player->RebuildAttribsCache();
    Game->SaveGame(true);
    UpdatePanels();
}
