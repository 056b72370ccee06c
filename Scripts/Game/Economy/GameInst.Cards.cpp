#include "Game/GameInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Game/World/GameAudio.h"
#include "Online/Server/GameServer.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UIFeaturedSidekickRefs.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Offers/UIFeaturedSidekick.h"
#include "UI/Run/UIHud.h"
#include "UI/Shop/UIShop.h"
#include "Util/ZintMath.h"
#include "Util/ZintRandom.h"
#include "Util/ZintUtils.Text.h"

#include <numeric>

// The price of a pack

Ref<StoreItemDef> GameInst::GetCardPack() const
{
    return Datas->GetStoreItem(eStoreItemSubtype::CardPack_1);
}

float GameInst::GetCardPackDiscount() const
{
    return Server->CurrentSale->GetSaleAmount(eStoreItemSubtype::CardPack_1);
}

int GameInst::GetCardPackCost(const StoreItemDef& pack, float& discount) const
{
    discount = GetCardPackDiscount();
    return discount > 0 ? Truncate(std::max((1 - discount) * float(pack.PriceValue), 0.f)) : pack.PriceValue;
}

// The cards of a pack

bool GameInst::IsPetIncludedInRoll(const PetDef& pet) const
{
    if (pet.IsPetDisabled() || pet.Type == ePet::None || pet.UnlockMethod == ePetUnlock::PromoExclusive)
        return false;
    return pet.UnlockMethod != ePetUnlock::EventExclusive || SaveData->IsPetUnlocked(pet.Type);
}

namespace {

// The odds of one pack, as they stand when it is opened.
class CardRoll {
public:
    explicit CardRoll(const StoreItemDef& pack);
    ePet Draw(); // Returns None if there is no pet to draw.

private:
    void FavourFeatured();
    bool IsFeaturedOverdue();
    List<ePet> GetPets(eRarity rarity, bool withMaxed) const;

    GameInst& game = *GameCode::Game;
    Ref<PetDef> featured;
    List<ePet> pets;
    List<int> rarityWeights;
    std::array<int, 2> featuredWeights{}; // the weight of the featured pet, and that of the others of its rarity
};

CardRoll::CardRoll(const StoreItemDef& pack)
    : rarityWeights(pack.CardRarityWeights)
{
    if (const ePet pet = game.GetFeaturedPet(); pet != ePet::None)
        featured = PetDef::Get(pet);
    if (featured)
        FavourFeatured();
    for (const Ref<PetDef>& pet : game.Datas->Pets->Items)
        if (game.IsPetIncludedInRoll(*pet))
            pets.push_back(pet->Type);
    for (size_t rarity = 0; rarity < rarityWeights.size(); ++rarity)
        if (GetPets(eRarity(rarity), false).empty())
            rarityWeights[rarity] = 0;
}

void CardRoll::FavourFeatured()
{
    constexpr std::array oneCardIn{12, 24, 42}; // by eRarity
    const size_t rarity = size_t(featured->Rarity);
    const int sum = std::accumulate(rarityWeights.begin(), rarityWeights.end(), 0);
    const int extra = ZintMath::Ceil(float(sum) / float(rarity < oneCardIn.size() ? oneCardIn[rarity] : 9));
    featuredWeights = {extra, rarityWeights[rarity]};
    rarityWeights[rarity] += extra;
}

List<ePet> CardRoll::GetPets(eRarity rarity, bool withMaxed) const
{
    List<ePet> found = pets;
    std::erase_if(
        found, [&](ePet pet) { return PetDef::Get(pet)->Rarity != rarity || (!withMaxed && game.SaveData->IsPetMaxed(pet)); });
    return found;
}

bool CardRoll::IsFeaturedOverdue()
{
    const List<int>& thresholds = game.Server->Settings->FeaturedPetSettings->PityPullThreshold;
    const size_t rarity = size_t(featured->Rarity);
    if (rarity >= thresholds.size() || ++game.SaveData->FeaturedSidekickInfo->PullAttempts < thresholds[rarity])
        return false;
    game.Metrics->Submit(eMetricType::PityPull);
    return true;
}

ePet CardRoll::Draw()
{
    const eRarity rarity = eRarity(ZintRandom::GetWeightedChoice(rarityWeights));
    if (featured
        && (IsFeaturedOverdue() || (rarity == featured->Rarity && ZintRandom::GetWeightedChoice(featuredWeights) == 0))) {
        game.SaveData->FeaturedSidekickInfo->PullAttempts = 0;
        return featured->Type;
    }
    for (const bool withMaxed : {false, true})
        if (const List<ePet> candidates = GetPets(rarity, withMaxed); !candidates.empty())
            return ZintRandom::RandomValue(candidates);
    return pets.empty() ? ePet::None : ZintRandom::RandomValue(pets);
}

}

