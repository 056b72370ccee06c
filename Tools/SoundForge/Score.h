#pragma once
#include "Harmony.h"
#include "Recipe.h"

// What a part plays: notes on a grid of sixteenths.
struct Tone {
    double Start = 0;  // in steps from the beginning of the piece
    double Length = 1; // in steps
    int Note = -1;     // -1: a drum
    int From = -1;     // the note from which it glides; -1: doesn't glide
    int Under = -1;    // what a second voice sings to it: the next note of the chord that lies a third or more below
    float Velocity = 1;
};

// Written music. A section names for each part the patterns that it plays, in order and again from the start until the section
// is over. Patterns are rows of steps, sixteen to a bar:
//   F4--- a note and how long it lasts    . a rest    1 5 7 8 degrees of the chord    x the whole chord, or a drum
//   F4! louder    F4? softer    ~F4 glides from the note before    1' an octave up    5, an octave down
class Score {
public:
    static constexpr int StepsToBar = 16;

    explicit Score(Recipe& recipe);

    int Bars() const { return bars; }
    // Returns the band's level at this step, in decibels. The level rises during the last bar before a louder section, and drops
    // during the last step before a quieter one.
    float LevelAt(double step, bool loops) const;
    // Returns the rows of a part by name: one for a voice (named ""), or one for each drum of a kit.
    std::map<std::string, std::vector<Tone>> Play(const std::string& part, int around, int from) const;

private:
    struct Section {
        int start = 0, bars = 0;
        int key = 0;  // semitones above what is written
        int stop = 0; // beats at its end in which nobody plays
        float level = 0;
        std::string chords;
        std::map<std::string, std::string> patterns;
    };

    std::vector<Tone> Read(const std::string& row, int start, int limit, int around, int from) const;
    int Under(int note, double step) const;
    const Chord& ChordAt(double step) const;
    void ReadChords(const Section& section);
    void CheckBars() const;
    static int Steps(const std::string& row);

    YAML::Node patterns;
    std::map<std::string, std::string> progressions;
    std::vector<Section> sections;
    std::vector<std::pair<double, Chord>> chords; // by the step at which each begins
    int bars = 0;
};
