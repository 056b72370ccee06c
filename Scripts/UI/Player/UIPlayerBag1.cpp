#include "UI/Player/UIPlayerBag1.h"
#include "Data/Colors.h"
#include "Data/GameData.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/PerkDef.h"
#include "Data/Defs/RarityDef.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIGearRefs.h"
#include "Presentation/Views/UIPlayerBagRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Input.h"
#include "UI/Parts/Shown.h"

constexpr std::array TabIcons{"Icon_Gear_Shirt", "Icon_Gear_Pants", "Icon_Gear_Head", "Icon_Tab_Costume"};

static eGearType TabToGear(eBagTab tab)
{
    return tab == eBagTab::Head ? eGearType::Head : tab == eBagTab::Shirt ? eGearType::Shirt : eGearType::Pants;
}

static eBagTab GearToTab(eGearType type)
{
    return type == eGearType::Head ? eBagTab::Head : type == eGearType::Shirt ? eBagTab::Shirt : eBagTab::Pants;
}

List<Ref<SavedGear>>& UIPlayerBag1::CurrentGears()
{
    return GearsOfType[TabToGear(*CurrentTab)];
}

template <class Action> void UIPlayerBag1::ForEachRow(Action action)
{
    const UIZintScrollviewPooled& list = *Refs()->Scrollview;
    for (int i = 0; i < list.GetActiveCount(); ++i)
        if (const Ref<UIGearRefs> view = Cast<UIGearRefs>(list.Items[size_t(i)]))
            if (const Ref<SavedGear> gear = FindInstance<SavedGear>(view->DataInstanceId))
                action(view, *gear);
}

// Opening

void UIPlayerBag1::OnLoaded()
{
    UIElement::OnLoaded();
    const UIPlayerBagRefs& views = *Refs();
    for (int i = 0; i < views.TabIcons.Count(); ++i) {
        views.TabIcons[size_t(i)]->SetSprite(GameCode::UI->GetSprite(TabIcons[size_t(i)]));
        views.TabIcons[size_t(i)]->SetNativeSize();
        SetShown(views.TabNotifs_EX[size_t(i)], false);
        SetShown(views.TabNotifs_UP[size_t(i)], false);
    }
    SetShown(views.AnimatedCoin, false);
    views.Scrollview->Initialize(views.GearsLayout, views.GearRefs);
    CurrentTab = eBagTab::Shirt;
}

void UIPlayerBag1::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    RebuildGearLookup();
    RefreshTab();
    CheckNewGearTabNotifs();
    CheckGearUpTabNotifs();
}

void UIPlayerBag1::SetCallbacks()
{
    const UIPlayerBagRefs& views = *Refs();
    SetCloseButton(views.CloseButton, eAudio::UIClose);
    for (int i = 0; i < views.TabButtons.Count(); ++i)
        views.TabButtons[size_t(i)]
            ->SetCallback(eBagTab(i), [this](eBagTab tab) { SelectTab(tab); })
            .SetClickSFX(eAudio::UIClick_2);
}

void UIPlayerBag1::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Closed && CurrentTab && IsLoaded())
        ClearNewStatus(*CurrentTab);
}

void UIPlayerBag1::OnEscape(eEscapeMethod method)
{
    if (!CloseExpandedGear())
        UIElement::OnEscape(method);
}

void UIPlayerBag1::Tick(float dt)
{
    UIElement::Tick(dt);
    if (IsClosed() || !CurrentTab)
        return;
    if (Input::PointerPressed() && IsInteractable())
        if (const Ref<SceneObject> hit = GameCode::UI->RaycastAtPointer(); hit && hit->GetTransform().IsBelow(*T))
            CloseExpandedGear();
    const uint64_t gold = GameCode::Game->GetCurrency(eCurrency::Gold);
    if (std::exchange(PreviousGold, gold) != gold)
        RefreshGearPrices();
}

// The gear of each type

bool UIPlayerBag1::IsBefore(const Ref<SavedGear>& a, const Ref<SavedGear>& b)
{
    const auto rank
        = [](const SavedGear& gear) { return std::tuple(gear.IsEquipped, gear.IsNew(), gear.Data()->Rarity, gear.Level); };
    return rank(*a) > rank(*b);
}

void UIPlayerBag1::RebuildGearLookup()
{
    for (List<Ref<SavedGear>>& gears : GearsOfType)
        gears.clear();
    for (const Ref<SavedGear>& gear : GameCode::Game->SaveData->GetGears())
        GearsOfType[gear->Data()->Type].push_back(gear);
    for (List<Ref<SavedGear>>& gears : GearsOfType)
        std::ranges::sort(gears, IsBefore);
}

