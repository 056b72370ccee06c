#pragma once
#include "Save/Records/BundleTracker.h"

enum class eBundleState : int { Inactive, Active, Waiting, WaitingOnBossOrFrenzyCompletion };

// The bundle on offer. Times are Unix seconds of the trusted clock.
struct SavedBundle : ZintObject {
    static constexpr int StarterId = 5; // SpecialBundle_6

    eBundleState State = eBundleState::Inactive;
    int Id = -1; // an eStoreItemSubtype
    int FirstPanelIndex = -1;
    int SecondPanelIndex = -1;
    int ThirdPanelIndex = -1;
    bool BoughtFirstThisShowing = false;
    bool BoughtSecondThisShowing = false;
    bool BoughtThirdThisShowing = false;
    float Timer = 0;
    float WaitTime = 0;
    float ShowTime = 0;
    int Found_On_Session = 0;
    int Refresh_Unix = 0;
    int ShowTime_Unix = 0;
    int WaitTime_Unix = 0;
    List<Ref<BundleTracker>> TrackList;
    bool IsDirty = false;
    bool IsPopped = false; // its screen has opened during this showing

    static constexpr int PanelCount = 3;
    int& PanelIndex(int panel) { return panel == 0 ? FirstPanelIndex : panel == 1 ? SecondPanelIndex : ThirdPanelIndex; }
    bool& BoughtThisShowing(int panel)
    {
        return panel == 0 ? BoughtFirstThisShowing : panel == 1 ? BoughtSecondThisShowing : BoughtThirdThisShowing;
    }

    bool IsStarter() const { return Id == StarterId; }
    int Type() const { return Id; }
    int ShowSecondsLeft() const;
    int WaitSecondsLeft() const;
    int RefreshSecondsLeft() const;
    bool IsActive() const { return State == eBundleState::Active && ShowSecondsLeft() > 0; }

    void Activate(bool setRefreshStamp);
    void SetWaitTime(); // the wait for the next showing begins now
    void SetRefreshStamp();
    void KillSelf();

    BundleTracker& GetTracker(eStoreItemSubtype bundle); // makes a tracker if the bundle has none
    int GetCurrentPurchaseCount();
    bool IncPurchaseCount(eStoreItemSubtype bundle); // returns whether the limit is reached; always true without a limit

    void DumpCurrentState() const;
    std::string ToString() const;
};
