#include "Assets/Bundle.h"
#include "Assets/TemplateReader.h"
#include "Audio/Audio.h"
#include "Render/Texture.h"
#include "Scene/Scene.h"
#include "Types/Json.h"

#include <nlohmann/json.hpp>
#include <zip.h>

// A bundle is a zip file. "manifest.json" lists its assets by name:
//   {"kind": "sheet", "file": "X.tiles", "sprites": [[name, x, y, w, h, pivot x, pivot y, left, bottom, right, top]]}
//   {"kind": "data" | "template" | "text" | "sound", "file": ...}
// References from one asset to another are "bundle:name". Sounds are stored as they are, to be read from any place.

using nlohmann::json;

constexpr const char* ManifestFile = "manifest.json";
constexpr zip_uint64_t LargestFile = 256u << 20;

struct Bundle::Content {
    std::filesystem::path File;
    zip_t* Zip = nullptr;
    json Manifest;
    std::unordered_map<std::string, std::string> SheetOf; // by the sprite's name
    std::unordered_map<std::string, Ref<Object>> Loaded;  // by name; sprites of a sheet as "sheet/sprite"

    ~Content()
    {
        if (Zip)
            zip_discard(Zip);
    }
    Ref<Object> Make(Bundle& bundle, const std::string& name, const json& entry);
    void MakeSprites(const std::string& name, const json& entry, Ref<Texture> texture);
};

static std::map<std::filesystem::path, Bundle*>& OpenBundles()
{
    static std::map<std::filesystem::path, Bundle*> bundles;
    return bundles;
}

static std::string ReadFile(zip_t* zip, const std::string& name)
{
    zip_stat_t stat;
    if (zip_stat(zip, name.c_str(), 0, &stat) != 0 || stat.size > LargestFile)
        throw GameError("cannot find " + name);
    std::string bytes(stat.size, '\0');
    zip_file_t* file = zip_fopen(zip, name.c_str(), 0);
    const zip_int64_t count = file ? zip_fread(file, bytes.data(), bytes.size()) : -1;
    if (file)
        zip_fclose(file);
    if (count != zip_int64_t(bytes.size()))
        throw GameError("cannot read " + name);
    return bytes;
}

// For any thread, also when the bundle has been closed. Empty when it cannot be read.
static SoundFile OpenApart(const std::filesystem::path& bundle, const std::string& name)
{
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
    const auto read = [opened](size_t from, std::span<char> to) {
        if (zip_fseek(opened->File.get(), zip_int64_t(from), SEEK_SET) != 0)
            return size_t(0);
        return size_t(std::max<zip_int64_t>(zip_fread(opened->File.get(), to.data(), to.size()), 0));
    };
    return {size_t(stat.size), read};
}

Bundle::Bundle(std::unique_ptr<Content> content)
    : content(std::move(content))
{
}

Bundle::~Bundle()
{
    OpenBundles().erase(content->File);
}

Ref<Bundle> Bundle::Load(const std::filesystem::path& file)
{
    if (const auto open = OpenBundles().find(file); open != OpenBundles().end())
        return open->second;
    auto content = std::make_unique<Content>();
    content->File = file;
    try {
        int error = 0;
        content->Zip = zip_open(file.c_str(), ZIP_RDONLY, &error);
        if (!content->Zip)
            throw GameError(std::filesystem::exists(file) ? "damaged" : "missing");
        content->Manifest = json::parse(ReadFile(content->Zip, ManifestFile));
        for (const auto& [name, entry] : content->Manifest.items())
            if (entry.contains("sprites"))
                for (const json& sprite : entry["sprites"])
                    content->SheetOf.emplace(sprite.at(0), name);
    } catch (const std::exception& error) {
        Log::Warning(fmt::format("Bundle {}: {}", file.string(), error.what()));
        return nullptr;
    }
    Objects::ExpectType(TypeOf<Bundle>());
    auto* bundle = new Bundle(std::move(content));
    OpenBundles()[file] = bundle;
    return bundle;
}

void Bundle::Content::MakeSprites(const std::string& name, const json& entry, Ref<Texture> texture)
{
    for (const json& row : entry["sprites"]) {
        Ref<Sprite> sprite = New<Sprite>();
        const float x = row.at(1), top = row.at(2), width = row.at(3), height = row.at(4);
        sprite->Name = row.at(0);
        sprite->Picture = texture;
        sprite->Area = {x, texture->Height() - top - height, width, height};
        sprite->Pivot = {row.at(5), row.at(6)};
        for (size_t i = 0; i < 4 && 7 + i < row.size(); ++i)
            sprite->Border[i] = row[7 + i];
        Loaded[name + "/" + sprite->Name] = sprite;
    }
}

