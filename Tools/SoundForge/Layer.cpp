/*
 * Reads a layer from its recipe and renders it for a note. A layer either holds other layers or
 * has a tone of its own. Play starts each repeat through PlayOnce, which plays the inner layers or
 * calls PlayTone, and treats the sum with effects, gain and pan. PlayTone runs the voices through
 * one filter strip per channel and then the envelope. Curves and envelopes run in the layer's own
 * time, which is real time divided by the note's stretch.
 */
#include "Filter.h"
#include "Harmony.h"
#include "Intonation.h"
#include "Layer.Source.h"

#include <fmt/format.h>

#include <map>
#include <sstream>

namespace {

constexpr size_t ControlStep = 16; // samples between two readings of the curves
constexpr float EnvelopeBend = 5;  // how fast a decay begins
constexpr float GlideSeconds = 0.07f;

float Decay(float share)
{
    // Subtracting the rest makes the curve end at exactly 0 instead of clicking off at 0.7
    // percent. Halfway, about 0.076 is left.
    static const float rest = std::exp(-EnvelopeBend);
    return share >= 1 ? 0 : (std::exp(-EnvelopeBend * share) - rest) / (1 - rest);
}

// Derives a seed for a part of a note. The result depends on nothing else, so the same note always
// gets the same seeds. The products wrap round, which is well defined for unsigned numbers.
uint32_t Mixed(uint32_t seed, uint32_t with)
{
    return (seed ^ (with * 0x9e3779b9u)) * 0x85ebca6bu + with;
}

}

Layer::Layer(Recipe recipe)
    : effects(recipe, "fx")
    , start(recipe.Number("at"))
    , gain(FromDecibels(recipe.Number("gain")))
    , pan(recipe.Number("pan"))
    , stretch(recipe.Number("stretch", 1))
    , tune(recipe.Sweep("tune"))
{
    if (recipe.Has("repeat"))
        repeats = ReadRepeats(recipe.Part("repeat"));
    if (recipe.Has("layers")) {
        for (Recipe& part : recipe.Heirs("layers"))
            layers.emplace_back(part);
    } else {
        ReadTone(recipe);
        ReadEnvelope(recipe);
    }
    recipe.Finish();
}

Layer::Repeats Layer::ReadRepeats(Recipe recipe)
{
    Repeats repeats;
    std::istringstream steps(recipe.Text("steps"));
    // Reads numbers separated by blanks and stops at the first text that isn't one.
    for (float step; steps >> step;)
        repeats.Steps.push_back(step);
    // Without "times", each step plays once: "0 3 7" gives three repeats, and no steps give one.
    repeats.Times = static_cast<int>(recipe.Number("times", static_cast<float>(std::max<size_t>(repeats.Steps.size(), 1))));
    repeats.Every = recipe.Number("every", 0.1f);
    repeats.Gain = recipe.Number("gain");
    repeats.Tune = recipe.Number("tune");
    repeats.Loose = recipe.Number("loose");
    recipe.Finish();
    return repeats;
}

Layer::Wave Layer::ReadWave(Recipe& recipe)
{
    static const std::map<std::string, Wave> names{
        {"sine", Wave::Sine},
        {"triangle", Wave::Triangle},
        {"saw", Wave::Saw},
        {"pulse", Wave::Pulse},
        {"white", Wave::White},
        {"pink", Wave::Pink},
        {"rumble", Wave::Rumble},
        {"grit", Wave::Grit},
        {"crackle", Wave::Crackle},
        {"metal", Wave::Metal},
        {"string", Wave::String},
        {"mouth", Wave::Mouth},
    };
    // Words aren't in the table above, so "say" is the only way to them, and it wins over "wave".
    if (recipe.Has("say"))
        return Wave::Words;
    const std::string name = recipe.Text("wave", "sine");
    const auto found = names.find(name);
    if (found == names.end())
        recipe.Fail(fmt::format("there is no wave '{}'", name));
    return found->second;
}

