#pragma once
#include "Dev/Reflection/AnyValue.h"

class Component;

// Binds the fields of a component that are marked with FindMeAttribute to objects below it. The views of the game's own templates
// need no marks: the Packer binds them.
namespace FastFinder {

bool FindRefs(Component& target, const TypeDesc& targetType, bool logErrors); // returns whether a field has changed

bool IsDirty_Component(const AnyValue& before, const AnyValue& now);
bool IsDirty_List(const AnyValue& before, const AnyValue& now);
AnyValue NewInstance(const TypeDesc& type);

}
