#pragma once
#include "Assets/Bundle.h"
#include "Frame/ZintObject.h"
#include "Render/Texture.h"
#include "Scene/Scene.h"

#include <functional>
#include <map>

// The bundles of authored assets. Each is a file of the same name.
enum class AB : int { enemies, levels, shared, effects, player, ui, abilities, loc, audio, materials, fonts, pets, Count };

enum class eAssetState : int { Unloaded, Loading, Loaded };

// A load that takes several frames.
struct AssetRequest : Object {
    bool IsDone = false;
    Ref<Object> Result;
};

namespace GameCode {

// An asset that was asked for. RawValue is empty if the bundle has none of that name.
class ZintAsset : public ZintObject {
public:
    eAssetState State = eAssetState::Unloaded;
    int RefCount = 0;
    std::function<void(ZintAsset&)> OnLoaded;   // called at the end of a load that took several frames
    Ref<Object> RawValue;                       // during such a load, its AssetRequest
    std::optional<List<Ref<Object>>> SubAssets; // only when first asked for together with them
    float LoadStartTime = 0;                    // unscaled frame time
    float LoadFinishTime = 0;

    float LoadDurationInSeconds() const { return LoadFinishTime - LoadStartTime; }
    float LoadDurationInMilliseconds() const { return LoadDurationInSeconds() * 1000; }
    bool IsUnloaded() const { return State == eAssetState::Unloaded; }
    bool IsLoading() const { return State == eAssetState::Loading; }
    bool IsLoaded() const { return State == eAssetState::Loaded; }
    std::string ToString() const;
};

}

class ZintBundle : public GameCode::ZintAsset {
public:
    std::map<std::string, Ref<GameCode::ZintAsset>, std::less<>> Assets; // by name alone, whatever their kind
    std::string Name;

    Ref<Bundle> Value() const { return Cast<Bundle>(RawValue); }
};

// Loads authored assets by name before the call returns, and remembers them for as long as their bundle stays loaded.
// The extension only tells the reader what kind of asset is meant.
class ZintResources : public ZintObject {
public:
    List<Ref<GameCode::ZintAsset>> LoadingAssets; // assets that still wait for their requests; the game itself makes none

    void Initialize();
    static std::string GetBundlePath(std::string_view bundleName);
    Ref<ZintBundle> GetBundle(AB bundle); // loads the bundle if it is not loaded
    static bool IsBundleValid(const Ref<ZintBundle>& bundle);

    Ref<GameCode::ZintAsset> GetAsset(AB bundle, std::string_view assetName);
    template <class T> Ref<T> GetAsset(AB bundle, std::string_view assetName, std::string_view /*extension*/ = {})
    {
        const Ref<GameCode::ZintAsset> asset = GetAsset(bundle, assetName);
        return asset ? Cast<T>(asset->RawValue) : nullptr;
    }

    // Gets the parts of an asset that are of the type, in order. An asset first loaded without its parts never gets them.
    Ref<GameCode::ZintAsset> GetAssetWithSubAssets(AB bundle, std::string_view assetName, const TypeDesc& assetType);
    template <class T>
    Ref<GameCode::ZintAsset> GetSubAssets(
        AB bundle, std::string_view assetName, std::string_view /*extension*/, List<Ref<T>>& output)
    {
        const Ref<GameCode::ZintAsset> asset = GetAssetWithSubAssets(bundle, assetName, TypeOf<T>());
        if (asset && asset->SubAssets)
            for (const Ref<Object>& part : *asset->SubAssets)
                if (const Ref<T> match = Cast<T>(part))
                    output.push_back(match);
        return asset;
    }

    Ref<SceneObject> GetPrefab(AB bundle, std::string_view prefabName)
    {
        return GetAsset<SceneObject>(bundle, prefabName, ".prefab");
    }
    Ref<Sprite> GetSprite(AB bundle, std::string_view spriteName) { return GetAsset<Sprite>(bundle, spriteName, ".png"); }

    void UnloadBundle(AB bundle); // with everything loaded from it
    void UnloadAllBundles();
    void Tick(float dt); // completes the loads that are done
    void UnloadUnused(); // frees the memory of street pictures that are not shown, until they are drawn again

private:
    Ref<GameCode::ZintAsset> Load(AB bundle, std::string_view assetName, const TypeDesc* subAssetType);

    EnumArray<AB, Ref<ZintBundle>> bundles;
};

namespace GameCode {

// Returns a copy at the same place relative to its new parent. Without a parent, it stands at the top of the scene.
template <class T> Ref<T> Instantiate(const Ref<T>& source, const Ref<Transform>& parent = nullptr)
{
    return Scene::Copy(*source, parent.Get());
}

// Returns nothing if there is no such template.
Ref<SceneObject> SpawnPrefab(AB bundle, std::string_view prefabName, Vec3 position, const Ref<Transform>& parent = nullptr);

// Destroys the object at the end of the frame, or after a delay of game time; for a transform, its scene object. Null is allowed.
void DestroyIt(const Ref<Object>& it, float delay = 0);

}
