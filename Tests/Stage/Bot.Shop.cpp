// The bot takes whatever is free, spends its gems on pet cards and its mastery points on upgrades, and masters when the street is
// too hard.
#include "Bot.h"
#include "Data/Defs/GameMasteryData.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/GameData.h"
#include "Frame/Globals.h"
#include "Game/Economy/GameQuests.h"
#include "Game/Economy/Home.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIAchRefs.h"
#include "Presentation/Views/UIDRItemRefs.h"
#include "Presentation/Views/UIMasteryPurchaseRefs.h"
#include "Presentation/Views/UIPetRefs.h"
#include "Presentation/Views/UIQuestRefs.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Presentation/Views/UIWRItemRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Shown.h"
#include "UI/Shop/UIShop.h"

using GameCode::Game;

constexpr double PetsTurn = 420; // seconds that each pet is equipped

// What the bot wants from the shop

static bool HasQuestRewards()
{
    return Game->CanShowQuestAndAch()
        && (GameQuests::HasCompletedQuest(Game->SaveData->Quests) || Game->SaveData->HasCompletedAch());
}

static bool HasWaveRewards()
{
    return Game->CanShowWR() && Game->SaveData->HasCompletedWR();
}

// The shop also sells packs when the only pet left to raise gets no cards from them. Such a pack is refunded, so the bot would
// buy packs for ever.
static bool CanCardsRaiseAPet()
{
    return std::ranges::any_of(Game->SaveData->Pets,
        [](const Ref<SavedPet>& pet) { return pet->Data() && Game->IsPetIncludedInRoll(*pet->Data()) && !pet->IsMaxed(); });
}

static bool CanAffordCards()
{
    float discount = 0;
    return Game->SaveData->CanBuyPetCards() && CanCardsRaiseAPet()
        && Game->HasCurrency(eCurrency::Gems, uint64_t(Game->GetCardPackCost(*Game->GetCardPack(), discount)));
}

// Returns each owned pet in turn, so that all are seen in the street.
static ePet ChoosePet(double now)
{
    List<Ref<SavedPet>> owned = Game->SaveData->Pets;
    std::erase_if(owned, [](const Ref<SavedPet>& pet) { return pet->IsLocked() || !pet->Data() || pet->Data()->IsDisabled; });
    return owned.empty() ? Game->SaveData->EquippedPet : owned[size_t(now / PetsTurn) % owned.size()]->Type;
}

// Returns the cheapest upgrade, or nothing if the player cannot pay for it.
static const MasteryUpgradeDef* ChooseUpgrade()
{
    const auto priceOf = [](const MasteryUpgradeDef& upgrade) {
        const int count = Game->SaveData->GetMasteryUpgradeCount(upgrade.Attrib);
        return upgrade.CanUpgrade(count) ? upgrade.GetCost(count) : std::numeric_limits<uint64_t>::max();
    };
    const MasteryUpgradeDef& cheapest = *std::ranges::min_element(GameCode::Datas->Mastery->Upgrades, {}, priceOf);
    return Game->CanShowMasteryTab() && Game->HasCurrency(eCurrency::MP, priceOf(cheapest)) ? &cheapest : nullptr;
}

bool Bot::WantsMastery() const
{
    return IsStalled() && Game->CanShowMasteryTab() && Game->CanShowMasteryPanel();
}

bool Bot::WantsShop() const
{
    return Home::IsGiftReady() || HasQuestRewards() || HasWaveRewards() || CanAffordCards()
        || ChoosePet(now) != Game->SaveData->EquippedPet || ChooseUpgrade() || WantsMastery();
}

// What the bot does in the shop

static bool Turn(Hand& hand, const UIShop& shop, eShopTab tab)
{
    return shop.CurrentTab != tab && hand.Press(shop.Refs()->ShopTabButtons[size_t(tab)]);
}

static bool Collect(Hand& hand, const auto& rows)
{
    return std::ranges::any_of(rows, [&](const auto& row) { return hand.Press(row->CollectButton); });
}

bool Bot::UseShop(const UIShop& shop)
{
    return CollectRewards(shop) || TendPets(shop) || Master(shop)
        || std::ranges::any_of(shop.Refs()->ShopTabButtons, [this](const Ref<Button>& tab) { return hand.PressOnce(tab); });
}

bool Bot::CollectRewards(const UIShop& shop)
{
    const UIShopRefs& views = *shop.Refs();
    return (Home::IsGiftReady() && (Turn(hand, shop, eShopTab::Shop) || Collect(hand, views.DRRefs)))
        || (HasQuestRewards()
            && (Turn(hand, shop, eShopTab::Quests) || Collect(hand, views.QuestRefs) || Collect(hand, views.AchList)))
        || (HasWaveRewards() && (Turn(hand, shop, eShopTab::WaveRewards) || Collect(hand, views.WRList)));
}

bool Bot::TendPets(const UIShop& shop)
{
    if (CanAffordCards())
        return Turn(hand, shop, eShopTab::Pets) || hand.Press(shop.Refs()->CardBuyButton);
    const ePet wanted = ChoosePet(now);
    if (wanted == Game->SaveData->EquippedPet)
        return false;
    const UIPetRefs& row = *shop.Refs()->PetList[size_t(shop.PetList.IndexOf(Game->SaveData->GetPet(wanted)))];
    return Turn(hand, shop, eShopTab::Pets) || hand.Press(IsShown(row.SecondaryButton) ? row.SecondaryButton : row.PrimaryButton);
}

bool Bot::Master(const UIShop& shop)
{
    if (const MasteryUpgradeDef* upgrade = ChooseUpgrade(); upgrade && !HasBoughtEnough())
        return Turn(hand, shop, eShopTab::Mastery) || Buy(shop.GetMasteryUpgradeUI(upgrade->Attrib)->BuyButton);
    return WantsMastery() && (Turn(hand, shop, eShopTab::Mastery) || hand.Press(shop.Refs()->MasteryButton));
}
