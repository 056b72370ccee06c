#include "UI/Shop/UIShop.h"
#include "Data/Defs/PetDef.h"
#include "Data/Defs/StoreItemDef.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UIPetRefs.h"
#include "Presentation/Views/UIRefs.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/Celebrate.h"
#include "UI/Parts/FramedReward.h"
#include "UI/Parts/ListRow.h"
#include "UI/Parts/PetPreview.h"
#include "UI/Parts/PriceButton.h"
#include "UI/Parts/Shown.h"
#include "UI/Pointer.h"

using GameCode::Game, GameCode::TOKEN, GameCode::UI;

constexpr float AnnouncementHeight = 18; // above the featured pet
constexpr float TallRow = 70;            // a row with the announcement is higher than this, any other is lower

// The list

void UIShop::BuildPetList()
{
    PetList = Game->SaveData->Pets;
    std::erase_if(PetList, [](const Ref<SavedPet>& pet) { return !pet->Data() || pet->Data()->IsDisabled; });
    std::ranges::stable_sort(PetList, std::greater(), [](const Ref<SavedPet>& pet) { return pet->Data()->Rarity; });
}

void UIShop::SortPetList()
{
    const ePet featured = Game->GetFeaturedPet(), equipped = Game->SaveData->EquippedPet;
    std::ranges::stable_sort(PetList, std::greater(),
        [=](const Ref<SavedPet>& pet) { return std::tuple(pet->Type == featured, pet->Type == equipped, pet->Data()->Rarity); });
}

void UIShop::OpenPets()
{
    UIShopRefs& views = *Refs();
    BuildPetList();
    GameCode::AllocateUIRefs(views.PetList, views.PetRefs, PetList.Count());
    for (const Ref<UIPetRefs>& row : views.PetList) {
        SetShown(row, false);
        SetShown(row->PetGlow2, false);
    }
    SortPetList();
    views.PetSV->ResetPosition();
}

void UIShop::SelectPets()
{
    SetTabNotif(eShopTab::Pets, false);
    ShowCardPack();
    UpdatePets();
    Game->SaveData->DirtyPets.clear();
}

void UIShop::UpdatePets()
{
    UpdatePetHeader();
    for (int i = 0; i < PetList.Count(); ++i)
        UpdatePet(i);
    UpdatePetSV();
    CelebratePetUpgrades();
}

void UIShop::UpdatePetSV()
{
    Refs()->PetSV->SetContentSize(*Refs()->PetLayout);
}

// Above the rows

void UIShop::ShowCardPack()
{
    const UIShopRefs& views = *Refs();
    const bool isSold = Game->SaveData->CanBuyPetCards();
    SetShown(views.CardPack, isSold);
    SetShown(views.PetSplashIcon, !isSold);
    if (!isSold)
        return;
    const StoreItemDef& pack = *Game->GetCardPack();
    float discount = 0;
    const PriceButton price{views.CardBuyPrice, eCurrency::Gems, uint64_t(Game->GetCardPackCost(pack, discount))};
    views.CardFlavor->SetText(TOKEN("shop_petcard_flavor", pack.CardCount));
    views.CardBuyText->SetText(TOKEN("shop_petcard_buytext", pack.CardCount));
    price.Show();
    price.ShowOldPrice(views.CardBuyStriked, uint64_t(pack.PriceValue));
    views.CardBanner->SetSprite(UI->GetSprite(discount > 0 ? "Special_Offer_Banner_Red" : "Special_Offer_Banner_Blue"));
    views.CardTitle->SetText(discount > 0 ? TOKEN("g_savings", GameCode::TEXT100(discount)) : TOKEN("shop_petcard_title"));
}

void UIShop::FlashCardPackAway()
{
    GameCode::JuiceFlashIt(Refs()->PetSplashFlash, 0.05f, 0.1f, [self = Ref<UIShop>(this)] { self->ShowCardPack(); });
}

float UIShop::GetPowerLevelBonus(int powerLevel)
{
    return float(powerLevel) * GamePetData::ATKPowerModifier;
}

void UIShop::UpdatePetHeader()
{
    const UIShopRefs& views = *Refs();
    const int power = Game->SaveData->GetPetPower();
    SetShown(views.PetHeader, power > 0);
    SetShown(views.Spacer, power > 0 || Game->SaveData->FeaturedSidekickInfo->State == eFeaturedSidekickState::Active);
    views.PetPowerValue->SetText(GameCode::TEXT(power));
    views.PetPowerDesc->SetText(TOKEN("pet_power_desc"));
    views.PetPowerAttribValue->SetText(TOKEN("pet_power_value", GameCode::TEXT100_K(GetPowerLevelBonus(power))));
}

// A row

static void PlayGlow(const Ref<UIZintImage>& glow, int frame, float speed)
{
    GameCode::JuiceClearRecord(glow);
    SetShown(glow, true);
    glow->SetAlpha(1);
    ZintAnimScript& script = *glow->Owner().Find<ZintAnimScript>();
    script.PlayClip();
    script.SetFrame(frame);
    script.SetSpeed(speed);
}

static void ShowFeatured(UIPetRefs& row, bool isFeatured)
{
    const Vec2 size = row.RT->SizeDelta();
    if (isFeatured != (size.y > TallRow))
        row.RT->SetSizeDelta({size.x, size.y + (isFeatured ? AnnouncementHeight : -AnnouncementHeight)});
    SetShown(row.PetFeaturedSidekickAnnounce, isFeatured);
    row.PetFeaturedSidekickAnnounce->SetText(TOKEN("featured_sidekick_title"));
    SetShown(row.PetGlow1, false);
    if (isFeatured)
        PlayGlow(row.PetGlow1, 2, 1);
}

