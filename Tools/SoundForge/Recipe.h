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

// A map of a source file. Every field has to be read: one that nobody asks for is a slip of the pen, and Finish reports it.
class Recipe {
public:
    // A field "use" names a block of the kit, whose fields hold where the map has none of its own.
    Recipe(const YAML::Node& node, Kit& kit);

    bool Has(const std::string& name) const;
    float Number(const std::string& name, float otherwise = 0);
    bool Yes(const std::string& name);
    std::string Text(const std::string& name, const std::string& otherwise = {});
    Curve Sweep(const std::string& name, const Curve& otherwise = {});
    Recipe Part(const std::string& name);
    std::vector<Recipe> Parts(const std::string& name);
    // The same for parts that take over every field that nobody has read yet, unless they say otherwise themselves.
    std::vector<Recipe> Heirs(const std::string& name);
    YAML::Node Raw(const std::string& name);
    std::vector<std::string> Names() const;

    void Finish() const;
    [[noreturn]] void Fail(const std::string& message) const;
    Kit& Shared() const { return *kit; }

private:
    // Copies of nodes forget where they stood in the file; then the place of what holds them has to do.
    void StandsAt(const YAML::Node& original, int holder);

    YAML::Node node;
    Kit* kit;
    int line = 0;
    std::set<std::string> read;
};
