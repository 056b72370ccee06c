/*
 * Renders clips of a figure, bare or in clothes, into one enlarged PNG. DrawContactSheet parses
 * the arguments and loads the figure as the first Layer and the worn pieces after it; Strip then
 * lays out the frames of one clip in a grid, and the strips are stacked. The order of the layers
 * matters: the first supplies the clips and attack boxes, and later ones are painted over it.
 * Canvases are drawn on demand and kept in their layer.
 */
#include "FigureSource.h"
#include "Forge.h"
#include "Picture.h"

#include <fmt/format.h>

#include <sstream>

// Draws clips as strips on the colours of the street, so that an artist can judge a figure.

namespace {

using namespace Figure;

constexpr Forge::Pixel Wall{0x4a, 0x34, 0x6c, 255}, Pavement{0x5c, 0x4a, 0x70, 255}, Kerb{0x92, 0x7a, 0x96, 255};
constexpr Forge::Pixel HitLine{0xff, 0x5a, 0x96, 255}, HitFloor{0xff, 0xd2, 0x4a, 255}, SwitchFloor{0x5a, 0xe6, 0xf0, 255};
constexpr int Gap = 3;

struct Options {
    std::string Out, Figure;
    std::vector<std::string> Clips, Frames;
    std::vector<std::vector<std::string>> Worn; // each --wear shows everything again in other clothes
    int Zoom = 4, Row = 0, Columns = 12, Width = 0;
    bool Boxes = false, Ghosts = false;
};

std::vector<std::string> Split(const std::string& list)
{
    // "A,,B" gives three words with an empty one in the middle. A comma at the end adds no word,
    // and an empty list gives none.
    std::vector<std::string> words;
    std::istringstream in(list);
    for (std::string word; std::getline(in, word, ',');)
        words.push_back(word);
    return words;
}

// A figure or a worn piece with its frames and the palette row it is shown in.
struct Layer {
    Source From;
    std::vector<Forge::Pixel> Colours;

    // If the source has Pictures, its sprite numbers are its own. The constructor then maps each
    // sprite of the wearer to the piece's sprite with the same clip name and frame index, so the
    // wearer's clip needs at least as many frames as the piece's.
    Layer(const std::filesystem::path& file, int row)
        : From(Source::Load(file))
    {
        const auto rows = PaletteRows(From);
        // A row beyond the palette falls back to row 0. So does a negative one, since the cast
        // turns it into a huge number.
        Colours = rows[size_t(row) < rows.size() ? row : 0];
        // A weapon is drawn only for some clips of its wearer.
        for (const Clip& clip : From.Pictures.empty() ? std::vector<Clip>() : From.Clips)
            for (const Clip& worn : From.Wearer->Clips)
                for (size_t i = 0; worn.Name == clip.Name && i < clip.Frames.size(); ++i)
                    places[worn.Frames[i].Sprite] = clip.Frames[i].Sprite;
    }

    // Takes the sprite number of the figure's own clips, also for a worn piece. A piece that isn't
    // drawn for that sprite yields the empty canvas, which is static so that the returned
    // reference stays valid.
    const Canvas& Get(int sprite) const
    {
        static const Canvas nothing;
        if (From.Pictures.empty())
            return Drawn(sprite);
        const auto place = places.find(sprite);
        return place == places.end() ? nothing : Drawn(place->second);
    }

    void Draw(Forge::Picture& picture, int frame, int originX, int groundY, float strength = 1) const
    {
        const Canvas& canvas = Get(frame);
        for (int y = 0; y < canvas.Height; ++y)
            for (int x = 0; x < canvas.Width; ++x) {
                const Cell& cell = canvas.Get(x, y);
                if (cell.Material == Cell::Clear)
                    continue;
                Forge::Pixel pixel = Colours[InkOf(cell, From.Look.Materials)];
                // Top counts upwards from the ground while picture rows count downwards: with
                // groundY 50 and Top 48, canvas row 0 lands on picture row 2.
                const int toX = originX + canvas.Left + x, toY = groundY - canvas.Top + y;
                const Forge::Pixel under = picture.Get(toX, toY);
                const auto mix = [&](uint8_t a, uint8_t b) { return uint8_t(Mix(float(a), float(b), strength)); };
                picture.Set(toX, toY, {mix(under.r, pixel.r), mix(under.g, pixel.g), mix(under.b, pixel.b), 255});
            }
    }

private:
    // Draws a sprite when it is first asked for.
    const Canvas& Drawn(int sprite) const
    {
        // DrawFrame needs a clip and an index, so this searches for a frame that uses the sprite.
        // The first match is drawn and later ones are skipped; at() throws if no clip has the
        // sprite.
        for (const Clip& clip : From.Clips)
            for (size_t i = 0; i < clip.Frames.size(); ++i)
                if (clip.Frames[i].Sprite == sprite && !drawn.contains(sprite))
                    drawn[sprite] = DrawFrame(From, clip, i);
        return drawn.at(sprite);
    }

