#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/GearDef.h"
#include "Data/GameData.h"
#include "Frame/ZintResources.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Views/UICostumeRowRefs.h"
#include "Presentation/Views/UICostumeSlotRefs.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIGearRefs.h"
#include "Presentation/Views/UIPlayerBagRefs.h"
#include "Render/Texture.h"
#include "Scripts/Game/Scenes/SceneTest.h"
#include "UI/Parts/Shown.h"
#include "UI/Player/UIPlayerBag1.h"

struct GearBagTest : SceneTest {
    static UIPlayerBag1& Bag() { return Screen<UIPlayerBag1>(eUIElement::PlayerBag1); }
    static Ref<SavedGear> Worn(eGearType type) { return Save().GetGears()[size_t(type)]; }
    static Ref<UIGearRefs> RowOf(const Ref<SavedGear>& gear) { return Bag().GetGearUI(gear->InstanceId()); }
    static uint64_t Gold() { return Game().GetCurrency(eCurrency::Gold); }
    static void Open()
    {
        UI().ShowElement(eUIElement::PlayerBag1);
        Play(0.4f);
    }
    static Ref<SavedGear> OpenWithSpareShirt()
    {
        const Ref<SavedGear> shirt = Game().GenerateGear(1023, 7);
        Game().ForceGearPerk(*shirt, 21);
        Save().GetGears().push_back(shirt);
        Open();
        return shirt;
    }
};

TEST_F(GearBagTest, EveryPieceHasItsPictures)
{
    Start();
    for (const Ref<GearDef>& gear : GameCode::Datas->Gears->Items) {
        EXPECT_NE(gear->GetIcon(), UI().DefaultIcon) << gear->ToString();
        const Ref<Texture> colours
            = Game().Resources->GetAsset<Texture>(AB::player, EnumName(gear->Subtype) + "_Sheet_Pallete", ".png");
        EXPECT_LT(gear->PalleteIndex, colours->Height()) << gear->ToString();
        if (gear->IsHeadGear())
            EXPECT_NE(UI().GetSprite(fmt::format("Gear_LB_{}", gear->Id)), UI().DefaultIcon)
                << "leaderboard: " << gear->ToString();
    }
}

TEST_F(GearBagTest, AnUpgradeCostsItsPriceAndKeepsTheShareOfHealth)
{
    Start();
    Open();
    const Ref<SavedGear> shirt = Worn(eGearType::Shirt);
    const int level = shirt->Level;
    Game().SetCurrency(eCurrency::Gold, shirt->GetUpgradePrice() + 1);
    Game().Player->SetHealth(Game().Player->GetMaxHealth() / 2);
    Tap(RowOf(shirt)->UpgradeButton);
    Tap(RowOf(shirt)->UpgradeButton); // too little gold is left
    EXPECT_EQ(shirt->Level, level + 1);
    EXPECT_EQ(Gold(), 1u);
    EXPECT_NEAR(Game().Player->GetHealthPercent(), 0.5f, 0.01f);
}

TEST_F(GearBagTest, WhoeverTapsOnPaysNoPriceThatHasJustJumped)
{
    Start();
    Open();
    const Ref<SavedGear> shirt = Worn(eGearType::Shirt);
    shirt->Level = 3;
    Game().SetCurrency(eCurrency::Gold, 1'000'000);
    for (const int level : {4, 5, 5}) {
        Tap(RowOf(shirt)->UpgradeButton);
        EXPECT_EQ(shirt->Level, level) << "from 5 on it costs much more";
        Play(0.5f);
    }
    Play(0.5f);
    DoubleTap(RowOf(shirt)->UpgradeButton);
    EXPECT_EQ(shirt->Level, 7);
}

TEST_F(GearBagTest, APriceThatWasRefusedIsWhiteOnceItCanBePaid)
{
    Start();
    Open();
    const Ref<UIGearRefs> row = RowOf(Worn(eGearType::Shirt));
    Tap(row->UpgradeButton);
    EXPECT_NE(row->UpgradePrice->color(), Colors::White);
    Game().SetCurrency(eCurrency::Gold, 1'000'000);
    Play(0.5f);
    EXPECT_EQ(row->UpgradePrice->color(), Colors::White);
}

