/*
 * Turns a loaded figure into files. ForgeFigure draws all canvases first, then either cuts them
 * into coloured pictures and stops, or writes a sheet of palette indices, its palette and the
 * clips as JSON. The sprite number ties sheet and clips together: it is the index of a canvas and
 * part of the name by which the clips refer to a sprite. Cut prepares the sprites for both ways
 * and leaves the ink in the alpha channel.
 */
#include "../../WriteText.h"
#include "FigureSource.h"
#include "Forge.h"
#include "Sheet.h"

#include <fmt/format.h>

#include <fstream>
#include <utility>

// Writes a figure as the game takes it: a sheet of palette indices, the palette rows, and for a body its clips.

namespace {

using namespace Figure;

std::string SpriteName(const Source& source, int sprite)
{
    return fmt::format("{}_{:03}", source.Name, sprite);
}

// The drawn part of a canvas as a sprite; its pivot is the figure's origin.
Forge::Sheet::Sprite Cut(const Canvas& canvas, const Source& source, const std::vector<Forge::Pixel>& colours)
{
    // The bounds start inside out, so the first drawn cell sets all four. If no cell is drawn,
    // right stays at -1, which the test below relies on.
    int left = canvas.Width, right = -1, top = canvas.Height, bottom = -1;
    for (int y = 0; y < canvas.Height; ++y)
        for (int x = 0; x < canvas.Width; ++x)
            if (canvas.Get(x, y).Material != Cell::Clear) {
                left = std::min(left, x);
                right = std::max(right, x);
                top = std::min(top, y);
                bottom = std::max(bottom, y);
            }
    if (right < 0)
        left = right = top = bottom = 0; // nothing is drawn in this frame: one clear pixel

    Forge::Sheet::Sprite sprite;
    sprite.Image = Forge::Picture(right - left + 1, bottom - top + 1);
    for (int y = top; y <= bottom; ++y)
        for (int x = left; x <= right; ++x) {
            const Cell& cell = canvas.Get(x, y);
            Forge::Pixel pixel{0, 0, 0, Forge::Sheet::ClearIndex};
            if (cell.Material != Cell::Clear) {
                const int ink = InkOf(cell, source.Look.Materials);
                pixel = colours[ink];
                // Alpha holds the ink here, not an opacity. An ink has to fit in a byte, and
                // WritePictures would take one equal to ClearIndex for a clear pixel.
                pixel.a = uint8_t(ink);
            }
            sprite.Image.Set(x - left, y - top, pixel);
        }
    // The pivot counts from the left and lower edges. With canvas.Left -20 and left 5 the origin
    // lies 15 pixels in; with canvas.Top 50 and bottom 51 it lies 2 pixels up.
    sprite.PivotX = float(-(canvas.Left + left));
    sprite.PivotY = float(bottom + 1 - canvas.Top);
    return sprite;
}

std::string FrameJson(const Source& source, const Clip& clip, const Frame& frame, float start)
{
    const std::string sprite = SpriteName(source, frame.Sprite);
    std::string props, rest;
    const auto flag = [](std::string& list, const char* name) { list += (list.empty() ? "" : "|") + std::string(name); };
    std::string flags;
    if (frame.Hit)
        flag(flags, "HitFrame");
    if (frame.Switch)
        flag(flags, "SwitchFrame");
    if (clip.Moves()) {
        flag(props, "Position");
        rest += fmt::format(", \"Transform\": [{}, {}, 1, 0]", frame.Stand.Lift.x, frame.Stand.Lift.y);
    }
    if (const auto box = AttackBox(source, frame)) {
        // AttackBox gives the lower left corner and the size, but the middle is written: 0, 0, 20,
        // 54 becomes 10.0, 27.0, 20.0, 54.0.
        const auto [left, bottom, width, height] = *box;
        flag(props, "Collision");
        rest += fmt::format(
            ", \"Collision\": [{:.1f}, {:.1f}, {:.1f}, {:.1f}, 1]", left + width / 2, bottom + height / 2, width, height);
    }
    if (!frame.Messages.empty()) {
        rest += ", \"Messages\": [";
        // The address test finds the first message, so the loop has to go over references; copies
        // would not match.
        for (const Message& message : frame.Messages)
            rest += fmt::format("{}{{\"Type\": \"{}\", \"IntValue1\": {}}}", &message == &frame.Messages[0] ? "" : ", ",
                message.Type, message.Value);
        rest += "]";
    }
    std::string json = "{";
    if (!props.empty())
        json += fmt::format("\"Props\": \"{}\", ", props);
    if (!flags.empty())
        json += fmt::format("\"Flags\": \"{}\", ", flags);
    return json
        + fmt::format("\"Texture\": \"{}_Sheet_Lookup/{}\", \"Name\": \"{}\", \"StartTime\": {:.4f}, \"HoldTime\": {:.4f}{}}}",
            source.Name, sprite, sprite, start, frame.Hold, rest);
}

void WriteClips(const Source& source, const std::string& player, const std::filesystem::path& file)
{
    std::ostringstream out;
    out << "{\"Type\": \"ZintAnimStorage\", \"Clips\": [";
    const char* comma = "";
    for (const Clip& clip : source.Clips) {
        if (clip.Double != player)
            continue;
        // Some clips are skipped, so the place in the list can't tell whether a comma is due. The
        // exchange leaves a comma for the next clip that is really written.
        out << std::exchange(comma, ",")
            << fmt::format("\n {{\"Name\": \"{}\", \"Tag\": \"{}\", {}\"Frames\": [", clip.Name, clip.Tag,
                   clip.Loop ? "\"Flags\": \"Loop\", " : "");
        // Each frame starts where the holds before it end: holds of 0.1, 0.1 and 0.2 start at 0,
        // 0.1 and 0.2.
        float start = 0;
        for (const Frame& frame : clip.Frames) {
            out << (&frame == &clip.Frames[0] ? "" : ",") << "\n  " << FrameJson(source, clip, frame, start);
            start += frame.Hold;
        }
        out << "]}";
    }
    out << "\n]}\n";
    WriteText(file, out.view());
}

void WritePictures(const Source& source, const std::vector<Canvas>& canvases, const std::filesystem::path& folder)
{
    const std::vector<Forge::Pixel> colours = PaletteRows(source)[0];
    Forge::Sheet sheet;
    // Pictures runs parallel to Clips and gives the first part of each name. The number after it
    // is the frame's place in its clip, so frames that share a sprite are still written one by
    // one.
    for (size_t i = 0; i < source.Clips.size(); ++i)
        for (size_t frame = 0; frame < source.Clips[i].Frames.size(); ++frame) {
            Forge::Sheet::Sprite sprite = Cut(canvases[source.Clips[i].Frames[frame].Sprite], source, colours);
            for (int y = 0; y < sprite.Image.Height; ++y)
                for (int x = 0; x < sprite.Image.Width; ++x) {
                    // Swaps the ink that Cut left in alpha for the alpha of the palette colour.
                    const uint8_t ink = sprite.Image.Get(x, y).a;
                    sprite.Image.Set(x, y, ink == Forge::Sheet::ClearIndex ? Forge::Pixel{} : colours[ink]);
                }
            sprite.Name = fmt::format("{}_{}", source.Pictures[i], frame);
            sheet.Add(std::move(sprite));
        }
    sheet.Write(folder, source.Name);
}

void WriteSheet(const Source& source, const std::vector<Canvas>& canvases, const std::filesystem::path& folder)
{
    const auto rows = PaletteRows(source);
    Forge::Sheet sheet;
    sheet.Lookup = true;
    for (size_t i = 0; i < canvases.size(); ++i) {
        Forge::Sheet::Sprite sprite = Cut(canvases[i], source, rows[0]);
        sprite.Name = SpriteName(source, int(i));
        sheet.Add(std::move(sprite));
    }
    sheet.Write(folder, source.Name + "_Sheet_Lookup");

    // The ink is the column and each row is another colouring, so no row may be shorter than the
    // first.
    Forge::Picture palette(int(rows[0].size()), int(rows.size()));
    for (int y = 0; y < palette.Height; ++y)
        for (int x = 0; x < palette.Width; ++x)
            palette.Set(x, y, rows[y][x]);
    palette.WritePng(folder / (source.Name + "_Sheet_Pallete.png"));
}

}

void ForgeFigure(const std::filesystem::path& file, const std::filesystem::path& folder)
{
    const Source source = Source::Load(file);
    std::filesystem::create_directories(folder);
    const std::vector<Canvas> canvases = DrawFrames(source);
    if (!source.Pictures.empty())
        return WritePictures(source, canvases, folder);
    WriteSheet(source, canvases, folder);
    if (!source.Storage.empty())
        WriteClips(source, "", folder / (source.Storage + ".data.json"));
    // The file names count from 1: the clips of Doubles[0] go to the one with _1.
    for (size_t i = 0; i < source.Doubles.size(); ++i)
        WriteClips(source, source.Doubles[i], folder / fmt::format("{}_{}.data.json", source.Storage, i + 1));
}
