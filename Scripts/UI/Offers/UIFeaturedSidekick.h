#pragma once
#include "Data/ePet.h"
#include "UI/Parts/Screen.h"

class UIFeaturedSidekickRefs;
struct PetDef;
struct StoreItemDef;

enum class eFeaturedPetState : int { Unlock, Upgrade, Max }; // what buying the pet does

// Offers the featured pet for gems, and a pack of cards, in which the pet may be.
class UIFeaturedSidekick : public Screen<UIFeaturedSidekickRefs> {
public:
    eFeaturedPetState PetState = eFeaturedPetState::Unlock;
    int TimeCache = -1;

    void SetState(eUIElementState newState) override;
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void Tick(float dt) override;

    void UpdatePanels();
    void TickFeaturedTimerUI(float timeLeft);
    static Ref<StoreItemDef> GetCardPack();
    void CloseWindow();
    void BuyFeatured();
    void RewardFeaturedSidekick(ePet petType);

private:
    void ShowPet(const PetDef& pet) const;
    void ShowPrices(const PetDef& pet);

    ePet petOnSale = ePet::None; // None: nothing is sold
    int price = 0;
    bool wasCovered = false; // another screen lay over this one; its cards may have changed the pet
};