TEST_F(GearBagTest, TheBalanceDoesNotStayGoldenWhileTheBagPausesTheGame)
{
    Start();
    const Ref<UIZintText> balance = UI().RootRefs->Currency->GoldValue;
    const Color plain = balance->color();
    GameCode::JuiceCoinDrop(1, Game().Player->Position());
    ASSERT_TRUE(PlayUntil([&] { return balance->color() != plain; }, 5));
    Open();
    EXPECT_EQ(balance->color(), plain);
}

TEST_F(GearBagTest, TheArrowOfAnUpgradeRisesOverTheEdgeOfTheList)
{
    Start({.Gold = 1'000'000});
    Open();
    Tap(RowOf(Worn(eGearType::Shirt))->UpgradeButton);
    const auto isArrow = [](const Transform* child) {
        const UIZintImage* picture = child->Owner().Find<UIZintImage>();
        return picture && picture->GetSprite() == UI().GetSprite("UpgradeArrow");
    };
    EXPECT_TRUE(std::ranges::any_of(Bag().T->Children(), isArrow)) << "the list would cut it off";
}

TEST_F(GearBagTest, WhatIsPutOnTakesTheWornPlaceAndTheFirstRow)
{
    Start();
    const Ref<SavedGear> old = Worn(eGearType::Shirt), shirt = OpenWithSpareShirt();
    DoubleTap(RowOf(shirt)->EquipButton);
    EXPECT_EQ(Worn(eGearType::Shirt), shirt);
    EXPECT_FALSE(old->IsEquipped);
    EXPECT_EQ(Cast<UIGearRefs>(Bag().Refs()->Scrollview->Items.front()), RowOf(shirt));
    EXPECT_TRUE(IsShown(RowOf(old)->SellButton));
}

TEST_F(GearBagTest, ASoldPieceIsPaidOnceAndCannotBeWornWhileItsRowLeaves)
{
    Start();
    const Ref<SavedGear> worn = Worn(eGearType::Shirt), shirt = OpenWithSpareShirt();
    const Ref<UIGearRefs> row = RowOf(shirt);
    const uint64_t gold = Gold();
    const int objects = UI().RootT->ChildCount(), pants = Save().GetGearCount(eGearType::Pants);
    DoubleTap(row->SellButton, {-16, 0}); // where "Yes" comes up
    EXPECT_EQ(Gold(), gold) << "it only asks";
    Play(0.5f);
    DoubleTap(row->NoButton, {0, 8}); // where "Equip" comes up
    EXPECT_FALSE(shirt->IsEquipped);
    Play(0.5f);
    Tap(row->SellButton);
    Play(0.5f);
    Tap(row->YesButton);
    Bag().ClickedGearSellYes(row);
    Bag().ClickedGearEquip(row);
    Bag().SelectTab(eBagTab::Pants);
    Play(2);
    EXPECT_EQ(Gold(), gold + shirt->GetSellPrice());
    EXPECT_TRUE(worn->IsEquipped);
    EXPECT_EQ(Save().GetGearCount(eGearType::Shirt), 1);
    EXPECT_EQ(Bag().Refs()->Scrollview->DataCount, pants);
    EXPECT_EQ(UI().RootT->ChildCount(), objects) << "the coins have arrived";
}

TEST_F(GearBagTest, ATapClosesThePerksHoweverSlowAndTheBackKeyClosesThemFirst)
{
    Start();
    const Ref<SavedGear> shirt = OpenWithSpareShirt();
    const Ref<UIGearRefs> row = RowOf(shirt);
    Tap(row->PerkInfoButton);
    ASSERT_TRUE(shirt->IsExpanded);
    Input::PressPointer(Input::PointerPosition());
    Play(0.4f);
    Input::ReleasePointer();
    Play(0.3f);
    EXPECT_FALSE(shirt->IsExpanded || IsShown(row->PerkPopup));

    Tap(row->PerkInfoButton);
    PressBack();
    EXPECT_FALSE(shirt->IsExpanded);
    EXPECT_TRUE(Bag().IsOpened());
    PressBack();
    EXPECT_FALSE(Bag().IsOpened());
}