// Gives the player a new pet, or a level of a pet that he has, or the card's share of the price back.
static Ref<UICardReward> GiveCard(ePet type, int share)
{
    GameInst& game = *GameCode::Game;
    const Ref<UICardReward> card = New<UICardReward>();
    card->Pet = type;
    const Ref<SavedPet> pet = type == ePet::None ? nullptr : game.SaveData->GetPet(type);
    if (pet && pet->IsLocked()) {
        pet->LockState = ePetLock::Unlocked;
        card->IsNew = true;
        game.Metrics->Submit(eMetricType::NewSidekickUnlocked);
    } else if (!pet || pet->IsMaxed()) {
        card->Gems = share;
        game.IncreaseCurrency(eCurrency::Gems, uint64_t(share), eRewardSource::PetCardRefund);
    } else {
        ++pet->Level;
        pet->HasJustUpgraded = true;
        game.Metrics->Submit(eMetricType::UpgradeCardAwarded);
    }
    game.Metrics->SubmitCard(type);
    return card;
}

static Ref<UIZintText> GetCardPriceLabel(GameUI& ui)
{
    if (const Ref<UIShop> shop = UIShop::IfOpen())
        return shop->Refs()->CardBuyPrice;
    const Ref<UIElement> offer = ui.GetActiveElement(eUIElement::FeaturedSidekick);
    return offer ? Cast<UIFeaturedSidekickRefs>(offer->RefsValue)->CardBuyPrice : nullptr;
}

void GameInst::ClickedCardBuy()
{
    if (UI->GetActiveElement(eUIElement::CardRewards))
        return; // a second tap: the cards of another pack could not be shown
    const StoreItemDef& pack = *GetCardPack();
    float discount = 0;
    const int cost = GetCardPackCost(pack, discount);
    if (!TryDecreaseCurrency(eCurrency::Gems, uint64_t(cost))) {
        if (const Ref<UIZintText> price = GetCardPriceLabel(*UI))
            GameCode::NotEnoughCurrency(eCurrency::Gems, price);
        ShowGemOffer(uint64_t(cost), {});
        return;
    }
    Audio->Play(eAudio::UiGemSpend);
    CardRoll roll(pack);
    const Ref<UICardRewardContent> content = New<UICardRewardContent>();
    for (int i = 0; i < pack.CardCount; ++i)
        content->Cards.push_back(GiveCard(roll.Draw(), cost / pack.CardCount));
    Player->RebuildAttribsCache();
    SaveGame(true);

    const Ref<UIShop> shop = UIShop::IfOpen();
    if (shop && !SaveData->CanBuyPetCards())
        shop->FlashCardPackAway();
    UI->ShowElement(eUIElement::CardRewards, content);
    Metrics->Submit(eMetricType::CardPackPurchased);
    const ePet featured = GetFeaturedPet() == ePet::None ? ePet::Pup : GetFeaturedPet();
    if (!shop) {
        Metrics->SubmitCardPackPurchaseFeaturedWindow(featured);
        return;
    }
    Metrics->SubmitCardPackPurchaseShop(featured);
    shop->SortPetList();
    shop->SelectTab(eShopTab::Pets, true);
}

