#pragma once
#include "Types/TypeDesc.h"

// The numbers and names by which a console knows types. A number is the same in every run.
namespace ZNetTypeCache {

int GetTypeId(std::string_view name);
int GetTypeId(const TypeDesc& type); // of "SavedGear, Game"

// Among the run-time types, and the lists and arrays that their fields are. A miss is remembered too.
const TypeDesc* GetById(int id);
const TypeDesc* GetByName(std::string_view qualifiedName);

// Whoever asks first decides which modules they are of.
const List<const TypeDesc*>& GetRuntimeTypes(const List<std::string_view>& assemblies = {"Engine", "Game"});
inline bool IsDynamic(std::string_view)
{
    return false; // every module is compiled
}
void Clear();

const std::string& GetNiceName(const TypeDesc& type); // List<int32>

}
