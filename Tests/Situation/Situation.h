#pragma once
#include "Core/DateTime.h"
#include "Data/Enums.h"
#include "Data/eCostume.h"
#include "Data/ePet.h"

struct SavedData;

// The progress of a player who has finished the tutorial. Tests and the stage start the game from a situation:
//
//   {.Level = eLevel::Park, .Wave = 3, .GearLevel = 40, .Gold = 5000, .Pet = ePet::Pup}
struct Situation {
    static DateTime QuietDay() { return DateTime::From(2027, 1, 20, 12); } // no event is on, and no sale, for three days
    static DateTime SaleDay() { return DateTime::From(2027, 1, 25, 12); }  // gems are on sale
    // Both events end when the 15th of the month begins.
    static DateTime ChristmasDay() { return DateTime::From(2027, 2, 5, 12); }
    static DateTime HalloweenDay() { return DateTime::From(2027, 3, 5, 12); }

    eLevel Level = eLevel::Midtown;
    int Wave = 0; // the wave in that level, from 0
    // All waves that the player has cleared in this run: the enemies get stronger with them. Not set: the same as Wave.
    std::optional<int> WavesCleared;
    int PlayerLevel = 2;
    std::optional<int> GearLevel; // of all three pieces of gear that the fighter wears
    uint64_t Gold = 0;
    uint64_t Gems = 0;
    uint64_t MP = 0;
    ePet Pet = ePet::None;
    eCostume Costume = eCostume::None; // worn over the gear
    bool AreTipsSeen = true;
    DateTime Date = QuietDay();           // the code that starts the game must set the trusted clock to it
    std::function<void(SavedData&)> Edit; // changes anything else in the saved game, after all fields above
    // JSON that is merged into the settings file: R"({"Misc": {"DRInterval": 60}})". The code that starts the game must apply it.
    std::string Settings;

    // Reads text such as "level=Park,wave=3,gear=40". Raises a std::logic_error if it cannot.
    static Situation Parse(const std::string& text);

    // Brings a new player's running game into this situation: changes the save, restarts the session, and waits until it is open.
    void Arrange() const;
};
