/*
 * Makes the raw samples of one voice. The constructor sets up what lasts for the whole note, such
 * as the random start, the mouth or the plucked string. Move then reads the curves into plain
 * fields, and Next advances the phase and picks the wave. Move must run before the first Next,
 * because the frequency is 0 until then and the string divides by it.
 */
#include "Layer.Source.h"
#include "Harmony.h"

static constexpr float LowestString = 25; // Hz

// Rounds the corner of a jump, which would otherwise sound metallic at high pitches.
static float Corner(float phase, float step)
{
    // Bends the last sample before a jump and the first one after it towards each other. At phase
    // 0 this gives -1 and just before 1 it gives +1, so a saw meets at 0 from both sides.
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

static float PulseWave(float phase, float step, float width)
{
    // The phase as seen from the falling edge, so that the same rounding works there.
    const float second = phase >= width ? phase - width : phase - width + 1;
    // The last term removes the wave's mean, which would otherwise be an offset: at a width of
    // 0.25 the mean is -0.5.
    return (phase < width ? 1.f : -1.f) + Corner(phase, step) - Corner(second, step) - (2 * width - 1);
}

Layer::Source::Source(const Layer& layer, const Note& note, uint32_t seed, float ratio)
    : layer(layer)
    , note(note)
    , ratio(ratio)
    , chance(seed)
{
    // Voices that all started at phase 0 would begin as one loud wave. A single voice keeps phase
    // 0 and a repeatable start.
    if (layer.voices > 1)
        phase = chance.Unit();
    if (layer.wave == Wave::Mouth)
        mouth.emplace(*layer.mouth, seed);
    if (layer.wave == Wave::String)
        Pluck(layer.FrequencyAt(0, note));
}

void Layer::Source::Move(float time)
{
    frequency = layer.FrequencyAt(time, note) * ratio;
    width = layer.pulseWidth.At(time);
    depth = layer.modulationDepth.At(time) * layer.Brightness(note);
    if (mouth)
        mouth->Move(time);
    if (layer.words)
        speed = SemitonesToRatio(layer.tune.At(time) + note.Tune) / note.Stretch;
}

float Layer::Source::Next()
{
    // Keeps the phase from turning more than once per sample, however high the pitch.
    const float step = std::min(frequency / SampleRate, 0.49f);
    phase += step;
    const bool turned = phase >= 1;
    if (turned)
        phase -= std::floor(phase);
    switch (layer.wave) {
    case Wave::Sine:
        return std::sin(TwoPi * phase + Modulation(step));
    case Wave::Triangle:
        return 1 - 4 * std::abs(phase - 0.5f);
    case Wave::Saw:
        return 2 * phase - 1 - Corner(phase, step);
    case Wave::Pulse:
        return PulseWave(phase, step, width);
    case Wave::White:
        return chance.Swing();
    case Wave::Pink:
        return Pink();
    case Wave::Rumble:
        return Rumble();
    case Wave::Grit:
        // Takes a new random value once per period and holds it in between.
        return held = turned ? chance.Swing() : held;
    case Wave::Crackle:
        // Here the pitch sets how often a click comes, not how it sounds.
        return chance.Unit() < step ? chance.Swing() * 2 : 0;
    case Wave::Metal:
        return Clang(step);
    case Wave::String:
        return Vibrate();
    case Wave::Mouth:
        return mouth->Next(frequency);
    case Wave::Words:
        return Speak();
    }
    return 0;
}

float Layer::Source::Modulation(float step)
{
    if (layer.modulationRatio == 0)
        return 0;
    modulator += step * layer.modulationRatio;
    modulator -= std::floor(modulator);
    return depth * std::sin(TwoPi * modulator);
}

float Layer::Source::Pink()
{
    const float white = chance.Swing();
    // Adds up three smoothed copies of the same noise, each with a different memory, so that deep
    // tones outweigh high ones.
    noise[0] = 0.99765f * noise[0] + white * 0.0990460f;
    noise[1] = 0.96300f * noise[1] + white * 0.2965164f;
    noise[2] = 0.57000f * noise[2] + white * 1.0526913f;
    return (noise[0] + noise[1] + noise[2] + white * 0.1848f) * 0.25f;
}

float Layer::Source::Rumble()
{
    noise[0] = noise[0] * 0.996f + chance.Swing() * 0.09f;
    return noise[0];
}

// Six square waves that are out of tune with each other, for cymbals and struck iron.
float Layer::Source::Clang(float step)
{
    static constexpr float Ratios[] = {1, 1.3420f, 1.2312f, 1.6532f, 1.9523f, 2.1523f};
    static_assert(std::size(Ratios) == std::size(decltype(clang){}));
    float sum = 0;
    for (size_t i = 0; i < std::size(Ratios); i++) {
        clang[i] += step * Ratios[i];
        clang[i] -= std::floor(clang[i]);
        // The highest ratio more than doubles the step, so it is limited again here.
        sum += PulseWave(clang[i], std::min(step * Ratios[i], 0.49f), 0.5f);
    }
    return sum / 4;
}

// Fills a plucked string with one period of noise. Vibrate repeats it, a little softer each time.
void Layer::Source::Pluck(float pitch)
{
    const size_t period = static_cast<size_t>(SampleRate / std::max(pitch, LowestString));
    // Room for twice the first period, so that the pitch can later fall by about an octave before
    // Vibrate's clamp stops it.
    string.resize(2 * period + 8);
    float smooth = 0;
    for (size_t i = 0; i <= period; i++) {
        smooth += (chance.Swing() - smooth) * (1 - layer.damping * 0.8f);
        string[i] = smooth * 1.4f;
    }
    newest = period;
}

float Layer::Source::Vibrate()
{
    // Each repeat mixes neighbouring samples, so that high overtones die first. The mixing delays the wave by `blur` samples.
    const float blur = 0.08f + 0.42f * layer.damping;
    // The repeat takes delay, plus 1 for writing ahead of the newest sample, plus blur. For a
    // period of 100 samples and a damping of 0.5, that is 98.71 + 1 + 0.29.
    const float delay = std::clamp(SampleRate / frequency - 1 - blur, 2.f, static_cast<float>(string.size() - 4));
    const size_t whole = static_cast<size_t>(delay);
    const size_t size = string.size();
    // Adding size first keeps the unsigned index from dropping below zero.
    const float a = string[(newest + size - whole) % size];
    const float b = string[(newest + size - whole - 1) % size];
    const float now = a + (b - a) * (delay - static_cast<float>(whole));
    const float mixed = now + (before - now) * blur;
    before = now;
    newest = (newest + 1) % size;
    // The loss counts once per period, so high strings die sooner: at 440 Hz this factor alone
    // leaves about half after a second.
    string[newest] = mixed * 0.9985f;
    return now;
}

float Layer::Source::Speak()
{
    const std::vector<float>& words = *layer.words;
    const size_t at = static_cast<size_t>(spoken);
    // Reading between two samples needs a next one. After the last word the voice stays silent.
    if (at + 1 >= words.size())
        return 0;
    const float sample = words[at] + (words[at + 1] - words[at]) * (spoken - static_cast<float>(at));
    spoken += speed;
    return sample;
}