// Tabs

void UIPlayerBag1::SelectTab(eGearType gearType)
{
    SelectTab(GearToTab(gearType));
}

void UIPlayerBag1::RefreshTab()
{
    const eBagTab tab = CurrentTab.value_or(eBagTab::Shirt);
    CurrentTab.reset();
    SelectTab(tab);
}

void UIPlayerBag1::SelectTab(eBagTab tab)
{
    if (CurrentTab == tab)
        return;
    if (CurrentTab)
        ClearNewStatus(*CurrentTab);
    CurrentTab = tab;
    const UIPlayerBagRefs& views = *Refs();
    GameCode::UI->SetHighlight(views.TabButtons, int(tab));
    SetShown(views.TabNotifs_EX[size_t(tab)], false);

    const eGearType type = TabToGear(tab);
    const std::string token = fmt::format("gear_type_{}", int(type) + 1);
    views.WindowTitle->SetText(GameCode::TOKEN(token));
    views.TabTitle1->Show(GameCode::TOKEN(token + "_desc"));
    views.TabAttribIcon->SetSprite(GameCode::UI->GetAttribIcon(GameCode::Datas->Gears->GetTypeDef(type)->Attrib));
    const List<Ref<SavedGear>>& gears = CurrentGears();
    for (const Ref<SavedGear>& gear : gears)
        gear->IsExpanded = false;
    views.Scrollview->Set(gears.Count(), [this](ISVItem& item, int index) {
        const Ref<UIGearRefs> view = dynamic_cast<UIGearRefs*>(&item);
        PopulateGearUI(view, *CurrentGears()[size_t(index)]);
    });
    views.Scrollview->PopulateItems();
}

// A row

void UIPlayerBag1::PopulateGearUI(const Ref<UIGearRefs>& view, SavedGear& gear)
{
    GameUI& ui = *GameCode::UI;
    GearDef& data = *gear.Data();
    view->DataInstanceId = gear.InstanceId();
    view->RT->SetLocalScale({1, 1, 1});
    SetShown(view->GearFlash, false);
    view->GearLevel->SetText(GameCode::TOKEN("level_x", GameCode::TEXT_K(gear.Level)));
    view->AttribValue->SetText(GameCode::TEXT_K(gear.GetValue()));
    view->AttribIcon->SetSprite(ui.GetAttribIcon(data.Attrib()));
    SetShown(view->GearNotif_EX, gear.IsNew());
    if (gear.IsNew()) {
        gear.ClearNew();
        CheckNewGearTabNotifs();
    }
    view->GearIcon->SetSprite(data.GetIcon());
    view->GearIcon->SetNativeSize();
    view->GearFrame->SetSprite(ui.GetSprite(fmt::format("Gear_Frame_{}", EnumName(data.Rarity))));
    SetShown(view->PerkStars, !gear.Perks.empty());
    if (const Ref<Sprite> star = view->PerkStars->GetSprite())
        view->PerkStars->SetWidth(star->Size().x * float(gear.Perks.Count()));
    SetShown(view->PerkInfoButton, !gear.Perks.empty());
    if (gear.IsExpanded)
        FillPerks(*view, gear);
    SetShown(view->PerkPopup, gear.IsExpanded);
    BindGearUI(view);
    SetGearEquipUI(*view, gear);
}

void UIPlayerBag1::BindGearUI(const Ref<UIGearRefs>& view)
{
    const auto bind = [&](const Ref<UIZintButton>& button, void (UIPlayerBag1::*handler)(const Ref<UIGearRefs>&), eAudio sound) {
        button->SetCallback([this, view, handler] { (this->*handler)(view); }).SetClickSFX(sound);
    };
    bind(view->EquipButton, &UIPlayerBag1::ClickedGearEquip, eAudio::None);
    bind(view->UpgradeButton, &UIPlayerBag1::ClickedGearUpgrade, eAudio::None);
    bind(view->SellButton, &UIPlayerBag1::ClickedGearSell, eAudio::None);
    bind(view->YesButton, &UIPlayerBag1::ClickedGearSellYes, eAudio::UISpendGold_2);
    bind(view->NoButton, &UIPlayerBag1::ClickedGearSellNo, eAudio::UICancel);
    bind(view->PerkInfoButton, &UIPlayerBag1::ClickedGearInfo, eAudio::UIClick_2);
    bind(view->PerkPopupButton, &UIPlayerBag1::ClickedGearInfo, eAudio::UIClick_2);
}

