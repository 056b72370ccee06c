/*
 * Draws a small picture of letters around a bone from lines of text, one shape to a line.
 * Sketch::Draw fills a square grid with dots, lets Parse turn each line into a Shape, and Paint
 * asks that shape for a letter at the middle of each pixel near it. Later lines paint over earlier
 * ones, so their order counts. At the end the grid is cropped, and the sketch keeps the bone's
 * place within the crop.
 */
#include "FigureSketch.h"
#include "FigureMath.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <stdexcept>

namespace Figure {

namespace {

constexpr int Reach = 48; // pixels from the bone, to all sides

// Counts the edges to the right of the point; an odd number means inside. An edge includes only
// its lower end, so a shared corner is not counted twice, and level edges are skipped before they
// could divide by 0.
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
        // After the swap way.x is the longer extent. It is 0 only if both places are equal; the
        // share is then infinite or no number, fails the test, and the segment paints nothing.
        const float share = off.x / way.x, aside = off.y - way.y * share;
        if (share >= 0 && share <= 1 && aside > -width / 2 && aside <= width / 2)
            return true;
    }
    return false;
}

// Cuts the corners off, three times over. An open line keeps its ends.
std::vector<Vec> Rounded(std::vector<Vec> places, bool isClosed)
{
    // Each pass replaces every segment by its points at a quarter and three quarters: a closed
    // shape of 4 corners grows to 8, 16 and 32.
    for (int pass = 0; pass < 3; ++pass) {
        std::vector<Vec> finer;
        for (size_t i = 0; i + (isClosed ? 0 : 1) < places.size(); ++i)
            for (float share : {0.25f, 0.75f})
                finer.push_back(Mix(places[i], places[(i + 1) % places.size()], share));
        if (!isClosed) {
            finer.front() = places.front();
            finer.back() = places.back();
        }
        places = finer;
    }
    return places;
}

// Returns points on the same line at equal distances.
std::vector<Vec> Paced(const std::vector<Vec>& places, float step)
{
    std::vector<Vec> paces{places[0]};
    // Steps straight from the last point towards the next place, and turns to the following one
    // when less than a step is left. A rest shorter than a step is dropped at the end. The step
    // must be above 0.
    for (Vec place : places)
        while (Length(place - paces.back()) >= step)
            paces.push_back(paces.back() + Unit(place - paces.back()) * step);
    return paces;
}

struct Shape {
    enum Kind { Poly, Line, Ball, Dots, Tube } Form = Poly;
    // The seven letters of a tube must be written in this order.
    enum TubeLetter { Back, Lit, Flank, Belly, Band, DarkBand, Seam, TubeLetters };
    static constexpr float TubeStep = 0.5f, BandsApart = 9, BandWidth = 3, TailLength = 26; // pixels

    std::string Letters;
    bool IsKeptOn = false;
    float Width = 1, Zoom = 1;
    std::vector<Vec> Places;
    Vec Radii;
    float Angle = 0; // of a ball

    // Returns the letter that the shape paints into this pixel, or 0.
    char At(Vec point) const
    {
        const auto isInDot = [&](Vec dot) {
            const Vec off = point - dot;
            return std::min(off.x, off.y) > -Width / 2 && std::max(off.x, off.y) <= Width / 2;
        };
        // Turns the point back by the ball's angle, so that the radii can be applied along its own
        // axes.
        const Vec off = Turned(point - Places[0], -Angle);
        if (Form == Tube)
            return OfTube(point);
        const bool covers = Form == Poly ? IsInside(point, Places)
            : Form == Line               ? IsOnLine(point, Places, Width)
            : Form == Dots               ? std::ranges::any_of(Places, isInDot)
                                         : std::hypot(off.x / Radii.x, off.y / Radii.y) <= 1;
        return covers ? Letters[0] : 0;
    }

    // Every bend of the tube that covers the pixel paints it, from the tail on. A seam parts each bend from those below.
    char OfTube(Vec point) const
    {
        char letter = 0;
        for (size_t i = 1; i + 1 < Places.size(); ++i) {
            const Vec off = point - Places[i];
            const float far = Length(off), along = float(i) * TubeStep / Zoom;
            // Goes on only at points of the path that are nearer to the pixel than their
            // neighbours, so each bend that passes by is judged once. Of two equally near
            // neighbours the earlier one counts.
            if ((i > 1 && far >= Length(point - Places[i - 1])) || (i + 2 < Places.size() && far > Length(point - Places[i + 1])))
                continue;
            // The tail starts at a quarter of the width and is full after 26 pixels: a Width of 8
            // gives a radius of 1 at the tip, 2.5 after 13 pixels and 4 from 26 on.
            const float radius = Width / 2 * Mix(0.25f, 1, std::min(1.f, along / TailLength));
            // Runs from -1 to 1 across the tube and is positive to the left of its direction,
            // which is up while the path runs to the right.
            const float up = Cross(Unit(Places[i + 1] - Places[i - 1]), off).z / radius;
            const bool isBand = std::fmod(along, BandsApart) < BandWidth;
            // The seam is painted only where an earlier bend already left a letter, so the outer
            // edge of the tube gets none.
            if (far > radius)
                letter = letter && far <= radius + 1 ? Letters[Seam] : letter;
            else if (up < -0.5f && along > TailLength / 3)
                letter = Letters[Belly];
            else if (isBand)
                letter = Letters[up > 0.6f ? DarkBand : Band];
            else
                letter = Letters[up > 0.6f ? Back : up > 0.2f ? Flank : Lit];
        }
        return letter;
    }
};

