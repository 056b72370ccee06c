/*
 * Builds the game's asset bundles from authored files and made files. Gather sorts the files of
 * each bundle by their endings, Index records the names in them, and Pack turns them into entries
 * for a BundleWriter. The index and the templates must cover all bundles before the first Pack,
 * since references may cross bundles. Mistakes are collected in one list instead of stopping at
 * the first, and FindMissing adds the assets that the code wants but no source provides. The list
 * decides the exit code.
 */
#include "BundleWriter.h"
#include "Pictures.h"
#include "Template.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <fstream>
#include <future>
#include <set>
#include <sstream>
#include <thread>

namespace fs = std::filesystem;
using nlohmann::json;

// Each name is a folder below both input folders and the name of the output file. A folder that is
// not listed here is not read.
constexpr const char* Bundles[]
    = {"enemies", "levels", "shared", "effects", "player", "ui", "abilities", "loc", "audio", "materials", "fonts", "pets"};

// Binary mode keeps the bytes of sounds unchanged. A file that cannot be opened gives an empty
// text.
static std::string ReadFile(const fs::path& file)
{
    std::ifstream in(file, std::ios::binary);
    std::stringstream text;
    text << in.rdbuf();
    return text.str();
}

// Everything that one bundle is made from.
struct Sources {
    std::string Bundle;
    std::vector<fs::path> Sheets, Pictures, Sounds, Texts, MadeData;
    std::map<std::string, YAML::Node> Templates, Data; // by name
};

// Cuts at the first dot, so "Coins.sheet.json" gives "Coins", where the stem of the path would
// still be "Coins.sheet".
static std::string StemOf(const fs::path& file)
{
    const std::string name = file.filename().string();
    return name.substr(0, name.find('.'));
}

// Directory iteration has no fixed order, so sorting keeps runs alike. A missing folder gives an
// empty list, since a bundle may have files in just one of the two inputs.
static std::vector<fs::path> FilesBelow(const fs::path& folder)
{
    std::vector<fs::path> files;
    if (fs::exists(folder))
        for (const auto& entry : fs::recursive_directory_iterator(folder))
            if (entry.is_regular_file())
                files.push_back(entry.path());
    std::sort(files.begin(), files.end());
    return files;
}

// One file holds a map of several assets. The map is shared by the files of a bundle, so a name
// repeated in another file is an error too.
static void AddNamed(std::map<std::string, YAML::Node>& all, const fs::path& file)
{
    for (const auto& entry : YAML::LoadFile(file.string())) {
        const std::string name = entry.first.as<std::string>();
        if (!all.emplace(name, entry.second).second)
            throw std::runtime_error(fmt::format("{} stands there a second time", name));
    }
}

static Sources Gather(const std::string& bundle, const fs::path& authored, const fs::path& made)
{
    Sources sources{.Bundle = bundle};
    for (const fs::path& file : FilesBelow(authored / bundle))
        Named(file.string(), [&] {
            const std::string name = file.string();
            if (name.ends_with(".template.yaml"))
                AddNamed(sources.Templates, file);
            else if (name.ends_with(".data.yaml"))
                AddNamed(sources.Data, file);
            else if (name.ends_with(".csv") || name.ends_with(".txt") || name.ends_with(".json") || name.ends_with(".glsl"))
                sources.Texts.push_back(file);
        });
    // A PNG with a sheet file beside it is that sheet's texture and is reached through the sheet;
    // listing it as a picture as well would give two sheets of one name.
    for (const fs::path& file : FilesBelow(made / bundle)) {
        const std::string name = file.string();
        if (name.ends_with(".sheet.json"))
            sources.Sheets.push_back(file);
        else if (name.ends_with(".png") && !fs::exists(file.parent_path() / (StemOf(file) + ".sheet.json")))
            sources.Pictures.push_back(file);
        else if (name.ends_with(".data.json"))
            sources.MadeData.push_back(file);
        else if (name.ends_with(".template.yaml"))
            Named(name, [&] { AddNamed(sources.Templates, file); });
        else if (name.ends_with(".ogg"))
            sources.Sounds.push_back(file);
    }
    return sources;
}

static void Index(const Sources& sources, AssetIndex& index)
{
    const std::string& bundle = sources.Bundle;
    for (const fs::path& file : sources.Sheets) {
        // sizeof also counts the closing null, hence the + 1: "Coins.sheet.json" has 16
        // characters, and 16 - 12 + 1 leaves the 5 of "Coins".
        const std::string sheet = file.filename().string().substr(0, file.filename().string().size() - sizeof(".sheet.json") + 1);
        index.Add(sheet, {bundle, "sheet", sheet});
        const json content = json::parse(ReadFile(file));
        for (const json& sprite : content.at("sprites")) {
            const std::string name = sprite.at("name");
            // Both the short and the long name lead to the same full name, so authors may write
            // either one.
            index.Add(name, {bundle, "sprite", sheet + "/" + name});
            index.Add(sheet + "/" + name, {bundle, "sprite", sheet + "/" + name});
        }
    }
    for (const fs::path& file : sources.Pictures)
        index.Add(StemOf(file), {bundle, "sheet", StemOf(file)});
    for (const fs::path& file : sources.Sounds)
        index.Add(StemOf(file), {bundle, "sound", StemOf(file)});
    for (const fs::path& file : sources.Texts)
        index.Add(StemOf(file), {bundle, "text", StemOf(file)});
    for (const fs::path& file : sources.MadeData)
        index.Add(StemOf(file), {bundle, json::parse(ReadFile(file)).at("Type"), StemOf(file)});
    for (const auto& [name, node] : sources.Data)
        index.Add(name, {bundle, node["Type"].as<std::string>(), name});
    for (const auto& [name, node] : sources.Templates)
        index.Add(name, {bundle, "template", name});
}