    std::map<int, int> places;
    // Filled from const methods, hence mutable. A map keeps its elements in place as it grows, so
    // canvases already handed out stay valid.
    mutable std::map<int, Canvas> drawn;
};

void DrawBox(Forge::Picture& picture, const std::array<float, 4>& box, int originX, int groundY)
{
    // The box is left, bottom, width and height, with up as positive. For 0, 0, 20, 54 at origin
    // 30 and ground 60 the outline spans columns 30 to 50 and rows 6 to 60.
    const int left = originX + int(box[0]), right = left + int(box[2]);
    const int bottom = groundY - int(box[1]), top = bottom - int(box[3]);
    for (int x = left; x <= right; ++x)
        for (int y : {top, bottom})
            picture.Set(x, y, HitLine);
    for (int y = top; y <= bottom; ++y)
        for (int x : {left, right})
            picture.Set(x, y, HitLine);
}

struct Cut {
    int Left = -20, Right = 20, Up = 50, Down = 4; // room around the origin that all frames need

    // Here y counts up from the ground. The 2 keeps an empty row between the lowest pixel and the
    // time bar: y = -5 asks for 7 rows, so the bar is drawn two rows below that pixel.
    void Include(int x, int y) { *this = {std::min(Left, x), std::max(Right, x + 1), std::max(Up, y), std::max(Down, 2 - y)}; }
};

Forge::Picture Strip(const std::vector<Layer>& layers, const Clip& clip, const Options& options)
{
    // Measures all frames in all layers before drawing, because the cells share one size and one
    // ground line.
    Cut cut;
    for (const Frame& frame : clip.Frames)
        for (const Layer& layer : layers) {
            const Canvas& canvas = layer.Get(frame.Sprite);
            for (int y = 0; y < canvas.Height; ++y)
                for (int x = 0; x < canvas.Width; ++x)
                    if (canvas.Get(x, y).Material != Cell::Clear)
                        cut.Include(canvas.Left + x + int(frame.Stand.Lift.x), canvas.Top - y + int(frame.Stand.Lift.y));
        }
    // With the default room a cell is 20 + 20 + 3 = 43 wide and 50 + 4 + 3 = 57 high.
    const int cell = cut.Right - cut.Left + Gap, height = cut.Up + cut.Down + Gap;
    const int columns = std::min(options.Columns, int(clip.Frames.size()));
    // Rounds up: 14 frames in 12 columns take 25 / 12 = 2 rows.
    const int rows = (int(clip.Frames.size()) + columns - 1) / columns;
    Forge::Picture picture(columns * cell, rows * height);
    for (int y = 0; y < picture.Height; ++y)
        for (int x = 0; x < picture.Width; ++x) {
            // The remainder repeats the street for each row of cells. With Up at 50 the kerb is
            // row 42 of a cell, and the figure's ground line lies on the pavement at row 50.
            const int fromGround = y % height - cut.Up;
            picture.Set(x, y, fromGround < -8 ? Wall : fromGround == -8 ? Kerb : Pavement);
        }
    for (size_t i = 0; i < clip.Frames.size(); ++i) {
        const Frame& frame = clip.Frames[i];
        // This is the figure's origin, not the cell's corner. In cells of 43 by 57 with 12
        // columns, frame 13 gets x = 43 + 20 = 63 and y = 57 + 50 = 107.
        const int x = int(i) % columns * cell - cut.Left, y = int(i) / columns * height + cut.Up;
        // The previous frame goes in first and faintly, so that the current one covers it. The
        // first frame has no ghost, even in a clip that loops.
        if (options.Ghosts && i > 0)
            for (const Layer& layer : layers)
                layer.Draw(picture, clip.Frames[i - 1].Sprite, x + int(clip.Frames[i - 1].Stand.Lift.x),
                    y - int(clip.Frames[i - 1].Stand.Lift.y), 0.35f);
        for (const Layer& layer : layers)
            layer.Draw(picture, frame.Sprite, x + int(frame.Stand.Lift.x), y - int(frame.Stand.Lift.y));
        if (options.Boxes)
            if (const auto box = AttackBox(layers[0].From, frame))
                DrawBox(picture, *box, x + int(frame.Stand.Lift.x), y - int(frame.Stand.Lift.y));
        // Draws a bar below each frame. Its length shows how long the frame is seen, its colour marks a hit or a switch.
        for (int bar = 0; bar < int(frame.Hold * 100); ++bar)
            picture.Set(x + cut.Left + bar, y + cut.Down, frame.Hit ? HitFloor : frame.Switch ? SwitchFloor : Kerb);
    }
    return picture;
}

Options Parse(const std::vector<std::string>& arguments)
{
    Options options;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string& word = arguments[i];
        // Moves i on, so that the loop doesn't read the value as a word of its own.
        const auto value
            = [&] { return i + 1 < arguments.size() ? arguments[++i] : throw std::runtime_error(word + " needs a value"); };
        if (word == "--clip")
            options.Clips = Split(value());
        else if (word == "--wear")
            options.Worn.push_back(Split(value()));
        else if (word == "--frames")
            options.Frames = Split(value());
        else if (word == "--zoom")
            options.Zoom = std::stoi(value());
        else if (word == "--row")
            options.Row = std::stoi(value());
        else if (word == "--columns")
            options.Columns = std::stoi(value());
        else if (word == "--boxes")
            options.Boxes = true;
        else if (word == "--ghosts")
            options.Ghosts = true;
        else
            (options.Out.empty() ? options.Out : options.Figure) = word;
    }
    // One empty set of clothes makes the main loop run once and show the figure alone.
    if (options.Worn.empty())
        options.Worn.emplace_back();
    // Figure is only filled once Out is, so this one test covers both paths.
    if (options.Figure.empty())
        throw std::runtime_error("usage: SpriteForge sheet OUT.png FIGURE.figure.yaml [--clip A,B | --frames A:0,B:3] [--wear "
                                 "PIECE:ROW,...] [--row N] "
                                 "[--zoom N] [--columns N] [--boxes] [--ghosts]");
    return options;
}

}

