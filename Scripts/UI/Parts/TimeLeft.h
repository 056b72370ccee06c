#pragma once

class UIZintText;

enum class eTimeFormat : int {
    Units,         // "25H 0M 7S"
    UnitsWithDays, // "1d 1h 0m 7s"
    Short,         // "1d 1h"
    Clock,         // "25:00:07"
};

// Count-downs on a Part_TimeLeft or any other label.
namespace TimeLeft {

// "5d 0h 18m" as the player's language writes it: "5J 0h 18m".
std::string InOwnUnits(std::string_view time);

// The token's text takes the time as its {0}; without a token the time stands alone.
void Show(const Ref<UIZintText>& label, std::string_view token, double seconds, eTimeFormat format);
// Call this in every frame: it only writes when the whole seconds differ from shownSeconds. Set shownSeconds to -1 to make it
// write at once.
void Tick(const Ref<UIZintText>& label, int& shownSeconds, std::string_view token, double seconds, eTimeFormat format);

}

// Returns true once a second. A timer of 0 makes it return true in the next frame.
bool EverySecond(float& timer, float dt);