TEST_F(GearBagTest, EveryCostumeIsBrowsedToWornAndFoundSelectedAtTheNextOpening)
{
    Start();
    const List<Ref<GearDef>>& heads = Game().Datas->Gears->CostumeTypeLookup[eGearType::Head];
    Open();
    Tap(Bag().Refs()->TabButtons[size_t(eBagTab::Costumes)]);
    UICostumeRowRefs& row = *Bag().Refs()->CostumeRowList[2];
    EXPECT_FALSE(row.EquipButton->Interactable);
    for (const Ref<GearDef>& head : heads)
        Game().GiveCostume(Game().Datas->GetCostumeType(head->Id));

    for (const Ref<GearDef>& head : heads) {
        SCOPED_TRACE(head->Id);
        for (int i = 0; i < heads.Count() && (i == 0 || UIPlayerBag1::GetSelectedCostumeId(row) != head->Id); ++i)
            Bag().ClickedRightArrow(2);
        DoubleTap(row.EquipButton);
        EXPECT_EQ(Save().GetCostumeGear(eGearType::Head)->Id, head->Id);
        EXPECT_EQ(std::ranges::count_if(Save().Costumes, [](const Ref<SavedGear>& piece) { return piece->IsEquipped; }), 1);
        EXPECT_FALSE(Save().GetCostumeGear(head->Id)->IsNew());
        Tap(row.ArrowLeftButton);
        Bag().SetContent(nullptr);
        EXPECT_EQ(UIPlayerBag1::GetSelectedCostumeId(row), head->Id);
        EXPECT_EQ(row.Selection, 1);
    }
    Tap(row.EquipButton);
    EXPECT_FALSE(Save().HasCostumeEquipped());
}

TEST_F(GearBagTest, ACostumeThatTheGameDoesNotKnowHidesNoGear)
{
    Start();
    for (const int unknown : {999, 1999, 2999}) {
        Save().Costumes.push_back(New<SavedGear>(unknown));
        Save().Costumes.back()->IsEquipped = true;
    }
    Play(0.5f);
    EXPECT_TRUE(Game().Player->Refs()->MidR->GetSprite());
}

TEST_F(GearBagTest, ATapOnEquipTellsWhereALockedCostumeIsFound)
{
    Start();
    Open();
    Tap(Bag().Refs()->TabButtons[size_t(eBagTab::Costumes)]);
    const UICostumeRowRefs& row = *Bag().Refs()->CostumeRowList[1];
    Tap(row.EquipButton);
    EXPECT_TRUE(IsShown(row.InfoPopup));
    EXPECT_EQ(row.InfoValues[1]->text(), UIPlayerBag1::GetSelectedCostumeData(row)->GetUnlockText(false));
    Tap(row.EquipButton); // now below the popup
    EXPECT_FALSE(row.IsExpanded);
}

TEST_F(GearBagTest, TheFirstCostumeIsExplainedAndItsInfoFollowsTheSlots)
{
    Start();
    Game().Tips->SetNotSeen(eTip::Costumes);
    Game().GiveCostume(eCostume::Pumpkin);
    Open();
    const Ref<UIPlayerBagRefs> views = Bag().Refs();
    EXPECT_TRUE(IsShown(views->TabNotifs_EX[size_t(eBagTab::Costumes)]));
    Tap(views->TabButtons[size_t(eBagTab::Costumes)]);
    ASSERT_TRUE(TapOnUntil([] { return Game().Tips->IsSeen(eTip::Costumes); }));

    UICostumeRowRefs& row = *views->CostumeRowList[0];
    Play(0.4f); // nobody looks and aims more quickly
    Tap(row.InfoButton);
    Tap(row.Slots[2]->Button);
    EXPECT_TRUE(row.IsExpanded);
    EXPECT_EQ(row.Selection, 2);
    Tap(row.InfoButton);
    EXPECT_FALSE(row.IsExpanded);
}

TEST_F(GearBagTest, ABagThatOpensOnTheFirstCostumeHasItsLessonOnTop)
{
    Start();
    Game().Tips->SetNotSeen(eTip::Costumes);
    Open();
    Tap(Bag().Refs()->TabButtons[size_t(eBagTab::Costumes)]);
    PressBack();
    Play(0.5f);
    Game().GiveCostume(eCostume::Pumpkin);
    Open();
    EXPECT_TRUE(UI().IsLastElementActive(eUIElement::Dialog));
    EXPECT_TRUE(TapOnUntil([] { return Game().Tips->IsSeen(eTip::Costumes); }, 5));
    EXPECT_TRUE(Bag().IsInteractable());
}