void UIPlayerBag1::SetGearEquipUI(UIGearRefs& view, const SavedGear& gear)
{
    AskBeforeSale(view, false);
    view.GearName->SetText(gear.Data()->GetName());
    SetShown(view.UpgradeButton, gear.IsEquipped);
    SetShown(view.SellButton, !gear.IsEquipped);
    SetShown(view.EquipButton, !gear.IsEquipped);
    view.EquipText->SetText(GameCode::TOKEN("g_equip"));
    view.GearBG->SetSprite(GameCode::UI->GetSprite(gear.IsEquipped ? "Backing_Entry3" : "Backing_Entry2"));
    SetGearPriceUI(view, gear);
}

void UIPlayerBag1::SetGearPriceUI(UIGearRefs& view, const SavedGear& gear)
{
    if (gear.IsEquipped)
        GameCode::SetCurrencyLabel(view.UpgradePrice, gear.GetUpgradePrice(), eCurrency::Gold);
    else
        view.SellPrice->SetText("+" + GameCode::TEXT_K(gear.GetSellPrice()));
}

void UIPlayerBag1::RefreshGearPrices()
{
    ForEachRow([this](const Ref<UIGearRefs>& view, const SavedGear& gear) { SetGearPriceUI(*view, gear); });
}

// Perks

void UIPlayerBag1::FillPerks(UIGearRefs& view, const SavedGear& gear)
{
    for (int i = 0; i < view.PerkIconsV.Count(); ++i) {
        const bool hasPerk = i < gear.Perks.Count();
        view.PerkIconsV[size_t(i)]->GetTransform().Parent()->Owner().SetActive(hasPerk);
        if (!hasPerk)
            continue;
        const SavedPerk& perk = *gear.Perks[size_t(i)];
        view.PerkDescs[size_t(i)]->SetText(perk.GetDesc());
        if (const Ref<PerkDef> data = perk.Data())
            view.PerkIconsV[size_t(i)]->SetSprite(data->GetIcon());
    }
}

void UIPlayerBag1::SetGearExpand(const Ref<UIGearRefs>& view, bool isOpen)
{
    const Ref<SavedGear> gear = FindInstance<SavedGear>(view->DataInstanceId);
    if (!gear)
        return;
    gear->IsExpanded = isOpen;
    const Ref<CanvasGroup> popup = view->PerkPopup;
    const Ref<Transform> place = &popup->GetTransform();
    if (popup->Owner().IsActive() == isOpen)
        return;
    if (!isOpen) {
        GameCode::JuiceScaleIt(place, 1, 0.1f, 0.1f, true);
        GameCode::JuiceFadeItOut(popup, 0.15f, true, {}, eCallback::HideTarget);
        return;
    }
    FillPerks(*view, *gear);
    place->SetLocalScale({1, 1, 1});
    SetShown(popup, true);
    GameCode::JuicePopIt(place, 0.05f, 0.15f, true);
    GameCode::JuiceFadeItIn(popup, 0.075f, true);
}

bool UIPlayerBag1::CloseExpandedGear()
{
    bool hasClosed = false;
    ForEachRow([&](const Ref<UIGearRefs>& view, const SavedGear& gear) {
        if (!gear.IsExpanded)
            return;
        SetGearExpand(view, false);
        hasClosed = true;
    });
    return hasClosed;
}

// Badges

void UIPlayerBag1::CheckNewGearTabNotifs()
{
    for (size_t tab = 0; tab < size_t(eBagTab::Costumes); ++tab)
        GameCode::UI->SetNotifIcon(Refs()->TabNotifs_EX[tab],
            std::ranges::any_of(GearsOfType[TabToGear(eBagTab(tab))], [](const Ref<SavedGear>& gear) { return gear->IsNew(); }));
}

void UIPlayerBag1::CheckGearUpTabNotifs()
{
    for (size_t tab = 0; tab < size_t(eBagTab::Costumes); ++tab)
        GameCode::UI->SetNotifIcon(Refs()->TabNotifs_UP[tab], GameCode::Game->CanAffordUpgrade(TabToGear(eBagTab(tab))));
}

void UIPlayerBag1::ClearNewStatus(eBagTab tab)
{
    if (tab == eBagTab::Costumes)
        return;
    for (const Ref<SavedGear>& gear : GearsOfType[TabToGear(tab)])
        gear->ClearNew();
    CheckNewGearTabNotifs();
}
