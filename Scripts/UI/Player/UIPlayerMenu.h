#pragma once
#include "Core/Color.h"
#include "Data/Enums.h"
#include "Online/Server/LBInfo.h"
#include "UI/Parts/Screen.h"

class ISVItem;
class Sprite;
class UIAbilityRowRefs;
class UIAbilitySlotRefs;
class UILBRefs;
class UIPlayerMenuRefs;
struct AbilityDef;
struct ArrowStrip;
struct SavedData;

// What the fighter can do and has done: his abilities, his special attacks, his record, and his place among all players.
class UIPlayerMenu : public Screen<UIPlayerMenuRefs> {
public:
    enum class eTab : int { Abilities, Combos, Stats, LB, Count };

    static constexpr std::array PlayerAttribs{eAttrib::ATK, eAttrib::MaxHP, eAttrib::DEF, eAttrib::INT};
    static constexpr Color32 StatNameColor{255, 255, 255, 255};
    static constexpr Color32 StatValueColor{39, 174, 255, 255};

    // The values that the tabs last showed.
    struct PlayerCache {
        int PlayerLevel = 0;
        List<float> Stats; // by eStat
        std::array<float, 4> Attribs{};
    };

    struct PlayerTab {
        void (UIPlayerMenu::*Update)() = nullptr;
        bool IsDirty = false;
    };

    std::optional<eTab> CurrentTab;
    PlayerCache Cache;
    std::array<PlayerTab, size_t(eTab::Count)> Tabs{};
    std::array<int, size_t(eAbilityTier::Count)> DataIndexOffset{}; // of the ability in each row's first slot

    void OnLoaded() override;
    void SetCallbacks() override;
    void SetContent(Ref<Object> rawContent) override;
    void Tick(float dt) override;

    void SelectTab(eTab tab);
    void ClickedTab(eTab tab) { SelectTab(tab); }
    void RefreshTab(); // selects the current tab anew
    void UpdateTab(eTab tab);
    void SetAllTabsDirty();
    void InvalidateCache();
    void SetTabNotif(eTab tab, bool isOn);

    void UpdateCombos();
    void UpdateStats();
    std::string GetStatValueText(eStat stat) const;

    // ---- Abilities (UIPlayerMenu.Abilities.cpp)

    void UpdateAbilities();
    void UpdateAbilities(eAbilityTier tier);
    void ClickedLeftArrow(int row) { MoveRow(eAbilityTier(row), -1); }
    void ClickedRightArrow(int row) { MoveRow(eAbilityTier(row), 1); }
    void ClickedAbilitySlot(const Ref<UIAbilityRowRefs>& row, int slot);
    Ref<UIAbilityRowRefs> GetAbilitiesRow(eAbilityTier tier) const;
    void CheckAbilityArrowNotif(eAbilityTier tier);
    // Without an ability, hides the texts.
    static void PopulateAbilityInfo(const UIAbilityRowRefs& row, const Ref<AbilityDef>& ability);
    static void SetHighlightedSlot(const UIAbilityRowRefs& row, int slot); // -1: none
    static void SetAbilitySlotColor(const UIAbilitySlotRefs& slot, eAbilityTier tier);

    // ---- The leaderboard (UIPlayerMenu.LB.cpp)

    enum class eLBSubmit : int { None, SubmitName, RetryFetch }; // what the leaderboard's button does

    static constexpr int LBPlayerRank = 6; // if the player ranks below this, his own row comes first
    static constexpr std::array LBAcceptedSymbls{U'_', U'-'};

    List<LBRow> LBList;   // as they are shown
    float LBFakeWait = 0; // delays each reply by real seconds, to see the tab loading
    bool LBIsLoading = false;
    eLBSubmit LBSubmissionMode = eLBSubmit::None;

    void UpdateLB() { } // SelectLB fills this tab
    void LBLoading(bool isLoading);
    void LBError(std::string_view token, int code = 0); // without a token, hides the error
    void ClickedLBSubmit();
    static char32_t LBValidateInput(const std::string& text, int index, char32_t character); // returns 0 for a refused character
    static bool LBIsValidSymbol(char32_t character);
    Routine LBSubmitNameCR(std::string name, Ref<SavedData> data = nullptr); // this and LBRefetchCR go on when the menu closes
    Routine LBRefetchCR();
    void LBPopulateList(const LBInfo& info);
    void SVPopulateLB(ISVItem& view, int dataIndex);
    static void PopulateLBRowUI(const LBRow& row, const UILBRefs& view);
    static Ref<Sprite> LBGetIcon(std::string_view playerName, int headGearId);
    static Ref<Sprite> LBGetBG(int rank, bool isPlayerRow);

private:
    bool IsCacheStale() const;
    void LayOutTab(eTab tab);

    void OnAbilitiesLoaded();
    void SetAbilityCallbacks();
    void BringEquippedIntoSight();
    ArrowStrip GetStrip(eAbilityTier tier);
    void MoveRow(eAbilityTier tier, int steps);

    void OnLBLoaded();
    void SetLBCallbacks();
    void SelectLB();
    void TickLB();
    void ShowLBList();
    void OfferLBRetry();
    void AskForLBName();
    void SubmitLBName();
    Routine WaitForLBCR(std::function<void(std::function<void(eLBErrorCode)>)> request, eLBErrorCode& code);
    Routine ReportAndFetchLBCR(Ref<SavedData> data, bool reports, eLBErrorCode& code);
    void FinishLB(eLBErrorCode code);
};
