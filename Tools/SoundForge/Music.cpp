/*
 * Renders a piece of music from its recipe and writes it as an Ogg file, or prints how loud its
 * parts are. The constructor of Piece does all the rendering: each part gets a track of its own,
 * which is filled with notes, ducked, treated with effects, panned and added to the mix. The mix
 * then gets its own effects and the levels of its sections. ForgeMusic brings the result to the
 * wanted loudness, limits it and saves it. A loop keeps its exact length throughout, and what
 * rings past its end wraps around to the start.
 */
#include "Finish.h"
#include "Forge.h"
#include "Layer.h"
#include "Loudness.h"
#include "OggFile.h"
#include "Score.h"

#include <fmt/format.h>

namespace {

constexpr float DuckSeconds = 0.16f; // how long a part is quieter after a kick of the drum
constexpr float TailSeconds = 4;     // room for the last notes of a piece that is played once
// How many versions of a repeated note are rendered: enough that no two bars sound the same, and far fewer than there are notes.
constexpr float TakesOfDrum = 6, TakesOfNote = 2;

// Renders a piece of music. In a loop, notes that ring on past the end are heard at the start.
class Piece {
public:
    // The initialisers build on each other (tempo, score, length, mix), so the fields must stay
    // declared in this order. A step is a quarter of a beat: 0.125 s at tempo 120.
    Piece(Recipe& recipe, bool isReport)
        : isReport(isReport)
        , once(recipe.Yes("once"))
        , swing(recipe.Number("swing", 0.5f))
        , stepSeconds(15.0 / recipe.Number("tempo", 110))
        , score(recipe)
        , length(Samples(score.Bars() * Score::StepsToBar * stepSeconds))
        , mix(once ? length + Samples(TailSeconds) : length)
    {
        Recipe parts = recipe.Part("parts");
        for (const std::string& name : parts.Names())
            AddPart(name, parts.Part(name));
        Treat(mix, Effects(recipe, "fx", Beats()));
        FollowLevels();
    }

    Signal& Mix() { return mix; }
    bool Loops() const { return !once; }
    // The loudness of each part in the mix, without its rests. Empty unless a report was asked for.
    const std::map<std::string, float>& Loudness() const { return loudness; }

private:
    Tempo Beats() const { return {static_cast<float>(stepSeconds), once ? 0 : static_cast<float>(length) / SampleRate}; }

    // Swing is the share of each pair of steps that the first one takes; 0.5 is even. At 0.6, step
    // 1 moves to 1.2 and step 1.5 to 1.6, while step 2 stays in place.
    size_t SampleAt(double step) const
    {
        const double pair = std::floor(step / 2) * 2;
        const double swung
            = step - pair >= 1 ? pair + swing * 2 + (step - pair - 1) * (2 - swing * 2) : pair + (step - pair) * swing * 2;
        return Samples(swung * stepSeconds);
    }

    void Treat(Signal& signal, const Effects& effects) const
    {
        if (effects.Empty())
            return;
        if (once)
            effects.Apply(signal);
        else
            TreatLoop(signal, [&](Signal& rounds) { effects.Apply(rounds); });
        // Effects may change the length, but AddPart's track has to fit the mix again.
        signal.Resize(mix.Length());
    }

    void Add(Signal& track, const Signal& note, size_t at, float factor) const
    {
        for (size_t i = 0; i < note.Length(); i++) {
            size_t to = at + i;
            if (to >= track.Length()) {
                if (once)
                    return;
                // The remainder also copes with a late note that starts past the end, and with one
                // longer than the whole loop.
                to %= track.Length();
            }
            track.Left[to] += note.Left[i] * factor;
            track.Right[to] += note.Right[i] * factor;
        }
    }

