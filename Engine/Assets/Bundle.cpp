/*
 * Makes assets from zip files when they are first asked for, and remembers them. Load parses the
 * manifest and splits the sprite rows, but makes no asset yet. LoadAsset looks among the loaded
 * assets, then in the manifest, from which Content::Make builds the asset, and at last among the
 * sprites, whose sheet it loads whole. References in data and templates come back through
 * FindReferredAsset to Load and LoadAsset, so one request can run through several bundles. No lock
 * guards the shared map of open bundles or their contents; the functions that clips get for
 * reading sounds use zip handles of their own.
 */
#include "Assets/Bundle.h"
#include "Assets/TemplateReader.h"
#include "Audio/Audio.h"
#include "Render/Texture.h"
#include "Scene/Scene.h"
#include "Types/Json.h"

#include <charconv>
#include <nlohmann/json.hpp>
#include <zip.h>

// A bundle is a zip file. "manifest.json" lists its assets by name:
//   {"kind": "sheet", "file": "X.tiles", "sprites": "name,x,y,w,h,pivot x,pivot y,left,bottom,right,top;..."}
//   {"kind": "data" | "template" | "text" | "sound", "file": ...}
// References from one asset to another are "bundle:name". Sounds are stored uncompressed, so that they can be read from any
// place. A sprite's border may be left out. Sprites are one text because a figure can have 15,000: JSON took long to read.

using nlohmann::json;

constexpr const char* ManifestFile = "manifest.json";
// 256 MiB. The size that the zip states for an entry is compared with this before memory is taken
// for it.
constexpr zip_uint64_t LargestFile = 256u << 20;

namespace {

// Both views point into the manifest. Numbers keeps the comma after the name:
// "tree,0,8,16,16,0.5,0;" becomes "tree" and ",0,8,16,16,0.5,0".
struct SpriteRow {
    std::string_view Name, Numbers;
    Ref<Object> Made; // the sprite; empty until its sheet is loaded
};

}

// The manifest must not change once Load has filled Sheets, or keys and rows would point to freed
// text. Bundle holds this struct by unique_ptr, so handing it over leaves the text where it is.
struct Bundle::Content {
    std::filesystem::path File;
    zip_t* Zip = nullptr;
    json Manifest; // holds the text that all string views below point to
    std::map<std::string_view, std::vector<SpriteRow>> Sheets;
    std::unordered_map<std::string, Ref<Object>> Loaded; // by name; all but sprites

    ~Content()
    {
        if (Zip)
            zip_discard(Zip);
    }
    Ref<Object> Make(Bundle& bundle, const std::string& name, const json& entry);
    void MakeSprites(const std::string& name, Ref<Texture> texture);
    Ref<Object> LoadSprite(Bundle& bundle, std::string_view name);
};

// Holds plain pointers and owns nothing. ~Bundle has to take its entry out, or Load would hand out
// a deleted bundle.
static std::map<std::filesystem::path, Bundle*>& OpenBundles()
{
    static std::map<std::filesystem::path, Bundle*> bundles;
    return bundles;
}

static std::string ReadFile(zip_t* zip, const std::string& name)
{
    zip_stat_t stat;
    // An entry that is too large gives the same error as a missing one.
    if (zip_stat(zip, name.c_str(), 0, &stat) != 0 || stat.size > LargestFile)
        throw GameError("cannot find " + name);
    std::string bytes(stat.size, '\0');
    zip_file_t* file = zip_fopen(zip, name.c_str(), 0);
    const zip_int64_t count = file ? zip_fread(file, bytes.data(), bytes.size()) : -1;
    if (file)
        zip_fclose(file);
    // A short read counts as an error too, so callers get the whole file or an exception.
    if (count != zip_int64_t(bytes.size()))
        throw GameError("cannot read " + name);
    return bytes;
}

