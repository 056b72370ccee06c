/*
 * Works on signals in place: a high pass takes away the deep end, quiet edges are cut by their
 * level relative to the peak, and a limiter looks ahead to turn peaks down before they arrive. The
 * functions share no state. Cuts and limiting factors are the same for both channels, so that left
 * and right stay in step.
 */
#include "Finish.h"
#include "Filter.h"

static constexpr float DeepestHertz = 28;
static constexpr float Silence = 0.002f; // of the peak
static constexpr float FadeSeconds = 0.012f;
static constexpr float LookAheadSeconds = 0.003f;

void RemoveRumble(Signal& signal)
{
    for (std::vector<float>* channel : {&signal.Left, &signal.Right}) {
        Filter filter;
        filter.Set(DeepestHertz, 0);
        for (float& sample : *channel)
            sample = filter.High(sample);
    }
}

void CutSilence(Signal& signal)
{
    // In an all-zero signal no sample lies above this, so everything is cut and both channels end
    // up empty.
    const float floor = signal.Peak() * Silence;
    const auto loud = [&](size_t i) { return std::max(std::abs(signal.Left[i]), std::abs(signal.Right[i])) > floor; };
    size_t first = 0, last = signal.Length();
    while (first < last && !loud(first))
        first++;
    while (last > first && !loud(last - 1))
        last--;
    for (std::vector<float>* channel : {&signal.Left, &signal.Right}) {
        // The end goes first, because erasing the start would shift the position that `last`
        // stands for.
        channel->erase(channel->begin() + last, channel->end());
        channel->erase(channel->begin(), channel->begin() + first);
        const size_t fade = std::min(Samples(FadeSeconds), channel->size());
        for (size_t i = 0; i < fade; i++)
            channel->end()[-1 - static_cast<ptrdiff_t>(i)] *= static_cast<float>(i) / fade;
    }
}

void Limit(Signal& signal, float ceiling)
{
    if (signal.Peak() <= ceiling)
        return;
    const size_t ahead = Samples(LookAheadSeconds);
    const size_t length = signal.Length();
    // Each sample takes the smallest factor that is needed in the time ahead. A sliding mean of that length smooths the factors.
    std::vector<float> needed(length + ahead, 1);
    for (size_t i = 0; i < length; i++)
        needed[i] = std::min(1.f, ceiling / std::max({std::abs(signal.Left[i]), std::abs(signal.Right[i]), 1e-9f}));
    const float recover = 1 - std::exp(-1 / (0.08f * SampleRate));
    std::vector<float> held(length + ahead, 1);
    float level = 1;
    for (size_t i = 0; i < length; i++) {
        const float least = *std::min_element(needed.begin() + i, needed.begin() + i + ahead);
        // Drops at once but recovers over about 80 ms, so the level never exceeds `least`. Each
        // value in the mean below is thus low enough for the current sample.
        level = least < level ? least : level + (least - level) * recover;
        held[i] = level;
    }
    double sum = 0;
    for (size_t i = 0; i < length; i++) {
        sum += held[i] - (i >= ahead ? held[i - ahead] : 0);
        const float factor = static_cast<float>(sum / std::min(i + 1, ahead));
        signal.Left[i] *= factor;
        signal.Right[i] *= factor;
    }
}