// Returns one clip of single frames from several clips. The names have the form CLIP:FRAME.
std::vector<Clip> Chosen(const std::vector<Clip>& clips, const std::vector<std::string>& names)
{
    // Frames keep their sprite numbers, so layers still find the right canvases. Ghosts, however,
    // show the frame listed before, not the one before it in its old clip.
    Clip chosen;
    for (const std::string& name : names) {
        const size_t colon = name.find(':');
        for (const Clip& clip : clips)
            if (clip.Name == name.substr(0, colon))
                chosen.Frames.push_back(clip.Frames.at(std::stoul(name.substr(colon + 1))));
    }
    return {chosen};
}

int DrawContactSheet(const std::vector<std::string>& arguments)
{
    try {
        const Options options = Parse(arguments);
        std::vector<Layer> layers;
        layers.emplace_back(options.Figure, options.Row);
        // This has to be a copy: adding clothes can move the layers in memory, and a reference
        // into the first one would dangle.
        const std::vector<Clip> all = layers[0].From.Clips;

        std::vector<Forge::Picture> strips;
        int width = 0, height = 0;
        for (const std::vector<std::string>& clothes : options.Worn) {
            // Drops the clothes of the previous set but keeps the figure, along with the canvases
            // it has already drawn.
            layers.erase(layers.begin() + 1, layers.end());
            for (const std::string& piece : clothes) {
                const size_t colon = piece.find(':');
                // "Shirt:3" picks palette row 3; a piece without a colon gets row 2. Its file is
                // looked up beside the figure's.
                const int row = colon == std::string::npos ? 2 : std::stoi(piece.substr(colon + 1));
                layers.emplace_back(
                    std::filesystem::path(options.Figure).parent_path() / (piece.substr(0, colon) + ".figure.yaml"), row);
            }
            for (const Clip& clip : options.Frames.empty() ? all : Chosen(all, options.Frames)) {
                if (!options.Clips.empty()
                    && std::find(options.Clips.begin(), options.Clips.end(), clip.Name) == options.Clips.end())
                    continue;
                strips.push_back(Strip(layers, clip, options));
                // The sheet is as wide as its widest strip and as high as all strips together.
                width = std::max(width, strips.back().Width);
                height += strips.back().Height;
            }
        }
        Forge::Picture sheet(width, height);
        int y = 0;
        for (const Forge::Picture& strip : strips) {
            sheet.Draw(strip, 0, y);
            y += strip.Height;
        }
        // Enlarging comes last, so all positions above are in unscaled pixels.
        sheet.Enlarged(options.Zoom).WritePng(options.Out);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
    return 0;
}
