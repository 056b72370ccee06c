#include "UI/Shop/UIShop.h"
#include "Combat/Battle/GameBattle.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/Economy/GameQuests.h"
#include "Game/Economy/Home.h"
#include "Game/GameInst.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/TimedItemDef.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/eUIElement.h"
#include "Presentation/Views/UIDRItemRefs.h"
#include "Presentation/Views/UIShopRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/TabBar.h"
#include "UI/Parts/TimeLeft.h"
#include "UI/Run/UIHud.h"

using GameCode::Game;

constexpr int Bit(eStoreItemType type)
{
    return 1 << int(type);
}
constexpr int SoldInPetsTab = Bit(eStoreItemType::CardPack);
constexpr int SoldInStoreTab = Bit(eStoreItemType::GemBundle) | Bit(eStoreItemType::GoldConvert)
    | Bit(eStoreItemType::MasteryConvert) | Bit(eStoreItemType::GoldAds);

Ref<UIShop> UIShop::IfOpen()
{
    return Cast<UIShop>(GameCode::UI->GetActiveElement(eUIElement::Shop));
}

void UIShop::OnLoaded()
{
    UIElement::OnLoaded();
    const UIShopRefs& views = *Refs();
    LoadQuests();
    LoadMastery();
    LoadWaveRewards();
    for (const Ref<UIDRItemRefs>& cell : views.DRRefs)
        SetShown(cell->CollectNotif_EX, false);
    for (int tab = 0; tab < int(eShopTab::Count); ++tab) {
        SetShown(views.ShopTabs[tab], false);
        SetTabNotif(eShopTab(tab), false);
    }
    BuildPetList();
}

void UIShop::SetCallbacks()
{
    const UIShopRefs& views = *Refs();
    SetCloseButton(views.CloseButton, eAudio::UIClose);
    TabBar::Bind<eShopTab>(views.ShopTabButtons, [this](eShopTab tab) { ClickedTab(tab); });
    views.MasteryButton->SetCallback([this] { ClickedMastery(); }).SetClickSFX(eAudio::UIClick_2);
    views.CardBuyButton->SetCallback([] { Game->ClickedCardBuy(); });
}

void UIShop::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    const UIShopRefs& views = *Refs();
    ActiveSale = GameCode::Server->CurrentSale;
    OpenStore();
    UIHud::SetDirty(eHudPortion::Currency);
    OpenPets();
    CurrentWaveCleared = Game->Battle->WavesCleared();
    SetShown(views.ShopTabButtons[int(eShopTab::Mastery)], Game->CanShowMasteryTab());
    SetShown(views.ShopTabButtons[int(eShopTab::WaveRewards)], Game->CanShowWR());
    SetShown(views.ShopTabButtons[int(eShopTab::Quests)], Game->CanShowQuestAndAch());
    CurrentTab = ChooseOpeningTab();
    ActiveSale->IsNew = false;
    views.ButtonsLayout->PerformLayout();
    RefreshTab();
}

// Tabs

// Returns the tab that was last used, unless another tab has a badge. All checks run, because each sets the badge of its tab. A
// tab whose button is hidden is never chosen: inside an event, the player must not collect the main game's rewards.
eShopTab UIShop::ChooseOpeningTab()
{
    eShopTab chosen = eShopTab::Shop;
    const auto prefer = [&](eShopTab tab, bool isWanted) {
        if (isWanted && IsShown(Refs()->ShopTabButtons[int(tab)]))
            chosen = tab;
    };
    const eShopTab last = Game->SaveData->ShopLastTab;
    prefer(last, last >= eShopTab::Shop && last < eShopTab::Count);
    prefer(eShopTab::Mastery, CheckMasteryNotifs());
    prefer(eShopTab::Quests, CheckQuestTabNotif());
    prefer(eShopTab::WaveRewards, CheckWRTabNotif());
    prefer(eShopTab::Pets, CheckPetTabNotif());
    prefer(eShopTab::Shop, CheckShopNotifs());
    return chosen;
}

