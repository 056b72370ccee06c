/*
 * Fills the tabs of the player menu and keeps them up to date. OnLoaded copies enough rows for the
 * data, and SetContent fills every tab before one is selected. Cache holds the level, statistics
 * and attributes last read. Tick compares it with the live values and, on a change, marks all tabs
 * dirty but refills just the open one; SelectTab refills another when it is opened. The LB tab
 * stands apart: its update does nothing, and SelectLB and TickLB do the work.
 */
#include "UI/Player/UIPlayerMenu.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Colors.h"
#include "Data/Defs/AttackDef.h"
#include "Data/Defs/GameStatData.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Controls/UIZintLayout.h"
#include "Presentation/Controls/UIZintScrollview.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIAbilityRowRefs.h"
#include "Presentation/Views/UIPlayerAttribRefs.h"
#include "Presentation/Views/UIPlayerComboRefs.h"
#include "Presentation/Views/UIPlayerMenuRefs.h"
#include "Presentation/Views/UIPlayerStatRefs.h"
#include "Save/Records/SavedData.h"
#include "Scene/Scene.h"
#include "UI/Parts/TabBar.h"
#include "UI/Run/UIHud.h"
#include "Util/ListPool.h"
#include "Util/ZintBoundsExtensions.h"

constexpr int StatRows = int(eStat::Count) - 1; // the last statistic of the sorted list is not shown
constexpr float StatsTitleHeight = 14;

// Returns the rows of the template, with copies of the first row until there are enough.
template <class Row> static List<Ref<Row>> FillUp(List<Ref<Row>> rows, int count)
{
    // Copies are made from rows[0], so the template must hold at least one row. Surplus template
    // rows are kept.
    while (rows.Count() < count)
        rows.push_back(Scene::Copy(*rows[0], rows[0]->GetTransform().Parent()));
    return rows;
}

void UIPlayerMenu::OnLoaded()
{
    UIElement::OnLoaded();
    // The order must follow eTab, because UpdateTab uses the tab's value as the index.
    Tabs = {{{&UIPlayerMenu::UpdateAbilities}, {&UIPlayerMenu::UpdateCombos}, {&UIPlayerMenu::UpdateStats},
        {&UIPlayerMenu::UpdateLB}}};
    UIPlayerMenuRefs& views = *Refs();
    views.StatList = FillUp(views.StatRefs, StatRows);
    views.AbilityList = FillUp(views.AbilityRefs, int(eAbilityTier::Count));
    views.ComboList = FillUp(views.ComboRefs, GameCode::Datas->Attacks->SpecialAttacks.Count());
    OnAbilitiesLoaded();
    OnLBLoaded();
    for (int tab = 0; tab < int(eTab::Count); ++tab)
        SetTabNotif(eTab(tab), false);
}

void UIPlayerMenu::SetCallbacks()
{
    SetCloseButton(Refs()->CloseButton, eAudio::UIClose);
    TabBar::Bind<eTab>(Refs()->TabButtons, [this](eTab tab) { ClickedTab(tab); });
    SetAbilityCallbacks();
    SetLBCallbacks();
}

void UIPlayerMenu::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    const GameInst& game = *GameCode::Game;
    // Has to be written before InvalidateCache copies the statistics, or the Stats tab would show
    // the earlier play time.
    game.SaveData->SetStat(eStat::PlayTime, game.SaveData->PlayTime);
    InvalidateCache();
    Refs()->StatsTitle->SetText(GameCode::TOKEN("stats_title"));
    BringEquippedIntoSight();
    for (int tab = 0; tab < int(eTab::Count); ++tab)
        UpdateTab(eTab(tab));
    if (Hud()->IsNotifActive(eHudNotif::PlayerMenu))
        CurrentTab = eTab::Abilities;
    RefreshTab();
    // The badges come after RefreshTab, because SelectTab switches off the badge of the tab it
    // opens and would undo them.
    SetTabNotif(eTab::Abilities, game.ShouldNotifyAbilities());
    SetTabNotif(eTab::LB, game.ShouldNotifyLeaderboard());
}

void UIPlayerMenu::Tick(float dt)
{
    UIElement::Tick(dt);
    if (!CurrentTab || IsClosed())
        return;
    if (CurrentTab == eTab::LB)
        return TickLB();
    if (!IsCacheStale())
        return;
    InvalidateCache();
    UpdateTab(*CurrentTab);
}

// The cache

static std::array<float, 4> ReadAttribs()
{
    std::array<float, 4> values;
    // Writes one value for each entry of PlayerAttribs, in the same order. The array has room for
    // four, so a longer PlayerAttribs would write past its end unless the array grows too.
    std::ranges::transform(UIPlayerMenu::PlayerAttribs, values.begin(),
        [](eAttrib attrib) { return GameCode::Game->Player->GetAttribValue(attrib); });
    return values;
}

void UIPlayerMenu::InvalidateCache()
{
    const SavedData& data = *GameCode::Game->SaveData;
    // Takes the new values at once, so that the next comparison starts from them; the pages follow
    // through their dirty flags.
    Cache = {data.GetProgressXP().PlayerLevel, data.Stats, ReadAttribs()};
    SetAllTabsDirty();
}

