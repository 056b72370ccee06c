#include "Mouth.h"

#include <fmt/format.h>

#include <map>
#include <stdexcept>

namespace {

// The first three resonances of a man's mouth for each vowel, in Hz.
const std::map<std::string_view, std::array<float, 3>> Vowels{
    {"i", {280, 2250, 2950}},
    {"e", {480, 1900, 2550}},
    {"ae", {690, 1660, 2490}},
    {"a", {760, 1180, 2500}},
    {"uh", {620, 1200, 2500}},
    {"o", {540, 860, 2450}},
    {"u", {310, 820, 2250}},
    {"er", {470, 1300, 1700}},
    {"m", {240, 900, 2100}},
    {"ng", {260, 1700, 2600}},
};

Curve Formant(const std::string& path, int index)
{
    return Curve(path, [index](std::string_view vowel) {
        const auto found = Vowels.find(vowel);
        if (found == Vowels.end())
            throw std::runtime_error(fmt::format("there is no vowel '{}'", vowel));
        return found->second[index];
    });
}

}

Mouth::Mouth(Recipe& recipe)
    : breath(recipe.Sweep("breath", 0.1f))
    , growl(recipe.Sweep("growl", 0))
    , size(recipe.Number("size", 1))
    , tension(recipe.Number("tension", 0.5f))
{
    const std::string path = recipe.Text("vowel", "a");
    try {
        for (int i = 0; i < 3; i++)
            formants[i] = Formant(path, i);
    } catch (const std::exception& error) {
        recipe.Fail(error.what());
    }
}

void Mouth::Voice::Resonator::Set(float frequency, float width)
{
    frequency = std::min(frequency, SampleRate * 0.45f);
    c = -std::exp(-TwoPi * width / SampleRate);
    b = 2 * std::exp(-TwoPi / 2 * width / SampleRate) * std::cos(TwoPi * frequency / SampleRate);
    a = 1 - b - c;
}

float Mouth::Voice::Resonator::operator()(float input)
{
    const float output = a * input + b * last + c * beforeLast;
    beforeLast = last;
    last = output;
    return output;
}

void Mouth::Voice::Move(float time)
{
    static constexpr float Widths[Resonances] = {85, 110, 160, 250, 320}; // Hz
    static constexpr float Highest[] = {3500, 4600};                      // Hz; alike for all vowels
    const float scale = 1 / mouth->size;                                  // a bigger throat sounds deeper
    for (int i = 0; i < Resonances; i++)
        resonators[i].Set((i < 3 ? mouth->formants[i].At(time) : Highest[i - 3]) * scale, Widths[i]);
    breath = mouth->breath.At(time);
    growl = mouth->growl.At(time);
}

float Mouth::Voice::Next(float frequency)
{
    phase += frequency / SampleRate * period;
    if (phase >= 1) {
        // Each beat of the vocal cords differs a little. A growl makes every other beat weak, and all of them rough.
        phase -= std::floor(phase);
        odd = !odd;
        period = 1 + (0.008f + growl * 0.04f) * chance.Swing();
        strength = 1 - growl * ((odd ? 0.65f : 0) + 0.25f * chance.Unit());
    }
    // The vocal cords open slowly and close fast. One hears the change in the flow of air.
    static constexpr float Opening = 0.42f, Closing = 0.16f;
    float open = 0;
    if (phase < Opening)
        open = 0.5f - 0.5f * std::cos(TwoPi / 2 * phase / Opening);
    else if (phase < Opening + Closing)
        open = std::cos(TwoPi / 4 * (phase - Opening) / Closing);
    const float change = (open - flow) * SampleRate / std::max(frequency, 20.f) * 0.1f * strength;
    flow = open;
    // Tense vocal cords, as in a shout, add overtones.
    const float pressed = (change + (change - lastChange) * mouth->tension * 30) / (1 + mouth->tension * 8);
    lastChange = change;

    const float hiss = chance.Swing() * breath * (0.35f + open);
    float sound = (pressed * (1 - breath * 0.7f) + hiss * 0.4f) * 6;
    const float edge = sound * 0.08f;
    for (Resonator& resonator : resonators)
        sound = resonator(sound);
    return sound + edge;
}
