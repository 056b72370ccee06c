#pragma once
#include "Core/DateTime.h"
#include "Data/Enums.h"
#include "Data/ePet.h"

struct SavedData;

// Where a player stands who has left the tutorial behind. Tests and the stage begin from one:
//
//   {.Level = eLevel::Park, .Wave = 3, .GearLevel = 40, .Gold = 5000, .Pet = ePet::Pup}
struct Situation {
    static DateTime QuietDay() { return DateTime::From(2027, 1, 20, 12); }    // no event is on, and no sale, for three days
    static DateTime SaleDay() { return DateTime::From(2027, 1, 25, 12); }     // of gems
    static DateTime ChristmasDay() { return DateTime::From(2027, 2, 5, 12); } // both end when the 15th begins
    static DateTime HalloweenDay() { return DateTime::From(2027, 3, 5, 12); }

    eLevel Level = eLevel::Midtown;
    int Wave = 0;                    // of that level, from 0
    std::optional<int> WavesCleared; // of the run, which is how strong the enemies are. Otherwise as many as Wave
    int PlayerLevel = 2;
    std::optional<int> GearLevel; // of the three worn pieces
    uint64_t Gold = 0;
    uint64_t Gems = 0;
    uint64_t MP = 0;
    ePet Pet = ePet::None;
    bool AreTipsSeen = true;
    DateTime Date = QuietDay();           // of the trusted clock: whoever starts the loop sets it
    std::function<void(SavedData&)> Edit; // anything else, last
    std::string Settings; // JSON that is laid over the settings file: R"({"Misc": {"DRInterval": 60}})". Set like the date

    // From "level=Park,wave=3,gear=40". Raises std::invalid_argument.
    static Situation Parse(const std::string& text);

    // Takes a new player's running game there, by way of its save: the session starts anew and shows its HUD.
    void Arrange() const;
};
