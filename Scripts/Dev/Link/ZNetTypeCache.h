#pragma once
#include "Types/TypeDesc.h"

// The numbers and names by which a console knows types. A number is the same in every run.
namespace ZNetTypeCache {

int GetTypeId(std::string_view name);
int GetTypeId(const TypeDesc& type); // the id of "SavedGear, Game"

// These search the run-time types, and the types of all lists and arrays in their fields.
const TypeDesc* GetById(int id);
const TypeDesc* GetByName(std::string_view qualifiedName);

// The first call decides from which modules the types come.
const List<const TypeDesc*>& GetRuntimeTypes(const List<std::string_view>& assemblies = {"Engine", "Game"});
inline bool IsDynamic(std::string_view)
{
    return false; // every module is compiled
}
void Clear();

const std::string& GetNiceName(const TypeDesc& type); // List<int32>

}
