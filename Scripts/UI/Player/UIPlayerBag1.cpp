#include "UI/Player/UIPlayerBag1.h"
#include "Data/Colors.h"
#include "Data/Defs/GameGearData.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/PerkDef.h"
#include "Data/Defs/RarityDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UICostumeRowRefs.h"
#include "Presentation/Views/UIGearRefs.h"
#include "Presentation/Views/UIPlayerBagRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Input.h"
#include "UI/Parts/ListRow.h"
#include "UI/Parts/Shown.h"
#include "UI/Parts/TabBar.h"

constexpr std::array TabIcons{"Icon_Gear_Shirt", "Icon_Gear_Pants", "Icon_Gear_Head", "Icon_Tab_Costume"};
constexpr float CostumesMargin = 4;

Ref<Sprite> UIPlayerBag1::GetTabIcon(eBagTab tab)
{
    return GameCode::UI->GetSprite(TabIcons.at(size_t(tab)));
}

eGearType UIPlayerBag1::TabToGear(eBagTab tab)
{
    return tab == eBagTab::Head ? eGearType::Head : tab == eBagTab::Shirt ? eGearType::Shirt : eGearType::Pants;
}

eBagTab UIPlayerBag1::GearToTab(eGearType type)
{
    return type == eGearType::Head ? eBagTab::Head : type == eGearType::Shirt ? eBagTab::Shirt : eBagTab::Pants;
}

List<Ref<SavedGear>>& UIPlayerBag1::CurrentGears()
{
    return GearsOf(TabToGear(*CurrentTab));
}

// Returns the gear of a type, without pieces that are gone: an event that ends while the bag is open takes its gear with it.
List<Ref<SavedGear>>& UIPlayerBag1::GearsOf(eGearType type)
{
    std::erase(GearsOfType[type], nullptr);
    return GearsOfType[type];
}

Ref<SavedGear> UIPlayerBag1::GearOf(const Ref<UIGearRefs>& view)
{
    const Ref<SavedGear> gear = view ? FindInstance<SavedGear>(view->DataInstanceId) : nullptr;
    return gear && GameCode::Game->SaveData->GetGears().Has(gear) ? gear : nullptr;
}

Ref<UIGearRefs> UIPlayerBag1::GetGearUI(int gearInstanceId) const
{
    return Refs()->Scrollview->GetItem<UIGearRefs>(gearInstanceId);
}

template <class Action> void UIPlayerBag1::ForEachRow(Action action)
{
    const UIZintScrollviewPooled& list = *Refs()->Scrollview;
    for (int i = 0; i < list.GetActiveCount(); ++i) {
        const Ref<UIGearRefs> view = Cast<UIGearRefs>(list.Items[size_t(i)]);
        if (const Ref<SavedGear> gear = GearOf(view))
            action(view, *gear);
    }
}

static void ExplainCostumes()
{
    GameInst& game = *GameCode::Game;
    if (!game.Tips->IsSeen(eTip::Costumes) && !game.SaveData->Costumes.empty())
        game.Tips->Check(eTip::Costumes, true);
}

// Opening

void UIPlayerBag1::OnLoaded()
{
    UIElement::OnLoaded();
    const UIPlayerBagRefs& views = *Refs();
    for (int i = 0; i < views.TabIcons.Count(); ++i) {
        views.TabIcons[size_t(i)]->SetSprite(GetTabIcon(eBagTab(i)));
        views.TabIcons[size_t(i)]->SetNativeSize();
        SetShown(views.TabNotifs_EX[size_t(i)], false);
        SetShown(views.TabNotifs_UP[size_t(i)], false);
    }
    SetUpCostumeRows();
    SetShown(views.AnimatedCoinT, false);
    views.Scrollview->Initialize(views.GearsLayout, views.GearRefs);
    CurrentTab = eBagTab::Shirt;
}

void UIPlayerBag1::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    RebuildGearLookup();
    SelectWornCostumes();
    RefreshTab();
    CheckNewGearTabNotifs();
    CheckGearUpTabNotifs();
}

void UIPlayerBag1::SetCallbacks()
{
    const UIPlayerBagRefs& views = *Refs();
    SetCloseButton(views.CloseButton, eAudio::UIClose);
    TabBar::Bind<eBagTab>(views.TabButtons, [this](eBagTab tab) { ClickedTab(tab); });
    BindCostumeRows();
}

