#pragma once
#include "Scene/SceneObject.h"
#include "Types/Json.h"

#include <filesystem>

// Makes a template from what the Packer wrote: all objects of the tree in a row, parents first.
//   [{"name", "parent": index, "isRect", "active", "layer", "tag", "components": [{"type", "enabled", fields...}]}]
// The first component is the transform. "#3" refers to object 3 of the tree, "#3.1" to its component 1.
// "made" is called as soon as all objects exist, before references are followed.
Ref<SceneObject> ReadTemplate(
    const nlohmann::json& objects, const Json::FindRef& findAsset, const std::function<void(Ref<SceneObject>)>& made);

// Returns the number of the asset "bundle:name" in the bundles of the folder. Raises GameError if there is none of that type.
int FindReferredAsset(const std::filesystem::path& folder, const TypeDesc& target, const std::string& reference);
