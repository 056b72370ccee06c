#pragma once
#include "Assets/Asset.h"

#include <filesystem>

// One file with many assets, found by plain name whatever their kind. An asset is made when it is first asked for,
// together with the assets of other bundles that it refers to.
class Bundle : public Object {
public:
    // Returns nothing when the file is missing or damaged; the log says which and why.
    static Ref<Bundle> Load(const std::filesystem::path& file);

    // Returns a template's SceneObject, a sheet's texture, or any other Asset. Returns nothing for an unknown name.
    Ref<Object> LoadAsset(std::string_view name);
    // The parts of an asset in their order: the sprites of a sheet.
    List<Ref<Object>> LoadSubAssets(std::string_view name);
    List<std::string> Names() const;
    List<Ref<Object>> LoadedAssets() const; // so far

    // Closes the file. With withAssets, everything that was loaded from it is destroyed at once.
    static void Unload(Ref<Bundle> bundle, bool withAssets);

    struct Content;

private:
    explicit Bundle(std::unique_ptr<Content> content);
    ~Bundle() override;

    std::unique_ptr<Content> content;
};
