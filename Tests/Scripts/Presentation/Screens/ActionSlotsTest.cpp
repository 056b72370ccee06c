#include "Data/CurvesAsset.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIActionSlotRefs.h"
#include "Presentation/Views/UICurrencyRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Scripts/Combat/FightTest.h"
#include "UI/Canvas.h"

namespace {

template <class T> Ref<T> Make(Transform* parent = nullptr)
{
    return SceneObject::CreateRect("Part", parent)->Add<T>();
}

// A HUD that has nothing but its action slots.
struct ActionSlotsTest : FightTest {
    ActionSlotsTest()
    {
        GameInst& game = *GameCode::Game;
        game.Curves = New<CurvesAsset>();
        game.SaveData->IsTutorial = false;
        UI.RootRefs = Make<UIRootRefs>();
        UI.RootT = &UI.RootRefs->GetTransform();
        UI.RootRefs->Currency = Make<UICurrencyRefs>(UI.RootT.Get());
        UI.RootRefs->Currency->GoldIcon = Make<UIZintImage>(UI.RootT.Get());
        UI.Hud->Refs = Make<UIHudRefs>(UI.RootT.Get());
        UI.Hud->Refs->SlotsLayout = Make<UIZintLayout>(UI.RootT.Get());
        for (int i = 0; i < 3; ++i) {
            const Ref<UIActionSlotRefs> slot = Make<UIActionSlotRefs>(&UI.Hud->Refs->SlotsLayout->GetTransform());
            slot->Group = slot->Owner().Add<CanvasGroup>();
            slot->Icon = Make<UIZintImage>(&slot->GetTransform());
            const Ref<Label> label = Make<Label>(&slot->GetTransform());
            slot->Quantity = label->Owner().Add<UIZintText>();
            slot->Owner().SetActive(false);
            UI.ActionSlots.push_back(slot);
        }
    }

    bool IsShown(int slot) const { return UI.ActionSlots[size_t(slot)]->Owner().IsActive(); }

    GameUI& UI = *GameCode::UI;
    SavedData& Save = *GameCode::Game->SaveData;
};

}

TEST_F(ActionSlotsTest, WhatMattersMostIsShownAndTheOthersAreCounted)
{
    for (const eActionItem item : {eActionItem::SpecialOffer, eActionItem::EventBundle, eActionItem::TieredBundle})
        EXPECT_TRUE(UI.RequestActionItem(item));
    EXPECT_FALSE(UI.RequestActionItem(eActionItem::EventBundle)) << "it is waiting already";
    UI.TickActionSlots();
    const UIActionSlotRefs& slot = *UI.ActionSlots[0];
    EXPECT_EQ(slot.Items, List<int>{int(eActionItem::SpecialOffer)}) << "one a frame";
    EXPECT_TRUE(IsShown(0));
    EXPECT_FALSE(slot.Quantity->Owner().IsActive());

    UI.TickActionSlots();
    UI.TickActionSlots();
    const List<int> order{int(eActionItem::EventBundle), int(eActionItem::TieredBundle), int(eActionItem::SpecialOffer)};
    EXPECT_EQ(slot.Items, order);
    EXPECT_EQ(slot.Quantity->text(), "x3");
    EXPECT_FALSE(UI.RequestActionItem(eActionItem::EventBundle)) << "it is there already";
    EXPECT_TRUE(Save.ActionItems.empty()) << "offers come back by themselves";
}

TEST_F(ActionSlotsTest, AChestWaitsThroughTheTutorialPaysOnceAndGoes)
{
    Save.ActionItems = {eActionItem::ChestAdNormal}; // stored by the last session
    UI.RequestActionItem(eActionItem::ChestAdNormal, {.IgnoreSave = true});
    UI.RequestActionItem(eActionItem::ChestAdSuper);
    EXPECT_EQ(Save.ActionItems.size(), 2u);
    Save.IsTutorial = true;
    UI.TickActionSlots();
    EXPECT_FALSE(IsShown(2));
    Save.IsTutorial = false;
    UI.TickActionSlots();
    ASSERT_TRUE(IsShown(2));

    GameInst& game = *GameCode::Game;
    const uint64_t gold = game.GetCurrency(eCurrency::Gold);
    Save.AdChestTimerNormal->Timer = 0;
    UI.ClickedActionSlot(2);
    UI.ClickedActionSlot(2); // a second tap finds nothing
    EXPECT_EQ(game.GetCurrency(eCurrency::Gold), gold + game.GetAverageGearCost(1));
    EXPECT_EQ(Save.ChestsOpened, 1);
    EXPECT_TRUE(Save.AdChestTimerNormal->IsWaiting());
    EXPECT_FALSE(IsShown(2));
    EXPECT_EQ(Save.ActionItems, List<eActionItem>{eActionItem::ChestAdSuper});
}