void UIShop::UpdatePet(int index)
{
    SavedPet& pet = *PetList[index];
    PetDef& data = *pet.Data();
    UIPetRefs& row = *Refs()->PetList[index];
    const bool isEquipped = pet.Type == Game->SaveData->EquippedPet, isFeatured = pet.Type == Game->GetFeaturedPet();
    SetShown(&row, true);
    ShowFeatured(row, isFeatured);
    row.PetName->SetText(data.GetName());
    row.PetDesc->SetText(data.GetDesc());
    SetShown(row.PetNotif, Game->SaveData->IsPetDirty(pet.Type));
    if (isEquipped)
        PetPreview::PlayThenIdle(row.PetIcon, data, data.PreviewAnim);
    else
        PetPreview::Stand(row.PetIcon, data);
    row.PetIcon->SetColor(pet.IsUnlocked() ? Color::White() : UI->LockedColor);
    FramedReward{.Frame = row.PetFrame}.ShowRarity(data.Rarity);
    ListRow::SetLook(row.PetBG, isEquipped ? eRowLook::Chosen : eRowLook::Plain);

    SetShown(row.PetInfo, pet.IsUnlocked());
    SetShown(row.PetLevel, pet.IsUnlocked());
    SetShown(row.PetLockIcon, pet.IsLocked());
    SetShown(row.PetLockText, pet.IsLocked());
    SetShown(row.PrimaryButton, pet.IsUnlocked() || isFeatured);
    SetShown(row.SecondaryButton, false);
    if (pet.IsUnlocked()) {
        ShowOwnedPet(row, pet, isFeatured);
        return;
    }
    row.PetLockText->SetText(data.GetLockText());
    if (isFeatured)
        OfferFeaturedPet(row, "buy_now_prompt");
}

void UIShop::ShowOwnedPet(UIPetRefs& row, SavedPet& pet, bool isFeatured)
{
    row.PetLevel->SetText(pet.IsMaxed() ? TOKEN("g_maxed") : TOKEN("level_x", pet.Level));
    UI->PopulatePetInfo(row.PetInfoValues, pet);

    const bool isOffered = isFeatured && !pet.IsMaxed(), isEquipped = pet.Type == Game->SaveData->EquippedPet;
    if (isOffered)
        OfferFeaturedPet(row, "sidekick_option_2");
    const Ref<UIZintButton> equip = isOffered ? row.SecondaryButton : row.PrimaryButton;
    SetShown(equip, true);
    UI->SetButtonType(equip, isEquipped ? "Red" : "Blue");
    (isOffered ? row.SecondaryText : row.PrimaryText)->SetText(TOKEN(isEquipped ? "g_unequip" : "g_equip"));
    // Finds the pet's place at the click: the list may have been sorted since.
    equip->SetCallback(
        [this, shown = Ref<SavedPet>(&pet)] { ClickedPetEquip(int(std::ranges::find(PetList, shown) - PetList.begin())); });
}

// To be called when the rows lie in their places, because the arrows and the rings don't move along with them.
void UIShop::CelebratePetUpgrades()
{
    if (UI->GetActiveElement(eUIElement::CardRewards))
        return; // the cards that have just raised the pets cover the list
    for (int i = 0; i < PetList.Count(); ++i) {
        if (!std::exchange(PetList[i]->HasJustUpgraded, false))
            continue;
        const UIPetRefs& row = *Refs()->PetList[i];
        Celebrate::Upgraded(T, row.PetLevel, row.PetIcon);
        Celebrate::Ring(T, row.PetIcon);
    }
}

void UIShop::OfferFeaturedPet(UIPetRefs& row, std::string_view token)
{
    row.PrimaryText->SetText(TOKEN(token));
    UI->SetButtonType(row.PrimaryButton, "Green");
    row.PrimaryButton->SetCallback([this] { ClickedFeaturedSidekick(); });
}

static void CelebrateEquip(const UIPetRefs& row)
{
    PlayGlow(row.PetGlow1, 0, 4);
    GameCode::RunDelayed(0.25f, [glow = row.PetGlow1] { GameCode::JuiceFadeItOut(glow, 0.5f, eTime::Real); });
    GameCode::JuicePopIt(row.T, 0.025f, 0.1f, eTime::Real);
    SetShown(row.PetGlow2, true);
}

void UIShop::ClickedPetEquip(int index)
{
    PointerEvents::Awaken(*Group); // the second half of a double tap must not undo the first
    const SavedPet& pet = *PetList[index];
    const bool isTakenOff = pet.Type == Game->SaveData->EquippedPet;
    Game->SetEquippedPet(isTakenOff ? ePet::None : pet.Type);
    Game->Audio->Play(isTakenOff ? eAudio::UIGearTrashed : eAudio::UIEquipGear);
    UpdatePets();
    for (const Ref<UIPetRefs>& row : Refs()->PetList)
        SetShown(row->PetGlow2, false);
    if (!isTakenOff) {
        Game->Metrics->SubmitPetEquip(pet.Type);
        Game->Audio->Play(pet.Data()->EquipSound);
        CelebrateEquip(*Refs()->PetList[index]);
    }
    if (const ePet featured = Game->GetFeaturedPet(); featured != ePet::None && PetList.front()->Type != featured) {
        SortPetList();
        SelectTab(eShopTab::Pets, true);
    }
}

void UIShop::ClickedFeaturedSidekick()
{
    Close();
    Game->Metrics->Submit(eMetricType::ClickedFeaturedPopupDojo);
    UI->ShowElement(eUIElement::FeaturedSidekick); // a request would wait until the menus below the shop are closed, too
}
