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

static std::vector<StaticDesc>& Variables()
{
    static std::vector<StaticDesc> variables;
    return variables;
}

std::span<const StaticDesc> Statics()
{
    return Variables();
}

void Add(const TypeDesc& type)
{
    if (ByName().emplace(type.Name, &type).second)
        List().push_back(&type);
}

void Add(const StaticDesc& variable)
{
    if (std::ranges::none_of(Variables(), [&](const StaticDesc& known) { return known.Address == variable.Address; }))
        Variables().push_back(variable);
}

Tables Take(std::string_view module)
{
    const auto isTaken = [&](const TypeDesc* type) { return type->Module == module; };
    const auto isTakenVariable = [&](const StaticDesc& variable) { return variable.Module == module; };
    Tables tables;
    std::ranges::copy_if(List(), std::back_inserter(tables.Types), isTaken);
    std::ranges::copy_if(Variables(), std::back_inserter(tables.Statics), isTakenVariable);
    std::erase_if(List(), isTaken);
    std::erase_if(Variables(), isTakenVariable);
    for (const TypeDesc* type : tables.Types)
        ByName().erase(type->Name);
    return tables;
}

void Put(const Tables& tables)
{
    for (const TypeDesc* type : tables.Types)
        Add(*type);
    for (const StaticDesc& variable : tables.Statics)
        Add(variable);
}

}
