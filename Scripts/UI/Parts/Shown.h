#pragma once
#include "Scene/SceneObject.h"

// Shows or hides the object that a part of a view belongs to, with everything below it.
void SetShown(const auto& part, bool isShown)
{
    part->Owner().SetActive(isShown);
}

bool IsShown(const auto& part)
{
    return part->Owner().IsActive();
}
