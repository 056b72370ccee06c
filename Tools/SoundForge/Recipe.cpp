/*
 * Wraps a YAML map so that a misspelt field is reported with its line instead of being ignored.
 * The constructor merges in the kit blocks named by "use", and the typed readers go through Raw,
 * which notes each name in `read`. Finish compares the fields with that record, so it has to run
 * after the last read. Heirs depends on order too, since it hands down what has not been read so
 * far.
 */
#include "Recipe.h"

#include <fmt/format.h>

#include <stdexcept>

Kit::Kit(const std::filesystem::path& source)
{
    // Climbs from the source towards the root until a folder holds "kit". The root is its own
    // parent, which ends the search without an error.
    for (folder = source.parent_path(); !exists(folder / "kit"); folder = folder.parent_path())
        if (folder == folder.parent_path())
            return;
    folder /= "kit";
}

YAML::Node Kit::Find(const std::string& name)
{
    const size_t slash = name.find('/');
    if (slash == name.npos)
        throw std::runtime_error(fmt::format("'{}': blocks of the kit are named FILE/BLOCK", name));
    const std::string file = name.substr(0, slash);
    if (!files.contains(file))
        files[file] = YAML::LoadFile((folder / (file + ".yaml")).string());
    const YAML::Node block = files[file][name.substr(slash + 1)];
    if (!block)
        throw std::runtime_error(fmt::format("the kit has no '{}'", name));
    // Returns a copy: a group shares its fields with its layers, and yaml-cpp would free them with the last layer.
    return YAML::Clone(block);
}

Recipe::Recipe(const YAML::Node& source, Kit& kit)
    : node(source)
    , kit(&kit)
{
    StandsAt(source, 0);
    if (!node.IsMap())
        Fail("expected fields with values");
    // A loop, because a block may itself have a "use": the map's own "use" is not copied, so that
    // of the block is followed next. Fields already present win over those of the block.
    while (const YAML::Node use = node["use"]) {
        YAML::Node whole = kit.Find(use.as<std::string>());
        for (const auto& field : node)
            if (field.first.Scalar() != "use")
                whole[field.first.Scalar()] = field.second;
        // An assignment would write the merged map into the one shared with the caller; reset only
        // points this node elsewhere.
        node.reset(whole);
    }
}

bool Recipe::Has(const std::string& name) const
{
    // Does not count as reading: Finish still complains if the field is merely asked for here.
    return static_cast<bool>(node[name]);
}

std::vector<Recipe> Recipe::Heirs(const std::string& name)
{
    std::vector<Recipe> parts;
    const YAML::Node list = Raw(name);
    std::vector<std::string> inherited;
    // Raw has already noted the list's own name, so the list is not handed down to its parts.
    for (const std::string& field : Names())
        if (!read.contains(field))
            inherited.push_back(field);
    for (const YAML::Node& part : list) {
        // Fields are added to a copy, which leaves the source's list as it was.
        YAML::Node heir = YAML::Clone(part);
        for (const std::string& field : inherited)
            if (!heir[field])
                heir[field] = node[field];
        parts.emplace_back(heir, *kit);
        parts.back().StandsAt(part, line);
    }
    // Marked only now, so that every part gets the same fields. From here on Finish leaves them to
    // the heirs, which keep their own record.
    read.insert(inherited.begin(), inherited.end());
    return parts;
}

YAML::Node Recipe::Raw(const std::string& name)
{
    read.insert(name);
    return node[name];
}

float Recipe::Number(const std::string& name, float otherwise)
{
    return Sweep(name, otherwise).First();
}

bool Recipe::Yes(const std::string& name)
{
    const YAML::Node value = Raw(name);
    return value && value.as<bool>();
}

std::string Recipe::Text(const std::string& name, const std::string& otherwise)
{
    const YAML::Node value = Raw(name);
    return value ? value.as<std::string>() : otherwise;
}

Curve Recipe::Sweep(const std::string& name, const Curve& otherwise)
{
    const YAML::Node value = Raw(name);
    if (!value)
        return otherwise;
    try {
        return Curve(value.as<std::string>());
    } catch (const std::exception& error) {
        Fail(fmt::format("{}: {}", name, error.what()));
    }
}

Recipe Recipe::Part(const std::string& name)
{
    const YAML::Node value = Raw(name);
    if (!value)
        Fail(fmt::format("'{}' is missing", name));
    Recipe part(value, *kit);
    part.StandsAt(value, line);
    return part;
}

std::vector<Recipe> Recipe::Parts(const std::string& name)
{
    std::vector<Recipe> parts;
    if (const YAML::Node list = Raw(name))
        for (const YAML::Node& part : list) {
            parts.emplace_back(part, *kit);
            parts.back().StandsAt(part, line);
        }
    return parts;
}

std::vector<std::string> Recipe::Names() const
{
    std::vector<std::string> names;
    for (const auto& field : node)
        names.push_back(field.first.Scalar());
    return names;
}

void Recipe::StandsAt(const YAML::Node& original, int holder)
{
    const int own = original.Mark().line + 1;
    line = own > 1 ? own : holder;
}

void Recipe::Finish() const
{
    for (const auto& field : node)
        if (!read.contains(field.first.Scalar()))
            Fail(fmt::format("nothing here is called '{}'", field.first.Scalar()));
}

void Recipe::Fail(const std::string& message) const
{
    throw std::runtime_error(fmt::format("line {}: {}", line, message));
}
