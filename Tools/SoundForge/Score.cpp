/*
 * Turns written music into timed notes. The constructor lays the sections end to end, puts their
 * chords on the grid through ReadChords and then checks the patterns. After that, Play repeats a
 * part's patterns over each section, and Read turns every row into tones with the help of ChordAt
 * and Under. Times are steps from the beginning of the piece. Chords are looked up in the written
 * key; the key of the section is added last, in Play.
 */
#include "Score.h"

#include <fmt/format.h>

#include <algorithm>
#include <sstream>
#include <stdexcept>

namespace {

constexpr float Loud = 1.2f, Usual = 0.9f, Soft = 0.5f;
constexpr int StepsToBeat = 4, MinorThird = 3;

std::vector<std::string> Words(const std::string& text)
{
    std::istringstream stream(text);
    std::vector<std::string> words;
    for (std::string word; stream >> word;)
        words.push_back(word);
    return words;
}

// A step as it is written: "~Eb5!--" is a name with a length of 3.
struct Written {
    std::string Name; // empty: a rest
    int Length = 1;
    float Velocity = Usual;
    bool Glides = false;

    explicit Written(std::string word)
    {
        // A run of dots is a single rest: "..." lasts 3 steps and leaves the name empty.
        if (word.find_first_not_of('.') == word.npos) {
            Length = static_cast<int>(word.size());
            return;
        }
        // The marks come off from the outside in, as '!' and '?' are only at the end once the
        // hyphens are gone. "F4---" is cut after 2 characters, and the 3 hyphens give a length of
        // 4.
        const size_t end = word.find_last_not_of('-') + 1;
        Length = static_cast<int>(word.size() - end) + 1;
        word.resize(end);
        if (word.front() == '~') {
            Glides = true;
            word.erase(0, 1);
        }
        if (word.ends_with('!') || word.ends_with('?')) {
            Velocity = word.back() == '!' ? Loud : Soft;
            word.pop_back();
        }
        Name = word;
    }

    // atoi stops at the first character that is no digit, so "1'" and "5," pass as degrees.
    bool IsKnown() const { return Name.empty() || Name == "x" || NoteNumber(Name) >= 0 || std::atoi(Name.c_str()) > 0; }
};

// Turns a row of drums, which has no blanks between its steps ("x..x ..X. x..o"), into words.
std::string Spaced(const std::string& row)
{
    // Each letter becomes a word of one step, so "x..x" turns into "x . . x". Blanks and line
    // breaks only group the letters and take no time.
    std::string spaced;
    for (const char letter : row) {
        switch (letter) {
        case 'X':
            spaced += "x! ";
            break;
        case 'o':
            spaced += "x? ";
            break;
        case 'x':
            spaced += "x ";
            break;
        case '.':
            spaced += ". ";
            break;
        case '|':
            spaced += "| ";
            break;
        case ' ':
        case '\n':
            break;
        default:
            throw std::runtime_error(fmt::format("'{}' is no drum step (x X o .)", letter));
        }
    }
    return spaced;
}

}

Score::Score(Recipe& recipe)
    : patterns(recipe.Raw("patterns"))
{
    for (const auto& entry : recipe.Raw("chords"))
        progressions[entry.first.Scalar()] = entry.second.Scalar();
    for (const YAML::Node& entry : recipe.Raw("song")) {
        Section section;
        // Sections follow each other without gaps: after sections of 4 and 8 bars, the next one
        // starts at bar 12.
        section.start = bars;
        for (const auto& field : entry) {
            // A name that is none of these settings is that of a part, and its value lists the
            // patterns to play.
            const std::string name = field.first.Scalar();
            if (name == "bars")
                section.bars = field.second.as<int>();
            else if (name == "level")
                section.level = field.second.as<float>();
            else if (name == "key")
                section.key = field.second.as<int>();
            else if (name == "stop")
                section.stop = field.second.as<int>();
            else if (name == "chords")
                section.chords = field.second.Scalar();
            else
                section.patterns[name] = field.second.Scalar();
        }
        ReadChords(section);
        bars += section.bars;
        sections.push_back(section);
    }
    CheckBars();
}

