#pragma once
#include <array>
#include <cstddef>

struct SavedData;

// What the player has owned since the wave in progress began. It is kept apart from the saved game, in memory that outlives
// the process, and the next start is held against it. What does not fit is a fatal line.
class Ledger {
public:
    void Compare();  // at the start of a process
    void Note();     // after each frame
    void Settle();   // before the next one, when the disk has had its time
    void NoteQuit(); // the game has ended in its own way

    int Comparisons = 0;

private:
    // Of one holding: the gold, the level of a pet...
    struct Span {
        double Least = 0;
        double Most = 0;
        double Before = 0; // after the frame before the last
        double Last = 0;
    };

    void Open(const SavedData& data);
    void Check(const SavedData& data, bool isFile) const;

    std::array<Span, 200> spans;
    int session = 0;
    int wavesWon = 0; // in this street
    bool isInsideEvent = false;
    bool isDue = false; // something has happened that must not be lost
};
