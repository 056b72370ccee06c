#pragma once
#include <nlohmann/json.hpp>

#include <filesystem>
#include <map>
#include <string>

// Gathers the files of one bundle and writes them as one zip file. A bundle that would not change is left alone.
class BundleWriter {
public:
    void Add(const std::string& asset, nlohmann::json entry, const std::string& file, std::string content);
    bool Write(const std::filesystem::path& bundle) const; // returns whether it was written

    int Count() const { return int(manifest.size()); }

private:
    nlohmann::json manifest = nlohmann::json::object();
    std::map<std::string, std::string> files;
};