// Finds bars with a wrong number of steps before the piece is rendered, which can take a minute.
void Score::CheckBars() const
{
    std::string slips;
    const auto check = [&](const std::string& name, const std::string& row) {
        // Collects the message instead of stopping, so that one error can list several patterns.
        try {
            Steps(row);
        } catch (const std::exception& error) {
            slips += fmt::format("\n  {}: {}", name, error.what());
        }
    };
    for (const auto& part : patterns)
        for (const auto& pattern : part.second) {
            const std::string name = part.first.Scalar() + " " + pattern.first.Scalar();
            // A map is a drum kit with a row for each drum, written without blanks; anything else
            // is a single row of words.
            if (!pattern.second.IsMap())
                check(name, pattern.second.Scalar());
            else
                for (const auto& row : pattern.second)
                    check(name + " " + row.first.Scalar(), Spaced(row.second.Scalar()));
        }
    if (!slips.empty())
        throw std::runtime_error("some bars don't add up:" + slips);
}

void Score::ReadChords(const Section& section)
{
    // The section either names a progression or holds the chords themselves.
    const auto known = progressions.find(section.chords);
    std::vector<std::vector<std::string>> measures(1);
    for (const std::string& word : Words(known == progressions.end() ? section.chords : known->second)) {
        if (word == "|")
            measures.emplace_back();
        else
            measures.back().push_back(word);
    }
    // A progression shorter than the section starts again, and a longer one is cut off. The chords
    // of a measure share its bar evenly: in a section that starts at bar 2, the second of two
    // chords in its second bar begins at step 16 * (2 + 1 + 0.5) = 56. An empty measure adds
    // nothing, so the chord before it holds on.
    for (int bar = 0; bar < section.bars; bar++) {
        const std::vector<std::string>& measure = measures[bar % measures.size()];
        for (size_t i = 0; i < measure.size(); i++) {
            const double step = StepsToBar * (section.start + bar + static_cast<double>(i) / static_cast<double>(measure.size()));
            chords.emplace_back(step, Chord(measure[i]));
        }
    }
}

const Chord& Score::ChordAt(double step) const
{
    // The chords were added in the order of time, so the first match from the back is the one that
    // sounds at this step.
    for (size_t i = chords.size(); i-- > 0;)
        if (chords[i].first <= step)
            return chords[i].second;
    throw std::runtime_error("the song begins without a chord");
}

// Starts a minor third below the note and goes down until the pitch belongs to the chord in some
// octave. For note 64 over 60, 64 and 67, it tries 61, which fits none, and returns 60. The chord
// needs at least one member, or the loop would not end.
int Score::Under(int note, double step) const
{
    const std::vector<int> chord = ChordAt(step).Around(note);
    int under = note - MinorThird;
    while (std::ranges::none_of(chord, [&](int member) { return (member - under) % 12 == 0; }))
        under--;
    return under;
}

float Score::LevelAt(double step, bool loops) const
{
    size_t now = 0;
    while (now + 1 < sections.size() && sections[now + 1].start * StepsToBar <= step)
        now++;
    const Section& section = sections[now];
    // The last section leads back to the level of the first if the piece loops, and otherwise
    // keeps its own.
    const float next = now + 1 < sections.size() ? sections[now + 1].level : loops ? sections[0].level : section.level;
    // The share of the section's own level is 1 until the ramp begins and falls to 0 at the
    // section's end. From 0 to 6 decibels, 4 steps before the end, the share is 4 / 16, which
    // gives 4.5.
    const double left = (section.start + section.bars) * StepsToBar - step, ramp = next > section.level ? StepsToBar : 1;
    return std::lerp(next, section.level, static_cast<float>(std::clamp(left / ramp, 0.0, 1.0)));
}

// Returns the length of a row, and raises an error unless each bar has 16 steps and each word is
// known. "F4--- ........ x---" adds up as 4 + 8 + 4.
int Score::Steps(const std::string& row)
{
    std::vector<int> measures{0};
    for (const std::string& word : Words(row)) {
        if (word == "|")
            measures.push_back(0);
        else
            measures.back() += Written(word).Length;
    }
    std::string slips;
    for (const std::string& word : Words(row))
        if (word != "|" && !Written(word).IsKnown())
            slips += fmt::format(" '{}' is no note", word);
    for (size_t i = 0; i < measures.size(); i++)
        if (measures[i] != StepsToBar)
            slips += fmt::format(" bar {} has {} steps", i + 1, measures[i]);
    if (!slips.empty())
        throw std::runtime_error(slips.substr(1));
    return StepsToBar * static_cast<int>(measures.size());
}