Shape Parse(const std::string& line, const Sketch::Locate& locate, float zoom)
{
    static const std::map<std::string, Shape::Kind> kinds = {{"poly", Shape::Poly}, {"blob", Shape::Poly}, {"line", Shape::Line},
        {"curve", Shape::Line}, {"ball", Shape::Ball}, {"dots", Shape::Dots}, {"tube", Shape::Tube}};
    const std::runtime_error fault("a map cannot draw \"" + line + "\"");
    std::istringstream words(line);
    Shape shape;
    std::string kind, bone;
    words >> kind;
    shape.IsKeptOn = kind == "~";
    if (shape.IsKeptOn)
        words >> kind;
    if (!kinds.contains(kind))
        throw fault;
    shape.Form = kinds.at(kind);
    shape.Zoom = zoom;
    words >> shape.Letters;
    // If the width is missing, the stream fails, no places are read, and the check below raises
    // the error.
    if (shape.Form != Shape::Poly && shape.Form != Shape::Ball)
        words >> shape.Width;
    shape.Width *= zoom;

    // Uses the bone named last, as the lambda sees later changes of the name. Without locate,
    // names have no effect.
    const auto placed = [&](Vec place) { return (locate ? locate(bone, place) : place) * zoom; };
    for (std::string word; words >> word;) {
        Vec place;
        char comma = 0;
        if (word.starts_with('@'))
            bone = word.substr(1);
        else if (!(std::istringstream(word) >> place.x >> comma >> place.y))
            throw fault;
        else if (shape.Form == Shape::Ball && !shape.Places.empty()) {
            // A ball's second pair holds its radii. Its angle comes from where the bone sends a
            // step along x.
            const Vec ahead = placed({1, 0, 0}) - placed({});
            shape.Radii = place * zoom;
            shape.Angle = std::atan2(ahead.y, ahead.x) / Degrees;
        } else
            shape.Places.push_back(placed(place));
    }
    const bool isSingle = shape.Form == Shape::Dots || shape.Radii.x > 0;
    if (shape.Places.size() < (isSingle ? 1 : 2) || shape.Letters.size() != (shape.Form == Shape::Tube ? Shape::TubeLetters : 1))
        throw fault;
    // Rounding comes before pacing, because cutting corners would make the distances unequal
    // again.
    if (kind == "blob" || kind == "curve" || kind == "tube")
        shape.Places = Rounded(shape.Places, kind == "blob");
    if (shape.Form == Shape::Tube)
        shape.Places = Paced(shape.Places, Shape::TubeStep);
    return shape;
}

void Paint(std::vector<std::string>& rows, const Shape& shape)
{
    const int middle = int(rows.size()) / 2;
    // The greater radius counts on all sides, since a ball may be turned.
    const float margin = std::max({shape.Width, shape.Radii.x, shape.Radii.y}) + 1;
    const auto [left, right] = std::ranges::minmax(shape.Places, {}, &Vec::x);
    const auto [bottom, top] = std::ranges::minmax(shape.Places, {}, &Vec::y);
    const auto inside = [&](float offset) { return std::clamp(middle + int(offset), 0, middle * 2); };
    for (int y = inside(-top.y - margin); y < inside(margin - bottom.y); ++y)
        for (int x = inside(left.x - margin); x < inside(right.x + margin); ++x)
            if (const char letter = shape.At({x - middle + 0.5f, middle - y - 0.5f, 0});
                letter && (!shape.IsKeptOn || rows[y][x] != '.'))
                rows[y][x] = letter;
}

}

Sketch Sketch::Draw(const std::string& shapes, const Locate& locate, float zoom)
{
    const size_t middle = size_t(Reach * zoom);
    std::vector<std::string> rows(middle * 2, std::string(middle * 2, '.'));
    std::istringstream text(shapes);
    for (std::string line; std::getline(text, line);)
        Paint(rows, Parse(line, locate, zoom));

    // Starting from the middle keeps the bone's pixel in the crop, so the offsets below are not
    // negative and an empty drawing still yields one dot.
    size_t left = middle, right = middle, top = middle, bottom = middle;
    for (size_t y = 0; y < rows.size(); ++y)
        if (const size_t first = rows[y].find_first_not_of('.'); first != std::string::npos) {
            left = std::min(left, first);
            right = std::max(right, rows[y].find_last_not_of('.'));
            top = std::min(top, y);
            bottom = std::max(bottom, y);
        }
    Sketch sketch{{}, float(middle - left), float(middle - top)};
    for (size_t y = top; y <= bottom; ++y)
        sketch.Rows.push_back(rows[y].substr(left, right - left + 1));
    return sketch;
}

}
