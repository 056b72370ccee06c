#pragma once
#include "Data/Enums.h"
#include "Data/ePet.h"
#include "Presentation/Screens/UIContent.h"

// The data that screens are shown with. The caller fills the record, and the screen reads it in SetContent.

class Sprite;
class UIHudAbilityRefs;
enum class ReviveType : int;
enum class eStoreItemSubtype : int;
struct AbilityDef;
struct AttackDef;
struct ChestInst;
struct GamePromoDef;
struct SavedData;
struct SavedScroll;
struct SavedSpecialEvent;
struct ScrollDef;
struct StoreItemDef;

using UIAction = std::function<void()>;

struct UIConfirmContent : UIContent {
    std::string Title;
    std::string Message;
    UIAction OkayCallback;
};

struct UIQuestionContent : UIContent {
    std::string Title;
    std::string Message;
    UIAction YesCallback;
    UIAction NoCallback;
};

struct UIDialogContent : UIContent {
    std::string Title;
    List<std::string> Messages; // one after another
    eCharacter Speaker = eCharacter::Sensei;
    float TapDelay = 0;
};

struct UIGameOverContent : UIContent {
    Ref<ScrollDef> ReviveScrollData;     // its price is that of a revive
    Ref<SavedScroll> PlayerReviveScroll; // empty if the player has none
    ReviveType reviveType{};
    bool FallsBack = false; // without a revive the fighter loses waves
};

struct UISpecialOfferContent : UIContent {
    eStoreItemSubtype BundleType{};
};

struct UIAbilityUnlockContent : UIContent {
    Ref<AbilityDef> AbilityData;
    Ref<UIHudAbilityRefs> AbilitySlotUI; // where the icon flies
};

struct UISpecialUnlockContent : UIContent {
    Ref<AbilityDef> AbilityData;
    Ref<AttackDef> SpecialAttackData;
    Ref<UIHudAbilityRefs> AbilitySlotUI;
};

struct UICardReward : ZintObject {
    ePet Pet = ePet::None;
    bool IsNew = false;
    int Gems = 0; // in place of a pet that cannot get better
    bool IsFlipped = false;
};

struct UICardRewardContent : UIContent {
    List<Ref<UICardReward>> Cards;
    bool HasTappedSplash = false;

protected:
    void RetireParts() override;
};

struct UIEventSummaryContent : UIContent {
    Ref<SavedSpecialEvent> Event;
};

struct UIGamePromoContent : UIContent {
    Ref<GamePromoDef> promo;
    Ref<SavedData> saveData;
};

struct UIGemOfferContent : UIContent {
    eCurrency Currency = eCurrency::Gems;
    Ref<StoreItemDef> StoreItem;
    UIAction OnGivenRewards;
};

enum class eUIIntroMode : int { StoryPanels, TapRegions };

struct UIIntroContent : UIContent {
    UIAction OnFadingOut;
    eUIIntroMode Mode = eUIIntroMode::StoryPanels;
    List<int> WantedTapRegions;
    List<UIAction> TapMetActions;
};

struct UIMapContent : UIContent {
    eLevel CurrentLevel = eLevel::None;
    eLevel NextLevel = eLevel::None;
};

struct UIMasteryPopupContent : UIContent {
    eLevel targetLevel = eLevel::None;
    int targetWaveIndex = 0;
    int targetWaveIndexTotal = 0;
    int WavesCleared = 0;
};

struct UIRewardsContent : UIContent {
    std::string Title;
    Ref<ChestInst> Chest; // owned by this record
    bool IsMastery = false;

protected:
    void RetireParts() override;
};

// One line of the rewards.
struct UIRewardItem : ZintObject {
    eReward Type = eReward::Gems;
    float Quantity = 0;
    Ref<Sprite> Icon;
    Ref<Sprite> Border; // for gear: the border of its rarity
    std::string NameText;
    std::string ValueText;    // "+" and the amount
    std::string MaterialName; // of the letters of the rarity's name
    std::string RarityName;

    std::string ToString() const { return std::string(EnumName(Type)); }
};