void Layer::ReadTone(Recipe& recipe)
{
    // The order counts here: the wave decides what is read further down, the resonance's default
    // depends on the band, and the words need the pitch.
    wave = ReadWave(recipe);
    pitch = recipe.Sweep("pitch", 220);
    pulseWidth = recipe.Sweep("width", 0.5f);
    damping = recipe.Number("damping", 0.5f);
    voices = static_cast<int>(recipe.Number("voices", 1));
    detune = recipe.Number("detune", 15);
    spread = recipe.Number("spread");
    if (recipe.Has("fm")) {
        Recipe part = recipe.Part("fm");
        modulationRatio = part.Number("ratio", 1);
        modulationDepth = part.Sweep("depth", 1);
        part.Finish();
    }
    vibrato = ReadSwing(recipe, "vibrato");
    tremolo = ReadSwing(recipe, "tremolo");
    for (const auto& [name, filter] : {std::pair{"low", &low}, {"high", &high}, {"band", &band}})
        if (recipe.Has(name))
            *filter = recipe.Sweep(name);
    resonance = recipe.Number("resonance", band ? 0.5f : 0);
    follow = recipe.Number("follow");
    touch = recipe.Number("touch");
    steep = recipe.Yes("steep");
    if (wave == Wave::Mouth)
        mouth = std::make_shared<Mouth>(recipe);
    if (wave == Wave::Words) {
        const Speech speech{recipe.Text("say"), recipe.Text("speaker", "en-us"), static_cast<int>(recipe.Number("speed", 150)),
            static_cast<int>(recipe.Number("height", 40))};
        const std::vector<float>& said = speech.Say();
        const float octave = recipe.Number("octave");
        // Speaking ignores the layer's frequency, so a pitch curve must be worked into the words
        // once, here. Without one they keep their natural melody.
        words = std::make_shared<std::vector<float>>(recipe.Has("pitch") ? Intoned(said, pitch, octave) : said);
    }
}

void Layer::ReadEnvelope(Recipe& recipe)
{
    // Needs the words from ReadTone. By default the hold is half as long again as the speech,
    // which leaves room for tuning it down, and so slowing it, by about seven semitones.
    const float spoken = words ? static_cast<float>(words->size()) / SampleRate : 0;
    // The lower limits here and below also keep EnvelopeAt from dividing by zero.
    attack = std::max(recipe.Number("attack", 0.0005f), 0.0002f);
    hold = recipe.Number("hold", spoken * 1.5f);
    decay = std::max(recipe.Number("decay", words ? 0.05f : 0.2f), 0.001f);
    sustain = recipe.Number("sustain");
    release = std::max(recipe.Number("release", 0.06f), 0.002f);
}

Layer::Swing Layer::ReadSwing(Recipe& recipe, const std::string& name)
{
    if (!recipe.Has(name))
        return {};
    Recipe part = recipe.Part(name);
    const Swing swing{part.Sweep("rate", 5), part.Number("depth", 0.3f), part.Number("after"), part.Yes("sharp")};
    part.Finish();
    return swing;
}

Signal Layer::Play(const Note& note) const
{
    Signal all;
    Chance chance(note.Seed);
    Note turn = note;
    turn.Stretch *= stretch;
    for (int i = 0; i < repeats.Times; i++) {
        // The first repeat is always on time; later ones stray by a random share of the interval.
        const float early = i > 0 ? repeats.Loose * chance.Swing() : 0;
        // Uses the note's stretch without the layer's own, which lengthens each repeat but not the
        // distance between them.
        const float at = (start + (static_cast<float>(i) + early) * repeats.Every) * note.Stretch;
        turn.Seed = Mixed(note.Seed, static_cast<uint32_t>(i));
        turn.Tune = note.Tune + repeats.Tune * static_cast<float>(i);
        // Steps start over when there are more repeats than steps, while the tuning above keeps
        // adding up.
        if (!repeats.Steps.empty())
            turn.Tune += repeats.Steps[i % repeats.Steps.size()];
        Signal once = PlayOnce(turn);
        // A loose repeat could fall before the start, so its time is limited to 0. The gain adds
        // up in decibels: at -6, the third repeat plays at -12.
        all.Mix(once, Samples(std::max(at, 0.f)), FromDecibels(repeats.Gain * static_cast<float>(i)));
    }
    // Treats the sum of all repeats, so that an echo of one can ring into the next.
    effects.Apply(all);
    for (size_t i = 0; i < all.Length(); i++) {
        // Panning only turns the far side down: at 0.5 the left plays at half and the right stays
        // full.
        all.Left[i] *= gain * std::min(1.f, 1 - pan);
        all.Right[i] *= gain * std::min(1.f, 1 + pan);
    }
    return all;
}

