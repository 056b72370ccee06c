#pragma once
#include <cstdint>

// "Home" is the game outside of the special event. Here is what home needs while the player is inside an event, and what happens
// when he comes back.
namespace Home {

uint64_t GearCost(float times); // GetAverageGearCost, as it is at home
bool IsGiftReady();             // a daily reward is ready, and the player is at home to take it
void CollectEventQuests();      // pays the event's complete quests that the player has not collected
void PreferLastRequest();       // moves the last requested screen before all others that wait, which are for home

// GameInst.Events.cpp
// Requested screens must wait: the player is on his way into or out of an event, or the event is about to end.
bool AreRequestsHeld();

}
