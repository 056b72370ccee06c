#pragma once
#include "Core/Routine.h"
#include "Data/Enums.h"
#include "Frame/ZintObject.h"

class Transform;
class UIPlayerBag1;
class UIZintButton;
struct AbilityDef;
struct SavedGear;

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
    std::optional<eTip> ActiveTipType; // while one runs

    void Initialize() { }
    void Check(eTip tipType, bool force = false, Ref<Object> context = nullptr);
    Routine CheckCR(eTip tipType, bool force = false, Ref<Object> context = nullptr); // a forced one is shown again
    bool IsActive() const { return ActiveTipType.has_value(); }
    bool IsActive(eTip tip) const { return ActiveTipType == tip; }
    bool IsSeen(eTip tip) const;
    void SetSeen(eTip tip);

    void LockHudWhileActive();
    Routine PanCameraToPlayerCR();

private:
    static bool HasScript(eTip tip);
    Routine PlayCR(eTip tip, Ref<Object> context);
    Routine SayCR(List<std::string> tokens, eCharacter speaker = eCharacter::Sensei, float tapDelay = 0);

    Routine MeetVillainCR();
    Routine VisitBeforeBossCR();

    Routine GearUpgradesCR();
    Routine GearUpgradesReminderCR();
    Routine AbilitiesCR(Ref<AbilityDef> ability);
    Routine GearPerksCR(Ref<SavedGear> gear);
    Routine OpenBagCR();
    Routine PointAtCR(Ref<UIZintButton> button, std::function<void()> action);
    Routine UpgradeCR(eGearType type);
    static Ref<UIPlayerBag1> Bag();
};
