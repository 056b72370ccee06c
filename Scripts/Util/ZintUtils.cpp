#include "Util/ZintUtils.h"

void ZintUtils::ReflectiveClone(
    void* destination, const TypeDesc& destinationType, const void* source, const TypeDesc& sourceType)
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
}
