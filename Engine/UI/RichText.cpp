#include "UI/RichText.h"
#include "Core/Text.h"

#include <charconv>

static const std::map<std::string_view, Color, std::less<>> ColorNames = {
    {"black", {0, 0, 0, 1}},
    {"blue", {0, 0, 1, 1}},
    {"cyan", {0, 1, 1, 1}},
    {"gray", {0.5f, 0.5f, 0.5f, 1}},
    {"green", {0, 1, 0, 1}},
    {"grey", {0.5f, 0.5f, 0.5f, 1}},
    {"lightblue", {0.68f, 0.85f, 0.9f, 1}},
    {"orange", {1, 0.5f, 0, 1}},
    {"purple", {0.63f, 0.13f, 0.94f, 1}},
    {"red", {1, 0, 0, 1}},
    {"white", {1, 1, 1, 1}},
    {"yellow", {1, 0.92f, 0.02f, 1}},
};

static std::optional<Color> ParseColor(std::string_view text)
{
    if (text.size() >= 2 && text.front() == '"' && text.back() == '"')
        text = text.substr(1, text.size() - 2);
    if (const auto found = ColorNames.find(text); found != ColorNames.end())
        return found->second;
    const bool hasAlpha = text.size() == 9;
    if (text.empty() || text[0] != '#' || (text.size() != 7 && !hasAlpha))
        return std::nullopt;
    uint32_t bits = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
    if (error != std::errc() || end != text.data() + text.size())
        return std::nullopt;
    if (!hasAlpha)
        bits = bits << 8 | 0xff;
    return Color::From({uint8_t(bits >> 24), uint8_t(bits >> 16), uint8_t(bits >> 8), uint8_t(bits)});
}

static std::optional<float> ParseSize(std::string_view text)
{
    float size = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), size);
    if (error != std::errc() || end != text.data() + text.size() || !(size > 0 && size < 1000))
        return std::nullopt;
    return size;
}

namespace {

class Parser {
public:
    RichText Result{{}, {{0, {}}}};

    void Add(std::string_view text) { Result.Plain += text; }

    // Returns false for an unknown tag.
    bool TakeTag(std::string tag)
    {
        std::transform(tag.begin(), tag.end(), tag.begin(), [](unsigned char c) { return char(std::tolower(c)); });
        if (tag == "br") {
            Result.Plain += '\n';
            return true;
        } else if (tag == "b" || tag == "/b") {
            format.IsBold = tag == "b";
        } else if (tag == "s" || tag == "/s") {
            format.IsStruck = tag == "s";
            format.StrikeColor = format.Fill;
        } else if (tag == "/color") {
            if (!colors.empty())
                colors.pop_back();
            format.Fill = colors.empty() ? std::nullopt : std::optional(colors.back());
        } else if (tag == "/size") {
            format.Size = 0;
        } else if (tag.starts_with("color=")) {
            const auto color = ParseColor(std::string_view(tag).substr(6));
            if (!color)
                return false;
            colors.push_back(*color);
            format.Fill = color;
        } else if (tag.starts_with("size=")) {
            const auto size = ParseSize(std::string_view(tag).substr(5));
            if (!size)
                return false;
            format.Size = *size;
        } else {
            return false;
        }
        if (Result.Parts.back().Start == Result.Plain.size())
            Result.Parts.back().Format = format;
        else
            Result.Parts.push_back({Result.Plain.size(), format});
        return true;
    }

private:
    TextFormat format;
    std::vector<Color> colors;
};

}

constexpr std::string_view VerbatimMark = "<verbatim>"; // at the very start of a text: it has no tags

std::string RichText::Verbatim(std::string_view text, size_t mostCharacters)
{
    const std::string shown = Text::Printable(text, mostCharacters);
    return shown.find('<') == shown.npos ? shown : std::string(VerbatimMark) + shown;
}

RichText RichText::Parse(std::string_view text)
{
    if (text.starts_with(VerbatimMark))
        return Unmarked(std::string(text.substr(VerbatimMark.size())));
    Parser parser;
    while (!text.empty()) {
        const size_t open = text.find('<');
        parser.Add(text.substr(0, open));
        if (open == text.npos)
            break;
        const size_t close = text.find('>', open);
        if (close != text.npos && parser.TakeTag(std::string(text.substr(open + 1, close - open - 1)))) {
            text.remove_prefix(close + 1);
            continue;
        }
        parser.Add("<");
        text.remove_prefix(open + 1);
    }
    return std::move(parser.Result);
}

RichText RichText::Unmarked(std::string text)
{
    return {std::move(text), {{0, {}}}};
}