void UIPlayerBag1::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Opened && CurrentTab == eBagTab::Costumes)
        ExplainCostumes();
    if (newState == eUIElementState::Closed && CurrentTab && IsLoaded())
        ClearNewStatus(*CurrentTab);
}

void UIPlayerBag1::OnEscape(eEscapeMethod method)
{
    if (CurrentTab == eBagTab::Costumes && GetExpandedCostumeRow())
        SetCostumeExpand(*GetExpandedCostumeRow(), false);
    else if (!GetExpandedGear())
        UIElement::OnEscape(method);
}

void UIPlayerBag1::Tick(float dt)
{
    UIElement::Tick(dt);
    if (IsClosed() || !CurrentTab)
        return;
    if (popups.TakePress() && IsInteractable())
        OnPress();
    const uint64_t gold = GameCode::Game->SaveData->Currencies[size_t(eCurrency::Gold)];
    if (IsGearTab(*CurrentTab) && std::exchange(PreviousGold, gold) != gold)
        RefreshGearPrices();
}

void UIPlayerBag1::OnPress()
{
    const Ref<SceneObject> hit = GameCode::UI->RaycastAtPointer();
    if (!hit || !hit->GetTransform().IsBelow(*T))
        return;
    if (IsGearTab(*CurrentTab)) {
        if (const Ref<UIGearRefs> view = GetExpandedGear())
            popups.NoteClosed(view->PerkPopup);
        return;
    }
    const Ref<UICostumeRowRefs> row = GetExpandedCostumeRow();
    if (row && !IsChildOfCostumeRowSlots(*row, hit->GetTransform())) {
        popups.NoteClosed(row->InfoPopup);
        SetCostumeExpand(*row, false);
    }
    AnswerForLockedCostume(hit->GetTransform());
}

// The gear of each type

bool UIPlayerBag1::UIGearComparer::operator()(const Ref<SavedGear>& a, const Ref<SavedGear>& b) const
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
        std::ranges::sort(gears, UIGearComparer());
}

// Tabs

void UIPlayerBag1::RefreshTab()
{
    const eBagTab tab = CurrentTab.value_or(eBagTab::Shirt);
    CurrentTab.reset();
    SelectTab(tab);
}

void UIPlayerBag1::SelectTab(eBagTab tab)
{
    const UIPlayerBagRefs& views = *Refs();
    const std::optional<eBagTab> previous = CurrentTab;
    if (!TabBar::Select(CurrentTab, tab, false, views.TabButtons))
        return;
    const bool isGear = IsGearTab(tab);
    if (previous && isGear)
        ClearNewStatus(*previous);
    TabBar::SetBadge(views.TabNotifs_EX, tab, false);
    GetExpandedGear();
    SetShown(views.TabTitle1, isGear);
    SetShown(views.TabAttribIcon, isGear);
    SetShown(views.GearsLayout, isGear);
    SetShown(views.TabTitle2, !isGear);
    SetShown(views.CostumesLayout, !isGear);
    views.Scrollview->IsDisabled = !isGear;
    if (isGear)
        ShowGearTab(TabToGear(tab));
    else
        ShowCostumeTab();
}

void UIPlayerBag1::ShowGearTab(eGearType type)
{
    const UIPlayerBagRefs& views = *Refs();
    const std::string token = fmt::format("gear_type_{}", int(type) + 1);
    views.WindowTitle->SetText(GameCode::TOKEN(token));
    views.TabTitle1->SetText(GameCode::TOKEN(token + "_desc"));
    views.TabAttribIcon->SetSprite(GameCode::UI->GetAttribIcon(GameCode::Datas->Gears->GetTypeDef(type)->Attrib));
    for (const Ref<SavedGear>& gear : GearsOf(type))
        gear->IsExpanded = false;
    views.Scrollview->Set(
        GearsOfType[type].Count(), [this](ISVItem& item, int index) { SVPopulateGear(dynamic_cast<UIGearRefs*>(&item), index); });
    views.Scrollview->PopulateItems();
}

void UIPlayerBag1::ShowCostumeTab()
{
    const UIPlayerBagRefs& views = *Refs();
    views.WindowTitle->SetText(GameCode::TOKEN("gear_costumetab_title"));
    views.TabTitle2->SetText(GameCode::TOKEN("gear_costumetab_desc"));
    UpdateCostumes();
    views.Scrollview->SetContentSize(views.CostumesLayout->PerformLayout().Size().y + CostumesMargin);
    views.Scrollview->ResetPosition();
    if (IsOpened()) // otherwise the lesson about costumes would lie below the bag
        ExplainCostumes();
}

