#pragma once
#include <map>
#include <string>
#include <vector>

// Knows which bundle each asset lies in. References between bundles are resolved with it.
class AssetIndex {
public:
    struct Entry {
        std::string Bundle;
        std::string Kind; // "sheet", "sprite", "template", "sound", "text", or the type of a data asset
        std::string Name; // sprites: "sheet/sprite"
    };

    void Add(const std::string& name, Entry entry) { entries[name].push_back(std::move(entry)); }

    // Returns "bundle:name" for a name as authors write it: "Coin", "Coins/Coin_1" or "ui:Coin". Prefers ownBundle.
    // Returns an empty text if there is no such asset, and raises an error if several other bundles have one.
    std::string Find(const std::string& name, const std::string& ownBundle, const std::vector<std::string>& kinds) const;

    const std::map<std::string, std::vector<Entry>>& All() const { return entries; }

private:
    std::map<std::string, std::vector<Entry>> entries;
};
