#include "Combat/Battle/GameBattle.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/ScrollDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Scripts/Game/Scenes/SceneTest.h"

struct TipsTest : SceneTest {
    static GameTips& Tips() { return *Game().Tips; }

    // By its dialogs and its pointer. A screen that is left to the player he closes after a while.
    static void Follow(eTip tip, Ref<Object> context = nullptr)
    {
        Tips().SetNotSeen(tip);
        Tips().Check(tip, false, context);
        for (int round = 0; round < 6 && !TapOnUntil([] { return !Tips().IsActive(); }, 10); ++round)
            if (const Ref<UIElement> top = UI().GetActiveElement();
                top != UI().Hud && top->IsInteractable() && !UI().IsPointerActive)
                if (top->Type() == eUIElement::PlayerBag1 || top->Type() == eUIElement::PlayerBag2)
                    top->Close();
        EXPECT_TRUE(Tips().IsSeen(tip)) << UI().GetElementsLog();
        if (!UI().IsHudActive())
            PressBack();
        ExpectPlaying();
    }
};

TEST_F(TipsTest, ATipRunsOnceUnlessForcedAndNeverBesideAnother)
{
    Start({.AreTipsSeen = false});
    Tips().Check(eTip::SpecialAttacks);
    Tips().Check(eTip::Costumes);
    Tips().Check(eTip::Count, true);
    ASSERT_TRUE(TapOnUntil([] { return !Tips().IsActive(); }));
    EXPECT_TRUE(Tips().IsSeen(eTip::SpecialAttacks));
    EXPECT_FALSE(Tips().IsSeen(eTip::Costumes));
    Tips().Check(eTip::SpecialAttacks);
    EXPECT_FALSE(Tips().IsActive());

    Save().IsInsideEvent = true;
    Tips().Check(eTip::Costumes);
    EXPECT_FALSE(Tips().IsActive());
    Tips().Check(eTip::SpecialAttacks, true);
    EXPECT_TRUE(Tips().IsActive(eTip::SpecialAttacks));
    Save().IsInsideEvent = false;
}

TEST_F(TipsTest, EveryTipEndsSeenWithoutItsContext)
{
    Start({.GearLevel = 100});
    for (int tip = 0; tip < int(eTip::Count); ++tip) {
        SCOPED_TRACE(EnumName(eTip(tip)));
        Follow(eTip(tip));
    }
}

TEST_F(TipsTest, WhoIsACoinShortGetsTheWholePriceOfTheUpgrade)
{
    Start();
    const Ref<SavedGear> pants = Save().PantsGear();
    const int level = pants->Level;
    const uint64_t price = pants->GetUpgradePrice();
    Game().SetCurrency(eCurrency::Gold, price - 1);
    Follow(eTip::GearUpgrades);
    EXPECT_EQ(pants->Level, level + 1);
    EXPECT_EQ(Game().GetCurrency(eCurrency::Gold), price - 1);
}

TEST_F(TipsTest, TheLessonsDoWhatTheyTeach)
{
    Start();
    const Ref<SavedGear> gear = Save().GetGearWithPerk();
    Follow(eTip::GearPerks, gear);
    EXPECT_TRUE(gear->IsEquipped);

    const Ref<AbilityDef> ability = Game().Datas->Abilities->GetByType(eAbility::Shurikens);
    Follow(eTip::Abilities, ability);
    EXPECT_TRUE(Save().GetAbilityByTier(ability->Tier)->Timer->IsTicking());

    const uint64_t gems = Game().GetCurrency(eCurrency::Gems);
    const Ref<SavedScroll> scroll = Save().GetScroll(GameParams::TUT_SCROLL);
    const int owned = scroll->Count;
    Follow(eTip::Scrolls);
    EXPECT_EQ(Game().GetCurrency(eCurrency::Gems), gems + uint64_t(scroll->Data()->BuyPrice));
    EXPECT_EQ(scroll->Count, owned) << "bought, and read";
}

TEST_F(TipsTest, APieceThatIsNotInTheBagEndsItsLessonWithTheBagUnlocked)
{
    Start();
    Follow(eTip::GearPerks, Game().GenerateGear(1023, 1));
}

TEST_F(TipsTest, TheShopsLessonsBuyAnUpgradeAndCollectTheFirstReward)
{
    Start({.WavesCleared = 12, .GearLevel = 100});
    Follow(eTip::Mastery_2);
    EXPECT_EQ(Save().GetMasteryUpgradeCount(eAttrib::ATK), 1);
    Game().CheckWR(12);
    Follow(eTip::WaveRewards);
    EXPECT_TRUE(Save().HasCollectedWR());
}

TEST_F(TipsTest, TheFirstKnockOutByABossLeadsToMasteryAndTheNextToAnUpgrade)
{
    Start({.Wave = 14});
    for (const eTip tip : {eTip::Mastery_1, eTip::GearUpgradesReminder})
        Tips().SetNotSeen(tip);
    for (const eTip tip : {eTip::Mastery_1, eTip::GearUpgradesReminder}) {
        Game().Battle->TriggerBOMB();
        ASSERT_TRUE(PlayUntil([] { return Game().IsPlaying(); }));
        Kill(*Game().Player);
        ASSERT_TRUE(PlayUntil([] { return Tips().IsActive(); }));
        EXPECT_EQ(Tips().ActiveTipType, tip);
        if (tip != eTip::Mastery_1)
            break;
        ASSERT_TRUE(TapOnUntil([] { return !Tips().IsActive(); }));
        EXPECT_TRUE(UI().IsLastElementActive(eUIElement::Shop));
        PressBack();
        ExpectPlaying();
    }
}
