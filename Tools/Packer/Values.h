#pragma once
#include "Assets.h"
#include "Palette.h"
#include "Schema.h"

#include <yaml-cpp/yaml.h>

#include <functional>

// Turns what authors write into what the engine reads, checked field by field.
class ValueWriter {
public:
    ValueWriter(const Schema& schema, const AssetIndex& assets, const Forge::Palette& palette, std::string bundle)
        : schema(schema)
        , assets(assets)
        , palette(palette)
        , bundle(std::move(bundle))
    {
    }

    // Resolves references to objects and components of the template that is being written. Returns an empty text if it has none
    // of that name.
    std::function<std::string(const std::string& name, const std::string& type)> FindInTemplate;

    nlohmann::json Write(const YAML::Node& node, const std::string& type) const;
    nlohmann::json WriteFields(const YAML::Node& map, const std::string& type) const;

private:
    nlohmann::json WriteReference(const std::string& name, const std::string& target) const;
    nlohmann::json WriteColor(const std::string& text) const;

    const Schema& schema;
    const AssetIndex& assets;
    const Forge::Palette& palette;
    std::string bundle;
};

// Runs the call. If that raises an error, puts the name in front of its text.
template <class F> auto Named(const std::string& name, F&& call)
{
    try {
        return call();
    } catch (const std::exception& error) {
        throw std::runtime_error(name + ": " + error.what());
    }
}
