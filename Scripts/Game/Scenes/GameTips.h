#pragma once
#include "Core/Routine.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

struct AbilityDef;
struct SavedGear;
struct TipDef;

// What a tip is to say, when that depends on the moment.
struct TipText : ZintObject {
    explicit TipText(std::string token)
        : Token(std::move(token))
    {
    }
    std::string Token;
};

// The tutorials that are shown once. One at a time: what is due while another runs is lost for now.
class GameTips : public ZintObject {
public:
    static constexpr int GearLessonWaves = 2; // cleared in the tutorial, then it is due
    static constexpr int BossLessonWaves = 3;

    std::optional<eTip> ActiveTipType; // while one runs
    List<Ref<TipDef>> DataList;        // by eTip

    void Initialize();
    Ref<TipDef> GetDef(eTip tip) const; // nothing outside of the table
    void Check(eTip tipType, bool force = false, Ref<Object> context = nullptr);
    Routine CheckCR(eTip tipType, bool force = false, Ref<Object> context = nullptr); // a forced one is shown again
    bool IsActive() const { return ActiveTipType.has_value(); }
    bool IsActive(eTip tip) const { return ActiveTipType == tip; }
    bool IsSeen(eTip tip) const;
    void SetSeen(eTip tip);
    void SetNotSeen(eTip tip);
    void Clear();  // all are shown again
    void MakeUp(); // for a lesson that was left before its end, or never came: it begins when the street is the player's

    void LockHudWhileActive();
    Routine PanCameraToPlayerCR();
    Routine ComboTutCR(); // three taps, three blows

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
