#pragma once
#include "Scene/SceneObject.h"
#include "Types/Json.h"

#include <filesystem>

// Makes a template from what the Packer wrote: all objects of the tree in a row, parents first.
//   [{"name", "parent": index, "isRect", "active", "layer", "tag", "components": [{"type", "enabled", fields...}]}]
// The first component is the transform. "#3" refers to object 3 of the tree, "#3.1" to its component 1.
// "made" is told as soon as the tree stands, before references are followed.
Ref<SceneObject> ReadTemplate(
    const nlohmann::json& objects, const Json::FindRef& findAsset, const std::function<void(Ref<SceneObject>)>& made);

// The number of "bundle:name" among the bundles of the folder, as a thing of the target type. Raises when there is none.
int FindReferredAsset(const std::filesystem::path& folder, const TypeDesc& target, const std::string& reference);
