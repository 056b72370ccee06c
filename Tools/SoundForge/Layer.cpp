#include "Layer.h"
#include "Filter.h"
#include "Harmony.h"

#include <fmt/format.h>

#include <map>
#include <sstream>

namespace {

constexpr size_t ControlStep = 16;          // samples between two looks at the curves
constexpr float EnvelopeBend = 5;           // how hollow a decay is
constexpr float GlideSeconds = 0.07f;

float Decay(float share)
{
    static const float rest = std::exp(-EnvelopeBend);
    return share >= 1 ? 0 : (std::exp(-EnvelopeBend * share) - rest) / (1 - rest);
}

// Rounds the corner of a jump, which would otherwise sound metallic at high pitches.
float Corner(float phase, float step)
{
    if (phase < step) {
        const float t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        const float t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

uint32_t Mixed(uint32_t seed, uint32_t with)
{
    return (seed ^ (with * 0x9e3779b9u)) * 0x85ebca6bu + with;
}

}

// What swings before the filters: one of a layer's voices.
class Layer::Source {
public:
    Source(const Layer& layer, uint32_t seed, float frequency)
        : layer(layer)
        , dice(seed)
    {
        if (layer.voices > 1)
            phase = dice.Unit();
        if (layer.wave == Wave::Mouth)
            voice.emplace(*layer.mouth, seed);
        if (layer.wave == Wave::String)
            Pluck(frequency);
    }

    void Move(float time)
    {
        width = layer.pulseWidth.At(time);
        depth = layer.modulationDepth.At(time);
        if (voice)
            voice->Move(time);
    }

    float Next(float frequency)
    {
        const float step = std::min(frequency / SampleRate, 0.49f);
        phase += step;
        const bool turned = phase >= 1;
        if (turned)
            phase -= std::floor(phase);
        switch (layer.wave) {
        case Wave::Sine: return std::sin(TwoPi * phase + Modulation(step));
        case Wave::Triangle: return 1 - 4 * std::abs(phase - 0.5f);
        case Wave::Saw: return 2 * phase - 1 - Corner(phase, step);
        case Wave::Pulse: return PulseWave(phase, step, width);
        case Wave::White: return dice.Swing();
        case Wave::Pink: return Pink();
        case Wave::Rumble: return Rumble();
        case Wave::Grit: return held = turned ? dice.Swing() : held;
        case Wave::Crackle: return dice.Unit() < step ? dice.Swing() * 2 : 0;
        case Wave::Metal: return Clang(step);
        case Wave::String: return Vibrate(frequency);
        case Wave::Mouth: return voice->Next(frequency);
        case Wave::Words: return 0;
        }
        return 0;
    }

private:
    float Modulation(float step)
    {
        if (layer.modulationRatio == 0)
            return 0;
        modulator += step * layer.modulationRatio;
        modulator -= std::floor(modulator);
        return depth * std::sin(TwoPi * modulator);
    }

    static float PulseWave(float phase, float step, float width)
    {
        const float second = phase >= width ? phase - width : phase - width + 1;
        return (phase < width ? 1.f : -1.f) + Corner(phase, step) - Corner(second, step) - (2 * width - 1);
    }

    float Pink()
    {
        const float white = dice.Swing();
        pink[0] = 0.99765f * pink[0] + white * 0.0990460f;
        pink[1] = 0.96300f * pink[1] + white * 0.2965164f;
        pink[2] = 0.57000f * pink[2] + white * 1.0526913f;
        return (pink[0] + pink[1] + pink[2] + white * 0.1848f) * 0.25f;
    }

    float Rumble()
    {
        pink[0] = pink[0] * 0.996f + dice.Swing() * 0.09f;
        return pink[0];
    }

    // Six squares that fit no scale: cymbals and struck iron.
    float Clang(float step)
    {
        static constexpr float Ratios[] = {1, 1.3420f, 1.2312f, 1.6532f, 1.9523f, 2.1523f};
        float sum = 0;
        for (size_t i = 0; i < std::size(Ratios); i++) {
            clang[i] += step * Ratios[i];
            clang[i] -= std::floor(clang[i]);
            sum += PulseWave(clang[i], std::min(step * Ratios[i], 0.49f), 0.5f);
        }
        return sum / 4;
    }

    void Pluck(float frequency)
    {
        string.resize(static_cast<size_t>(SampleRate / std::max(frequency, 25.f) * 2) + 8);
        const size_t period = static_cast<size_t>(SampleRate / std::max(frequency, 25.f));
        float smooth = 0;
        for (size_t i = 0; i <= period; i++) {
            smooth += (dice.Swing() - smooth) * (1 - layer.damping * 0.8f);
            string[i] = smooth * 1.4f;
        }
        written = period;
    }

    float Vibrate(float frequency)
    {
        // Each round mixes two neighbours, which lets the high overtones die first and takes its share of the time.
        const float blur = 0.08f + 0.42f * layer.damping;
        const float delay = std::clamp(SampleRate / frequency - 1 - blur, 2.f, static_cast<float>(string.size() - 4));
        const size_t whole = static_cast<size_t>(delay);
        const float rest = delay - static_cast<float>(whole);
        const size_t size = string.size();
        const float a = string[(written + size - whole) % size];
        const float b = string[(written + size - whole - 1) % size];
        const float now = a + (b - a) * rest;
        const float mean = now + (before - now) * blur;
        before = now;
        written = (written + 1) % size;
        string[written] = mean * 0.9985f;
        return now;
    }

    const Layer& layer;
    Dice dice;
    float phase = 0, modulator = 0, width = 0.5f, depth = 0, held = 0;
    float pink[3] = {}, clang[6] = {};
    std::vector<float> string;
    size_t written = 0;
    float before = 0;
    std::optional<Mouth::Voice> voice;
};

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
    for (float step; steps >> step;)
        repeats.Steps.push_back(step);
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
        {"sine", Wave::Sine},     {"triangle", Wave::Triangle}, {"saw", Wave::Saw},       {"pulse", Wave::Pulse},
        {"white", Wave::White},   {"pink", Wave::Pink},         {"rumble", Wave::Rumble}, {"grit", Wave::Grit},
        {"crackle", Wave::Crackle}, {"metal", Wave::Metal},     {"string", Wave::String}, {"mouth", Wave::Mouth},
    };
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
        words = std::make_shared<std::vector<float>>(speech.Say());
    }
}

