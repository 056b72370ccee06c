#include "Dev/Link/ZNetTypeCache.h"
#include "Core/Text.h"
#include "Dev/Reflection/TypeSpelling.h"
#include "Dev/Reflection/ZintReflectionExtensions.h"

namespace ZNetTypeCache {

constexpr TypeAlias FixedNames[] = {{"Object", "object"}, {"long", "int64"}, {"long long", "int64"}, {"int", "int32"},
    {"short", "int16"}, {"unsigned long", "uint64"}, {"unsigned long long", "uint64"}, {"unsigned int", "uint32"},
    {"unsigned short", "uint16"}, {"unsigned char", "byte"}, {"std::basic_string", "string"}, {"std::string", "string"}};

static List<const TypeDesc*> RTTypes;
static std::unordered_map<int, const TypeDesc*> LookupByHash;
static std::unordered_map<const TypeDesc*, std::string> CachedNames;

int GetTypeId(std::string_view name)
{
    uint32_t halves[] = {5381, 5381};
    const std::u16string units = Text::ToUnits(name);
    for (size_t i = 0; i < units.size() && units[i]; ++i)
        halves[i % 2] = halves[i % 2] * 33 ^ units[i];
    return int(halves[0] + halves[1] * 1566083941u);
}

int GetTypeId(const TypeDesc& type)
{
    static std::unordered_map<const TypeDesc*, int> ids;
    const TypeDesc& held = Types::Held(type);
    const auto [entry, isNew] = ids.try_emplace(&held);
    if (isNew) // lists and numbers count as types of the engine
        entry->second = GetTypeId(fmt::format("{}, {}", held.Name, held.Module.empty() ? "Engine" : held.Module));
    return entry->second;
}

static const TypeDesc* Search(int id)
{
    for (const TypeDesc* type : GetRuntimeTypes()) {
        if (GetTypeId(*type) == id)
            return type;
        for (const FieldDesc& field : type->Fields)
            for (const TypeDesc* list = field.Type; Types::IsSequence(*list); list = list->Element)
                if (GetTypeId(*list) == id)
                    return list;
    }
    return nullptr;
}

const TypeDesc* GetById(int id)
{
    const auto [entry, isNew] = LookupByHash.try_emplace(id);
    if (isNew)
        entry->second = Search(id);
    return entry->second;
}

const TypeDesc* GetByName(std::string_view qualifiedName)
{
    return GetById(GetTypeId(qualifiedName));
}

const List<const TypeDesc*>& GetRuntimeTypes(const List<std::string_view>& assemblies)
{
    if (!RTTypes.empty())
        return RTTypes;
    for (int i = 0; i < assemblies.Count(); ++i)
        if (assemblies.IndexOf(assemblies[i]) == i && !IsDynamic(assemblies[i]))
            std::ranges::copy(ZintReflectionExtensions::GetTypes(assemblies[i]), std::back_inserter(RTTypes));
    return RTTypes;
}

void Clear()
{
    RTTypes.clear();
    LookupByHash.clear();
    CachedNames.clear();
}

const std::string& GetNiceName(const TypeDesc& type)
{
    const auto [entry, isNew] = CachedNames.try_emplace(&type);
    if (isNew)
        entry->second = ReadableName(type.Name, FixedNames);
    return entry->second;
}

}
