#pragma once
#include "Core/Routine.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

struct AbilityDef;
struct SavedGear;
struct TipDef;

// The first text of a lesson that can begin in several ways.
struct TipText : ZintObject {
    explicit TipText(std::string token)
        : Token(std::move(token))
    {
    }
    std::string Token;
};

// The lessons, each shown once, one at a time. A lesson that comes due while another runs is skipped for now.
class GameTips : public ZintObject {
public:
    static constexpr int GearLessonWaves = 2; // the lesson is due after this many cleared waves of the tutorial
    static constexpr int BossLessonWaves = 3;

    std::optional<eTip> ActiveTipType; // set while a lesson runs
    List<Ref<TipDef>> DataList;        // by eTip

    void Initialize();
    Ref<TipDef> GetDef(eTip tip) const; // null for a number outside of the table
    void Check(eTip tipType, bool force = false, Ref<Object> context = nullptr);
    // With force, a lesson that was seen is shown again.
    Routine CheckCR(eTip tipType, bool force = false, Ref<Object> context = nullptr);
    bool IsActive() const { return ActiveTipType.has_value(); }
    bool IsActive(eTip tip) const { return ActiveTipType == tip; }
    bool IsSeen(eTip tip) const;
    void SetSeen(eTip tip);
    void SetNotSeen(eTip tip);
    void Clear();  // marks all lessons as not seen
    void MakeUp(); // Starts a lesson that was cut short or never came, as soon as no scene and no screen is in its way.

    void LockHudWhileActive();
    Routine PanCameraToPlayerCR();
    Routine ComboTutCR(); // the player learns that three taps make three blows

private:
    bool IsOwed(eTip tip) const;
    Routine MakeUpCR();
    Routine PlayCR(eTip tip, Ref<Object> context, bool isAgain);
    void End(eTip tip, bool wasNotSeen);
    static Routine SayCR(List<std::string> tokens, eCharacter speaker = eCharacter::Sensei, float tapDelay = 0);

    // GameTips.Villain.cpp
    Routine MeetVillainCR();
    Routine VisitBeforeBossCR();

    // GameTips.Guided.cpp
    Routine GearUpgradesCR();
    Routine GearUpgradesReminderCR();
    Routine AbilitiesCR(Ref<AbilityDef> ability);
    Routine GearPerksCR(Ref<SavedGear> gear);
    Routine FirstMasteryCR(Ref<TipText> firstWords);
    Routine MasteryUpgradeCR(bool isAgain);
    Routine ScrollsCR(bool isAgain);
    Routine PickupsCR();
    Routine WaveRewardsCR();
};