// Opens a sound on its own: it can be read from any thread, also after the bundle was closed. Returns an empty file on an error.
static SoundFile OpenApart(const std::filesystem::path& bundle, const std::string& name)
{
    // Members are destroyed in reverse order, so the entry is closed before its archive is
    // discarded. Neither closing function is called for a null pointer.
    struct Opened {
        std::unique_ptr<zip_t, void (*)(zip_t*)> Zip{nullptr, zip_discard};
        std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> File{nullptr, zip_fclose};
    };
    const auto opened = std::make_shared<Opened>();
    opened->Zip.reset(zip_open(bundle.c_str(), ZIP_RDONLY, nullptr));
    zip_stat_t stat;
    if (opened->Zip && zip_stat(opened->Zip.get(), name.c_str(), 0, &stat) == 0 && stat.size <= LargestFile)
        opened->File.reset(zip_fopen(opened->Zip.get(), name.c_str(), 0));
    if (!opened->File) {
        Log::Error(fmt::format("{}: cannot read {}", bundle.filename().string(), name));
        return {};
    }
    // The function shares ownership of the open file, because std::function must be copyable; the
    // last copy closes it. A failed seek or read gives 0 bytes, as the end of the file does.
    const auto read = [opened](size_t from, std::span<char> to) {
        if (zip_fseek(opened->File.get(), zip_int64_t(from), SEEK_SET) != 0)
            return size_t(0);
        return size_t(std::max<zip_int64_t>(zip_fread(opened->File.get(), to.data(), to.size()), 0));
    };
    return {size_t(stat.size), read};
}

// Each row has to end with a semicolon: text after the last one makes no row. A row without a
// comma gets empty Numbers, which NumbersOf refuses later.
static std::vector<SpriteRow> SplitRows(std::string_view text)
{
    std::vector<SpriteRow> rows;
    rows.reserve(size_t(std::ranges::count(text, ';')));
    for (size_t end; (end = text.find(';')) != text.npos; text.remove_prefix(end + 1)) {
        const size_t comma = std::min(text.find(','), end);
        rows.push_back({text.substr(0, comma), text.substr(comma, end - comma)});
    }
    return rows;
}

Bundle::Bundle(std::unique_ptr<Content> content)
    : content(std::move(content))
{
}

Bundle::~Bundle()
{
    // The path is still there, since members are destroyed after this body.
    OpenBundles().erase(content->File);
}

Ref<Bundle> Bundle::Load(const std::filesystem::path& file)
{
    // An open bundle is shared, and nobody counts its users: a single Unload ends it for everyone
    // who loaded it. Paths are compared as they are written, not by the file that they lead to.
    if (const auto open = OpenBundles().find(file); open != OpenBundles().end())
        return open->second;
    auto content = std::make_unique<Content>();
    content->File = file;
    try {
        int error = 0;
        content->Zip = zip_open(file.c_str(), ZIP_RDONLY, &error);
        // The null pointer does not tell the two cases apart, so the file system is asked.
        if (!content->Zip)
            throw GameError(std::filesystem::exists(file) ? "damaged" : "missing");
        content->Manifest = json::parse(ReadFile(content->Zip, ManifestFile));
        // The names and rows are taken by reference, as Sheets keeps views of them; views of a
        // copy would outlive their text.
        for (const auto& [name, entry] : content->Manifest.get_ref<const json::object_t&>())
            if (entry.contains("sprites"))
                content->Sheets[name] = SplitRows(entry["sprites"].get_ref<const std::string&>());
    } catch (const std::exception& error) {
        Log::Warning(fmt::format("Bundle {}: {}", file.string(), error.what()));
        return nullptr;
    }
    Objects::ExpectType(TypeOf<Bundle>());
    auto* bundle = new Bundle(std::move(content));
    OpenBundles()[file] = bundle;
    return bundle;
}

// Reads 6 to 10 numbers, each after a comma. With ",0,8,16,16,0.5,0" it stops at the end with
// count 6, and the four border numbers stay 0.
static std::array<float, 10> NumbersOf(const SpriteRow& row)
{
    constexpr size_t WithoutBorder = 6;
    std::array<float, 10> numbers{};
    size_t count = 0;
    const char* const end = row.Numbers.data() + row.Numbers.size();
    const char* next = row.Numbers.data();
    while (next != end && *next == ',' && count < numbers.size()) {
        const auto read = std::from_chars(next + 1, end, numbers[count++]);
        if (read.ec != std::errc())
            break;
        next = read.ptr;
    }
    // After a bad number or an eleventh one, next has not reached the end, so leftover text is an
    // error as well.
    if (next != end || count < WithoutBorder)
        throw GameError(fmt::format("the numbers of {} cannot be read", row.Name));
    return numbers;
}