// Flattens the sprites into one string. A sprite becomes "Coin,0,0,8,8,4,0;" with its place, size
// and pivot, and a border adds four more numbers before the semicolon. Nothing is escaped, so a
// name with a separator in it is refused.
static json SheetEntry(const json& sheet)
{
    std::string sprites;
    for (const json& sprite : sheet.at("sprites")) {
        const std::string name = sprite["name"];
        if (name.find_first_of(",;") != name.npos)
            throw std::runtime_error(fmt::format("the name \"{}\" has a comma or a semicolon", name));
        sprites += name;
        for (const char* key : {"x", "y", "w", "h", "px", "py"})
            sprites += "," + sprite[key].dump();
        for (const json& border : sprite.value("border", json::array()))
            sprites += "," + border.dump();
        sprites += ';';
    }
    return {{"kind", "sheet"}, {"sprites", std::move(sprites)}};
}

// Counts the templates and data that are left out, since no header declares their types yet.
struct Waiting {
    int Count = 0;
    std::set<std::string> Types;

    // An asset counts once however many types it lacks, and an empty set changes nothing.
    void Add(const std::set<std::string>& missing)
    {
        Count += !missing.empty();
        Types.insert(missing.begin(), missing.end());
    }
};

// Writes the bundle. An asset with a mistake is left out, and the mistake is added to the list.
static void Pack(const Sources& sources, const TemplateSources& templates, const Schema& schema, const AssetIndex& index,
    const Forge::Palette& palette, const fs::path& out, std::vector<std::string>& mistakes, Waiting& waiting)
{
    BundleWriter writer;
    ValueWriter values(schema, index, palette, sources.Bundle);
    // Keeps a mistake inside its own asset: the error is noted with bundle and name, and packing
    // goes on with the next one.
    const auto add = [&](const std::string& name, const auto& call) {
        try {
            call();
        } catch (const std::exception& error) {
            mistakes.push_back(fmt::format("{}:{}: {}", sources.Bundle, name, error.what()));
        }
    };
    std::map<std::string, std::pair<json, std::future<std::string>>> sheets; // their pictures are packed in parallel
    const auto addSheet = [&](const fs::path& picture, json entry) {
        // The task starts at once, even for a name that is already taken. An error inside it stays
        // in the future until get is called below.
        if (!sheets.try_emplace(StemOf(picture), std::move(entry), std::async(std::launch::async, TilesOf, picture)).second)
            throw std::runtime_error("two sheets have that name");
    };
    for (const fs::path& file : sources.Sheets)
        add(file.filename().string(), [&] {
            const json sheet = json::parse(ReadFile(file));
            addSheet(file.parent_path() / sheet.at("texture").get<std::string>(), SheetEntry(sheet));
        });
    for (const fs::path& file : sources.Pictures)
        add(StemOf(file), [&] { addSheet(file, {{"kind", "sheet"}, {"sprites", ""}}); });
    // Waits for each picture in order of name. A failed one throws from get inside add, so the
    // mistake names its sheet and the others still go in.
    for (auto& [name, sheet] : sheets)
        add(name, [&, &name = name, &sheet = sheet] { writer.Add(name, sheet.first, name + ".tiles", sheet.second.get()); });
    for (const fs::path& file : sources.Sounds)
        add(StemOf(file), [&] { writer.Add(StemOf(file), {{"kind", "sound"}}, file.filename(), ReadFile(file)); });
    for (const fs::path& file : sources.Texts)
        add(StemOf(file), [&] { writer.Add(StemOf(file), {{"kind", "text"}}, file.filename(), ReadFile(file)); });

    const auto addData = [&](const std::string& name, const YAML::Node& node) {
        // Tested before add, because a type that no header declares yet makes the asset wait and
        // is not a mistake.
        if (const std::string type = node["Type"].as<std::string>(); !schema.Knows(type)) {
            waiting.Add({type});
            return;
        }
        add(name, [&] {
            const std::string type = node["Type"].as<std::string>();
            if (!schema.Is(type, "Asset"))
                throw std::runtime_error("there is no kind of asset " + type);
            // Copying a YAML node only shares its content, so without the clone, removing the type
            // would change the node in the sources.
            YAML::Node fields = YAML::Clone(node);
            fields.remove("Type");
            json data = values.WriteFields(fields, type);
            data["Type"] = type;
            writer.Add(name, {{"kind", "data"}}, name + ".data", data.dump());
        });
    };
    for (const fs::path& file : sources.MadeData)
        addData(StemOf(file), YAML::LoadFile(file.string())); // JSON is YAML
    for (const auto& [name, node] : sources.Data)
        addData(name, node);
    for (const auto& [name, node] : sources.Templates) {
        // Gets the templates of all bundles, not only those of this one.
        const auto missing = MissingComponents(node, templates, schema);
        waiting.Add(missing);
        if (missing.empty())
            add(name, [&, &name = name] {
                writer.Add(
                    name, {{"kind", "template"}}, name + ".template", WriteTemplate(name, templates, schema, values).dump());
            });
    }

    // The bundle is written even if some of its assets had mistakes; the line is printed only when
    // the file changed.
    if (writer.Write(out / sources.Bundle))
        fmt::print("  {}: {} assets\n", sources.Bundle, writer.Count());
}

