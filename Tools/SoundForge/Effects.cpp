/*
 * Builds a chain of audio effects from a recipe and runs it over a stereo signal. Read picks an
 * effect by the first name of an entry and returns a function that holds its settings; Apply calls
 * these functions in the order of the entries, each working on the result of the one before.
 * Filters, phases and delay lines are created inside the call, so nothing carries over from one
 * signal to the next. TreatLoop runs a treatment over a loop as if it had already been playing, so
 * that the end of the loop rings on into its start.
 */
#include "Effects.h"
#include "Filter.h"
#include "Room.h"

#include <fmt/format.h>

namespace {

using Effect = std::function<void(Signal&)>;

constexpr float PreRollSeconds = 8;     // how much of a loop's end is sent through the effects before its start
constexpr float PostRollSeconds = 0.02; // how much of its start is sent through them after its end

// Calls the same function object for left and then right. Chorus and Phaser rely on this order
// when they shift the swing for the second channel.
template <class Function> void EachChannel(Signal& signal, Function function)
{
    function(signal.Left);
    function(signal.Right);
}

// Distorts as valves do: softly, and a little unevenly. Averages the curve between two samples, which avoids aliasing.
Effect Drive(float decibels)
{
    const float gain = FromDecibels(decibels);
    // Evens out the level that the gain adds. At 0 dB the factor is 1 / tanh(0.6), about 1.86; at
    // 20 dB it is close to 1. The lower limit of 0.6 keeps it from growing without bound when the
    // drive is negative.
    const float back = 1 / std::tanh(std::max(gain * 0.6f, 0.6f));
    return [=](Signal& signal) {
        EachChannel(signal, [=](std::vector<float>& samples) {
            constexpr double Bias = 0.08;
            // The integral of tanh, apart from a constant that cancels out in the differences.
            // Written this way, it does not overflow for large x as cosh would.
            const auto area = [](double x) { return std::abs(x) + std::log1p(std::exp(-2 * std::abs(x))); };
            // What the curve gives for silence. Subtracting it keeps a silent input at zero in
            // spite of the bias.
            const double rest = std::tanh(Bias);
            double before = Bias, areaBefore = area(Bias);
            for (float& sample : samples) {
                const double x = sample * gain + Bias;
                const double areaNow = area(x);
                const double step = x - before;
                // The mean of tanh between the two inputs is the difference of the areas divided
                // by the step. For a tiny step that would be nearly 0 / 0, so the curve is read at
                // the midpoint instead.
                const double bent = std::abs(step) > 1e-5 ? (areaNow - areaBefore) / step : std::tanh((x + before) / 2);
                sample = static_cast<float>(bent - rest) * back;
                before = x;
                areaBefore = areaNow;
            }
        });
    };
}

Effect Crush(Recipe recipe)
{
    // With 8 bits there are 128 steps from 0 to 1, so samples are rounded to multiples of 1/128.
    const float steps = std::exp2(recipe.Number("bits", 8) - 1);
    const float hold = SampleRate / recipe.Number("rate", SampleRate);
    recipe.Finish();
    return [=](Signal& signal) {
        EachChannel(signal, [=](std::vector<float>& samples) {
            // The phase starts at 1 so that the very first sample is taken.
            float phase = 1, held = 0;
            for (float& sample : samples) {
                if (phase >= 1) {
                    // Keeps the fraction, so that a hold of 2.5 samples alternates between 3 and 2
                    // and is right on average.
                    phase -= std::floor(phase);
                    held = std::round(sample * steps) / steps;
                }
                phase += 1 / hold;
                sample = held;
            }
        });
    };
}

enum class Pass { Low, High, Band };

Effect PassFilter(Pass pass, const Curve& cutoff, float resonance)
{
    // The effect runs long after this function has returned, so it copies the cutoff. The inner
    // function runs at once and can refer to that copy.
    return [=](Signal& signal) {
        EachChannel(signal, [&](std::vector<float>& samples) {
            Filter filter;
            for (size_t i = 0; i < samples.size(); i++) {
                // A moving cutoff is read again every 32 samples, which saves work. A fixed one is
                // set just once, before the first sample.
                if (i % 32 == 0 && (i == 0 || !cutoff.IsFixed()))
                    filter.Set(cutoff.At(static_cast<float>(i) / SampleRate), resonance);
                samples[i] = pass == Pass::Low ? filter.Low(samples[i])
                    : pass == Pass::High       ? filter.High(samples[i])
                                               : filter.Band(samples[i]);
            }
        });
    };
}

Effect Equaliser(const Biquad& shape)
{
    return [=](Signal& signal) {
        EachChannel(signal, [&](std::vector<float>& samples) {
            // Filtering changes the state of a Biquad, so each channel starts from its own unused
            // copy.
            Biquad filter = shape;
            for (float& sample : samples)
                sample = filter(sample);
        });
    };
}

Effect Bell(Recipe recipe)
{
    const Biquad shape = Biquad::Bell(recipe.Number("at"), recipe.Number("gain"), recipe.Number("q", 0.8f));
    recipe.Finish();
    return Equaliser(shape);
}

Effect Shelf(Recipe recipe)
{
    const float gain = recipe.Number("gain");
    // If a recipe has both "below" and "above", "below" is the one that counts.
    const Biquad shape
        = recipe.Has("below") ? Biquad::LowShelf(recipe.Number("below"), gain) : Biquad::HighShelf(recipe.Number("above"), gain);
    recipe.Finish();
    return Equaliser(shape);
}

// In a loop, the swing must be back where it began when the loop ends, so the rate is rounded to
// whole swings, at least one. A rate of 0.6 in a loop of 4 seconds means 2.4 swings; these become
// 2, and the rate 0.5. Without a loop the rate stays as it is.
float WholeSwings(float rate, float loopSeconds)
{
    return loopSeconds > 0 ? std::max(1.f, std::round(rate * loopSeconds)) / loopSeconds : rate;
}

Effect Chorus(Recipe recipe, float loopSeconds)
{
    const float rate = WholeSwings(recipe.Number("rate", 0.6f), loopSeconds);
    const float depth = recipe.Number("depth", 0.003f) * SampleRate;
    const float mix = recipe.Number("mix", 0.4f);
    recipe.Finish();
    return [=](Signal& signal) {
        // The delay swings between 7 ms and 7 ms plus twice the depth. It is thus always longer
        // than one sample, which keeps index + 1 from going past the current sample.
        const float base = 0.007f * SampleRate + depth;
        float side = 0;
        EachChannel(signal, [&](std::vector<float>& samples) {
            // The voices read from a copy, because samples is overwritten on the way and would
            // feed the chorus back into itself.
            const std::vector<float> dry = samples;
            for (size_t i = 0; i < dry.size(); i++) {
                float sum = 0;
                for (int voice = 0; voice < 2; voice++) {
                    // Counted in double and cut to its fraction before the sine, so the swing
                    // stays exact in long signals.
                    const double turn = static_cast<double>(i) * rate / SampleRate + side + voice * 0.37;
                    const float delay = base + depth * std::sin(TwoPi * static_cast<float>(turn - std::floor(turn)));
                    const double position = static_cast<double>(i) - delay;
                    // The voice would reach back to before the start, where there is nothing to
                    // add yet.
                    if (position < 0)
                        continue;
                    const size_t index = static_cast<size_t>(position);
                    sum += dry[index] + (dry[index + 1] - dry[index]) * static_cast<float>(position - static_cast<double>(index));
                }
                samples[i] = dry[i] * (1 - mix * 0.4f) + sum * mix * 0.6f;
            }
            // The right channel swings a quarter turn ahead of the left, which spreads the sound.
            side += 0.25f;
        });
    };
}

Effect Phaser(Recipe recipe, float loopSeconds)
{
    const float rate = WholeSwings(recipe.Number("rate", 0.3f), loopSeconds);
    const float low = recipe.Number("low", 300), high = recipe.Number("high", 2400);
    const float again = recipe.Number("again", 0.5f);
    const float mix = recipe.Number("mix", 0.5f);
    recipe.Finish();
    return [=](Signal& signal) {
        float side = 0;
        EachChannel(signal, [&](std::vector<float>& samples) {
            constexpr int Stages = 6;
            float memory[Stages] = {}, wet = 0, share = 0;
            for (size_t i = 0; i < samples.size(); i++) {
                if (i % 16 == 0) {
                    const double turn = static_cast<double>(i) * rate / SampleRate + side;
                    const float sweep = 0.5f + 0.5f * std::sin(TwoPi * static_cast<float>(turn - std::floor(turn)));
                    // The sweep moves by ratio: halfway between 300 and 2400 it is at about 849,
                    // not at 1350.
                    const float t = std::tan(std::numbers::pi_v<float> * low * std::pow(high / low, sweep) / SampleRate);
                    share = (t - 1) / (t + 1);
                }
                // At this point wet still holds the output for the previous sample, which is fed
                // back by the share in again.
                wet = samples[i] + wet * again;
                // Each stage is an all-pass filter: it shifts the phase but keeps the level. The
                // moving notches arise only when the result is mixed with the dry sample below.
                for (float& state : memory) {
                    const float output = share * wet + state;
                    state = wet - share * output;
                    wet = output;
                }
                samples[i] += (wet - samples[i]) * mix;
            }
            side += 0.2f;
        });
    };
}

Effect Echo(Recipe recipe, float stepSeconds)
{
    const size_t length = Samples(recipe.Has("steps") ? recipe.Number("steps") * stepSeconds : recipe.Number("time", 0.25f));
    const float again = recipe.Number("again", 0.35f);
    const float mix = recipe.Number("mix", 0.25f);
    const float low = recipe.Number("low", 4000), high = recipe.Number("high", 200);
    recipe.Finish();
    return [=](Signal& signal) {
        // Counts how many times again must be multiplied by itself to fall below 0.003. For 0.35
        // that is 6, so the signal grows by six delay lengths. The clamp keeps the logarithm away
        // from zero and infinity.
        const size_t tail = length * static_cast<size_t>(std::ceil(std::log(0.003f) / std::log(std::clamp(again, 0.01f, 0.95f))));
        signal.Resize(signal.Length() + tail);
        std::vector<float> left(length), right(length);
        Filter lowLeft, lowRight, highLeft, highRight;
        lowLeft.Set(low, 0), lowRight.Set(low, 0), highLeft.Set(high, 0), highRight.Set(high, 0);
        for (size_t i = 0; i < signal.Length(); i++) {
            // The repeats alternate between left and right.
            const float lateLeft = left[i % length], lateRight = right[i % length];
            // The slot still holds what was written one delay length ago, and both late values are
            // read before it is overwritten. The input goes into the left line, the left line
            // feeds the right one, and the right one returns to the left, weakened by again. The
            // signal is read before the repeats are added to it, so mix has no effect on the
            // feedback.
            left[i % length] = highLeft.High(lowLeft.Low((signal.Left[i] + signal.Right[i]) * 0.5f + lateRight * again));
            right[i % length] = highRight.High(lowRight.Low(lateLeft));
            signal.Left[i] += lateLeft * mix;
            signal.Right[i] += lateRight * mix;
        }
    };
}

Effect Reverberate(Recipe recipe)
{
    const float size = recipe.Number("size", 0.5f);
    const float decay = recipe.Number("decay", 0.6f);
    const float low = recipe.Number("low", 5000), high = recipe.Number("high", 180);
    const float mix = recipe.Number("mix", 0.2f);
    const size_t wait = Samples(recipe.Number("wait", 0));
    recipe.Finish();
    return [=](Signal& signal) {
        const size_t dry = signal.Length();
        signal.Resize(dry + wait + Samples(decay * 1.1));
        Room room(size, decay, low);
        Filter highLeft, highRight;
        highLeft.Set(high, 0), highRight.Set(high, 0);
        // The reverberation starts after the waiting time. It is kept apart until the whole dry signal has been read.
        std::vector<float> wetLeft(signal.Length()), wetRight(signal.Length());
        // Starting at wait keeps i - wait from dropping below zero, which an unsigned index cannot
        // hold.
        for (size_t i = wait; i < signal.Length(); i++) {
            room.Push(highLeft.High(signal.Left[i - wait]), highRight.High(signal.Right[i - wait]));
            wetLeft[i] = room.Left();
            wetRight[i] = room.Right();
        }
        for (size_t i = 0; i < signal.Length(); i++) {
            signal.Left[i] += wetLeft[i] * mix;
            signal.Right[i] += wetRight[i] * mix;
        }
    };
}

Effect Squeeze(Recipe recipe)
{
    const float above = recipe.Number("above", -18);
    // A ratio of 4 gives 0.75. A level of -10 dB is 8 dB above -18, so it is lowered by 6 dB and
    // ends up 2 dB above.
    const float slope = 1 - 1 / recipe.Number("ratio", 4);
    // The part of the distance that remains after one sample. After the attack time, about 37% of
    // it is left.
    const float attack = std::exp(-1 / (recipe.Number("attack", 0.004f) * SampleRate));
    const float release = std::exp(-1 / (recipe.Number("release", 0.12f) * SampleRate));
    const float gain = recipe.Number("gain", 0);
    recipe.Finish();
    return [=](Signal& signal) {
        float reduction = 0;
        for (size_t i = 0; i < signal.Length(); i++) {
            // The louder channel sets the reduction for both, so the sound does not wander to one
            // side.
            const float level = std::max(std::abs(signal.Left[i]), std::abs(signal.Right[i]));
            // Near silence has no useful level in decibels, and zero has none at all, so nothing
            // is reduced there.
            const float wanted = level > 1e-5f ? std::max(ToDecibels(level) - above, 0.f) * slope : 0;
            // Moves towards the wanted reduction, with the attack time while it grows and the
            // release time while it shrinks.
            reduction = wanted + (reduction - wanted) * (wanted > reduction ? attack : release);
            const float factor = FromDecibels(gain - reduction);
            signal.Left[i] *= factor;
            signal.Right[i] *= factor;
        }
    };
}

Effect Ring(Recipe recipe)
{
    const Curve pitch = recipe.Sweep("pitch", 60);
    const float mix = recipe.Number("mix", 0.5f);
    recipe.Finish();
    return [=](Signal& signal) {
        float phase = 0;
        for (size_t i = 0; i < signal.Length(); i++) {
            // Adds up the pitch sample by sample, so a sweep bends the wave without jumps. Taking
            // off whole turns keeps the phase small and precise.
            phase += pitch.At(static_cast<float>(i) / SampleRate) / SampleRate;
            phase -= std::floor(phase);
            const float factor = 1 - mix + mix * std::sin(TwoPi * phase);
            signal.Left[i] *= factor;
            signal.Right[i] *= factor;
        }
    };
}

Effect Width(float width)
{
    return [=](Signal& signal) {
        for (size_t i = 0; i < signal.Length(); i++) {
            // A width of 0 makes both sides equal, 1 changes nothing, and 2 turns left 1 and right
            // 0 into 1.5 and -0.5.
            const float middle = (signal.Left[i] + signal.Right[i]) / 2;
            const float side = (signal.Left[i] - signal.Right[i]) / 2 * width;
            signal.Left[i] = middle + side;
            signal.Right[i] = middle - side;
        }
    };
}

Effect Read(Recipe& entry, const Tempo& tempo)
{
    const std::vector<std::string> names = entry.Names();
    const std::string& name = names.front();
    if (name == "drive")
        return Drive(entry.Number(name));
    if (name == "gain")
        return [factor = FromDecibels(entry.Number(name))](Signal& signal) { signal.Scale(factor); };
    if (name == "low" || name == "high" || name == "band") {
        const Pass pass = name == "low" ? Pass::Low : name == "high" ? Pass::High : Pass::Band;
        const Curve cutoff = entry.Sweep(name);
        return PassFilter(pass, cutoff, entry.Number("resonance", pass == Pass::Band ? 0.5f : 0));
    }
    if (name == "width")
        return Width(entry.Number(name));
    if (name == "reverse" && entry.Yes(name))
        return [](Signal& signal) {
            EachChannel(signal, [](std::vector<float>& samples) { std::reverse(samples.begin(), samples.end()); });
        };
    if (name == "crush")
        return Crush(entry.Part(name));
    if (name == "bell")
        return Bell(entry.Part(name));
    if (name == "shelf")
        return Shelf(entry.Part(name));
    if (name == "chorus")
        return Chorus(entry.Part(name), tempo.LoopSeconds);
    if (name == "phaser")
        return Phaser(entry.Part(name), tempo.LoopSeconds);
    if (name == "echo")
        return Echo(entry.Part(name), tempo.StepSeconds);
    if (name == "room")
        return Reverberate(entry.Part(name));
    if (name == "squeeze")
        return Squeeze(entry.Part(name));
    if (name == "ring")
        return Ring(entry.Part(name));
    entry.Fail(fmt::format("there is no effect '{}'", name));
}

}