void Bundle::Content::MakeSprites(const std::string& name, Ref<Texture> texture)
{
    const auto sheet = Sheets.find(name);
    if (sheet == Sheets.end())
        return;
    for (SpriteRow& row : sheet->second) {
        const auto [x, top, width, height, pivotX, pivotY, left, bottom, right, upper] = NumbersOf(row);
        Sprite& sprite = *New<Sprite>();
        sprite.Name = row.Name;
        sprite.Picture = texture;
        // The file counts y from the top of the picture, the sprite from the bottom. In a picture
        // 64 high, a sprite at y 8 with height 16 begins at 64 - 8 - 16 = 40.
        sprite.Area = {x, texture->Height() - top - height, width, height};
        sprite.Pivot = {pivotX, pivotY};
        sprite.Border = {left, bottom, right, upper};
        row.Made = &sprite;
    }
}

// Finds a sprite by its own name or as "sheet/sprite", and loads its whole sheet.
Ref<Object> Bundle::Content::LoadSprite(Bundle& bundle, std::string_view name)
{
    const size_t slash = name.find('/');
    // With a slash, the range holds the named sheet or nothing. Without one it holds all sheets,
    // and the first in the order of their names that has such a sprite wins.
    const auto [first, last]
        = slash == name.npos ? std::pair(Sheets.begin(), Sheets.end()) : Sheets.equal_range(name.substr(0, slash));
    if (slash != name.npos)
        name.remove_prefix(slash + 1);
    // Loading the sheet fills Made in this same row, so it is read again afterwards. The sheet's
    // name comes from the manifest, so LoadAsset does not come back here for it.
    for (auto sheet = first; sheet != last; ++sheet)
        if (const auto row = std::ranges::find(sheet->second, name, &SpriteRow::Name); row != sheet->second.end())
            return row->Made || bundle.LoadAsset(sheet->first) ? row->Made : nullptr;
    return nullptr;
}

Ref<Object> Bundle::Content::Make(Bundle&, const std::string& name, const json& entry)
{
    const std::string kind = entry.at("kind");
    if (kind == "sound") {
        Ref<AudioClip> clip = New<AudioClip>();
        clip->Name = name;
        // The sound is not opened yet. The path and the entry's name are copied into the function,
        // so the clip needs nothing from this bundle later.
        clip->OpenFile = std::bind_front(OpenApart, File, entry.at("file").get<std::string>());
        return clip;
    }
    std::string bytes = ReadFile(Zip, entry.at("file"));
    if (kind == "sheet") {
        Ref<Texture> texture = Texture::FromTiles(std::move(bytes));
        if (!texture)
            throw GameError("a picture that cannot be read");
        texture->Name = name;
        // Entered before the sprites are made: if a row cannot be read, LoadAsset logs that and
        // still returns the texture.
        Loaded[name] = texture;
        MakeSprites(name, texture);
        return texture;
    }
    if (kind == "text") {
        Ref<TextAsset> text = New<TextAsset>();
        text->Name = name;
        text->Text = std::move(bytes);
        return text;
    }

    const auto find = [&](const TypeDesc& target, const std::string& reference) {
        return FindReferredAsset(File.parent_path(), target, reference);
    };
    const json fields = json::parse(bytes);
    // The top object is entered as soon as the tree exists, so references that lead back to this
    // template find it instead of loading it again.
    if (kind == "template")
        return ReadTemplate(fields, find, [&](Ref<SceneObject> object) { Loaded[name] = object; });
    const TypeDesc* type = Types::Find(fields.at("Type").get<std::string>());
    // Types that cannot be made, or that are no Asset, end in the same error as unknown names.
    auto* asset = type && type->Make ? dynamic_cast<Asset*>(type->Make()) : nullptr;
    if (!asset)
        throw GameError(fmt::format("no kind of asset is called {}", fields.at("Type").get<std::string>()));
    asset->Name = name;
    Loaded[name] = asset; // before its fields are read: assets that they refer to may refer back to this one
    Json::Read(fields, *type, type->FromObject(asset), find);
    return asset;
}

