#pragma once
#include <array>
#include <cstddef>

struct SavedData;

// Finds progress that was lost or doubled. Notes the least and the most that the player has owned of each thing since the wave in
// progress began, in memory that outlives the process. The next process compares its saved game with that, and logs a fatal line
// for each difference.
class Ledger {
public:
    void Compare();  // at the start of a process
    void Note();     // after each frame
    void Settle();   // before the next frame, once the last save is on disk
    void NoteQuit(); // after the game has quit normally

    int Comparisons = 0;

private:
    // The values of one thing that the player owns: the gold, the level of a pet...
    struct Span {
        double Least = 0;
        double Most = 0;
        double Before = 0; // one frame earlier than Last
        double Last = 0;
    };

    void Open(const SavedData& data);
    void Check(const SavedData& data, bool isFile) const;

    std::array<Span, 200> spans;
    int session = 0;
    int wavesWon = 0; // in this street
    bool isInsideEvent = false;
    bool isDue = false; // something has happened that the game must save at once
};
