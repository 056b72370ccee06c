#include "Render/Material.h"

PropertyId PropertyOf(std::string_view name)
{
    static std::map<std::string, PropertyId, std::less<>> ids;
    const auto found = ids.find(name);
    return found != ids.end() ? found->second : ids.emplace(name, int(ids.size()) + 1).first->second;
}

void PropertyBlock::Set(PropertyId id, PropertyValue value)
{
    for (auto& [key, present] : values)
        if (key == id) {
            present = value;
            return;
        }
    values.emplace_back(id, value);
}

const PropertyValue* PropertyBlock::Find(PropertyId id) const
{
    for (const auto& [key, value] : values)
        if (key == id)
            return &value;
    return nullptr;
}

Ref<Material> Material::Clone() const
{
    const Ref<Material> copy = New<Material>();
    copy->Name = Name;
    copy->Shader = Shader;
    copy->Properties = Properties;
    return copy;
}