std::vector<Tone> Score::Read(const std::string& row, int start, int limit, int around, int from) const
{
    std::vector<Tone> tones;
    int step = start, before = -1;
    for (const std::string& word : Words(row)) {
        if (word == "|")
            continue;
        const Written written(word);
        const int at = step;
        // Moves on before rests and late notes are skipped, so that they still take up their time.
        step += written.Length;
        if (written.Name.empty() || at >= limit)
            continue;
        Tone tone{.Start = static_cast<double>(at),
            .Length = static_cast<double>(std::min(written.Length, limit - at)),
            .Velocity = written.Velocity};
        // A negative `around` marks a row of drums, where "x" has no pitch.
        if (written.Name == "x" && around < 0) {
            tones.push_back(tone);
            continue;
        }
        // A chord becomes one tone for each member. It leaves `before` alone, so a later glide
        // starts from the last single note.
        if (written.Name == "x") {
            for (const int note : ChordAt(at).Around(around)) {
                tone.Note = tone.Under = note;
                tones.push_back(tone);
            }
            continue;
        }
        tone.Note = NoteNumber(written.Name);
        if (tone.Note < 0) {
            const Chord& chord = ChordAt(at);
            const int degree = std::atoi(written.Name.c_str());
            const int root = degree == 1 ? chord.Bass() : chord.Root();
            // The lowest pitch from `from` upwards that is the root in some octave. The second
            // remainder keeps the distance positive: with root 36 and `from` 40, -4 becomes 8,
            // which gives 48.
            const int lowest = from + ((root - from) % 12 + 12) % 12;
            tone.Note = lowest + chord.Degree(degree);
            tone.Note += 12 * (written.Name.ends_with('\'') - written.Name.ends_with(','));
        }
        if (written.Glides)
            tone.From = before;
        before = tone.Note;
        tone.Under = Under(tone.Note, at);
        tones.push_back(tone);
    }
    return tones;
}

std::map<std::string, std::vector<Tone>> Score::Play(const std::string& part, int around, int from) const
{
    std::map<std::string, std::vector<Tone>> played;
    for (const Section& section : sections) {
        const auto wanted = section.patterns.find(part);
        if (wanted == section.patterns.end())
            continue;
        const std::vector<std::string> names = Words(wanted->second);
        const int end = (section.start + section.bars) * StepsToBar;
        int step = section.start * StepsToBar;
        // The names start over when they run out; the limit passed to Read cuts the last pattern
        // at the section's end.
        for (size_t i = 0; step < end; i++) {
            const std::string& name = names[i % names.size()];
            const YAML::Node pattern = patterns[part][name];
            if (!pattern)
                throw std::runtime_error(fmt::format("{} has no pattern '{}'", part, name));
            int length = 0;
            const auto play = [&](const std::string& drum, const std::string& row) {
                // The rows of a kit may differ in length. The longest sets when the next pattern
                // begins, and shorter ones are silent for the rest.
                length = std::max(length, Steps(row));
                // The limit keeps the last beats free: a stop of 2 ends the notes 8 steps early.
                for (Tone tone : Read(row, step, end - section.stop * StepsToBeat, drum.empty() ? around : -1, from)) {
                    // Shifted only after Read has compared the notes with the unshifted chords. A
                    // -1 means no note and has to stay as it is.
                    for (int* note : {&tone.Note, &tone.From, &tone.Under})
                        if (*note >= 0)
                            *note += section.key;
                    played[drum].push_back(tone);
                }
            };
            if (pattern.IsMap())
                for (const auto& row : pattern)
                    play(row.first.Scalar(), Spaced(row.second.Scalar()));
            else
                play("", pattern.Scalar());
            // `play` reads this step, so it may only advance once all rows of the pattern are
            // done.
            step += length;
        }
    }
    return played;
}
