/*
 * Takes type names apart and rewrites them for people. TypeSpelling splits a name into template
 * and arguments, and ReadableName calls itself for each argument before it puts the parts
 * together. The parts are views, so the spelling must outlive them.
 */
#include "Dev/Reflection/TypeSpelling.h"

#include <fmt/ranges.h>

TypeSpelling::TypeSpelling(std::string_view spelling)
    : Name(spelling)
{
    const size_t open = spelling.find('<');
    if (open == spelling.npos || !spelling.ends_with('>'))
        return;
    Name = spelling.substr(0, open);
    int depth = 0;
    // Splits at commas outside inner brackets. In "map<int, List<float>>" the comma at 7 ends
    // "int" and the next start is 9; the inner brackets take the depth to 1 and back to 0, and the
    // last one takes it to -1, which ends "List<float>".
    for (size_t start = open + 1, i = start; i < spelling.size(); ++i) {
        const char character = spelling[i];
        depth += (character == '<' || character == '(') - (character == '>' || character == ')');
        if (depth < 0 || (depth == 0 && character == ',')) {
            Arguments.push_back(spelling.substr(start, i - start));
            start = i + 2; // behind the comma and its blank
        }
    }
}

std::string_view TypeSpelling::ShortName() const
{
    const size_t colon = Name.rfind(':');
    return colon == Name.npos ? Name : Name.substr(colon + 1);
}

static std::string PlainName(std::string_view name, std::span<const TypeAlias> aliases)
{
    if (const auto alias = std::ranges::find(aliases, name, &TypeAlias::first); alias != aliases.end())
        return std::string(alias->second);
    std::string text(name);
    for (size_t colons = text.find("::"); colons != text.npos; colons = text.find("::"))
        text.replace(colons, 2, ".");
    return text;
}

std::string ReadableName(std::string_view spelling, std::span<const TypeAlias> aliases)
{
    // Takes off one dimension at a time: int[2][3] becomes int[][].
    if (spelling.ends_with(']'))
        return ReadableName(spelling.substr(0, spelling.rfind('[')), aliases) + "[]";
    const TypeSpelling type(spelling);
    const std::string_view name = type.ShortName();
    // A string leaves here, so its character type and other arguments are not shown.
    if (type.Arguments.empty() || name == "basic_string")
        return PlainName(type.Name, aliases);

    List<std::string> arguments;
    for (const std::string_view argument : type.Arguments)
        arguments.push_back(ReadableName(argument, aliases));
    if (name == "Ref")
        return arguments[0];
    if (name == "optional")
        return arguments[0] + "?";
    // The comparison serves as the index: 0 for array, whose element type comes first, and 1 for
    // EnumArray, where it comes second.
    if (name == "array" || name == "EnumArray")
        return arguments[name == "EnumArray"] + "[]";
    if (name == "map" || name == "unordered_map" || name == "KeyedMap")
        return fmt::format("Dictionary<{}, {}>", arguments[0], arguments[1]);
    return fmt::format("{}<{}>", name, fmt::join(arguments, ", "));
}
