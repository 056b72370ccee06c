#pragma once
#include "UI/Parts/InfoPopups.h"
#include "UI/Parts/Screen.h"

class Sprite;
class UICostumeRowRefs;
class UICostumeSlotRefs;
class UIGearRefs;
class UIPlayerBagRefs;
class UIZintImage;
struct ArrowStrip;
struct GearDef;
struct SavedGear;

enum class eBagTab : int { Shirt, Pants, Head, Costumes, Count };

// The gear that the fighter wears and owns. Worn gear can be upgraded for gold, other gear can be put on or sold. Costumes go
// over the gear, and change only the fighter's looks.
class UIPlayerBag1 : public Screen<UIPlayerBagRefs> {
public:
    // Sorts the worn piece first, then new pieces, then by rarity and level.
    struct UIGearComparer {
        bool operator()(const Ref<SavedGear>& a, const Ref<SavedGear>& b) const;
    };

    static constexpr std::array SortedRows{eGearType::Shirt, eGearType::Pants, eGearType::Head}; // of the costume tab

    std::optional<eBagTab> CurrentTab;                      // kept from one opening to the next
    EnumArray<eGearType, List<Ref<SavedGear>>> GearsOfType; // in the order in which they are shown
    uint64_t PreviousGold = 0;

    // ---- The screen, its tabs and the rows of gear (UIPlayerBag1.cpp)

    void OnLoaded() override;
    void SetContent(Ref<Object> rawContent) override;
    void SetState(eUIElementState newState) override;
    void SetCallbacks() override;
    void OnEscape(eEscapeMethod method) override;
    void Tick(float dt) override;

    static eGearType TabToGear(eBagTab tab);
    static eBagTab GearToTab(eGearType type);
    static bool IsGearTab(eBagTab tab) { return tab < eBagTab::Costumes; }
    void ClickedTab(eBagTab tab) { SelectTab(tab); }
    void SelectTab(eGearType gearType) { SelectTab(GearToTab(gearType)); }
    void SelectTab(eBagTab tab);
    void RefreshTab();
    void UpdateScrollview();
    Ref<UIGearRefs> GetGearUI(int gearInstanceId) const;          // returns nothing while the row is out of sight
    void SetGearExpand(const Ref<UIGearRefs>& view, bool isOpen); // shows or hides its perks
    Ref<UIGearRefs> GetExpandedGear();                            // closes all perks, and returns the first row that showed them
    void RefreshGearPrices();
    void RebuildGearLookup();
    void CheckNewGearTabNotifs();
    void CheckGearUpTabNotifs();

    // ---- What is done with gear (UIPlayerBag1.Gear.cpp)

    void RefreshAttribs();
    void ClickedGearInfo(const Ref<UIGearRefs>& view);
    void ClickedGearEquip(const Ref<UIGearRefs>& view);
    void ClickedGearUpgrade(const Ref<UIGearRefs>& view);
    void ClickedGearSell(const Ref<UIGearRefs>& view);
    void ClickedGearSellYes(const Ref<UIGearRefs>& view);
    void ClickedGearSellNo(const Ref<UIGearRefs>& view);

    // ---- Costumes (UIPlayerBag1.Costumes.cpp)

    void UpdateCostumes();
    void UpdateCostumes(int rowIndex);
    void UpdateCostumeSelection(UICostumeRowRefs& row);
    void PopulateCostumeInfo(UICostumeRowRefs& row);
    void CheckCostumeArrowNotif(int rowIndex);
    void SetCostumeExpand(UICostumeRowRefs& row, bool isOpen);
    Ref<UICostumeRowRefs> GetExpandedCostumeRow() const;
    static bool IsChildOfCostumeRowSlots(const UICostumeRowRefs& row, const Transform& part);
    static int GetSelectedCostumeId(const UICostumeRowRefs& row);
    static Ref<GearDef> GetSelectedCostumeData(const UICostumeRowRefs& row);
    static Ref<UICostumeSlotRefs> GetSelectedCostumeSlot(const UICostumeRowRefs& row);
    void ClearNewStatus(UICostumeRowRefs& row);
    void ClickedLeftArrow(int rowIndex);
    void ClickedRightArrow(int rowIndex);
    void ClickedCostumeSlot(int rowIndex, int slotIndex);
    void ClickedCostumeInfo(int rowIndex);
    void ClickedCostumeEquip(int rowIndex);

private:
    static Ref<Sprite> GetTabIcon(eBagTab tab);
    static Ref<SavedGear> GearOf(const Ref<UIGearRefs>& view); // returns nothing once the gear is sold
    List<Ref<SavedGear>>& CurrentGears();
    List<Ref<SavedGear>>& GearsOf(eGearType type);
    void ShowGearTab(eGearType type);
    void ShowCostumeTab();
    void OnPress();
    void SVPopulateGear(const Ref<UIGearRefs>& view, int index);
    void PopulateGearUI(const Ref<UIGearRefs>& view, SavedGear& gear);
    void BindGearUI(const Ref<UIGearRefs>& view);
    static void SetGearLevelUI(UIGearRefs& view, const SavedGear& gear);
    static void SetGearEquipUI(UIGearRefs& view, const SavedGear& gear);
    static void SetGearPriceUI(UIGearRefs& view, const SavedGear& gear);
    static void FillPerks(UIGearRefs& view, const SavedGear& gear);
    void ClearNewStatus(eBagTab tab);
    template <class Action> void ForEachRow(Action action);

    void CelebrateUpgrade(UIGearRefs& view);
    void CelebrateEquip(UIGearRefs& view);
    void SellGear(UIGearRefs& view, const Ref<SavedGear>& gear);
    void RemoveSoldRows();
    static void JuiceCoinDropUI(const Ref<UIZintImage>& coin, int count, Vec3 position);

    UICostumeRowRefs& CostumeRow(int rowIndex) const;
    ArrowStrip StripOf(int rowIndex) const;
    void SetUpCostumeRows();
    void BindCostumeRows();
    void SelectWornCostumes();
    void AnswerForLockedCostume(const Transform& pressed);

    InfoPopups popups;
};