Signal Layer::PlayOnce(const Note& note) const
{
    if (layers.empty())
        return PlayTone(note);
    Signal group;
    Note part = note;
    // Inner layers follow their own tuning curves, so only the first value of this one is handed
    // down.
    part.Tune += tune.First();
    for (size_t i = 0; i < layers.size(); i++) {
        part.Seed = Mixed(note.Seed, static_cast<uint32_t>(i) + 77);
        group.Mix(layers[i].Play(part));
    }
    return group;
}

float Layer::FrequencyAt(float time, const Note& note) const
{
    // A note's own frequency replaces the pitch curve.
    float frequency = note.Frequency > 0 ? note.Frequency : pitch.At(time);
    // Glides evenly in semitones, as the exponent runs from 1 to 0: from 220 to 440 Hz, halfway is
    // about 311.
    if (note.From > 0 && time < GlideSeconds)
        frequency *= std::pow(note.From / note.Frequency, 1 - time / GlideSeconds);
    float semitones = tune.At(time) + note.Tune;
    // The swing fades in over a quarter of a second. It is computed straight from the time, so a
    // moving rate would make it jump; only the rate's first value counts.
    if (vibrato.Depth > 0 && time > vibrato.After)
        semitones += vibrato.Depth * std::sin(TwoPi * vibrato.Rate.First() * (time - vibrato.After))
            * std::min(1.f, (time - vibrato.After) * 4);
    return semitones == 0 ? frequency : frequency * SemitonesToRatio(semitones);
}

// `released` is when the key was let go.
float Layer::EnvelopeAt(float time, float released) const
{
    // Freezes the level when the key is let go, and the release fades from there. If that happens
    // halfway through the attack, it starts at 0.5.
    const float held = std::min(time, released);
    float level = 1;
    if (held < attack)
        level = held / attack;
    else if (held > attack + hold)
        level = sustain + (1 - sustain) * Decay((held - attack - hold) / decay);
    return time > released ? level * Decay((time - released) / release) : level;
}

float Layer::KeyUp(const Note& note) const
{
    // The length is in real seconds and is converted to the layer's time. Without one, the key
    // stays down until the decay is over.
    return note.Length > 0 ? note.Length / note.Stretch : attack + hold + decay;
}

float Layer::Duration(const Note& note) const
{
    const float silent = KeyUp(note) + release;
    // Without sustain nothing is heard after the decay, so a long note needn't be rendered to its
    // end: with an attack of 0.0005, no hold and a decay of 0.2, it takes 0.2005 seconds.
    return sustain > 0 ? silent : std::min(attack + hold + decay, silent);
}

float Layer::Brightness(const Note& note) const
{
    // At velocity 1 this is 1, whatever the touch. With a touch of 1, velocity 0.5 gives about
    // 0.35, which lowers both the filters' cutoffs and the depth of the modulation.
    return std::exp2((note.Velocity - 1) * touch * 3);
}

// The filters of one channel.
class Layer::Strip {
public:
    Strip(const Layer& layer, const Note& note)
        : layer(layer)
        , opening(layer.Brightness(note))
    {
        // With a follow of 1 the cutoff moves along with the note, doubling for each octave above
        // middle C; with 0 it stays put.
        if (note.Frequency > 0)
            opening *= std::pow(note.Frequency / 261.6f, layer.follow);
    }