// Returns the names that a pattern stands for: "{eSpawnable}" for each name in that enumeration, "Pet_{ePet#}" for each number.
static std::vector<std::string> NamesOf(const std::string& pattern, const Schema& schema)
{
    const size_t open = pattern.find('{'), close = pattern.find('}');
    if (open == pattern.npos || close == pattern.npos)
        return {pattern};
    const bool isNumbered = pattern[close - 1] == '#';
    // The flag counts as 1 and cuts off the number sign: in "Pet_{ePet#}" the braces are at 4 and
    // 10, so 4 characters from 5 on give "ePet".
    const std::string type = pattern.substr(open + 1, close - open - 1 - isNumbered);
    std::vector<std::string> names;
    for (const std::string& value : schema.EnumNames(type))
        if (value != "None" && value != "Count")
            names.push_back(pattern.substr(0, open) + (isNumbered ? std::to_string(schema.EnumValue(type, value)) : value)
                + pattern.substr(close + 1));
    return names;
}

// Adds a mistake for each asset that the code asks for and that its bundle lacks. The file `wanted` lists them, a bundle and a
// name or a pattern in each line.
static void FindMissing(const fs::path& wanted, const Schema& schema, const AssetIndex& index, std::vector<std::string>& mistakes)
{
    // Any kind of asset will do, but it must lie in the named bundle. The index is filled from the
    // sources, so an asset that Pack left out because of a mistake is not reported here again.
    const auto ask = [&](const std::string& bundle, const std::string& name) {
        const auto found = index.All().find(name);
        const bool isThere = found != index.All().end()
            && std::any_of(found->second.begin(), found->second.end(), [&](const auto& entry) { return entry.Bundle == bundle; });
        if (!isThere)
            mistakes.push_back(fmt::format("{}: the code asks for {}, which the bundle lacks", bundle, name));
    };
    std::ifstream in(wanted);
    std::string bundle, pattern;
    for (std::string line; std::getline(in, line);) {
        if (line.empty() || line[0] == '#')
            continue;
        std::istringstream words(line);
        words >> bundle >> pattern;
        for (const std::string& name : NamesOf(pattern, schema))
            ask(bundle, name);
    }
}

// Returns 2 for wrong usage, 1 if there was any mistake and 0 otherwise. An exception that reaches
// this level ends the work and joins the list as one more mistake.
int main(int count, char** arguments)
{
    if (count < 5) {
        fmt::print(stderr, "usage: Packer ASSETS MADE-ASSETS OUTPUT TYPES.json...\n");
        return 2;
    }
    const fs::path authored = arguments[1], made = arguments[2], out = arguments[3];
    std::vector<std::string> mistakes;
    Waiting waiting;
    try {
        Schema schema;
        for (int i = 4; i < count; ++i)
            schema.Load(arguments[i]);
        const Forge::Palette palette = Forge::Palette::Load(authored / "Master.palette");

        std::vector<Sources> all;
        AssetIndex index;
        TemplateSources templates;
        // Must finish before the packing loop, or a reference to a bundle further down the list
        // would not be found.
        for (const char* bundle : Bundles) {
            all.push_back(Gather(bundle, authored, made));
            Index(all.back(), index);
            templates.insert(all.back().Templates.begin(), all.back().Templates.end());
        }
        for (const Sources& sources : all)
            Pack(sources, templates, schema, index, palette, out, mistakes, waiting);
        // Waiting assets are only reported and do not change the exit code.
        if (waiting.Count)
            fmt::print("  {} assets are left out, since no header declares {}\n", waiting.Count, fmt::join(waiting.Types, ", "));
        FindMissing(authored / "Wanted.txt", schema, index, mistakes);
    } catch (const std::exception& error) {
        mistakes.push_back(error.what());
    }
    for (const std::string& mistake : mistakes)
        fmt::print(stderr, "{}\n", mistake);
    return mistakes.empty() ? 0 : 1;
}
