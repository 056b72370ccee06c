#pragma once
#include <cstdint>

// What belongs to home while the player is inside an event, and what an event owes him when it ends.
namespace Home {

uint64_t GearCost(float times); // the session's GetAverageGearCost, as it is there
bool IsGiftReady();             // a daily reward, and he is there to take it
void CollectEventQuests();      // all that are complete, though nobody came for them
void PreferLastRequest();       // the screen asked for last comes before all others that wait: those are for home

// GameInst.Events.cpp
bool AreRequestsHeld(); // he is still on his way there

}