void GameInst::ClickedCardBuyDebug(std::map<ePet, int>& allPets)
{
    const StoreItemDef& pack = *GetCardPack();
    CardRoll roll(pack);
    for (int i = 0; i < pack.CardCount; ++i)
        ++allPets[roll.Draw()];
}

// The featured pet

ePet GameInst::GetFeaturedPet() const
{
    const SavedFeaturedSidekick& offer = *SaveData->FeaturedSidekickInfo;
    if (!Server->IsConnected || offer.State != eFeaturedSidekickState::Active)
        return ePet::None;
    const Ref<FeaturedSidekickItem> item
        = Server->Settings->FeaturedPetSettings->GetFeaturedPet(offer.ShowingNewPet ? offer.NewPetIndex : offer.PetIndex);
    return item ? item->PetType : ePet::None;
}

// Returns the place of the next pet that can still get better, or -1 if there is none.
static int NextPlace(const SavedFeaturedSidekick& offer, const List<Ref<FeaturedSidekickItem>>& rotation, bool& skipsNewPet)
{
    const auto isMaxed
        = [](const Ref<FeaturedSidekickItem>& item) { return GameCode::Game->SaveData->IsPetMaxed(item->PetType); };
    if (std::ranges::all_of(rotation, isMaxed))
        return -1;
    int place = offer.PetIndex;
    const auto step = [&] { place = place >= 0 && place < rotation.Count() - 1 ? place + 1 : 0; };
    do {
        step();
        if (place == offer.NewPetIndex && std::exchange(skipsNewPet, false))
            step(); // this pet has just been featured as the new one
    } while (isMaxed(rotation[size_t(place)]));
    return place;
}

ePet GameInst::GetNextFeaturedPet() const
{
    const SavedFeaturedSidekick& offer = *SaveData->FeaturedSidekickInfo;
    const FeaturedSidekickSettings& settings = *Server->Settings->FeaturedPetSettings;
    bool skipsNewPet = offer.SkipFirstNewPet;
    const Ref<FeaturedSidekickItem> next
        = settings.GetFeaturedPet(offer.ShowingNewPet ? offer.PetIndex : NextPlace(offer, settings.PetRotation, skipsNewPet));
    return next ? next->PetType : ePet::None;
}

// Features the next pet. Without any, the offer is over.
static void Rotate(SavedFeaturedSidekick& offer, const List<Ref<FeaturedSidekickItem>>& rotation)
{
    if (const int place = NextPlace(offer, rotation, offer.SkipFirstNewPet); place >= 0)
        offer.PetIndex = place;
    else
        offer.State = eFeaturedSidekickState::Inactive;
}

void GameInst::TickFeaturedSidekick(float dt)
{
    SavedFeaturedSidekick& offer = *SaveData->FeaturedSidekickInfo;
    if (offer.State != eFeaturedSidekickState::Active)
        return;
    const FeaturedSidekickSettings& settings = *Server->Settings->FeaturedPetSettings;
    const DateTime next = ZintUtils::GetNext12AMTime(GetTimeNoCheatUTC(), settings.RefreshHourOffset);
    const bool isOver = offer.GetSecondsLeftTillNext() < 0;
    offer.NextRefreshTime = std::min(offer.NextRefreshTime, next); // no pet is featured for longer than its day
    if (isOver || settings.PetRotation.empty()) {
        offer.NextRefreshTime = next;
        if (!std::exchange(offer.ShowingNewPet, false) || settings.PetRotation.empty())
            Rotate(offer, settings.PetRotation);
        if (const Ref<UIFeaturedSidekick> screen = Cast<UIFeaturedSidekick>(UI->GetActiveElement(eUIElement::FeaturedSidekick)))
            screen->UpdatePanels();
        if (const Ref<UIShop> shop = UIShop::IfOpen()) {
            shop->SortPetList();
            if (shop->CurrentTab == eShopTab::Pets)
                shop->RefreshTab();
        }
        UI->Hud->ShowFeaturedButton(GetFeaturedPet());
    }
    offer.HUDShowTime -= dt;
    if (offer.HUDShowTime < 0)
        offer.HUDShowTime = offer.HUDShowTimeReset;
}
