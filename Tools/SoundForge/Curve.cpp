/*
 * Turns a text such as "900 > 200 in 0.1" into points and finds the value between them. The
 * constructor adds up the durations, so points hold seconds since the start, and it leaves at
 * least one point, which At relies on.
 */
#include "Curve.h"
#include "Harmony.h"

#include <fmt/format.h>

#include <charconv>
#include <stdexcept>

namespace {

std::string_view Trimmed(std::string_view text)
{
    const size_t first = text.find_first_not_of(' ');
    if (first == text.npos)
        return {};
    return text.substr(first, text.find_last_not_of(' ') - first + 1);
}

float Number(std::string_view text)
{
    float value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The number must fill the whole text; anything else is tried as a note.
    if (error == std::errc() && end == text.data() + text.size())
        return value;
    if (const int note = NoteNumber(text); note >= 0)
        return NoteFrequency(static_cast<float>(note));
    throw std::runtime_error(fmt::format("'{}' is neither a number nor a note", text));
}

}

Curve::Curve(std::string_view text)
    : Curve(text, Number)
{
}

Curve::Curve(std::string_view text, const std::function<float(std::string_view)>& reader)
{
    float time = 0;
    while (true) {
        const size_t end = text.find('>');
        const std::string_view step = text.substr(0, end);
        const size_t in = step.find(" in ");
        // The first step must come without " in ", and later ones must have it.
        if (points.empty() != (in == step.npos))
            throw std::runtime_error(fmt::format("'{}': write 'VALUE > VALUE in SECONDS'", Trimmed(text)));
        if (in != step.npos)
            time += Number(Trimmed(step.substr(in + 4)));
        points.push_back({time, reader(Trimmed(step.substr(0, in)))});
        if (end == text.npos)
            return;
        text.remove_prefix(end + 1);
    }
}

float Curve::At(float time) const
{
    if (points.size() == 1 || time <= 0)
        return points.front().value;
    for (size_t i = 1; i < points.size(); i++) {
        const Point& from = points[i - 1];
        const Point& to = points[i];
        if (time >= to.time)
            continue;
        // Here from.time <= time < to.time, so the divisor is above zero; a step "in 0" was passed
        // over.
        const float share = (time - from.time) / (to.time - from.time);
        // Halfway from 100 to 400 this gives 200, where a straight line would give 250.
        if (from.value > 0 && to.value > 0)
            return from.value * std::pow(to.value / from.value, share);
        return from.value + (to.value - from.value) * share;
    }
    return points.back().value;
}
