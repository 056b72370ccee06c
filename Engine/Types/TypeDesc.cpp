#include "Types/TypeDesc.h"

#include <unordered_map>

const FieldDesc* TypeDesc::FindField(std::string_view name) const
{
    for (const TypeDesc* type = this; type; type = type->Base)
        for (const FieldDesc& field : type->Fields)
            if (field.Name == name)
                return &field;
    return nullptr;
}

std::string_view TypeDesc::NameOf(int64_t value) const
{
    for (const EnumValue& entry : Values)
        if (entry.Value == value)
            return entry.Name;
    return {};
}

std::optional<int64_t> TypeDesc::ValueOf(std::string_view name) const
{
    for (const EnumValue& entry : Values)
        if (entry.Name == name)
            return entry.Value;
    return std::nullopt;
}

namespace Types {

static std::vector<const TypeDesc*>& List()
{
    static std::vector<const TypeDesc*> types;
    return types;
}
static std::unordered_map<std::string_view, const TypeDesc*>& ByName()
{
    static std::unordered_map<std::string_view, const TypeDesc*> types;
    return types;
}

std::span<const TypeDesc* const> All()
{
    return List();
}

const TypeDesc& Opaque()
{
    static constinit TypeDesc type{.Name = "?"};
    return type;
}

const TypeDesc* Find(std::string_view name)
{
    const auto found = ByName().find(name);
    return found == ByName().end() ? nullptr : found->second;
}

void Add(TypeDesc& type)
{
    if (ByName().emplace(type.Name, &type).second)
        List().push_back(&type);
}

}
