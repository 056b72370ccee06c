#pragma once
#include "UI/Parts/Screen.h"

class ISVItem;
class UIGearRefs;
class UIPlayerBagRefs;
struct SavedGear;

enum class eBagTab : int { Shirt, Pants, Head, Costumes, Count };

// The gear that the fighter wears and owns. What he wears can be made better for gold, everything else worn or sold.
class UIPlayerBag1 : public Screen<UIPlayerBagRefs> {
public:
    std::optional<eBagTab> CurrentTab;                      // kept from one opening to the next
    EnumArray<eGearType, List<Ref<SavedGear>>> GearsOfType; // in the order in which they are shown
    uint64_t PreviousGold = 0;

    void OnLoaded() override;
    void SetContent(Ref<Object> rawContent) override;
    void SetState(eUIElementState newState) override;
    void SetCallbacks() override;
    void OnEscape(eEscapeMethod method) override;
    void Tick(float dt) override;

    void SelectTab(eGearType gearType);
    void SelectTab(eBagTab tab);
    void RefreshTab();
    Ref<UIGearRefs> GetGearUI(int gearInstanceId) const;          // nothing while it is out of sight
    void SetGearExpand(const Ref<UIGearRefs>& view, bool isOpen); // its perks
    void RefreshGearPrices();
    void RefreshAttribs();
    void RebuildGearLookup();
    void CheckNewGearTabNotifs();
    void CheckGearUpTabNotifs();

    void ClickedGearInfo(const Ref<UIGearRefs>& view);
    void ClickedGearEquip(const Ref<UIGearRefs>& view);
    void ClickedGearUpgrade(const Ref<UIGearRefs>& view);
    void ClickedGearSell(const Ref<UIGearRefs>& view);
    void ClickedGearSellYes(const Ref<UIGearRefs>& view);
    void ClickedGearSellNo(const Ref<UIGearRefs>& view);

    static bool IsBefore(const Ref<SavedGear>& a, const Ref<SavedGear>& b);

private:
    List<Ref<SavedGear>>& CurrentGears();
    void PopulateGearUI(const Ref<UIGearRefs>& view, SavedGear& gear);
    void BindGearUI(const Ref<UIGearRefs>& view);
    void SetGearEquipUI(UIGearRefs& view, const SavedGear& gear);
    void SetGearPriceUI(UIGearRefs& view, const SavedGear& gear);
    void FillPerks(UIGearRefs& view, const SavedGear& gear);
    void AskBeforeSale(UIGearRefs& view, bool isAsking);
    void CelebrateUpgrade(UIGearRefs& view);
    void CelebrateEquip(UIGearRefs& view);
    void ClearNewStatus(eBagTab tab);
    bool CloseExpandedGear(); // true: there was one
    template <class Action> void ForEachRow(Action action);
};