void UIPlayerBag1::UpdateScrollview()
{
    Refs()->GearsLayout->PerformLayout();
}

// A row

void UIPlayerBag1::SVPopulateGear(const Ref<UIGearRefs>& view, int index)
{
    if (index < CurrentGears().Count()) // the list has one row more while a sold piece disappears
        PopulateGearUI(view, *CurrentGears()[size_t(index)]);
}

void UIPlayerBag1::SetGearLevelUI(UIGearRefs& view, const SavedGear& gear)
{
    view.GearLevel->SetText(GameCode::TOKEN("level_x", GameCode::TEXT_K(gear.Level)));
    view.AttribValue->SetText(GameCode::TEXT_K(gear.GetValue()));
}

void UIPlayerBag1::PopulateGearUI(const Ref<UIGearRefs>& view, SavedGear& gear)
{
    GameUI& ui = *GameCode::UI;
    GearDef& data = *gear.Data();
    view->DataInstanceId = gear.InstanceId();
    view->RT->SetLocalScale({1, 1, 1});
    SetShown(view->GearFlash, false);
    SetGearLevelUI(*view, gear);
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
    InfoPopups::SetOpenAtOnce(view->PerkPopup, gear.IsExpanded);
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
    const auto toggle = [this, view] {
        if (!popups.WasClosedByThisPress(view->PerkPopup))
            ClickedGearInfo(view);
    };
    for (const Ref<UIZintButton>& button : {view->PerkInfoButton, view->PerkPopupButton})
        button->SetCallback(toggle).SetClickSFX(eAudio::UIClick_2);
}

void UIPlayerBag1::SetGearEquipUI(UIGearRefs& view, const SavedGear& gear)
{
    view.GearName->SetColor(Colors::White);
    view.GearLevel->SetColor(Colors::White);
    SetShown(view.YesButton, false);
    SetShown(view.NoButton, false);
    view.GearName->SetText(gear.Data()->GetName());
    SetShown(view.UpgradeButton, gear.IsEquipped);
    SetShown(view.SellButton, !gear.IsEquipped);
    SetShown(view.EquipButton, !gear.IsEquipped);
    view.EquipText->SetText(GameCode::TOKEN("g_equip"));
    ListRow::SetLook(view.GearBG, gear.IsEquipped ? eRowLook::Chosen : eRowLook::Plain);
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
    ForEachRow([](const Ref<UIGearRefs>& view, const SavedGear& gear) { SetGearPriceUI(*view, gear); });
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
    const Ref<SavedGear> gear = GearOf(view);
    if (!gear)
        return;
    gear->IsExpanded = isOpen;
    if (isOpen)
        FillPerks(*view, *gear);
    InfoPopups::SetOpen(view->PerkPopup, isOpen);
}

Ref<UIGearRefs> UIPlayerBag1::GetExpandedGear()
{
    Ref<UIGearRefs> first;
    ForEachRow([&](const Ref<UIGearRefs>& view, const SavedGear& gear) {
        if (!gear.IsExpanded)
            return;
        SetGearExpand(view, false);
        if (!first)
            first = view;
    });
    return first;
}

// Badges

void UIPlayerBag1::CheckNewGearTabNotifs()
{
    for (int i = 0; i < int(eBagTab::Count); ++i) {
        const eBagTab tab = eBagTab(i);
        const List<Ref<SavedGear>>& gears = IsGearTab(tab) ? GearsOf(TabToGear(tab)) : GameCode::Game->SaveData->Costumes;
        TabBar::SetBadge(
            Refs()->TabNotifs_EX, tab, std::ranges::any_of(gears, [](const Ref<SavedGear>& gear) { return gear->IsNew(); }));
    }
}

void UIPlayerBag1::CheckGearUpTabNotifs()
{
    for (size_t tab = 0; tab < size_t(eBagTab::Costumes); ++tab)
        GameCode::UI->SetNotifIcon(Refs()->TabNotifs_UP[tab], GameCode::Game->CanAffordUpgrade(TabToGear(eBagTab(tab))));
}

void UIPlayerBag1::ClearNewStatus(eBagTab tab)
{
    if (!IsGearTab(tab))
        return;
    for (const Ref<SavedGear>& gear : GearsOf(TabToGear(tab)))
        gear->ClearNew();
    CheckNewGearTabNotifs();
}
