/*
 * Registers samples of the shop's pages, the mastery screen, card rewards and offers. Most of them
 * go through ShowShop, which brings the save to a late stage, opens the shop, selects a tab and
 * scrolls it. It returns the shop, so that a sample can go on to click in it. What a page should
 * show is put into the save or the server's data before the call, unless the sample is about a
 * change in the open shop.
 */
#include "Combat/Battle/GameBattle.h"
#include "Data/Defs/AchDef.h"
#include "Data/Defs/QuestDef.h"
#include "Frame/Globals.h"
#include "Gallery.h"
#include "Game/Economy/GameQuests.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Save/Records/SavedData.h"
#include "Scene/Loop.h"
#include "UI/Offers/UICardRewards.h"
#include "UI/Run/UIMasteryScreen.h"
#include "UI/Shop/UIShop.h"

// Opens the shop as late in the game, with something to collect on every page.
static Ref<UIShop> ShowShop(eShopTab tab, float scrolled = 0)
{
    GameInst& game = *GameCode::Game;
    SavedData& data = *game.SaveData;
    game.Tips->SetSeen(eTip::Mastery_1);
    game.Battle->SetWavesCleared(142);
    data.SetStat(eStat::HighestWave, 36);
    // Reads the highest wave back from the save, so the stat has to be set before.
    game.CheckWR(data.GetHighestWaveCleared());
    data.WaveRewards.front()->State = eWRState::Collected;
    data.MasteryEpicGears = 2;
    data.ProgressXP->BeltXP = 120;
    for (const ePet pet : {ePet::Pup, ePet::Dragon, ePet::Robot}) {
        data.UnlockPet(pet);
        // The level follows from the enum value, so the three pets get different ones: a pet with
        // value 2 would have level 50.
        data.GetPet(pet)->Level = 25 * int(pet);
    }
    // The equipped pet is one of those unlocked just above.
    game.SetEquippedPet(ePet::Robot);
    data.FeaturedSidekickInfo->State = eFeaturedSidekickState::Active;
    data.FeaturedSidekickInfo->NextRefreshTime = game.GetTimeNoCheatUTC() + TimeSpan::FromSeconds(3600);
    game.Quests->Refresh_Normal();
    // The quests are refreshed first, as front() needs at least one. Value and state are set
    // together, so that the quest's progress agrees with its being complete.
    data.Quests.front()->CurrentValue = data.Quests.front()->Data()->TargetValue;
    data.Quests.front()->State = eQuestState::Complete;
    // The first daily reward is taken and the second is counting down, which gives the row two
    // different states.
    data.DailyRewards[0]->State = eDRState::Collected;
    data.DailyRewards[1]->State = eDRState::Ticking;
    data.DailyRewards[1]->Timer = 86'000;
    const Ref<SavedAch> beaten = data.GetCurrentAch(eAchType::KillBoss);
    beaten->State = eAchState::Collected;
    // The value is raised to the target so that it fits the collected state.
    beaten->CurrentValue = beaten->Data()->TargetValue;

    const Ref<UIShop> shop = Cast<UIShop>(GameCode::UI->ShowElement(eUIElement::Shop));
    shop->SelectTab(tab, true);
    const UIShopRefs& views = *shop->Refs();
    // The value of the tab is the index, so the scroll views must stand in the order of eShopTab.
    // The tab is selected before its view is scrolled.
    std::array{views.ShopSV, views.MasterySV, views.PetSV, views.QuestSV, views.WRScrollview}[size_t(tab)]->SetPosition1D(
        scrolled);
    return shop;
}

