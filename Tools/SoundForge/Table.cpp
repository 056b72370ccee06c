/*
 * Gathers a Row from every sounds and music file below the source's folder and prints them as
 * JSON. The source itself supplies the two volumes. AddSounds and AddMusic read only the fields
 * that the table needs, so they don't call Finish; only the source is checked for unknown fields.
 */
#include "../WriteText.h"
#include "Forge.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>

namespace {

struct Row {
    std::string Name;
    float PitchVariance = 0;
    std::string Flags;
    std::string Speaker;
};

void AddSounds(Recipe file, std::vector<Row>& rows)
{
    const std::string speaker = file.Text("who");
    for (const auto& entry : file.Raw("sounds")) {
        // Merges a "use" of the sound first, so these fields may also come from the kit. A sound's
        // own "who" wins over that of the file.
        Recipe sound(entry.second, file.Shared());
        rows.push_back({entry.first.Scalar(), sound.Number("vary"), sound.Text("group"), sound.Text("who", speaker)});
    }
}

void AddMusic(Recipe file, const std::string& name, std::vector<Row>& rows)
{
    rows.push_back({name, 0, file.Yes("once") ? "PlayAsMusic" : "PlayAsMusic|Loop", {}});
}

}

// Writes the table in which the game looks sounds up: a row for each sound and piece of music of all sources in this folder.
void ForgeTable(const std::filesystem::path& source, Kit& kit, const std::filesystem::path& folder)
{
    std::vector<std::filesystem::path> files;
    for (const auto& file : std::filesystem::recursive_directory_iterator(source.parent_path()))
        files.push_back(file.path());
    // Directories are listed in no particular order; sorting keeps the table the same from run to
    // run.
    std::sort(files.begin(), files.end());

    std::vector<Row> rows;
    for (const std::filesystem::path& path : files) {
        // Sounds are named by their entries, but music by its file: "boss.music.yaml" becomes
        // "boss".
        const std::string name = path.filename().string();
        if (name.ends_with(".sounds.yaml"))
            AddSounds(Recipe(YAML::LoadFile(path.string()), kit), rows);
        else if (name.ends_with(".music.yaml"))
            AddMusic(Recipe(YAML::LoadFile(path.string()), kit), name.substr(0, name.find('.')), rows);
    }

    Recipe table(YAML::LoadFile(source.string()), kit);
    const std::string name = source.filename().string();
    std::ostringstream out;
    // Doubled braces print as single ones in fmt.
    out << fmt::format("{{\"Type\": \"AudioDataAsset\", \"MusicVolume\": {}, \"SFXVolume\": {}, \"Items\": [\n",
        table.Number("MusicVolume", 1), table.Number("SFXVolume", 1));
    for (const Row& row : rows) {
        out << fmt::format("  {{\"Type\": \"{}\"", row.Name);
        // Fields without a value are left out of the row.
        if (row.PitchVariance != 0)
            out << fmt::format(", \"PitchVariance\": {}", row.PitchVariance);
        if (!row.Flags.empty())
            out << fmt::format(", \"Flags\": \"{}\"", row.Flags);
        if (!row.Speaker.empty())
            out << fmt::format(", \"Speaker\": \"{}\"", row.Speaker);
        // JSON allows no comma after the last item. Comparing addresses finds it, because `row`
        // refers to the element itself.
        out << (&row == &rows.back() ? "}\n" : "},\n");
    }
    out << "]}\n";
    // The name is cut at its first dot: "audio.table.yaml" is written as "audio.data.json".
    WriteText(folder / (name.substr(0, name.find('.')) + ".data.json"), out.view());
    table.Finish();
}