bool UIPlayerMenu::IsCacheStale() const
{
    const SavedData& data = *GameCode::Game->SaveData;
    // The level is compared on every tab that gets here; Tick handles LB earlier. The rest counts
    // only while Stats is open, so a change made under another tab is noticed at the latest by the
    // first tick after Stats opens.
    return Cache.PlayerLevel != data.GetProgressXP().PlayerLevel
        || (CurrentTab == eTab::Stats && (Cache.Attribs != ReadAttribs() || !std::ranges::equal(Cache.Stats, data.Stats)));
}

// Tabs

void UIPlayerMenu::RefreshTab()
{
    // Empties CurrentTab first, so that SelectTab starts as if no tab were open. Without an
    // earlier tab, Abilities is chosen.
    SelectTab(std::exchange(CurrentTab, {}).value_or(eTab::Abilities));
}

void UIPlayerMenu::SelectTab(eTab tab)
{
    const UIPlayerMenuRefs& views = *Refs();
    if (!TabBar::Select(CurrentTab, tab, false, views.TabButtons, views.Tabs))
        return;
    views.WindowTitle->SetText(GameCode::TOKEN(fmt::format("player_menu_title_{}", int(tab))));
    // Refilling comes before the layout, which has to measure the finished content.
    if (Tabs.at(size_t(tab)).IsDirty)
        UpdateTab(tab);
    SetTabNotif(tab, false);
    if (tab == eTab::LB)
        SelectLB();
    else
        LayOutTab(tab);
    views.TabSVs[size_t(tab)]->ResetPosition();
}

void UIPlayerMenu::LayOutTab(eTab tab)
{
    const UIPlayerMenuRefs& views = *Refs();
    // Extents is half of the layout's size, so an Extents.y of 100 gives a height of 2 * 100 + 14
    // = 214.
    if (tab == eTab::Stats)
        ::SetHeight(views.StatsT, 2 * views.StatsLayout->PerformLayout().Extents.y + StatsTitleHeight);
    views.TabSVs[size_t(tab)]->SetContentSize(*views.TabLayouts[size_t(tab)]);
}

void UIPlayerMenu::UpdateTab(eTab tab)
{
    PlayerTab& page = Tabs.at(size_t(tab));
    (this->*page.Update)();
    page.IsDirty = false;
}

void UIPlayerMenu::SetAllTabsDirty()
{
    for (PlayerTab& page : Tabs)
        page.IsDirty = true;
}

void UIPlayerMenu::SetTabNotif(eTab tab, bool isOn)
{
    TabBar::SetBadge(Refs()->TabNotifs, tab, isOn);
}

// Special attacks

void UIPlayerMenu::UpdateCombos()
{
    auto attacks = ListPool::Get<Ref<AttackDef>>(4);
    std::ranges::copy(GameCode::Datas->Attacks->SpecialAttacks, std::back_inserter(attacks));
    // Sorts a pooled copy, so the shared data keeps its order. The sort is stable: required levels
    // 5, 1, 5 become 1, 5, 5, with the two fives in their earlier order.
    std::ranges::stable_sort(attacks, {}, [](const Ref<AttackDef>& attack) { return attack->ReqPlayerLevel; });
    for (size_t i = 0; i < attacks.size(); ++i) {
        AttackDef& attack = *attacks[i];
        const UIPlayerComboRefs& row = *Refs()->ComboList[i];
        const bool isLocked = attack.IsLocked();
        row.ComboName->SetText(attack.GetName());
        row.ComboDesc->SetText(isLocked ? GameCode::TOKEN("attack_special_locked", attack.ReqPlayerLevel) : attack.GetDesc());
        row.ComboDesc->SetColor(isLocked ? Colors::Red : Color::From(GameCode::UI->CommonDescColor));
        SetShown(row.ComboLock, isLocked);
    }
}

// The record

static void SetLine(UIZintText& name, UIZintText& value, const std::string& nameText, const std::string& valueText)
{
    name.SetText(nameText);
    name.SetColor(Color::From(UIPlayerMenu::StatNameColor));
    value.SetText(valueText);
    value.SetColor(Color::From(UIPlayerMenu::StatValueColor));
}

void UIPlayerMenu::UpdateStats()
{
    const UIPlayerMenuRefs& views = *Refs();
    for (size_t i = 0; i < PlayerAttribs.size(); ++i) {
        const eAttrib attrib = PlayerAttribs[i];
        const UIPlayerAttribRefs& row = *views.Attribs[i];
        // Defence is asked from the player directly; the cached DEF value serves only to notice
        // changes.
        const float value = attrib == eAttrib::DEF ? GameCode::Game->Player->GetDefence() : Cache.Attribs[i];
        SetLine(*row.AttribName, *row.AttribValue, GameCode::GetAttribName(attrib), GameCode::TEXT_K(value));
        row.AttribIcon->SetSprite(GameCode::UI->GetAttribIcon(attrib));
    }
    for (size_t i = 0; i < views.StatList.size(); ++i) {
        const eStat stat = GameCode::Datas->Stats->SortedList[i];
        SetLine(*views.StatList[i]->StatName, *views.StatList[i]->StatValue, GameCode::GetStatName(stat), GetStatValueText(stat));
    }
}

std::string UIPlayerMenu::GetStatValueText(eStat stat) const
{
    const float value = Cache.Stats[size_t(stat)];
    if (stat != eStat::PlayTime)
        return GameCode::TEXT_K(value);
    // Play time is in seconds, and what is left below a minute is dropped: 5459 gives 90 minutes
    // and "H:1 M:30".
    const int minutes = Truncate(value / 60);
    return fmt::format("H:{} M:{}", minutes / 60, minutes % 60);
}
