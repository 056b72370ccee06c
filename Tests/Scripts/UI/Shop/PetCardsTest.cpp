#include "Data/Defs/PetDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Views/UICardRefs.h"
#include "Presentation/Views/UICardRewardRefs.h"
#include "Presentation/Views/UIHudRefs.h"
#include "Presentation/Views/UIPetRefs.h"
#include "Scripts/UI/Shop/ShopTest.h"
#include "UI/Offers/UICardRewards.h"
#include "UI/Run/UIHud.h"

struct PetCardsTest : ShopTest {
    static UICardRewards& Reveal() { return Screen<UICardRewards>(eUIElement::CardRewards); }
    static SavedFeaturedSidekick& Featured() { return *Save().FeaturedSidekickInfo; }
    static FeaturedSidekickSettings& Rules() { return *GameCode::Server->Settings->FeaturedPetSettings; }

    static void Feature(const List<ePet>& rotation)
    {
        Play(0.5f); // until the settings have arrived
        Rules().PetRotation.clear();
        for (const ePet pet : rotation) {
            Rules().PetRotation.push_back(New<FeaturedSidekickItem>());
            Rules().PetRotation.back()->PetType = pet;
        }
        Featured().State = eFeaturedSidekickState::Active;
        Featured().PetIndex = 0;
        Featured().NextRefreshTime = Game().GetTimeNoCheatUTC() + TimeSpan::FromSeconds(3600);
    }
    static void Max(ePet pet)
    {
        Save().UnlockPet(pet);
        Save().UpgradePet(pet, SavedPet::MaxLevel);
    }
    static std::map<ePet, int> Roll(int packs)
    {
        std::map<ePet, int> counts;
        for (int i = 0; i < packs; ++i)
            Game().ClickedCardBuyDebug(counts);
        return counts;
    }
};

TEST_F(PetCardsTest, APackIsPaidOnceAndKeptEvenWhenItsRevealIsNotSeen)
{
    Start({.Gems = 700});
    Open(eShopTab::Pets);
    TapTwice(Views().CardBuyButton);
    EXPECT_EQ(Save().GetPetPower(), 3);
    KillAndStartAgain();
    EXPECT_EQ(Save().Gems(), 400u);
    EXPECT_EQ(Save().GetPetPower(), 3);
}

TEST_F(PetCardsTest, TooFewGemsLeadToTheOffer)
{
    Start({.Gems = 299});
    Open(eShopTab::Pets);
    Tap(Views().CardBuyButton);
    WaitFor(eUIElement::GemOffer);
    EXPECT_EQ(Save().Gems(), 299u);
    EXPECT_EQ(Save().GetPetPower(), 0);
}

TEST_F(PetCardsTest, CardsTurnByTapOrByThemselvesAndOnlyThenTheScreenCloses)
{
    Start({.Gems = 600});
    Open(eShopTab::Pets);
    for (const bool isCutShort : {true, false}) {
        Tap(Views().CardBuyButton);
        ASSERT_TRUE(PlayUntil([] { return Reveal().CanTapFlip; }, 3));
        const List<Ref<UICardReward>> cards = Reveal().Content()->Cards;
        Tap(Reveal().Refs()->CardList[1]->CardButton);
        ASSERT_TRUE(PlayUntil([&] { return cards[1]->IsFlipped; }, 0.9f));
        PressBack();
        EXPECT_TRUE(IsOnTop(eUIElement::CardRewards));
        EXPECT_FALSE(cards[0]->IsFlipped);
        if (isCutShort) {
            Reveal().Close();
        } else {
            ASSERT_TRUE(PlayUntil([] { return Reveal().IsDone; }, 4));
            Tap(Reveal().Refs()->CardList[0]->CardButton);
        }
        WaitFor(eUIElement::Shop);
        Play(3);
        EXPECT_EQ(cards[2]->IsFlipped, !isCutShort);
    }
}

TEST_F(PetCardsTest, TheLastLevelEndsThePacksAndFurtherCardsAreRefunded)
{
    Start({.Gems = 300});
    for (int pet = 1; pet < Save().Pets.Count(); ++pet)
        Max(ePet(pet));
    Save().GetPet(ePet::Robot)->Level = 99;
    Open(eShopTab::Pets);
    Tap(Views().CardBuyButton);
    EXPECT_TRUE(Save().IsPetMaxed(ePet::Robot)) << "rarities without anything to gain are not drawn";
    EXPECT_EQ(Save().Gems(), 200u);
    ASSERT_TRUE(PlayUntil([] { return Reveal().IsDone; }, 10));
    EXPECT_EQ(Reveal().Refs()->CardList[2]->CardContext->text(), "+100");
    EXPECT_FALSE(IsShown(Views().CardPack));
    EXPECT_TRUE(Save().GetPet(ePet::Robot)->HasJustUpgraded) << "the cards still hide the shop, which celebrates that";
    PressBack();
    WaitFor(eUIElement::Shop);
    EXPECT_FALSE(Save().GetPet(ePet::Robot)->HasJustUpgraded);
}

