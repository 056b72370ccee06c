#include "Util/ZintUtils.h"

static void CopyProperty(void* destination, const TypeDesc& destinationType, const void* source, const PropertyDesc& property)
{
    const TypeDesc* valueType = property.Getter.Result;
    for (const TypeDesc* type = &destinationType; type; type = type->Base) {
        const auto target = std::ranges::find(type->Properties, property.Name, &PropertyDesc::Name);
        if (target == type->Properties.end() || !target->Setter.Call || target->Getter.Result != valueType
            || !valueType->Construct)
            continue;
        std::vector<std::max_align_t> memory(valueType->Size / sizeof(std::max_align_t) + 1);
        valueType->Construct(memory.data());
        const std::unique_ptr<void, void (*)(void*)> value(memory.data(), valueType->Destroy);
        void* const arguments[] = {value.get()};
        property.Getter.Call(const_cast<void*>(source), nullptr, value.get());
        target->Setter.Call(destination, arguments, nullptr);
        return;
    }
}

void ZintUtils::ReflectiveClone(
    void* destination, const TypeDesc& destinationType, const void* source, const TypeDesc& sourceType, bool CopyPublicProperites)
{
    if (!destination || !source) {
        Log::Error("Invalid arguments");
        return;
    }
    for (const TypeDesc* type = &sourceType; type; type = type->Base)
        for (const FieldDesc& field : type->Fields) {
            const FieldDesc* target = destinationType.FindField(field.Name);
            if (target && target->Type == field.Type && field.Type->Copy)
                field.Type->Copy(target->In(destination), field.In(source));
        }
    if (!CopyPublicProperites)
        return;
    for (const TypeDesc* type = &sourceType; type; type = type->Base)
        for (const PropertyDesc& property : type->Properties)
            CopyProperty(destination, destinationType, source, property);
}
