#include "Render/Material.h"

PropertyId PropertyOf(std::string_view name)
{
    static std::map<std::string, PropertyId, std::less<>> ids;
    const auto found = ids.find(name);
    return found != ids.end() ? found->second : ids.emplace(name, int(ids.size()) + 1).first->second;
}

template <class T> static void Take(std::optional<T>& kept, const PropertyValue& value)
{
    kept = std::holds_alternative<T>(value) ? std::optional(std::get<T>(value)) : std::nullopt;
}

void PropertyBlock::Set(PropertyId id, PropertyValue value)
{
    static const PropertyId tint = PropertyOf("_Color"), palette = PropertyOf("_PalleteTex"), lookup = PropertyOf("_AlphaTex"),
                            row = PropertyOf("_PalleteRow");
    if (id == tint)
        Take(forQuads.Tint, value);
    else if (id == palette)
        Take(forQuads.Palette, value);
    else if (id == lookup)
        Take(forQuads.Lookup, value);
    else if (id == row)
        Take(forQuads.Row, value);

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
    copy->Contour = Contour;
    copy->Properties = Properties;
    return copy;
}
