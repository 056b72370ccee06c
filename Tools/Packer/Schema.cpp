/*
 * Answers questions about types from one JSON object that maps a type's name to its "base",
 * "fields" and "values". Loading must come first; each further file adds entries and replaces
 * those of the same name. Queries about inheritance and fields follow the base names from entry to
 * entry until one is not found.
 */
#include "Schema.h"

#include <fmt/format.h>

#include <fstream>
#include <stdexcept>

void Schema::Load(const std::filesystem::path& file)
{
    types.update(nlohmann::ordered_json::parse(std::ifstream(file)));
}

bool Schema::Is(std::string type, const std::string& base) const
{
    // The names are compared before any lookup, so a type is itself even if the schema does not
    // know it.
    while (type != base) {
        const auto found = types.find(type);
        if (found == types.end() || !found->contains("base"))
            return false;
        type = found->at("base");
    }
    return true;
}

std::vector<std::string> Schema::AllBelow(const std::string& base) const
{
    std::vector<std::string> found;
    for (const auto& [name, entry] : types.items())
        if (Is(name, base))
            found.push_back(name);
    return found;
}

bool Schema::IsEnum(const std::string& type) const
{
    const auto found = types.find(type);
    return found != types.end() && found->contains("values");
}

std::vector<std::string> Schema::EnumNames(const std::string& type) const
{
    std::vector<std::string> names;
    for (const auto& [name, value] : types.at(type).at("values").items())
        names.push_back(name);
    return names;
}

int64_t Schema::EnumValue(const std::string& type, const std::string& names) const
{
    const auto& values = types.at(type).at("values");
    int64_t result = 0;
    // For "A|C" with A = 1 and C = 4 the passes read A, then C, and give 5. An empty text still
    // makes one pass and looks up the empty name.
    for (size_t start = 0; start <= names.size();) {
        const size_t end = std::min(names.find('|', start), names.size());
        const std::string name = names.substr(start, end - start);
        if (!values.contains(name))
            throw std::runtime_error(fmt::format("{} has no member {}", type, name));
        result |= values.at(name).get<int64_t>();
        start = end + 1;
    }
    return result;
}

std::vector<Schema::Field> Schema::Fields(const std::string& type) const
{
    const auto found = types.find(type);
    if (found == types.end() || !found->contains("fields"))
        return {};
    // The recursion ends at a base without an entry or without fields. An entry with fields needs
    // a "base" key too, as at() raises an error without it.
    std::vector<Field> fields = Fields(found->at("base"));
    for (const auto& field : found->at("fields"))
        fields.push_back({field[0], field[1], field[2]});
    return fields;
}

Schema::Field Schema::FindField(const std::string& type, const std::string& authored) const
{
    std::string hidden = authored;
    hidden[0] = char(std::tolower(hidden[0]));
    // The exact spelling is tried on all fields, bases included, before the one with a small first
    // letter.
    for (const std::string& name : {authored, hidden})
        for (const Field& field : Fields(type))
            if (field.Name == name)
                return field;
    throw std::runtime_error(fmt::format("{} has no field {}", type, authored));
}

std::string ElementOf(const std::string& type, std::string_view container)
{
    if (!type.starts_with(container) || type.size() <= container.size() || type[container.size()] != '<')
        return {};
    // For "List<int>" and "List" this takes 9 - 4 - 2 = 3 characters from position 5: "int".
    return type.substr(container.size() + 1, type.size() - container.size() - 2);
}
