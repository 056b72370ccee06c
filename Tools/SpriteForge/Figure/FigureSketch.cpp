#include "FigureSketch.h"
#include "FigureMath.h"

#include <algorithm>
#include <sstream>
#include <stdexcept>

namespace Figure {

namespace {

constexpr int Reach = 48; // pixels from the bone, to all sides

bool IsInside(Vec point, const std::vector<Vec>& corners)
{
    bool inside = false;
    Vec from = corners.back();
    for (Vec to : corners) {
        if ((from.y > point.y) != (to.y > point.y) && point.x < Mix(from.x, to.x, (point.y - from.y) / (to.y - from.y)))
            inside = !inside;
        from = to;
    }
    return inside;
}

// The width is measured along a row or a column, so that a line of one pixel has no doubled corners.
bool IsOnLine(Vec point, const std::vector<Vec>& places, float width)
{
    for (size_t i = 0; i + 1 < places.size(); ++i) {
        Vec way = places[i + 1] - places[i], off = point - places[i];
        if (std::abs(way.y) > std::abs(way.x)) {
            std::swap(way.x, way.y);
            std::swap(off.x, off.y);
        }
        const float share = off.x / way.x, aside = off.y - way.y * share;
        if (share >= 0 && share <= 1 && aside > -width / 2 && aside <= width / 2)
            return true;
    }
    return false;
}

void Paint(std::vector<std::string>& rows, const std::string& line)
{
    std::istringstream words(line);
    std::string shape;
    words >> shape;
    const bool isKeptOn = shape == "~";
    if (isKeptOn)
        words >> shape;
    char letter = 0, comma = 0;
    float width = 1;
    words >> letter;
    if (shape == "line")
        words >> width;
    std::vector<Vec> places;
    for (Vec place; words >> place.x >> comma >> place.y;)
        places.push_back(place);
    if (places.size() < 2 || (shape != "line" && shape != "poly" && shape != "ball"))
        throw std::runtime_error("a map cannot draw \"" + line + "\"");

    for (int y = 0; y < Reach * 2; ++y)
        for (int x = 0; x < Reach * 2; ++x) {
            const Vec point{x - Reach + 0.5f, Reach - y - 0.5f, 0}, off = point - places[0];
            const bool covers = shape == "poly" ? IsInside(point, places)
                : shape == "line"               ? IsOnLine(point, places, width)
                                                : std::hypot(off.x / places[1].x, off.y / places[1].y) <= 1;
            if (covers && (!isKeptOn || rows[y][x] != '.'))
                rows[y][x] = letter;
        }
}

}

Sketch Sketch::Draw(const std::string& shapes)
{
    std::vector<std::string> rows(Reach * 2, std::string(Reach * 2, '.'));
    std::istringstream text(shapes);
    for (std::string line; std::getline(text, line);)
        Paint(rows, line);

    size_t left = Reach, right = Reach, top = Reach, bottom = Reach;
    for (size_t y = 0; y < rows.size(); ++y)
        if (const size_t first = rows[y].find_first_not_of('.'); first != std::string::npos) {
            left = std::min(left, first);
            right = std::max(right, rows[y].find_last_not_of('.'));
            top = std::min(top, y);
            bottom = std::max(bottom, y);
        }
    Sketch sketch{{}, float(Reach - left), float(Reach - top)};
    for (size_t y = top; y <= bottom; ++y)
        sketch.Rows.push_back(rows[y].substr(left, right - left + 1));
    return sketch;
}

}
