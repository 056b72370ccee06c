/*
 * Resolves an asset name to "bundle:name" among the entries of the wanted kinds. A match in the
 * preferred bundle is returned at once; without a bundle prefix, matches elsewhere are gathered
 * and must agree.
 */
#include "Assets.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <stdexcept>

std::string AssetIndex::Find(
    const std::string& authored, const std::string& ownBundle, const std::vector<std::string>& kinds) const
{
    const size_t colon = authored.find(':');
    const std::string wantedBundle = colon == authored.npos ? "" : authored.substr(0, colon);
    const std::string name = colon == authored.npos ? authored : authored.substr(colon + 1);
    const auto found = entries.find(name);
    if (found == entries.end())
        return {};

    // The set merges equal full names. Two sheets of one other bundle that both have the sprite
    // still count as two matches.
    std::set<std::string> matches;
    for (const Entry& entry : found->second) {
        if (std::find(kinds.begin(), kinds.end(), entry.Kind) == kinds.end())
            continue;
        if (entry.Bundle == (wantedBundle.empty() ? ownBundle : wantedBundle))
            return entry.Bundle + ":" + entry.Name;
        if (wantedBundle.empty())
            matches.insert(entry.Bundle + ":" + entry.Name);
    }
    if (matches.size() > 1)
        throw std::runtime_error(fmt::format("{} lies in several bundles: say {}", name, *matches.begin()));
    return matches.empty() ? std::string() : *matches.begin();
}
