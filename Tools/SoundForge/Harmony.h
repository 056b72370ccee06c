#pragma once
#include <string>
#include <string_view>
#include <vector>

// Notes count in semitones; 60 is the C in the middle of the piano.
int NoteNumber(std::string_view name); // "Eb4"; -1 for a text that is no note
float NoteFrequency(float note);       // A4, number 69, is 440 Hz
float SemitonesToRatio(float semitones);

// A chord by its usual name: "Fm9", "Dbmaj7", "C7#9", "Bbm7/Eb".
class Chord {
public:
    explicit Chord(const std::string& name);

    // The 1st, 3rd, 5th, 7th ... of the chord in semitones above its root; 8 is the octave.
    int Degree(int number) const;
    int Root() const { return root; } // 0 to 11, C is 0
    int Bass() const { return bass; }
    // Returns the chord's notes in the octave around the given note. So the voices move little from one chord to the next.
    std::vector<int> Around(int note) const;

private:
    int root = 0, bass = 0;
    std::vector<int> tones; // semitones above the root
};
