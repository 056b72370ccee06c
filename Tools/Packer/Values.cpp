/*
 * Converts YAML values to JSON, guided by the C++ spelling of the field's type. Write picks the
 * form by type and calls itself for the elements of containers, while WriteFields handles
 * structures and calls Write for each field. References go first to the search that TemplateWriter
 * installs, then to the assets. What cannot be converted raises an exception.
 */
#include "Values.h"

#include <fmt/format.h>

#include <set>

using nlohmann::json;

static const std::set<std::string> Integers = {"char", "signed char", "unsigned char", "short", "unsigned short", "int",
    "unsigned int", "long", "unsigned long", "long long", "unsigned long long"};

// Returns the kinds of assets that a reference to the target type may name.
static std::vector<std::string> KindsFor(const Schema& schema, const std::string& target)
{
    if (target == "Sprite")
        return {"sprite"};
    // The test in both directions lets only Texture itself through, not its bases or derived
    // types.
    if (schema.Is("Texture", target) && schema.Is(target, "Texture"))
        return {"sheet"};
    if (target == "AudioClip")
        return {"sound"};
    if (target == "TextAsset")
        return {"text"};
    // Here the kinds are the names of the target type and of all types derived from it.
    if (schema.Is(target, "Asset"))
        return schema.AllBelow(target);
    return {"template"};
}

json ValueWriter::WriteReference(const std::string& name, const std::string& target) const
{
    if (name.empty() || name == "~")
        return nullptr;
    // An object inside the template wins over an asset of the same name, but a target that is an
    // Asset is not searched there.
    if (FindInTemplate && !schema.Is(target, "Asset"))
        if (const std::string inside = FindInTemplate(name, target); !inside.empty())
            return inside;
    const std::string found = assets.Find(name, bundle, KindsFor(schema, target));
    if (found.empty())
        throw std::runtime_error(fmt::format("there is no {} called {}", target, name));
    return found;
}

json ValueWriter::WriteColor(const std::string& text) const
{
    if (text[0] != '#') {
        const Forge::Pixel pixel = palette.At(text);
        return {pixel.r / 255.0, pixel.g / 255.0, pixel.b / 255.0, pixel.a / 255.0};
    }
    if (text.size() != 7 && text.size() != 9)
        throw std::runtime_error("a colour is #rrggbb, #rrggbbaa or a name of the palette");
    json color = json::array();
    // Each pair of hex digits is one channel: "#ff8000" gives 1, 0.502 and 0, and the missing
    // alpha becomes 1.
    for (size_t i = 1; i < text.size(); i += 2)
        color.push_back(std::stoi(text.substr(i, 2), nullptr, 16) / 255.0);
    if (color.size() == 3)
        color.push_back(1);
    return color;
}

// Basic types, enums and references are tested before the containers; what remains must be a
// structure that the schema knows.
json ValueWriter::Write(const YAML::Node& node, const std::string& type) const
{
    if (type.empty())
        throw std::runtime_error("no file can set this field");
    if (type == "bool")
        return node.as<bool>();
    if (Integers.contains(type))
        return node.as<long long>();
    if (type == "float" || type == "double")
        return node.as<double>();
    if (type == "std::string")
        return node.IsNull() ? "" : node.as<std::string>();
    if (schema.IsEnum(type))
        return schema.EnumValue(type, node.as<std::string>());
    if (type == "Color" && node.IsScalar())
        return WriteColor(node.as<std::string>());
    // A map in place of a name is written as the fields of the target type.
    if (const std::string target = ElementOf(type, "Ref"); !target.empty())
        return node.IsMap() ? WriteFields(node, target) : WriteReference(node.IsNull() ? "" : node.as<std::string>(), target);

    for (const char* container : {"List", "std::optional", "Types::PlainArray", "std::array", "EnumArray"}) {
        std::string element = ElementOf(type, container);
        if (element.empty())
            continue;
        if (std::string_view(container) == "std::optional")
            return node.IsNull() ? json() : Write(node, element);
        // Drops the first argument: "Slot, float" becomes "float".
        if (std::string_view(container) == "EnumArray")
            element = element.substr(element.find(", ") + 2);
        // Cuts off the last argument: "float, 4" becomes "float". Where no comma is left, the
        // whole text stays.
        if (std::string_view(container) != "List")
            element = element.substr(0, element.rfind(", "));
        json list = json::array();
        if (!node.IsSequence())
            list.push_back(Write(node, element)); // a single value stands for a list of one
        for (size_t i = 0; node.IsSequence() && i < node.size(); ++i)
            list.push_back(Named(std::to_string(i), [&] { return Write(node[i], element); }));
        return list;
    }
    return WriteFields(node, type);
}

// A map gives an object, a list gives an array whose values belong to the fields by position,
// those of the bases first. A list may be shorter than the fields, but a longer one raises an
// error. A null node gives an empty object.
json ValueWriter::WriteFields(const YAML::Node& node, const std::string& type) const
{
    if (!schema.Knows(type))
        throw std::runtime_error(fmt::format("there is no type {}", type));
    if (node.IsSequence()) {
        const auto fields = schema.Fields(type);
        json list = json::array();
        for (size_t i = 0; i < node.size(); ++i)
            list.push_back(Write(node[i], fields.at(i).Type));
        return list;
    }
    json result = json::object();
    for (const auto& entry : node) {
        const std::string name = entry.first.as<std::string>();
        Named(name, [&] {
            const Schema::Field field = schema.FindField(type, name);
            // Stored under the declared name, so an authored "Speed" can end up as "speed".
            // BindMembers relies on this when it checks which members are set.
            result[field.Name] = Write(entry.second, field.Type);
        });
    }
    return result;
}