    // A part ducks only for the kicks gathered so far, its own included, so the part with the
    // drums must come before those that make room for it.
    void AddPart(const std::string& name, Recipe recipe)
    {
        const float gain = FromDecibels(recipe.Number("gain"));
        const float pan = recipe.Number("pan"), duck = recipe.Number("duck"), loose = recipe.Number("loose", 0.003f);
        const float gate = recipe.Number("gate", 0.92f), octave = recipe.Number("octave");
        const std::string kit = recipe.Text("kit"), instrument = recipe.Text("play");
        const int around = NoteNumber(recipe.Text("around", "C4")), from = NoteNumber(recipe.Text("from", "E1"));
        const bool under = recipe.Yes("under");
        const Effects effects(recipe, "fx", Beats());
        recipe.Finish();

        Signal track(mix.Length());
        // Seeded from the name and not from the clock, so that a part doesn't change from run to
        // run. Another draw inside the loop would shift all later ones.
        Chance chance(static_cast<uint32_t>(name.size() * 31 + name.front()));
        for (const auto& [drum, tones] : score.Play(name, around, from)) {
            const Layer layer(Recipe(recipe.Shared().Find(drum.empty() ? instrument : kit + "/" + drum), recipe.Shared()));
            // Rendered notes, kept for one drum or instrument. The seed isn't part of the key: a
            // tone with the same key gets the take made with an earlier tone's seed.
            std::map<std::tuple<float, float, float, float, uint32_t>, Signal> takes;
            for (const Tone& tone : tones) {
                Note note{.Velocity = tone.Velocity, .Seed = chance.Next()};
                // A tone without a pitch leaves frequency and length at 0, which means the layer's
                // own pitch and envelope.
                if (tone.Note >= 0) {
                    note.Frequency = NoteFrequency(static_cast<float>(under ? tone.Under : tone.Note) + octave * 12);
                    note.From = tone.From >= 0 && !under ? NoteFrequency(static_cast<float>(tone.From) + octave * 12) : 0;
                    // The gate leaves a gap before the next note: 4 steps at tempo 120 last 0.5 s,
                    // and at 0.92 the key is let go after 0.46 s.
                    note.Length = static_cast<float>(tone.Length * stepSeconds) * gate;
                }
                const size_t late = Samples(loose * chance.Unit());
                const uint32_t which = static_cast<uint32_t>(chance.Unit() * (tone.Note < 0 ? TakesOfDrum : TakesOfNote));
                const auto [take, isNew] = takes.try_emplace({note.Frequency, note.From, note.Length, note.Velocity, which});
                if (isNew)
                    take->second = layer.Play(note);
                // Lateness and volume are applied here and not in the take, so even a reused take
                // differs a little each time.
                Add(track, take->second, SampleAt(tone.Start) + late, 1 + 0.06f * chance.Swing());
            }
            if (drum == "kick")
                for (const Tone& tone : tones)
                    kicks.push_back(SampleAt(tone.Start));
        }
        if (duck > 0)
            Duck(track, duck);
        Treat(track, effects);
        for (size_t i = 0; i < track.Length(); i++) {
            // Pan only lowers the far side: at 0.3 the left is multiplied by 0.7 and the right
            // stays as it is.
            track.Left[i] *= gain * std::min(1.f, 1 - pan);
            track.Right[i] *= gain * std::min(1.f, 1 + pan);
        }
        // Measured with gain and pan, but before the effects and section levels of the mix.
        if (isReport)
            loudness[name] = MeanLoudness(track);
        mix.Mix(track);
    }

    // Gives each section its level. Called after the effects, whose compressor would even the levels out.
    void FollowLevels()
    {
        for (size_t i = 0; i < mix.Length(); i++) {
            const float factor = FromDecibels(score.LevelAt(static_cast<double>(i) / SampleRate / stepSeconds, !once));
            mix.Left[i] *= factor;
            mix.Right[i] *= factor;
        }
    }

    // Makes the track quieter for a moment at every kick of the drum, so that the kick is heard.
    void Duck(Signal& track, float decibels) const
    {
        for (const size_t kick : kicks) {
            const size_t fade = Samples(DuckSeconds);
            for (size_t i = 0; i < fade; i++) {
                const size_t at = (kick + i) % track.Length();
                const float share = 1 - static_cast<float>(i) / static_cast<float>(fade);
                // Full depth comes after 60 samples, as a sudden drop would click, and then fades
                // out evenly. With 6 decibels, the track is 3 quieter halfway through. Kicks
                // closer together than the fade add up.
                const float factor = FromDecibels(-decibels * share * std::min(1.f, static_cast<float>(i) / 60));
                track.Left[at] *= factor;
                track.Right[at] *= factor;
            }
        }
    }

    bool isReport;
    bool once;
    float swing;
    double stepSeconds;
    Score score;
    // In samples, without the tail; for a loop this is also the length of the mix.
    size_t length;
    Signal mix;
    std::vector<size_t> kicks;
    std::map<std::string, float> loudness;
};

}

void ForgeMusic(const std::filesystem::path& source, Kit& kit, const std::filesystem::path& folder)
{
    Recipe recipe(YAML::LoadFile(source.string()), kit);
    Recipe loudness(kit.Find("mix/music"), kit);
    const float level = recipe.Number("level");
    const bool isReport = folder == "-";
    Piece piece(recipe, isReport);
    recipe.Finish();

    Signal& mix = piece.Mix();
    const float whole = MeanLoudness(mix);
    if (isReport) {
        for (const auto& [part, loud] : piece.Loudness())
            fmt::print("{:10} {:6.1f}\n", part, loud - whole);
        return;
    }
    // Decibels are differences here: a target of -16, a level of 0 and a measured -20 give a gain
    // of 4.
    mix.Scale(FromDecibels(loudness.Number("loudness") + level - whole));
    const auto finish = [ceiling = FromDecibels(loudness.Number("ceiling"))](Signal& signal) {
        RemoveRumble(signal);
        // The limiter comes last, since the filter before it can change the peaks.
        Limit(signal, ceiling);
    };
    if (piece.Loops())
        TreatLoop(mix, finish);
    else {
        finish(mix);
        // Only for a piece that ends: cutting a loop would break its rhythm where it starts again.
        CutSilence(mix);
    }
    const std::string name = source.filename().string();
    // The name is kept up to its first dot: "town.music.yaml" becomes "town.ogg".
    WriteOgg(mix, piece.Loops() ? After::TheStart : After::Silence, folder / (name.substr(0, name.find('.')) + ".ogg"));
}
