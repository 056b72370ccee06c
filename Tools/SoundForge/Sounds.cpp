#include "Forge.h"
#include "Filter.h"
#include "Layer.h"
#include "Loudness.h"
#include "OggFile.h"

#include <fmt/format.h>

namespace {

constexpr float Silence = 0.002f;           // of the peak; what is quieter before and after a sound is cut off
constexpr float DeepestHertz = 28;

uint32_t SeedOf(const std::string& name)
{
    uint32_t seed = 2166136261u;
    for (const char letter : name)
        seed = (seed ^ static_cast<unsigned char>(letter)) * 16777619u;
    return seed;
}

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
    const float floor = signal.Peak() * Silence;
    const auto loud = [&](size_t i) { return std::max(std::abs(signal.Left[i]), std::abs(signal.Right[i])) > floor; };
    size_t first = 0, last = signal.Length();
    while (first < last && !loud(first))
        first++;
    while (last > first && !loud(last - 1))
        last--;
    for (std::vector<float>* channel : {&signal.Left, &signal.Right}) {
        channel->erase(channel->begin() + last, channel->end());
        channel->erase(channel->begin(), channel->begin() + first);
        const size_t fade = std::min(Samples(0.012), channel->size());
        for (size_t i = 0; i < fade; i++)
            channel->end()[-1 - static_cast<ptrdiff_t>(i)] *= static_cast<float>(i) / fade;
    }
}

}

void ForgeSounds(const std::filesystem::path& source, Kit& kit, const std::filesystem::path& folder)
{
    Recipe file(kit.Read(source), kit);
    const std::string usual = file.Text("category");
    const YAML::Node sounds = file.Raw("sounds");
    file.Finish();
    for (const auto& entry : sounds) {
        const std::string name = entry.first.Scalar();
        YAML::Node node = entry.second;
        const std::string category = node["category"] ? node["category"].as<std::string>() : usual;
        const float level = node["level"] ? node["level"].as<float>() : 0;
        for (const char* field : {"category", "level", "vary", "group"})
            node.remove(field);
        Recipe mix(kit.Find("mix/" + category), kit);

        Signal signal = Layer(Recipe(node, kit)).Play({.Seed = SeedOf(name)});
        RemoveRumble(signal);
        CutSilence(signal);
        signal.Scale(FromDecibels(mix.Number("loudness") + level - LoudestMoment(signal)));
        Limit(signal, FromDecibels(mix.Number("ceiling")));
        mix.Finish();
        WriteOgg(signal, folder / (name + ".ogg"));
    }
}
