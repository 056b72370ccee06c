#include "StreetParts.h"

#include <algorithm>

using namespace Forge;
using namespace StreetLine;

StreetPainter::StreetPainter(const StreetTheme& theme, int width, uint32_t seed)
    : theme(theme)
    , dice(seed)
    , front{Picture(width, Headroom + ViewHeight), Picture(width + 2 * Overhang, Headroom + ViewHeight + Footroom), {}, {}, {},
          {}}
    , walls(front.Walls, 0, Headroom)
    , things(front.Things, Overhang, Headroom)
{
}

void StreetPainter::House(int x, int width, const YAML::Node& house)
{
    StreetWords said = WordsOf(house, theme.Pieces.at("House"));
    if (theme.IsSnowy)
        said["snow"] = "true";
    if (const std::string goods = "_" + said["sign"]; theme.Pictures.Find(goods))
        said["goods"] = goods;

    const int storeys = std::stoi(said["upper"]), top = ShopTop - storeys * Storey - (storeys ? 7 : 9);
    if (said.contains("roof"))
        Roof(x, top, width, said);
    Piece(front.Walls, said["texture"], {x, top, width, Foot - top}, said);
    for (int storey = 0; storey < storeys; ++storey) {
        const int y = ShopTop - (storeys - storey) * Storey;
        if (storey)
            Piece(front.Walls, "Ledge", {x, y, width, 1}, said);
        Windows(x, y + 10, width, said);
    }
    Piece(front.Walls, "Cornice", {x, top, width, 10}, said);
    if (said.contains("escape"))
        FireEscape(x + std::stoi(said["escape"]), top + 40, std::min(44, width - 20), storeys, said);
    const auto shop = theme.Pieces.find(said["shop"]);
    const bool isWhole = shop != theme.Pieces.end() && shop->second.contains("whole");
    Piece(front.Walls, isWhole ? shop->first : "Shop", {x, ShopTop, width, Foot - ShopTop}, said);
    Piece(front.Walls, "Posters", {x, ShopTop, width, Foot - ShopTop}, said);
}

// Puts something onto a roof: a picture in its middle, or a piece of the kit that is as wide as the roof.
void StreetPainter::Roof(int x, int y, int width, const StreetWords& said)
{
    const std::string& kind = said.at("roof");
    if (const Picture* thing = theme.Pictures.Find(kind))
        Blend(front.Walls, *thing, x + width / 2 - thing->Width / 2, y - thing->Height + Headroom);
    else
        Piece(front.Walls, kind, {x, y, width, 0}, said);
}

// Paints as many windows as fit side by side.
void StreetPainter::Windows(int x, int y, int width, const StreetWords& said)
{
    const int pane = std::stoi(said.at("pane")), gap = std::stoi(said.at("gap"));
    const int count = std::max(1, (width - 8) / (pane + gap)), step = (width - 6) / count;
    for (int i = 0; i < count; ++i) {
        const Scenery::Area place{x + 3 + i * step + (step - pane) / 2, y, pane, 22};
        const bool isLit = dice.Chance(std::stof(said.at("lit")));
        const bool isTelevision = !isLit && dice.Chance(std::stof(said.at("television")));
        Piece(front.Walls, isLit ? "LitWindow" : isTelevision ? "TelevisionWindow" : "DarkWindow", place, said);
        Piece(front.Walls, "OnTheSill", place, said);
    }
}

void StreetPainter::FireEscape(int x, int y, int width, int storeys, const StreetWords& said)
{
    for (int storey = 0; storey < storeys; ++storey) {
        const Scenery::Area floor{x, y + storey * Storey, width, 0};
        Piece(front.Walls, "Landing", floor, said);
        if (storey + 1 < storeys)
            Piece(front.Walls, storey & 1 ? "StairsToTheRight" : "StairsToTheLeft", floor, said);
    }
}

// Paints an alley or a court between the houses, with the sky above. Its piece of the kit is as high as the view.
void StreetPainter::Gap(int x, int width, const std::string& piece, const YAML::Node& gap)
{
    Piece(front.Walls, piece, {x, 0, width, Foot}, WordsOf(gap));
}

// Closes a gap between houses with a picture that is repeated.
void StreetPainter::Fence(int x, int width, const std::string& picture)
{
    const Picture& piece = theme.Picture(picture);
    for (int row = 0; row < piece.Height; ++row)
        for (int column = 0; column < width; ++column)
            walls.Lay(x + column, Foot - piece.Height + row, piece.Get(column % piece.Width, row));
}

// A sign that sticks out from a wall, over whatever stands beside it.
void StreetPainter::Blade(const YAML::Node& sign)
{
    const StreetWords said = WordsOf(sign);
    Piece(front.Walls, "Blade", {sign["x"].as<int>(), sign["y"].as<int>(), 13, int(said.at("text").size()) * 9 + 5}, said);
}
