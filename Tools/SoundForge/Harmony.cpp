/*
 * Turns the names of notes and chords into semitone numbers. A chord's name is split into root,
 * quality and an optional bass after a slash; the quality picks its tones from a table. Degree and
 * Around then work from the root and tones alone, without changing the chord. An unknown note
 * gives -1, while an unknown chord or degree throws.
 */
#include "Harmony.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

namespace {

// clang-format off
const std::map<std::string_view, std::vector<int>> Qualities{
    {"", {0, 4, 7}},              {"m", {0, 3, 7}},               {"5", {0, 7}},
    {"6", {0, 4, 7, 9}},          {"m6", {0, 3, 7, 9}},           {"69", {0, 4, 7, 9, 14}},
    {"7", {0, 4, 7, 10}},         {"m7", {0, 3, 7, 10}},          {"maj7", {0, 4, 7, 11}},
    {"mmaj7", {0, 3, 7, 11}},     {"9", {0, 4, 7, 10, 14}},       {"m9", {0, 3, 7, 10, 14}},
    {"maj9", {0, 4, 7, 11, 14}},  {"add9", {0, 4, 7, 14}},        {"madd9", {0, 3, 7, 14}},
    {"m11", {0, 3, 7, 10, 17}},   {"13", {0, 4, 10, 14, 21}},     {"sus4", {0, 5, 7}},
    {"sus2", {0, 2, 7}},          {"7sus4", {0, 5, 7, 10}},       {"9sus4", {0, 5, 7, 10, 14}},
    {"7b9", {0, 4, 7, 10, 13}},   {"7#9", {0, 4, 7, 10, 15}},     {"7#5", {0, 4, 8, 10}},
    {"dim", {0, 3, 6}},           {"dim7", {0, 3, 6, 9}},         {"m7b5", {0, 3, 6, 10}},
    {"aug", {0, 4, 8}},
};
// clang-format on

// Removes the letter and its sign from the front of a name. Returns their note, 0 (C) to 11, or -1 if there is no letter.
int TakePitchClass(std::string_view& name)
{
    static constexpr int FromC[] = {9, 11, 0, 2, 4, 5, 7}; // A..G
    if (name.empty() || name[0] < 'A' || name[0] > 'G')
        return -1;
    int pitch = FromC[name[0] - 'A'];
    name.remove_prefix(1);
    if (!name.empty() && (name[0] == 'b' || name[0] == '#')) {
        // A flat adds 11 instead of taking 1 away, so the number never gets negative before the
        // remainder: Cb is 0 + 11 = 11.
        pitch += name[0] == '#' ? 1 : 11;
        name.remove_prefix(1);
    }
    return pitch % 12;
}

}

int NoteNumber(std::string_view name)
{
    const bool flatBelowC = name.starts_with("Cb");
    const int pitch = TakePitchClass(name);
    // Exactly one digit must be left, so the octaves go from 0 to 9.
    if (pitch < 0 || name.size() != 1 || name[0] < '0' || name[0] > '9')
        return -1;
    // Cb wraps round to 11, the top of its octave, though it lies just below C: Cb4 is 11 + 60 -
    // 12 = 59.
    return pitch + 12 * (name[0] - '0' + 1) - (flatBelowC ? 12 : 0);
}

float SemitonesToRatio(float semitones)
{
    return std::exp2(semitones / 12);
}

float NoteFrequency(float note)
{
    return 440 * SemitonesToRatio(note - 69);
}

Chord::Chord(const std::string& name)
{
    std::string_view rest = name;
    root = TakePitchClass(rest);
    const size_t slash = rest.find('/');
    // Without a slash, substr takes the whole rest. A plain major chord has an empty quality,
    // which is in the table too.
    const auto quality = Qualities.find(rest.substr(0, slash));
    if (root < 0 || quality == Qualities.end())
        throw std::runtime_error(fmt::format("there is no chord '{}'", name));
    tones = quality->second;
    bass = root;
    if (slash != rest.npos) {
        rest.remove_prefix(slash + 1);
        bass = TakePitchClass(rest);
    }
}

int Chord::Degree(int number) const
{
    // Higher degrees come down by sevens until the table knows them: 10 is the 3rd plus 12. The
    // 9th, 11th and 13th have entries of their own.
    if (number >= 8 && number != 9 && number != 11 && number != 13)
        return Degree(number - 7) + 12;
    // A degree that the chord doesn't have is taken from the scale that its third suggests.
    const bool minor = std::find(tones.begin(), tones.end(), 3) != tones.end();
    // clang-format off
    const std::map<int, std::vector<int>> candidates{
        {1, {0}},         {2, {2}},        {3, {3, 4, 5, 2}}, {4, {5}},      {5, {7, 6, 8}},
        {6, {9}},         {7, {10, 11, 9}}, {9, {14, 13, 15}}, {11, {17}},   {13, {21}},
    };
    // clang-format on
    const auto found = candidates.find(number);
    if (found == candidates.end())
        throw std::runtime_error(fmt::format("a chord has no degree {}", number));
    // The order of the candidates matters, as the first one in the chord wins: the 3rd of a sus4
    // chord is 5, and the 7th of a 6 chord is 9.
    for (const int candidate : found->second)
        if (std::find(tones.begin(), tones.end(), candidate) != tones.end())
            return candidate;
    return number == 7 && !minor ? 11 : found->second.front();
}

std::vector<int> Chord::Around(int note) const
{
    std::vector<int> voicing;
    for (const int tone : tones) {
        // A chord of five or more notes sounds clearer without its root, which the bass plays.
        if (tone == 0 && tones.size() > 4)
            continue;
        const int low = note - 6;
        // Moves each tone by octaves into note - 6 to note + 5. The second remainder is needed
        // because the first can be negative: for note 60, root 5 and tone 3 it is -46 % 12 = -10,
        // which becomes 2 and gives 56.
        voicing.push_back(low + ((root + tone - low) % 12 + 12) % 12);
    }
    std::sort(voicing.begin(), voicing.end());
    return voicing;
}
