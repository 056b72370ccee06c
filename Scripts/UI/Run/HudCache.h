#pragma once

// What the HUD showed last, so that it can tell what is new.
struct HudCache {
    int LastSpawnKills = 0;
    bool MasteryUpFlag = false;    // a new upgrade can be paid, and the shop has not shown it yet
    int MasteryUpCount = 0;        // upgrades that could be paid
    bool MinibossKillFlag = false; // one has just been beaten
    int MinibossKills = -1;        // crossed off on the wave bar
    int LastFrenzyTries = -1;
    int GearUpgradeFlag = -1; // its badges: unknown, off, on

    void Reset() { *this = {}; }
};