Effects::Effects(Recipe& recipe, const std::string& field, const Tempo& tempo)
{
    for (Recipe& entry : recipe.Parts(field)) {
        chain.push_back(Read(entry, tempo));
        // Comes after Read, which takes its values out of this same entry.
        entry.Finish();
    }
}

void Effects::Apply(Signal& signal) const
{
    for (const auto& effect : chain)
        effect(signal);
}

// The loop needs at least one sample, because its length is used as a divisor. The treatment may
// lengthen the signal, but must leave at least the lead-in and one full round.
void TreatLoop(Signal& loop, const std::function<void(Signal&)>& treatment)
{
    const size_t length = loop.Length();
    const size_t before = Samples(PreRollSeconds), after = Samples(PostRollSeconds);
    Signal rounds(before + length + after);
    for (size_t i = 0; i < rounds.Length(); i++) {
        // Adding length first keeps the unsigned difference from dropping below zero. With a
        // length of 10 and a lead-in of 25, copying starts at sample 5, runs through the loop two
        // and a half times, and reaches sample 0 at i = 25. A loop shorter than the lead-in is
        // thus repeated as often as needed.
        const size_t from = (i + length - before % length) % length;
        rounds.Left[i] = loop.Left[from];
        rounds.Right[i] = loop.Right[from];
    }
    treatment(rounds);
    // Cuts out the one round after the lead-in. Echoes from the rounds before it are already in
    // there, and whatever the treatment added at the end is dropped.
    std::copy_n(rounds.Left.begin() + before, length, loop.Left.begin());
    std::copy_n(rounds.Right.begin() + before, length, loop.Right.begin());
}
