/*
 * Turns the chunks of a street into indented text: one Level entry, then an entry for each chunk.
 * DescribeStreet walks the layers once and fills two strings side by side, the level, which lists
 * chunks by name, and the chunks themselves, which DescribeChunk writes with DescribePart. Names
 * are the only link between a layer's list and its chunks, and between a chunk's lists and its
 * children, so they have to be spelled the same in both places.
 */
#include "StreetTemplates.h"
#include "StreetParts.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

using namespace StreetLine;

namespace {

// A level starts a little to the left of its first entrance, so that there is some street to step back into.
constexpr int LevelStart = -200;

// Returns the game's number of a sorting layer. They count from back to front, and Default is 0.
int NumberOf(const std::string& layer)
{
    static const std::vector<std::string> names
        = {"Background_4", "Background_3", "Background_2", "Background_1", "Midground", "Default", "Foreground"};
    const auto found = std::find(names.begin(), names.end(), layer);
    if (found == names.end())
        throw std::runtime_error("no sorting layer is called " + layer);
    // Default has index 5, so Background_4 becomes -5, Midground -1 and Foreground 1. A layer
    // added before Default needs the 5 raised as well.
    return int(found - names.begin()) - 5;
}

// Returns the number by which the game's pool tells chunks apart. It is the same in every build.
int HashOf(const std::string& name)
{
    // FNV-1a over the bytes of the name. The cast to uint8_t gives the same result whether char is
    // signed or not, and the mask at the end drops the top bit, so the int is not negative.
    uint32_t hash = 2166136261u;
    for (char letter : name)
        hash = (hash ^ uint8_t(letter)) * 16777619u;
    return int(hash & 0x7fffffff);
}

std::string NamesOf(const StreetChunk& chunk, bool (*wanted)(const StreetPart&))
{
    std::vector<std::string> names;
    for (const StreetPart& part : chunk.Parts)
        if (wanted(part))
            names.push_back(part.Name);
    return fmt::format("{}", fmt::join(names, ", "));
}

bool IsDrawn(const StreetPart& part)
{
    // The layer decides, not the sprite: a part with a layer but no sprite still gets a
    // SpriteRenderer.
    return !part.Layer.empty();
}

std::string DescribePart(const StreetPart& part, const std::string& animations)
{
    std::string text = fmt::format("    {}:\n      at: [{}, {}]\n", part.Name, part.X, part.Y);
    if (IsDrawn(part))
        text += fmt::format("      SpriteRenderer: {{{}sortingLayer: {}, sortingOrder: {}}}\n",
            part.Sprite.empty() ? "" : "sprite: " + part.Sprite + ", ", NumberOf(part.Layer), part.Order);
    if (!part.Clip.empty())
        text += fmt::format("      ZintAnimScript: {{Storage: {}, ClipName: {}, PlayOnAwake: true}}\n", animations, part.Clip);
    if (!part.Trigger.empty())
        text += fmt::format("      TriggerRefs: {{Type: {}}}\n", part.Trigger);
    if (part.Actor == "ZintCar")
        text += fmt::format("      ZintCar: {{Sprites: [{}]}}\n", fmt::join(part.Sprites, ", "));
    else if (!part.Actor.empty())
        text += fmt::format("      {}: {{}}\n", part.Actor);
    return text;
}

std::string DescribeChunk(const StreetChunk& chunk, const std::string& animations)
{
    // Both ends start at 0, so the range includes 0 even if no part has it: orders 3 and 7 give 0
    // to 7.
    int lowest = 0, highest = 0;
    for (const StreetPart& part : chunk.Parts) {
        lowest = std::min(lowest, part.Order);
        highest = std::max(highest, part.Order);
    }
    std::string text = fmt::format("{}:\n  at: [{}, 0]\n  LevelChunkRefs:\n", chunk.Name, LevelStart);
    text += fmt::format("    Index: {}\n    RuntimeHash: {}\n    MinOrder: {}\n    MaxOrder: {}\n", chunk.Index,
        HashOf(chunk.Name), lowest, highest);
    // Heights count up from the ground line, which is Ground rows below the top of the view. If
    // Ground were 150 and ViewHeight 200, the bounds would reach from -50 to 150, with the centre
    // at 50.
    text += fmt::format("    LocalBounds: {{Center: [{}, {}, 0], Extents: [{}, {}, 0]}}\n", chunk.Width / 2.f,
        Ground - ViewHeight / 2.f, chunk.Width / 2.f, ViewHeight / 2.f);
    text += fmt::format("    Renderers: [{}]\n", NamesOf(chunk, IsDrawn));
    text += fmt::format("    Triggers: [{}]\n", NamesOf(chunk, [](const StreetPart& part) { return !part.Trigger.empty(); }));
    text += fmt::format(
        "    Actors: [{}]\n  children:\n", NamesOf(chunk, [](const StreetPart& part) { return !part.Actor.empty(); }));
    for (const StreetPart& part : chunk.Parts)
        text += DescribePart(part, animations);
    return text;
}

}

std::string DescribeStreet(
    const std::string& street, const std::vector<std::vector<StreetChunk>>& layers, const std::string& animations)
{
    std::string chunks, level = fmt::format("Level_{}:\n  LevelRefs: {{Chunks: []}}\n  children:\n", street);
    for (size_t layer = 0; layer < layers.size(); ++layer) {
        std::vector<std::string> names;
        for (const StreetChunk& chunk : layers[layer]) {
            names.push_back(chunk.Name);
            chunks += DescribeChunk(chunk, animations);
        }
        level += fmt::format("    Layers_{}:\n      LevelLayerRefs: {{Chunks: [{}]}}\n", layer + 1, fmt::join(names, ", "));
    }
    return level + chunks;
}