TEST_F(PetCardsTest, AnArrowRisesFromThePetThatHasANewLevel)
{
    Start({.Pet = ePet::Pup});
    Save().UnlockPet(ePet::Robot);
    Save().GetPet(ePet::Robot)->HasJustUpgraded = true;
    Open(eShopTab::Pets);
    const int place = Shop().PetList.IndexOf(Save().GetPet(ePet::Robot));
    const auto isArrow = [](const Transform* child) {
        const UIZintImage* picture = child->Owner().Find<UIZintImage>();
        return picture && picture->GetSprite() == UI().GetSprite("UpgradeArrow");
    };
    const auto& children = Shop().T->Children();
    const auto arrow = std::ranges::find_if(children, isArrow);
    ASSERT_NE(arrow, children.end());
    const float rise = (*arrow)->Position().y - Views().PetList[place]->PetIcon->position().y;
    EXPECT_LT(std::abs(rise), 20);
}

TEST_F(PetCardsTest, PacksHoldNoExclusivePetButTheFeaturedOneWhenItIsOverdue)
{
    Start();
    for (const auto& [pet, count] : Roll(300))
        EXPECT_TRUE(PetDef::Get(pet)->UnlockMethod == ePetUnlock::InCardPack
            || PetDef::Get(pet)->UnlockMethod == ePetUnlock::ExclusiveToCardPack);

    Feature({ePet::Vincent});
    Rules().PityPullThreshold = {3, 3, 3};
    for (int i = 0; i < 50; ++i)
        EXPECT_GE(Roll(1)[ePet::Vincent], 1);
}

TEST_F(PetCardsTest, TheRotationPassesOverMaxedPetsAndEndsWithTheLast)
{
    Start();
    Feature({ePet::Pup, ePet::Robot, ePet::Dragon});
    const auto next = [] {
        Featured().EndTurn();
        Play(0.1f);
        return Game().GetFeaturedPet();
    };
    Max(ePet::Robot);
    EXPECT_EQ(next(), ePet::Dragon);
    EXPECT_GT(Featured().GetSecondsLeftTillNext(), 0);
    EXPECT_TRUE(IsShown(UI().Hud->Refs->EventButton_2));

    Featured().NewPetIndex = 0;
    Featured().ShowingNewPet = Featured().SkipFirstNewPet = true;
    EXPECT_EQ(Game().GetFeaturedPet(), ePet::Pup);
    EXPECT_EQ(next(), ePet::Dragon) << "the one that it interrupted";
    EXPECT_EQ(next(), ePet::Dragon) << "the new one is left out once";
    EXPECT_EQ(next(), ePet::Pup);

    Max(ePet::Pup);
    Max(ePet::Dragon);
    EXPECT_EQ(next(), ePet::None);
    EXPECT_FALSE(IsShown(UI().Hud->Refs->EventButton_2));

    Feature({});
    Play(0.1f);
    EXPECT_EQ(Featured().State, eFeaturedSidekickState::Inactive);
}

TEST_F(PetCardsTest, TheFeaturedPetComesFirstAndTheButtonsEquipThePetOfTheirRowOrOpenItsOffer)
{
    Start({.Pet = ePet::Robot});
    Feature({ePet::Pup});
    Save().UnlockPet(ePet::Pup);
    UI().ShowElement(eUIElement::PlayerMenu);
    WaitFor(eUIElement::PlayerMenu);
    Open(eShopTab::Pets);
    EXPECT_EQ(Shop().PetList[0]->Type, ePet::Pup);
    EXPECT_EQ(Shop().PetList[1]->Type, ePet::Robot);
    Views().PetList[1]->PrimaryButton->Click();
    EXPECT_EQ(Save().EquippedPet, ePet::None);
    EXPECT_EQ(Views().PetList[1]->PrimaryText->text(), GameCode::TOKEN("g_equip"));
    DoubleTap(Views().PetList[0]->SecondaryButton);
    EXPECT_EQ(Save().EquippedPet, ePet::Pup);
    Views().PetList[0]->PrimaryButton->Click();
    WaitFor(eUIElement::FeaturedSidekick);
}

TEST_F(PetCardsTest, APetOfTheDayStaysForADay)
{
    constexpr int hours = 80, longestDay = 29;
    for (const DateTime start : {Situation::QuietDay(), Situation::QuietDay().AddSeconds(-9 * 3600)}) {
        Start({.Date = start});
        StartAgain(start);
        int since = 0, days = 0;
        ePet pet = ePet::None;
        for (int hour = 0; hour < hours; ++hour) {
            TrustedClock::Simulate((start + TimeSpan::FromSeconds(3600 * hour)).UnixSeconds());
            Play(0.5f);
            if (std::exchange(pet, Game().GetFeaturedPet()) != pet) {
                EXPECT_LE(hour - since, longestDay);
                since = hour;
                ++days;
            }
        }
        EXPECT_GE(days, 4);
    }
}