Ref<Object> Bundle::Content::Make(Bundle& bundle, const std::string& name, const json& entry)
{
    const std::string kind = entry.at("kind");
    if (kind == "sound") {
        Ref<AudioClip> clip = New<AudioClip>();
        clip->Name = name;
        clip->OpenFile = std::bind_front(OpenApart, File, entry.at("file").get<std::string>());
        return clip;
    }
    std::string bytes = ReadFile(Zip, entry.at("file"));
    if (kind == "sheet") {
        Ref<Texture> texture = Texture::FromTiles(std::move(bytes));
        if (!texture)
            throw GameError("a picture that cannot be read");
        texture->Name = name;
        Loaded[name] = texture;
        MakeSprites(name, entry, texture);
        return texture;
    }
    if (kind == "text") {
        Ref<TextAsset> text = New<TextAsset>();
        text->Name = name;
        text->Text = std::move(bytes);
        return text;
    }

    // Other assets may refer back to this one while its fields are read: it is entered first.
    const auto find = [&](const TypeDesc& target, const std::string& reference) {
        return FindReferredAsset(File.parent_path(), target, reference);
    };
    const json fields = json::parse(bytes);
    if (kind == "template")
        return ReadTemplate(fields, find, [&](Ref<SceneObject> object) { Loaded[name] = object; });
    const TypeDesc* type = Types::Find(fields.at("Type").get<std::string>());
    auto* asset = type && type->Make ? dynamic_cast<Asset*>(type->Make()) : nullptr;
    if (!asset)
        throw GameError(fmt::format("no kind of asset is called {}", fields.at("Type").get<std::string>()));
    asset->Name = name;
    Loaded[name] = asset;
    Json::Read(fields, *type, type->FromObject(asset), find);
    return asset;
}

Ref<Object> Bundle::LoadAsset(std::string_view wanted)
{
    const std::string name(wanted);
    if (const auto found = content->Loaded.find(name); found != content->Loaded.end() && found->second)
        return found->second;

    // A sprite, by its own name or as "sheet/sprite", comes with its whole sheet.
    const size_t slash = name.find('/');
    const auto sheet = content->SheetOf.find(slash == name.npos ? name : name.substr(slash + 1));
    if (!content->Manifest.contains(name) && sheet != content->SheetOf.end()) {
        const std::string sheetName = slash == name.npos ? sheet->second : name.substr(0, slash);
        if (!LoadAsset(sheetName))
            return nullptr;
        const auto sprite = content->Loaded.find(sheetName + "/" + sheet->first);
        return sprite == content->Loaded.end() ? nullptr : sprite->second;
    }

    const auto entry = content->Manifest.find(name);
    if (entry == content->Manifest.end())
        return nullptr;
    try {
        return content->Loaded[name] = content->Make(*this, name, *entry);
    } catch (const std::exception& error) {
        Log::Error(fmt::format("{}:{}: {}", content->File.filename().string(), name, error.what()));
        return content->Loaded[name];
    }
}

List<Ref<Object>> Bundle::LoadSubAssets(std::string_view wanted)
{
    List<Ref<Object>> parts;
    const std::string name(wanted);
    const auto entry = content->Manifest.find(name);
    if (entry == content->Manifest.end() || !entry->contains("sprites") || !LoadAsset(name))
        return parts;
    for (const json& sprite : (*entry)["sprites"])
        parts.push_back(content->Loaded[name + "/" + sprite.at(0).get<std::string>()]);
    return parts;
}

List<std::string> Bundle::Names() const
{
    List<std::string> names;
    for (const auto& [name, entry] : content->Manifest.items())
        names.push_back(name);
    return names;
}

List<Ref<Object>> Bundle::LoadedAssets() const
{
    List<Ref<Object>> assets;
    for (const auto& [name, asset] : content->Loaded)
        assets.push_back(asset);
    return assets;
}

void Bundle::Unload(Ref<Bundle> bundle, bool withAssets)
{
    if (!bundle)
        return;
    const auto loaded = std::move(bundle->content->Loaded);
    delete bundle.Get();
    if (withAssets)
        for (const auto& [name, asset] : loaded)
            Scene::DestroyNow(asset.Get());
}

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
    // A template stands for the components on its top object.
    if (const auto* object = dynamic_cast<const SceneObject*>(asset.Get()))
        for (const Component* component : object->Components())
            if (component->Type().Is(target))
                return component->Id();
    throw GameError(fmt::format("{} is no {}", reference, target.Name));
}
