/*
 * Renders each entry of a sounds file into an ogg file of its own. ForgeSound plays the layers,
 * trims the result, brings it to the loudness of its category and limits it. Trimming comes first,
 * so that the loudness is measured on what remains.
 */
#include "Finish.h"
#include "Forge.h"
#include "Layer.h"
#include "Loudness.h"
#include "OggFile.h"

#include <fmt/format.h>

namespace {

uint32_t SeedOf(const std::string& name)
{
    // An FNV-1a hash of the name: a sound keeps its noise when others are added or moved.
    uint32_t seed = 2166136261u;
    for (const char letter : name)
        seed = (seed ^ static_cast<unsigned char>(letter)) * 16777619u;
    return seed;
}

void ForgeSound(
    const std::string& name, YAML::Node recipe, const std::string& usualCategory, Kit& kit, const std::filesystem::path& folder)
{
    const std::string category = recipe["category"] ? recipe["category"].as<std::string>() : usualCategory;
    const float level = recipe["level"] ? recipe["level"].as<float>() : 0;
    // Taken out before the rest is played as a layer.
    for (const char* field : {"category", "level", "vary", "group", "who"})
        recipe.remove(field);
    Recipe mix(kit.Find("mix/" + category), kit);

    Signal signal = Layer(Recipe(recipe, kit)).Play({.Seed = SeedOf(name)});
    RemoveRumble(signal);
    CutSilence(signal);
    // With a loudness of -18, a level of 3 and a measured -25, the gain is 10 decibels.
    signal.Scale(FromDecibels(mix.Number("loudness") + level - LoudestMoment(signal)));
    Limit(signal, FromDecibels(mix.Number("ceiling")));
    WriteOgg(signal, After::Silence, folder / (name + ".ogg"));
}

}

void ForgeSounds(const std::filesystem::path& source, Kit& kit, const std::filesystem::path& folder)
{
    Recipe file(YAML::LoadFile(source.string()), kit);
    const std::string category = file.Text("category");
    file.Text("who"); // goes into the table
    for (const auto& entry : file.Raw("sounds")) {
        const std::string name = entry.first.Scalar();
        try {
            ForgeSound(name, entry.second, category, kit, folder);
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}: {}", name, error.what()));
        }
    }
    file.Finish();
}
