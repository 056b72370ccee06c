#pragma once

// What the HUD showed last, so that it can tell what is new.
struct HudCache {
    int LastSpawnKills = 0;
    bool MasteryUpFlag = false;    // a new upgrade can be paid, and the shop has not shown it yet
    int MasteryUpCount = 0;        // upgrades that could be paid
    bool MinibossKillFlag = false; // a miniboss has just been beaten
    int MinibossKills = -1;        // minibosses that are crossed off on the wave bar
    int LastFrenzyTries = -1;
    int GearUpgradeFlag = -1;   // whether the badges for gear upgrades are shown: 0 or 1; -1: unknown
    int BundleSecondsLeft = -1; // on the timer below a bundle

    void Reset() { *this = {}; }
};
