/*
 * Opens the bag and switches between its two tabs. Opening rebuilds both lists from the save
 * before a tab is drawn, and from then on each tick goes to the open tab alone. A click on a tab
 * clears its badge, while the new marks of scrolls last until the bag closes.
 */
#include "UI/Player/UIPlayerBag2.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UIPlayerBag2Refs.h"
#include "Presentation/Views/UIScrollRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Parts/TabBar.h"
#include "UI/Run/UIHud.h"

void UIPlayerBag2::OnLoaded()
{
    UIElement::OnLoaded();
    SetTabNotif(eTab::Pickups, false);
    SetTabNotif(eTab::Scrolls, false);
    for (const Ref<UIScrollRefs>& row : Refs()->ScrollRefs)
        SetShown(row->ScrollNotif_EX, false);
}

void UIPlayerBag2::SetCallbacks()
{
    SetCloseButton(Refs()->CloseButton, eAudio::UIClose);
    TabBar::Bind<eTab>(Refs()->TabButtons, [this](eTab tab) { ClickedTab(tab); });
}

void UIPlayerBag2::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    ListScrolls();
    ListPickups();
    Refs()->TabButtons[size_t(eTab::Pickups)]->Interactable = !Pickups.empty();
    // Forced, because the lists were just rebuilt and must be drawn even if the tab is the same as
    // last time. The first opening starts with Scrolls.
    SelectTab(CurrentTab.value_or(eTab::Scrolls), true);

    const SavedData& data = *GameCode::Game->SaveData;
    Hud()->SetNotif(eHudNotif::PlayerBag2_EX, false);
    SetTabNotif(eTab::Scrolls, data.HasNewScroll());
    SetTabNotif(eTab::Pickups, data.HasNewPickup());
}

void UIPlayerBag2::SetState(eUIElementState newState)
{
    UIElement::SetState(newState);
    if (newState == eUIElementState::Closing)
        for (const Ref<SavedScroll>& scroll : Scrolls)
            scroll->CountIsNew = false;
}

void UIPlayerBag2::Tick(float dt)
{
    UIElement::Tick(dt);
    if (IsClosed() || !CurrentTab)
        return;
    if (CurrentTab == eTab::Pickups)
        TickPickups();
    else
        TickScrolls();
}

// Tabs

void UIPlayerBag2::ClickedTab(eTab tab)
{
    SetTabNotif(tab, false);
    SelectTab(tab, false);
}

void UIPlayerBag2::SelectTab(eTab tab, bool force)
{
    const UIPlayerBag2Refs& views = *Refs();
    if (!TabBar::Select(CurrentTab, tab, force, views.TabButtons, List<Ref<Transform>>{views.PickupsT, views.ScrollsT}))
        return;
    // The text keys count from 1: Pickups is 0 and reads bag2_tab_1, Scrolls reads bag2_tab_2.
    views.WindowTitle->SetText(GameCode::TOKEN(fmt::format("bag2_tab_{}", int(tab) + 1)));
    if (tab == eTab::Pickups)
        ShowPickups();
    else
        ShowScrolls();
}

void UIPlayerBag2::SetTabNotif(eTab tab, bool isOn)
{
    const Ref<UIZintImage> badge = Refs()->TabNotifs[size_t(tab)];
    // Must be worked out before SetShown, so that only a badge that was hidden starts the fade.
    const bool appears = isOn && !IsShown(badge);
    SetShown(badge, isOn);
    if (appears)
        RunLocal(GameCode::AlphaTweenItWhileActive(badge, 1, 0.777f, 0.666f));
}
