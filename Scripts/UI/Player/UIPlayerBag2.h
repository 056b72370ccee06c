#pragma once
#include "UI/Parts/InfoPopups.h"
#include "UI/Parts/Screen.h"

class ISVItem;
class UIPickupRefs;
class UIPlayerBag2Refs;
class UIScrollRefs;
enum class ePickup : int;
struct SavedPickup;
struct SavedScroll;

// The second bag: scrolls to buy and to read, and refills of what the player has found in the street.
class UIPlayerBag2 : public Screen<UIPlayerBag2Refs> {
public:
    enum class eTab : int { Pickups, Scrolls, Count };

    std::optional<eTab> CurrentTab;
    List<Ref<SavedScroll>> Scrolls; // in the order of their rows
    List<Ref<SavedPickup>> Pickups;

    void OnLoaded() override;
    void SetContent(Ref<Object> rawContent) override;
    void SetState(eUIElementState newState) override;
    void SetCallbacks() override;
    void Tick(float dt) override;

    void SelectTab(eTab tab, bool force);
    void ClickedTab(eTab tab);

    // ---- Scrolls (UIPlayerBag2.Scrolls.cpp)

    bool IsOpeningScroll() const { return openingScrolls > 0; }
    Ref<UIScrollRefs> GetScrollUI(const Ref<SavedScroll>& scroll) const; // returns nothing while the row is out of sight
    void ResetScrollsSV();
    void ClickedScrollBuy(const Ref<UIScrollRefs>& view);
    void ClickedScrollUse(const Ref<UIScrollRefs>& view);

    // ---- Pickups (UIPlayerBag2.Pickups.cpp)

    Ref<UIPickupRefs> GetPickupUI(const Ref<SavedPickup>& pickup) const;
    void ClickedPickupBuy(const Ref<UIPickupRefs>& view);
    void ClickedPickupInfo(const Ref<UIPickupRefs>& view);
    static std::string GetFoundText(ePickup type);

private:
    void SetTabNotif(eTab tab, bool isOn);

    void ListScrolls();
    void ShowScrolls();
    void SetScrollUI(const Ref<UIScrollRefs>& view, const Ref<SavedScroll>& scroll);
    void UpdateScrollPrices();
    void TickScrolls();
    Routine ScrollOpenCR(Ref<UIScrollRefs> view, Ref<SavedScroll> scroll);

    void ListPickups();
    void ShowPickups();
    void SetPickupUI(const Ref<UIPickupRefs>& view, const Ref<SavedPickup>& pickup);
    void UpdatePickupsAvail();
    void RefreshPickupPrices();
    void DoNewPickupsFX();
    void HighlightPickup(const UIPickupRefs& view);
    void TickPickups();

    int openingScrolls = 0;
    InfoPopups popups;
};