    void Move(float time)
    {
        if (layer.low) {
            low.Set(layer.low->At(time) * opening, layer.resonance);
            // The second pass has no resonance, or the peak would be raised twice.
            steep.Set(layer.low->At(time) * opening, 0);
        }
        // Only a high pass that stands alone gets the resonance. Its cutoff doesn't follow the
        // note or the velocity.
        if (layer.high)
            high.Set(layer.high->At(time), layer.band || layer.low ? 0 : layer.resonance);
        if (layer.band)
            band.Set(layer.band->At(time) * opening, layer.resonance);
    }

    float operator()(float sample)
    {
        if (layer.low)
            sample = low.Low(sample);
        if (layer.low && layer.steep)
            sample = steep.Low(sample);
        if (layer.high)
            sample = high.High(sample);
        return layer.band ? band.Band(sample) : sample;
    }

private:
    const Layer& layer;
    float opening;
    Filter low, steep, high, band;
};

Signal Layer::PlayTone(const Note& note) const
{
    struct Voice {
        Source Source;
        float Left, Right;
    };
    std::vector<Voice> choir;
    for (int i = 0; i < voices; i++) {
        // Spreads the voices evenly in pitch: three get -1, 0 and 1. A single voice is handled
        // apart, as it would divide by zero.
        const float place = voices > 1 ? 2.f * static_cast<float>(i) / static_cast<float>(voices - 1) - 1 : 0; // -1..1
        const float side = (i % 2 ? -place : place) * spread;
        // Detuned voices add up in power rather than in height, so four of them play at half level
        // each.
        const float share = 1 / std::sqrt(static_cast<float>(voices));
        choir.push_back(
            {Source(*this, note, Mixed(note.Seed, static_cast<uint32_t>(i) + 1), SemitonesToRatio(place * detune / 100)),
                share * std::min(1.f, 1 - side), share * std::min(1.f, 1 + side)});
    }
    const bool isWide = spread > 0 && voices > 1;

    // Duration is in the layer's time, so the stretch turns it back into real seconds.
    Signal signal(Samples(Duration(note) * note.Stretch));
    Strip leftStrip(*this, note), rightStrip(*this, note);
    float beat = 0;
    for (size_t i = 0; i < signal.Length(); i++) {
        const float time = static_cast<float>(i) / SampleRate / note.Stretch;
        // True for the first sample too, so sources and filters are set before they are used.
        if (i % ControlStep == 0) {
            for (Voice& voice : choir)
                voice.Source.Move(time);
            leftStrip.Move(time);
            rightStrip.Move(time);
            // Adding up the beat, instead of multiplying time by rate, lets the rate change
            // without a jump.
            beat += tremolo.Rate.At(time) * ControlStep / SampleRate;
        }
        float left = 0, right = 0;
        for (Voice& voice : choir) {
            const float sample = voice.Source.Next();
            left += sample * voice.Left;
            right += sample * voice.Right;
        }
        const float level = EnvelopeAt(time, KeyUp(note)) * note.Velocity * Tremble(beat);
        signal.Left[i] = leftStrip(left) * level;
        // Without spread both sides are equal, so the filtered left is copied.
        signal.Right[i] = isWide ? rightStrip(right) * level : signal.Left[i];
    }
    return signal;
}

float Layer::Tremble(float beat) const
{
    if (tremolo.Depth == 0)
        return 1;
    // Each beat starts at full level and dips to 1 - depth in its middle. The cube makes the loud
    // part shorter: a quarter into the beat, a depth of 0.3 gives 0.85, or about 0.74 if sharp.
    const float swing = 0.5f + 0.5f * std::cos(TwoPi * (beat - std::floor(beat)));
    return 1 - tremolo.Depth * (1 - (tremolo.Sharp ? swing * swing * swing : swing));
}
