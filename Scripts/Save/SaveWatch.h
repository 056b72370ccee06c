#pragma once
#include <optional>
#include <string>

// Notices when the player's progress cannot be written to the disk or read from it. The player must be told.
namespace SaveWatch {

inline constexpr const char* CurrentName = "/vqr_v2.dat";
inline constexpr const char* LegacyName = "/vqr.dat";

// Returns the path of a saved file that exists but cannot be opened, because it belongs to another user or the disk is damaged.
// Returns an empty text if there is none.
std::string FindLocked(const std::string& folder);

void Note(bool isWritten);  // reports whether a save was written; any thread may call it
bool IsBroken();            // returns whether the last save failed
std::string DescribeLoss(); // returns what to tell the player when the game has ended; empty if the last save was written

struct Notice {
    std::string Title, Message;
};
std::optional<Notice> TakeNotice(); // for the player: one when saving breaks, and one when it works again

}