void Layer::ReadEnvelope(Recipe& recipe)
{
    const float spoken = words ? static_cast<float>(words->size()) / SampleRate : 0;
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
    Dice dice(note.Seed);
    Note turn = note;
    turn.Stretch *= stretch;
    for (int i = 0; i < repeats.Times; i++) {
        const float early = i > 0 ? repeats.Loose * dice.Swing() : 0;
        const float at = (start + (static_cast<float>(i) + early) * repeats.Every) * note.Stretch;
        turn.Seed = Mixed(note.Seed, static_cast<uint32_t>(i));
        turn.Tune = note.Tune + repeats.Tune * static_cast<float>(i);
        if (!repeats.Steps.empty())
            turn.Tune += repeats.Steps[i % repeats.Steps.size()];
        Signal once = PlayOnce(turn);
        all.Mix(once, Samples(std::max(at, 0.f)), FromDecibels(repeats.Gain * static_cast<float>(i)));
    }
    effects.Apply(all);
    for (size_t i = 0; i < all.Length(); i++) {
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
    part.Tune += tune.First();
    for (size_t i = 0; i < layers.size(); i++) {
        part.Seed = Mixed(note.Seed, static_cast<uint32_t>(i) + 77);
        group.Mix(layers[i].Play(part));
    }
    return group;
}

float Layer::FrequencyAt(float time, const Note& note) const
{
    float frequency = note.Frequency > 0 ? note.Frequency : pitch.At(time);
    if (note.From > 0 && time < GlideSeconds)
        frequency *= std::pow(note.From / note.Frequency, 1 - time / GlideSeconds);
    float semitones = tune.At(time) + note.Tune;
    if (vibrato.Depth > 0 && time > vibrato.After)
        semitones += vibrato.Depth * std::sin(TwoPi * vibrato.Rate.First() * (time - vibrato.After))
            * std::min(1.f, (time - vibrato.After) * 4);
    return semitones == 0 ? frequency : frequency * SemitonesToRatio(semitones);
}

// `released` is when the key was let go.
float Layer::EnvelopeAt(float time, float released) const
{
    const float held = std::min(time, released);
    float level = 1;
    if (held < attack)
        level = held / attack;
    else if (held > attack + hold)
        level = sustain + (1 - sustain) * Decay((held - attack - hold) / decay);
    return time > released ? level * Decay((time - released) / release) : level;
}

float Layer::Duration(const Note& note) const
{
    const float faded = attack + hold + decay;
    const float released = note.Length > 0 ? note.Length / note.Stretch + release : faded;
    return sustain > 0 ? released : std::min(faded, released);
}

Signal Layer::PlayTone(const Note& note) const
{
    const size_t length = Samples(Duration(note) * note.Stretch);
    Signal signal(length);
    const float released = note.Length > 0 ? note.Length / note.Stretch : 1e9f;
    const bool wide = spread > 0 && voices > 1;

    std::vector<Source> sources;
    std::vector<float> ratios, lefts, rights;
    for (int i = 0; i < voices; i++) {
        const float place = voices > 1 ? 2.f * static_cast<float>(i) / static_cast<float>(voices - 1) - 1 : 0;    // -1..1
        sources.emplace_back(*this, Mixed(note.Seed, static_cast<uint32_t>(i) + 1), FrequencyAt(0, note));
        ratios.push_back(SemitonesToRatio(place * detune / 100));
        const float side = (i % 2 ? -place : place) * spread;
        const float share = 1 / std::sqrt(static_cast<float>(voices));
        lefts.push_back(share * std::min(1.f, 1 - side));
        rights.push_back(share * std::min(1.f, 1 + side));
    }

    const float base = FrequencyAt(0, note);
    const float opening = (note.Frequency > 0 ? std::pow(base / 261.6f, follow) : 1) * std::exp2((note.Velocity - 1) * touch * 3);
    Filter lows[2], steeps[2], highs[2], bands[2];
    float frequency = base, pulse = 0, spoken = 0;
    for (size_t i = 0; i < length; i++) {
        const float time = static_cast<float>(i) / SampleRate / note.Stretch;
        if (i % ControlStep == 0) {
            frequency = FrequencyAt(time, note);
            for (Source& source : sources)
                source.Move(time);
            for (int side = 0; side < (wide ? 2 : 1); side++) {
                if (low) {
                    lows[side].Set(low->At(time) * opening, resonance);
                    steeps[side].Set(low->At(time) * opening, 0);
                }
                if (high)
                    highs[side].Set(high->At(time) * opening, band || low ? 0 : resonance);
                if (band)
                    bands[side].Set(band->At(time) * opening, resonance);
            }
            pulse += tremolo.Rate.At(time) * ControlStep / SampleRate;
        }

        float channels[2] = {};
        if (words) {
            const size_t at = static_cast<size_t>(spoken);
            if (at + 1 < words->size())
                channels[0] = (*words)[at] + ((*words)[at + 1] - (*words)[at]) * (spoken - static_cast<float>(at));
            spoken += SemitonesToRatio(tune.At(time) + note.Tune) / note.Stretch;
        } else {
            for (size_t k = 0; k < sources.size(); k++) {
                const float sample = sources[k].Next(frequency * ratios[k]);
                channels[0] += sample * lefts[k];
                channels[1] += sample * rights[k];
            }
        }

        float level = EnvelopeAt(time, released) * note.Velocity;
        if (tremolo.Depth > 0) {
            const float swing = 0.5f + 0.5f * std::cos(TwoPi * (pulse - std::floor(pulse)));
            level *= 1 - tremolo.Depth * (1 - (tremolo.Sharp ? swing * swing * swing : swing));
        }
        for (int side = 0; side < (wide ? 2 : 1); side++) {
            float sample = channels[side];
            if (low)
                sample = lows[side].Low(sample);
            if (low && steep)
                sample = steeps[side].Low(sample);
            if (high)
                sample = highs[side].High(sample);
            if (band)
                sample = bands[side].Band(sample);
            channels[side] = sample * level;
        }
        signal.Left[i] = channels[0];
        signal.Right[i] = wide ? channels[1] : channels[0];
    }
    return signal;
}
