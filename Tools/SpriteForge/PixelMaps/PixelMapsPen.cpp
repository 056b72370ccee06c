#include "PixelMapsPen.h"
#include "Shapes/Shapes.h"

#include <sstream>

using namespace Forge;
using namespace PixelMaps;

PixelMapsPen::PixelMapsPen(
    const Palette& palette, int width, int height, int frame, int frames, const Renames& renames, Finder finder)
    : canvas(palette, width, height, renames, std::move(finder))
    , frame(frame)
    , frames(frames)
{
}

const Shape& PixelMapsPen::ShapeCalled(const std::string& name) const
{
    for (const Shapes* shapes : {&learnt, &Solids(), &Marks(), &Scenes(), &Changes(), &Smokes(), &Splinters(), &Powers()})
        if (const auto found = shapes->find(name); found != shapes->end())
            return found->second;
    throw std::runtime_error("no shape is called \"" + name + "\"");
}

void PixelMapsPen::MoveOrigin(int x, int y)
{
    canvas.OriginX = x;
    canvas.OriginY = y;
}

void PixelMapsPen::Draw(const std::string& lines)
{
    std::istringstream in(lines);
    std::string line;
    while (std::getline(in, line)) {
        try {
            Line(line);
        } catch (const std::exception& error) {
            throw std::runtime_error("\"" + line + "\": " + error.what());
        }
    }
}

void PixelMapsPen::Line(const std::string& line)
{
    const size_t first = line.find_first_not_of(" \t");
    if (first == std::string::npos || line[first] == '#')
        return;
    canvas.IsEdged = canvas.IsKept = false;
    const int x = canvas.OriginX, y = canvas.OriginY;
    Words words(line, frames > 1 ? float(frame) / (frames - 1) : 0, canvas.Extent, canvas.Chance);
    words.FillIn(canvas.Said);
    Obey(words);
    MoveOrigin(x, y);
}

// Draws one line. The words before its shape say when, where and how often the shape is drawn.
void PixelMapsPen::Obey(Words words)
{
    for (;;) {
        const std::string word = words.Text();
        if (word == "+")
            canvas.IsEdged = true;
        else if (word == "~")
            canvas.IsKept = true;
        else if (word[0] == '@') {
            if (!IsShownIn(word.substr(1)))
                return;
        } else if (word == "at") {
            canvas.OriginX += words.Whole();
            canvas.OriginY += words.Whole();
        } else if (word == "on") {
            if (canvas.Pencil().Get(0, 0) != canvas.One(words.Text()))
                return;
        } else if (word == "if" || word == "unless") {
            if (IsSo(words.Text()) != (word == "if"))
                return;
        } else if (word[0] == '?') {
            if (!IsSo(word))
                return;
        } else if (word[0] == 'x')
            return Repeat(int(words.Calculate(word.substr(1))), words);
        else if (word == "along")
            return RepeatUpTo(words, &Canvas::OriginX);
        else if (word == "down")
            return RepeatUpTo(words, &Canvas::OriginY);
        else if (word == "over")
            return DrawOver(words);
        else if (word == "within")
            return DrawWithin(words);
        else if (word == "turn")
            return Turn(words);
        else if (word == "edge") {
            canvas.Edge = canvas.One(words.Text());
            return;
        } else
            return ShapeCalled(word)(canvas, words);
    }
}

// Returns whether a claim holds: "NOODLES" does, but "-" doesn't; "left=left" does; "?0.3" does in 3 of 10 cases.
bool PixelMapsPen::IsSo(const std::string& claim)
{
    if (claim[0] == '?')
        return canvas.Chance.Chance(std::stof(claim.substr(1)));
    const size_t equals = claim.find('=');
    return equals == std::string::npos ? !claim.empty() && claim != "-" : claim.substr(0, equals) == claim.substr(equals + 1);
}

// The frames are written "3" or "2-4".
bool PixelMapsPen::IsShownIn(const std::string& frames) const
{
    const size_t dash = frames.find('-');
    const int first = std::stoi(frames), last = dash == std::string::npos ? first : std::stoi(frames.substr(dash + 1));
    return frame >= first && frame <= last;
}

// Draws the rest of the line several times, each time a step further right and down.
void PixelMapsPen::Repeat(int times, Words& words)
{
    const int stepX = words.Whole(), stepY = words.Whole(), x = canvas.OriginX, y = canvas.OriginY;
    for (int i = 0; i < times; ++i) {
        MoveOrigin(x + i * stepX, y + i * stepY);
        Obey(words);
    }
}

// Draws the rest of the line again and again: from a first place on, a step apart, as long as it begins before an end place.
// An example: "along 2 w-3 6 rect 0 0 3 2 red".
void PixelMapsPen::RepeatUpTo(Words& words, int Canvas::*origin)
{
    const int start = canvas.*origin, first = words.Whole(), end = words.Whole();
    const Words step = words; // a random step is chosen anew each time
    words.Skip();
    const int x = canvas.OriginX, y = canvas.OriginY;
    for (int place = first; place < end; place += std::max(1, Words(step).Whole())) {
        MoveOrigin(x, y);
        canvas.*origin = start + place;
        Obey(words);
    }
}

void PixelMapsPen::DrawOnlyWhere(Words& words, const std::function<bool(int x, int y, Pixel before)>& isOpen)
{
    const Picture before = canvas.Painted;
    Obey(words);
    for (int y = 0; y < before.Height; ++y)
        for (int x = 0; x < before.Width; ++x)
            if (!isOpen(x, y, before.Get(x, y)))
                canvas.Painted.Set(x, y, before.Get(x, y));
}

// The rest of the line changes only the pixels that have this colour.
void PixelMapsPen::DrawOver(Words& words)
{
    DrawOnlyWhere(words, [colour = canvas.One(words.Text())](int, int, Pixel before) { return before == colour; });
}

// The rest of the line changes nothing outside this place and size.
void PixelMapsPen::DrawWithin(Words& words)
{
    const Scenery::Area area = words.Area();
    const int left = canvas.OriginX + area.X, top = canvas.OriginY + area.Y;
    DrawOnlyWhere(
        words, [=](int x, int y, Pixel) { return x >= left && y >= top && x < left + area.Width && y < top + area.Height; });
}

// Turns all shapes of the lines below about a point, then moves and stretches them. "turn" alone ends this.
// Arguments: the point, degrees, how far to the right and down, factors for width and height
void PixelMapsPen::Turn(Words& words)
{
    canvas.Turned = {words.More(), {words.Number(0), words.Number(0)}, words.Number(0) * Degrees,
        {words.Number(0), words.Number(0)}, {words.Number(1), words.Number(1)}};
}

void PixelMapsPen::Letters(const std::string& rows, const std::map<char, std::string>& legend)
{
    int x = 0, y = 0;
    for (char letter : rows) {
        if (letter == '\n') {
            x = 0;
            ++y;
            continue;
        }
        const auto found = legend.find(letter);
        if (found == legend.end() && letter != '.' && letter != ' ')
            throw std::runtime_error(std::string("the legend has no letter \"") + letter + "\"");
        if (found != legend.end())
            canvas.Painted.Set(x, y, canvas.One(found->second));
        ++x;
    }
}

void PixelMapsPen::Outline(const std::string& colour)
{
    Forge::Outline(canvas.Painted, canvas.One(colour));
}
