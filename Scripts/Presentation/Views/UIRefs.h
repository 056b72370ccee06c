#pragma once
#include "Frame/Diagnostics.h"
#include "Presentation/Views/BaseRefs.h"
#include "Scene/Scene.h"

namespace GameCode {

// Lengthens a list of row views to the given count, but never shortens it. Takes the views in the template first, then copies of
// the first one.
template <class T> void AllocateUIRefs(List<Ref<T>>& outList, const List<Ref<T>>& templates, int totalCount)
{
    if (outList.empty())
        outList.insert(outList.end(), templates.begin(), templates.end());
    if (outList.Count() >= totalCount)
        return;
    if (templates.empty()) {
        fatal("There is no template for further rows of " + std::string(TypeOf<T>().Name));
        return;
    }
    const T& first = *templates[0];
    while (outList.Count() < totalCount)
        outList.push_back(Scene::Copy(first, first.GetTransform().Parent()));
}

// Shows the first views of the list, and hides the others.
template <class T> void ShowUIRefs(const List<Ref<T>>& list, int totalCount)
{
    for (int i = 0; i < list.Count(); ++i)
        list[i]->Owner().SetActive(i < totalCount);
}

}