void UIShop::SelectTab(eShopTab tab, bool force)
{
    const UIShopRefs& views = *Refs();
    if (!TabBar::Select(CurrentTab, tab, force, views.ShopTabButtons, views.ShopTabs))
        return;
    Game->SaveData->ShopLastTab = tab;
    UpdateTimer = 0;
    SetShown(views.NewBelt, false);
    SetShown(views.MasteryUpgradesNotif_EX, IsShown(views.TabNotifs_EX[int(eShopTab::Mastery)]));
    UpdateShopTitle();
    switch (tab) {
    case eShopTab::Shop:
        return SelectStore();
    case eShopTab::Mastery:
        return SelectMastery();
    case eShopTab::Pets:
        return SelectPets();
    case eShopTab::Quests:
        return SelectQuests();
    case eShopTab::WaveRewards:
        return SelectWaveRewards();
    case eShopTab::Count:
        break;
    }
}

void UIShop::UpdateShopTitle()
{
    const bool isGreeting = CurrentTab == eShopTab::Shop && !Game->SaveData->DisableAds;
    Refs()->TabText->SetText(
        GameCode::TOKEN(isGreeting ? "shop_banner_ads" : fmt::format("shop_tab_title_{}", int(CurrentTab) + 1)));
}

// Badges

void UIShop::SetTabNotif(eShopTab tab, bool value)
{
    TabBar::SetBadge(Refs()->TabNotifs_EX, tab, value);
}

bool UIShop::HasSaleForType(int typeMask) const
{
    return std::ranges::any_of(ActiveSale->Items,
        [&](const Ref<SaleItem>& item) { return typeMask & Bit(GameCode::Datas->GetStoreItemType(item->Type)); });
}

bool UIShop::HasNewSale(int typeMask) const
{
    return ActiveSale->IsActive() && ActiveSale->IsNew && HasSaleForType(typeMask);
}

bool UIShop::CheckMasteryNotifs()
{
    const UIShopRefs& views = *Refs();
    SetShown(views.MasteryGlow_Tab, Game->CanShowMasteryPanel());
    if (Game->CanShowMasteryTab() && std::exchange(Hud()->Cache.MasteryUpFlag, false)) {
        SetShown(views.MasteryUpgradesNotif_EX, true);
        SetTabNotif(eShopTab::Mastery, true);
    }
    return IsShown(views.TabNotifs_EX[int(eShopTab::Mastery)]);
}

bool UIShop::CheckQuestTabNotif()
{
    const SavedData& save = *Game->SaveData;
    const bool isOn = Game->CanShowQuestAndAch() && (GameQuests::HasCompletedQuest(save.Quests) || save.HasCompletedAch());
    SetTabNotif(eShopTab::Quests, isOn);
    return isOn;
}

bool UIShop::CheckWRTabNotif()
{
    const bool isOn = Game->CanShowWR() && Game->SaveData->HasCompletedWR();
    SetTabNotif(eShopTab::WaveRewards, isOn);
    return isOn;
}

bool UIShop::CheckPetTabNotif()
{
    const bool isOn = HasNewSale(SoldInPetsTab) || Game->SaveData->HasDirtyPets();
    SetTabNotif(eShopTab::Pets, isOn);
    return isOn;
}

bool UIShop::CheckShopNotifs()
{
    const bool isOn = Home::IsGiftReady() || HasNewSale(SoldInStoreTab);
    SetTabNotif(eShopTab::Shop, isOn);
    return isOn;
}

// While the shop is open

void UIShop::Tick(float dt)
{
    UIElement::Tick(dt);
    if (const int waves = Game->Battle->WavesCleared(); std::exchange(CurrentWaveCleared, waves) != waves)
        RefreshTab();
    if (CurrentTab == eShopTab::Mastery)
        TickMasteryButton();
    if (!EverySecond(UpdateTimer, dt))
        return;
    CheckMasteryNotifs();
    CheckQuestTabNotif();
    CheckWRTabNotif();
    TickCurrentTab();
}

void UIShop::TickCurrentTab()
{
    if (CurrentTab == eShopTab::Shop) {
        TickShop();
        TickDR();
    } else if (CurrentTab == eShopTab::Quests) {
        TickQuests();
        TickAchs();
    } else if (CurrentTab == eShopTab::WaveRewards) {
        TickWR();
    }
}
