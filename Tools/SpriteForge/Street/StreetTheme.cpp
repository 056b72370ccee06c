/*
 * Looks up what a street is painted with: colours, ramps, pictures, their notes and the words of a
 * house or piece. Colour names pass through the swaps first, so one entry there exchanges a whole
 * family while the painting code keeps its names. A missing picture or ramp throws, while missing
 * notes come back empty.
 */
#include "StreetParts.h"

using namespace Forge;
using namespace StreetLine;

Pixel StreetColours::operator()(const std::string& name) const
{
    // The swaps hold names without their number, so wine3 is split into wine and 3; if wine is
    // swapped for teal, teal3 is looked up. A name of digits only gives an empty first part, as
    // npos + 1 is 0.
    const size_t digits = name.find_last_not_of("0123456789") + 1;
    const auto swap = swaps.find(name.substr(0, digits));
    return palette.At(swap == swaps.end() ? name : swap->second + name.substr(digits));
}

Ramp StreetColours::Ramp(const std::string& asked) const
{
    const auto swap = swaps.find(asked);
    const std::string& name = swap == swaps.end() ? asked : swap->second;
    Forge::Ramp ramp;
    for (int tone = 1; palette.All().contains(name + std::to_string(tone)); ++tone)
        ramp.push_back(palette.At(name + std::to_string(tone)));
    if (ramp.empty())
        throw std::runtime_error("no colours are called \"" + name + "1\" and so on");
    while (ramp.size() < 5) // walls and pavements need that many
        ramp.push_back(Mix(ramp.back(), palette.At("white"), 0.35f));
    return ramp;
}

StreetWords WordsOf(const YAML::Node& house, const StreetWords& otherwise)
{
    StreetWords words;
    for (const auto& word : house)
        if (word.second.IsScalar())
            words[word.first.as<std::string>()] = word.second.as<std::string>();
    // insert leaves keys that are already there, so the house's own words win over the others.
    words.insert(otherwise.begin(), otherwise.end());
    return words;
}

StreetPieces LoadPieces(const YAML::Node& kit)
{
    StreetPieces pieces;
    for (const auto& piece : kit)
        pieces[piece.first.as<std::string>()]
            = piece.second.IsScalar() ? StreetWords{{"draw", piece.second.as<std::string>()}} : WordsOf(piece.second);
    return pieces;
}

const Picture& StreetTheme::Picture(const std::string& name) const
{
    if (const Forge::Picture* found = Pictures.Find(name))
        return *found;
    throw std::runtime_error("no picture is called \"" + name + "\"");
}

const YAML::Node StreetTheme::NotesOf(const std::string& picture) const
{
    const YAML::Node notes = PictureNotes[picture];
    // Callers can index an empty node, while indexing an undefined one throws.
    return notes ? notes : YAML::Node(); // a variant has none
}

void StreetTheme::Draw(Forge::Picture& picture, const YAML::Node& lines, int overhang) const
{
    if (!lines)
        return;
    PixelMapsPen pen(Colours.All(), picture.Width, picture.Height, 0, 1, Colours.Swaps(),
        [this](const std::string& name) -> const Forge::Picture& { return Picture(name); });
    pen.Result() = std::move(picture);
    pen.MoveOrigin(overhang, Headroom);
    pen.Draw(lines.as<std::string>());
    picture = std::move(pen.Result());
}