static void ShowSale()
{
    using enum eStoreItemSubtype;
    GameServer& server = *GameCode::Server;
    // Replaces the whole list of items on offer, so the page holds just these.
    server.Settings->StoreItems = {GemBundle_20, CostumePurchase_Fancy, GoldAds, GoldConvert_2, MasteryConvert_1};
    server.CurrentSale = New<TimedSale>();
    // 100'000 seconds are 27 hours, 46 minutes and 40 seconds, so the sale has more than a day
    // left.
    server.CurrentSale->RemainingTime = TimeSpan::FromSeconds(100'000);
    for (const eStoreItemSubtype type : {GemBundle_20, CardPack_1}) {
        server.CurrentSale->Items.push_back(New<SaleItem>());
        server.CurrentSale->Items.back()->Type = type;
        server.CurrentSale->Items.back()->Amount = 0.25f;
    }
    ShowShop(eShopTab::Shop);
}

static void ShowClaimedScroll()
{
    const Ref<UIShop> shop = ShowShop(eShopTab::Quests, 0.45f);
    // The achievement is completed only after the shop has opened, and just before the click that
    // collects it.
    GameCode::Game->SaveData->GetCurrentAch(eAchType::ReachWave)->State = eAchState::Complete;
    shop->ClickedAchCollect(eAchType::ReachWave);
}

static void ShowCards()
{
    const Ref<UICardRewardContent> content = New<UICardRewardContent>();
    for (const ePet pet : {ePet::Pup, ePet::Dragon, ePet::Vincent}) {
        content->Cards.push_back(New<UICardReward>());
        content->Cards.back()->Pet = pet;
    }
    // The three cards differ: the first carries gems, the second nothing extra, and the third is
    // marked as new.
    content->Cards[0]->Gems = 100;
    content->Cards[2]->IsNew = true;
    GameCode::UI->ShowElement(eUIElement::CardRewards, content);
}

static void ShowTurnedCards()
{
    ShowCards();
    // Steps the loop until the cards are done, so the sample shows their final state and not the
    // start of the animation.
    while (!Cast<UICardRewards>(GameCode::UI->GetActiveElement(eUIElement::CardRewards))->IsDone)
        Loop::Step();
}

static void ShowSpecialOffer()
{
    const Ref<UISpecialOfferContent> content = New<UISpecialOfferContent>();
    content->BundleType = eStoreItemSubtype::SpecialBundle_6;
    SavedBundle& offer = *GameCode::Game->SaveData->Bundle;
    // The id is set before the bundle is activated, so that the activation works on the starter
    // bundle.
    offer.Id = SavedBundle::StarterId;
    offer.Activate(true);
    GameCode::UI->ShowElement(eUIElement::SpecialOffer, content);
}

// Samples of one tab differ by how far it is scrolled: "ShopQuests" stands at 0 and
// "ShopAchievements" at 0.45 of the same page. The gem offer asks for 6000 more than the player
// holds, so the balance can't cover it, whatever it is.
static const Gallery::Samples samples({
    {"Shop", [] { ShowShop(eShopTab::Shop); }},
    {"ShopSale", ShowSale},
    {"ShopDaily", [] { ShowShop(eShopTab::Shop, 1); }},
    {"ShopMastery", [] { ShowShop(eShopTab::Mastery); }},
    {"ShopUpgrades", [] { ShowShop(eShopTab::Mastery, 1); }},
    {"ShopNewBelt",
        [] {
            // ShowShop sets the belt's XP but not its level, so the level given here is still
            // there when the belt is populated.
            GameCode::Game->SaveData->ProgressXP->BeltLevel = 3;
            ShowShop(eShopTab::Mastery, 1)->PopulateMasteryBelt(true);
        }},
    {"ShopPets", [] { ShowShop(eShopTab::Pets); }},
    {"ShopPetList", [] { ShowShop(eShopTab::Pets, 0.16f); }},
    {"ShopPetsLocked", [] { ShowShop(eShopTab::Pets, 0.42f); }},
    {"ShopQuests", [] { ShowShop(eShopTab::Quests); }},
    {"ShopAchievements", [] { ShowShop(eShopTab::Quests, 0.45f); }},
    {"ShopClaimedScroll", ShowClaimedScroll},
    {"ShopWaveRewards", [] { ShowShop(eShopTab::WaveRewards); }},
    {"MasteryPopup", [] { ShowShop(eShopTab::Mastery)->ClickedMastery(); }},
    {"MasteryScreen",
        [] {
            const Ref<UIMasteryScreen> screen = Cast<UIMasteryScreen>(GameCode::UI->ShowElement(eUIElement::MasteryScreen, true));
            screen->BeginWaveCounting(0.1f, 0.1f, 128);
            screen->SpawnWaveText(128);
            // Comes after the text has been spawned, to prolong the one that is on the screen.
            GameCode::UI->HitText->Text.VisibleDuration = 60; // seconds, long enough to look at
        }},
    {"CardRewards", ShowCards},
    {"CardRewardsTurned", ShowTurnedCards},
    {"GemOffer", [] { GameCode::Game->ShowGemOffer(GameCode::Game->SaveData->Gems() + 6000, {}); }},
    {"SpecialOffer", ShowSpecialOffer},
});
