#pragma once
#include "Curve.h"

#include <yaml-cpp/yaml.h>

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

// The folder "kit" beside the sources: building blocks that recipes share. "hits/knuckle" is the block knuckle of kit/hits.yaml.
class Kit {
public:
    explicit Kit(const std::filesystem::path& source);

    YAML::Node Find(const std::string& name);

private:
    std::filesystem::path folder;
    std::map<std::string, YAML::Node> files;
};

// A map in a source file. All of its fields have to be read: Finish raises an error for one that was not, since it is misspelt.
class Recipe {
public:
    // A field "use" names a block of the kit. Its fields are used where the map has none of its own.
    Recipe(const YAML::Node& node, Kit& kit);

    bool Has(const std::string& name) const;
    float Number(const std::string& name, float otherwise = 0);
    bool Yes(const std::string& name);
    std::string Text(const std::string& name, const std::string& otherwise = {});
    Curve Sweep(const std::string& name, const Curve& otherwise = {});
    Recipe Part(const std::string& name);
    std::vector<Recipe> Parts(const std::string& name);
    // Like Parts, but each part inherits all fields of this map that have not been read yet, unless it sets them itself.
    std::vector<Recipe> Heirs(const std::string& name);
    YAML::Node Raw(const std::string& name);
    std::vector<std::string> Names() const;

    void Finish() const;
    [[noreturn]] void Fail(const std::string& message) const;
    Kit& Shared() const { return *kit; }

private:
    // Remembers the node's line in the file for error messages. A copied node has lost its line, and takes that of its holder.
    void StandsAt(const YAML::Node& original, int holder);

    YAML::Node node;
    Kit* kit;
    int line = 0;
    std::set<std::string> read;
};
