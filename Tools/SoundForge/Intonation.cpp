#include "Intonation.h"
#include "Signal.h"

namespace {

constexpr size_t Hop = SampleRate / 200; // between two measurements of the voice
constexpr float Voiced = 0.55f;          // how much a wave must repeat itself to count as a voice with a pitch

// Periods are searched for in a quarter of the samples: this is as reliable, and sixteen times as fast.
constexpr size_t Coarse = 4;
constexpr size_t LongestPeriod = SampleRate / Coarse / 50, ShortestPeriod = SampleRate / Coarse / 350;

std::vector<float> Coarsened(const std::vector<float>& speech)
{
    std::vector<float> coarse(speech.size() / Coarse);
    for (size_t i = 0; i < coarse.size() * Coarse; i++)
        coarse[i / Coarse] += speech[i] / Coarse;
    return coarse;
}

// Returns the length of the voice's period around a sample, or 0 for hisses and silence.
size_t PeriodAt(const std::vector<float>& speech, size_t at)
{
    const size_t window = LongestPeriod;
    if (at < window || at + 2 * window >= speech.size())
        return 0;
    const float* here = speech.data() + at - window / 2;
    const auto product = [&](size_t first, size_t second) {
        float sum = 0;
        for (size_t i = 0; i < window; i++)
            sum += here[i + first] * here[i + second];
        return sum;
    };
    const float own = product(0, 0);
    if (own < 5e-4f)
        return 0;
    std::vector<float> likeness(LongestPeriod + 1);
    float best = 0;
    for (size_t shift = ShortestPeriod; shift <= LongestPeriod; shift++) {
        likeness[shift] = product(0, shift) / std::sqrt(own * product(shift, shift) + 1e-9f);
        best = std::max(best, likeness[shift]);
    }
    if (best < Voiced)
        return 0;
    // The wave repeats after two periods as well as after one, so the shortest good length is the period.
    for (size_t shift = ShortestPeriod + 1; shift < LongestPeriod; shift++)
        if (likeness[shift] > best * 0.9f && likeness[shift] >= likeness[shift - 1] && likeness[shift] >= likeness[shift + 1])
            return shift;
    return 0;
}

// A beat of the vocal cords. Where they rest, in hisses and silence, there is one every few milliseconds.
struct Beat {
    size_t At;
    size_t Period;
    bool IsVoiced;
};

std::vector<Beat> FindBeats(const std::vector<float>& speech)
{
    const std::vector<float> coarse = Coarsened(speech);
    std::vector<Beat> beats;
    size_t at = 0;
    while (at + Hop < speech.size()) {
        const size_t period = PeriodAt(coarse, at / Coarse) * Coarse;
        if (period == 0) {
            beats.push_back({at, Hop, false});
            at += Hop;
            continue;
        }
        // Puts the beat on the highest point of its period, so that the pieces fit each other.
        const size_t from = beats.empty() || !beats.back().IsVoiced ? at : at - period / 5;
        const size_t to = std::min(from + (from == at ? period : period * 2 / 5), speech.size());
        const size_t top = static_cast<size_t>(std::max_element(speech.begin() + from, speech.begin() + to) - speech.begin());
        beats.push_back({top, period, true});
        at = top + period;
    }
    return beats;
}

}

std::vector<float> Intoned(const std::vector<float>& speech, const Curve& pitch, float octave)
{
    const std::vector<Beat> beats = FindBeats(speech);
    const float shift = std::exp2(octave);
    std::vector<float> sung(speech.size() + Hop);
    double at = 0;
    for (size_t next = 0; at < static_cast<double>(speech.size()) && next < beats.size();) {
        while (next + 1 < beats.size()
            && std::abs(static_cast<double>(beats[next + 1].At) - at) <= std::abs(static_cast<double>(beats[next].At) - at))
            next++;
        const Beat& beat = beats[next];
        const double step = beat.IsVoiced ? SampleRate / (pitch.At(static_cast<float>(at) / SampleRate) * shift)
                                          : static_cast<double>(beat.Period);
        // Adds a piece of two periods, faded in and out, at its new place.
        const ptrdiff_t reach
            = static_cast<ptrdiff_t>(beat.IsVoiced ? std::min(static_cast<double>(beat.Period), step * 1.3) : step);
        const ptrdiff_t to = static_cast<ptrdiff_t>(at);
        for (ptrdiff_t i = -reach; i < reach; i++) {
            const ptrdiff_t source = static_cast<ptrdiff_t>(beat.At) + i, target = to + i;
            if (source < 0 || target < 0 || source >= static_cast<ptrdiff_t>(speech.size())
                || target >= static_cast<ptrdiff_t>(sung.size()))
                continue;
            sung[target]
                += speech[source] * (0.5f + 0.5f * std::cos(TwoPi / 2 * static_cast<float>(i) / static_cast<float>(reach)));
        }
        at += step;
    }
    return sung;
}