Ref<Object> Bundle::LoadAsset(std::string_view wanted)
{
    const std::string name(wanted);
    // An entry can be empty, because the asset was destroyed or could not be loaded. It is then
    // made anew.
    if (const auto found = content->Loaded.find(name); found != content->Loaded.end() && found->second)
        return found->second;

    const auto entry = content->Manifest.find(name);
    if (entry == content->Manifest.end())
        return content->LoadSprite(*this, name);
    try {
        return content->Loaded[name] = content->Make(*this, name, *entry);
    } catch (const std::exception& error) {
        Log::Error(fmt::format("{}:{}: {}", content->File.filename().string(), name, error.what()));
        // Returns what Make had entered before the error, perhaps an asset with some fields
        // unread. Otherwise this is an empty reference, and the next request tries again.
        return content->Loaded[name];
    }
}

List<Ref<Object>> Bundle::LoadSubAssets(std::string_view name)
{
    List<Ref<Object>> parts;
    const auto sheet = content->Sheets.find(name);
    // LoadAsset makes the sprites if the sheet is not loaded yet. The list has one place for each
    // row, and a row without a sprite leaves its place empty.
    if (sheet == content->Sheets.end() || !LoadAsset(name))
        return parts;
    parts.reserve(sheet->second.size());
    for (const SpriteRow& row : sheet->second)
        parts.push_back(row.Made);
    return parts;
}

List<std::string> Bundle::Names() const
{
    List<std::string> names;
    // Lists what the manifest names, in alphabetical order. Sprites are not among them, though
    // LoadAsset finds them too.
    for (const auto& [name, entry] : content->Manifest.items())
        names.push_back(name);
    return names;
}

List<Ref<Object>> Bundle::LoadedAssets() const
{
    List<Ref<Object>> assets;
    for (const auto& [name, asset] : content->Loaded)
        assets.push_back(asset);
    for (const auto& [name, rows] : content->Sheets)
        for (const SpriteRow& row : rows)
            if (row.Made)
                assets.push_back(row.Made);
    return assets;
}

void Bundle::Unload(Ref<Bundle> bundle, bool withAssets)
{
    if (!bundle)
        return;
    // Collected first, because the lists of what was loaded go with the bundle. Assets that are
    // kept are unknown to a bundle opened later from the same file, which makes its own.
    const List<Ref<Object>> loaded = bundle->LoadedAssets();
    delete bundle.Get();
    if (withAssets)
        for (const Ref<Object>& asset : loaded)
            Scene::DestroyNow(asset.Get());
}

// Splits at the first colon: "ui:icons/ok" asks the bundle file "ui" in the folder for "icons/ok".
// A bundle that was not open is opened by this and stays open.
int FindReferredAsset(const std::filesystem::path& folder, const TypeDesc& target, const std::string& reference)
{
    const size_t colon = reference.find(':');
    if (colon == reference.npos)
        throw GameError(fmt::format("\"{}\" does not say which bundle it lies in", reference));
    const Ref<Bundle> bundle = Bundle::Load(folder / reference.substr(0, colon));
    const Ref<Object> asset = bundle ? bundle->LoadAsset(reference.substr(colon + 1)) : nullptr;
    if (!asset)
        throw GameError(fmt::format("there is no {}", reference));
    if (asset->Type().Is(target))
        return asset.Id();
    // A reference to a template may also mean a component of its top object.
    if (const auto* object = dynamic_cast<const SceneObject*>(asset.Get()))
        for (const Component* component : object->Components())
            if (component->Type().Is(target))
                return component->Id();
    throw GameError(fmt::format("{} is no {}", reference, target.Name));
}
