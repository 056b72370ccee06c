/*
 * Draws a figure and the pieces it wears into a picture at a given place. Draw finds the clip and
 * frame in the figure's file and applies the pose changes to its own copy. The wearer and the worn
 * pieces are then drawn from this same clip and frame, which keeps them in one pose, each with a
 * row of its own palette. An anchor bone shifts the result so that the bone lies at the given
 * place.
 */
#include "FigurePortrait.h"
#include "FigureSource.h"

namespace Figure {

namespace {

// Looks in the folders directly under the palette's home. The first match wins, and folders come
// in no fixed order, so file names should be unique.
const Source& Find(const std::string& name, const Forge::Palette& palette)
{
    for (const auto& folder : std::filesystem::directory_iterator(palette.Home()))
        if (const std::filesystem::path file = folder.path() / (name + ".figure.yaml"); folder.is_directory() && exists(file))
            return *Source::Shared(file);
    throw std::runtime_error("no figure is called \"" + name + "\"");
}

// Splits "Name:3" into its name and number. "Name" alone gets the number `missing`.
std::pair<std::string, size_t> NameAndNumber(const std::string& word, size_t missing)
{
    const size_t colon = word.find(':');
    return {word.substr(0, colon), colon == std::string::npos ? missing : std::stoul(word.substr(colon + 1))};
}

std::vector<Forge::Pixel> Colours(const Source& source, size_t row, const Forge::Ramp& tones)
{
    const auto rows = PaletteRows(source);
    // A row past the end becomes row 0. So does a negative one, which is huge as a size_t.
    std::vector<Forge::Pixel> colours = rows[row < rows.size() ? row : 0];
    for (Forge::Pixel& colour : colours) // colours with a mark for the shader are opaque in a picture
        colour.a = colour.a > 250 ? 255 : colour.a;
    for (size_t ink = 1; ink < colours.size() && !tones.empty(); ++ink) {
        const Forge::Pixel colour = colours[ink];
        // White gives 255 * 10 = 2550. Dividing by 2560 keeps the index in range: with six tones,
        // white gets 5.
        colours[ink] = tones[size_t(colour.r * 3 + colour.g * 6 + colour.b) * tones.size() / 2560];
    }
    return colours;
}

}

void Portrait::Draw(Forge::Picture& picture, int x, int y, const Forge::Palette& palette) const
{
    const Source& figure = Find(Name, palette);
    const auto named = NameAndNumber(Frame, 0);
    const size_t frame = named.second;
    const auto found
        = std::find_if(figure.Clips.begin(), figure.Clips.end(), [&](const Clip& clip) { return clip.Name == named.first; });
    if (found == figure.Clips.end() || frame >= found->Frames.size())
        throw std::runtime_error(Name + " has no frame " + Frame);
    // A copy, since the source is shared.
    Clip clip = *found;
    if (!Changes.empty()) {
        clip.Frames[frame].Stand.Read(YAML::Load("{" + Changes + "}"));
        clip.Frames.resize(frame + 1);
        clip.Loop = false;
    }

    const Skeleton& body = figure.Look.Body;
    const View view{Size, Only.empty() ? -1 : body.Find(Only), Alone, Trimmed, Still};
    const std::string& anchor = Anchor.empty() ? Only : Anchor;
    const Vec origin = anchor.empty() ? Vec() : PlaceFrame(figure, clip.Frames[frame])[body.Find(anchor)].Origin * Size;
    const auto draw = [&](const Source& source, size_t row) {
        const Canvas canvas = DrawFrame(source, clip, frame, view);
        const std::vector<Forge::Pixel> colours = Colours(source, row, Tones);
        // Figures count y upwards, pictures downwards. When flipped, column 0 lands on x - 1
        // instead of x.
        const int left = canvas.Left - int(std::lround(origin.x)), top = y - canvas.Top + int(std::lround(origin.y));
        for (int down = 0; down < canvas.Height; ++down)
            for (int across = 0; across < canvas.Width; ++across)
                if (const Cell& cell = canvas.Get(across, down); cell.Material != Cell::Clear)
                    picture.Set(Flip ? x - 1 - left - across : x + left + across, top + down,
                        colours[InkOf(cell, source.Look.Materials)]);
    };
    if (!Alone)
        draw(figure, size_t(Row));
    for (const std::string& piece : Worn) {
        const auto [name, row] = NameAndNumber(piece, 2);
        draw(Find(name, palette), row);
    }
}

}
