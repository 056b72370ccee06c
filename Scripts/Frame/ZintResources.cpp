#include "Frame/ZintResources.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Phone/System.h"
#include "Render/SpritePainter.h"

std::string GameCode::ZintAsset::ToString() const
{
    const Object* value = RawValue.Get();
    return fmt::format("State={}, Value={}", EnumName(State), value ? value->Type().Name : "");
}

void ZintResources::Initialize()
{
    bundles = {};
    LoadingAssets.clear();
}

std::string ZintResources::GetBundlePath(std::string_view bundleName)
{
    return (System::BundleFolder() / bundleName).string();
}

Ref<ZintBundle> ZintResources::GetBundle(AB type)
{
    Ref<ZintBundle>& bundle = bundles[type];
    if (!bundle) {
        bundle = New<ZintBundle>();
        bundle->Name = EnumName(type);
    }
    if (bundle->IsLoaded())
        return bundle;

    const std::string path = GetBundlePath(bundle->Name);
    bundle->RawValue = Bundle::Load(path);
    if (bundle->RawValue)
        bundle->State = eAssetState::Loaded;
    else
        GameCode::fatal("[Resources] Failed to load bundle: " + path);
    return bundle;
}

bool ZintResources::IsBundleValid(const Ref<ZintBundle>& bundle)
{
    return bundle && bundle->IsLoaded() && bundle->RawValue;
}

Ref<GameCode::ZintAsset> ZintResources::Load(AB type, std::string_view assetName, const TypeDesc* subAssetType)
{
    const Ref<ZintBundle> bundle = GetBundle(type);
    if (!IsBundleValid(bundle)) {
        GameCode::fatal("Invalid bundle: " + EnumName(type));
        return nullptr;
    }
    const auto known = bundle->Assets.find(assetName);
    if (known != bundle->Assets.end())
        return known->second;

    const Ref<GameCode::ZintAsset> asset = New<GameCode::ZintAsset>();
    if (subAssetType) {
        asset->SubAssets = bundle->Value()->LoadSubAssets(assetName);
        std::erase_if(*asset->SubAssets, [&](const Ref<Object>& part) { return !part || !part->Type().Is(*subAssetType); });
    }
    asset->RawValue = bundle->Value()->LoadAsset(assetName);
    asset->State = eAssetState::Loaded;
    bundle->Assets.emplace(assetName, asset);
    return asset;
}

Ref<GameCode::ZintAsset> ZintResources::GetAsset(AB bundle, std::string_view assetName)
{
    return Load(bundle, assetName, nullptr);
}

Ref<GameCode::ZintAsset> ZintResources::GetAssetWithSubAssets(AB bundle, std::string_view assetName, const TypeDesc& assetType)
{
    return Load(bundle, assetName, &assetType);
}

void ZintResources::UnloadBundle(AB type)
{
    const Ref<ZintBundle>& bundle = bundles[type];
    if (!bundle || !bundle->IsLoaded())
        return;
    bundle->Assets.clear();
    bundle->State = eAssetState::Unloaded;
    if (bundle->RawValue)
        Bundle::Unload(bundle->Value(), true);
}

void ZintResources::UnloadAllBundles()
{
    for (int i = 0; i < int(AB::Count); ++i)
        UnloadBundle(AB(i));
}

void ZintResources::Tick(float)
{
    for (size_t i = 0; i < LoadingAssets.size();) {
        const Ref<GameCode::ZintAsset> asset = LoadingAssets[i];
        const Ref<AssetRequest> request = Cast<AssetRequest>(asset->RawValue);
        if (!request || !request->IsDone) {
            ++i;
            continue;
        }
        LoadingAssets.RemoveAt(i);
        asset->RawValue = request->Result;
        asset->State = eAssetState::Loaded;
        asset->LoadFinishTime = GameCode::Game->FrameTimeUnscaled;
        if (asset->OnLoaded)
            asset->OnLoaded(*asset);
    }
}

void ZintResources::UnloadUnused()
{
    if (!IsBundleValid(bundles[AB::levels]))
        return;
    for (const Ref<Object>& asset : bundles[AB::levels]->Value()->LoadedAssets())
        if (const Ref<Texture> texture = Cast<Texture>(asset); texture && !SpritePainter::Shows(*texture))
            texture->ReleaseMemory();
}

namespace GameCode {

Ref<SceneObject> SpawnPrefab(AB bundle, std::string_view prefabName, Vec3 position, const Ref<Transform>& parent)
{
    const Ref<SceneObject> prefab = Game->Resources->GetPrefab(bundle, prefabName);
    if (!prefab)
        return nullptr;
    const Ref<SceneObject> spawned = Instantiate(prefab, parent);
    spawned->GetTransform().SetPosition(position);
    return spawned;
}

void DestroyIt(const Ref<Object>& it, float delay)
{
    Scene::Destroy(it.Get(), delay);
}

}
