#pragma once
#include <string>

// Whether the player's progress reaches the disk, and can be had from there. Nobody reads the log: without a word he would lose
// the evening.
namespace SaveWatch {

inline constexpr const char* CurrentName = "/vqr_v2.dat";
inline constexpr const char* LegacyName = "/vqr.dat";

// One that is there but cannot be opened: it belongs to somebody else, or the disk is damaged. Empty: none.
std::string FindLocked(const std::string& folder);

void Note(bool isWritten); // what became of a save, from any thread
bool IsBroken();           // the last one was lost
void Tick();               // tells the player once when saving breaks, and once when it works again

}
