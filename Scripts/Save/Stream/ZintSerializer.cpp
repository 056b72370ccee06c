/*
 * Converts between records in memory and tagged values by walking the type tables. ToData and
 * FromData choose by the kind of type, and call the record, reference and list functions, which
 * call them again for each field or element. The two directions must agree on the kind used for
 * each type and on which fields are saved. References are saved as the whole record of their
 * object, not as an id, so loading looks up or makes objects through Objects and the type's Make.
 */
#include "Save/Stream/ZintSerializer.h"

// Because this never returns, ToData may end with a call to it instead of a return value.
[[noreturn]] static void RaiseUnsupported(const TypeDesc& type)
{
    throw GameError(fmt::format("A {} cannot be saved", type.Name));
}

ZS_SerializedValue ZintSerializer::ToData(const TypeDesc& type, const void* value)
{
    switch (type.Kind) {
    case TypeKind::Bool:
        return *static_cast<const bool*>(value);
    case TypeKind::Float:
        return *static_cast<const float*>(value);
    case TypeKind::Double:
        return *static_cast<const double*>(value);
    case TypeKind::Text:
        return *static_cast<const std::string*>(value);
    // Enums are copied as the bytes of one int, so they must have the size of an int. FromData
    // relies on the same.
    case TypeKind::Enum: {
        int number;
        std::memcpy(&number, value, sizeof(number));
        return number;
    }
    case TypeKind::Integer:
        // The sign is not looked at for this size. An unsigned 4294967295 is stored as -1, and
        // reading it back as an int restores the same bits.
        if (type.Size == sizeof(int))
            return *static_cast<const int*>(value);
        if (type.Size == sizeof(int64_t) && type.IsSigned)
            return *static_cast<const int64_t*>(value);
        if (type.Size == sizeof(uint64_t))
            return *static_cast<const uint64_t*>(value);
        break;
    case TypeKind::Struct:
        // Must come before RecordToData, since a date is stored as its ticks and not field by
        // field. The comparison is by the address of the type table.
        if (&type == &TypeOf<DateTime>())
            return *static_cast<const DateTime*>(value);
        return RecordToData(type, value);
    case TypeKind::Ref:
        if (Object* object = Objects::Find(TypeDesc::IdIn(value)))
            return RecordToData(*type.Element, type.Element->FromObject(object));
        // An id whose object is gone is saved as an absent object, which loads as id 0.
        return ZS_SerializedValue::Default(ZS_SerializedType::Object);
    case TypeKind::List:
        return ListToData(type, value);
    default:
        break;
    }
    RaiseUnsupported(type);
}

ZS_SerializedValue ZintSerializer::RecordToData(const TypeDesc& type, const void* record)
{
    ZS_SerializedObject object(type.Fields.size());
    // The order matters: RecordFromData expects the saved fields at these places. Append does not
    // look for the key, so the field names have to be unique.
    for (const FieldDesc& field : type.Fields)
        if (IsSaved(field))
            object.Append(field.Name, ToData(*field.Type, field.In(record)));
    return object;
}

ZS_SerializedValue ZintSerializer::ListToData(const TypeDesc& type, const void* list)
{
    // Absent and empty lists are kept apart: an empty one is stored as a list with no items.
    if (type.IsAbsent(list))
        return ZS_SerializedValue::Default(ZS_SerializedType::List);
    ZS_List items;
    const size_t count = type.Count(list);
    items.reserve(count);
    for (size_t i = 0; i < count; ++i)
        items.push_back(ToData(*type.Element, type.At(const_cast<void*>(list), i)));
    return items;
}

void ZintSerializer::FromData(const TypeDesc& type, void* output, const ZS_SerializedValue& data)
{
    switch (type.Kind) {
    case TypeKind::Bool:
        return ZS_Base::ConvertFromData(*static_cast<bool*>(output), data);
    case TypeKind::Float:
        return ZS_Base::ConvertFromData(*static_cast<float*>(output), data);
    case TypeKind::Double:
        return ZS_Base::ConvertFromData(*static_cast<double*>(output), data);
    case TypeKind::Text:
        return ZS_Base::ConvertFromData(*static_cast<std::string*>(output), data);
    case TypeKind::Enum: {
        // The number is not compared with the members of the enum, so a stored number that has no
        // member arrives unchanged.
        const int number = data.AsInt();
        std::memcpy(output, &number, sizeof(number));
        return;
    }
    case TypeKind::Integer:
        if (type.Size == sizeof(int))
            return ZS_Base::ConvertFromData(*static_cast<int*>(output), data);
        if (type.Size == sizeof(int64_t) && type.IsSigned)
            return ZS_Base::ConvertFromData(*static_cast<int64_t*>(output), data);
        if (type.Size == sizeof(uint64_t))
            return ZS_Base::ConvertFromData(*static_cast<uint64_t*>(output), data);
        break;
    case TypeKind::Struct:
        if (&type == &TypeOf<DateTime>()) {
            // Tested first because the conversion raises an error for such ticks. The output then
            // keeps the date it had.
            if (DateTime{data.AsLong()}.IsValid()) // one bad date must not cost the whole save
                ZS_Base::ConvertFromData(*static_cast<DateTime*>(output), data);
        } else if (const ZS_SerializedObject* object = data.AsObject()) {
            // Without a stored record the output stays as it is, unlike a reference, which becomes
            // 0, or a list, which becomes absent.
            RecordFromData(type, output, *object);
        }
        return;
    case TypeKind::Ref:
        return RefFromData(*type.Element, TypeDesc::IdIn(output), data.AsObject());
    case TypeKind::List:
        return ListFromData(type, output, data.AsList());
    default:
        break;
    }
    RaiseUnsupported(type);
}

void ZintSerializer::RecordFromData(const TypeDesc& type, void* record, const ZS_SerializedObject& data)
{
    size_t place = 0; // files have their keys in the order of the fields
    for (const FieldDesc& field : type.Fields) {
        if (!IsSaved(field))
            continue;
        // The place counts saved fields only and moves on even after a miss. If A, B and C are
        // expected and the file holds A and C, then B is not found at place 1 or elsewhere, and C,
        // expected at 2, is found at 1 by the search.
        if (const ZS_SerializedValue* value = data.Find(field.Name, place++))
            FromData(*field.Type, field.In(record), *value);
    }
    // Runs after the record's own fields are filled, so nested records have already had their
    // call. It also runs if some fields were missing from the data.
    if (type.AfterRestore)
        type.AfterRestore(record);
}

void ZintSerializer::RefFromData(const TypeDesc& target, int& id, const ZS_SerializedObject* data)
{
    if (!data) {
        id = 0;
        return;
    }
    // An object that still exists is filled in place, so other references to its id see the loaded
    // values. Otherwise the new object's id is written back into the caller's reference.
    Object* object = Objects::Find(id);
    if (!object) {
        object = target.Make();
        id = object->Id();
    }
    RecordFromData(target, target.FromObject(object), *data);
}

void ZintSerializer::ListFromData(const TypeDesc& type, void* list, const ZS_List* data)
{
    if (!data)
        return type.SetAbsent(list);
    // Replaces the absent list with a newly constructed one, so that it can be counted and
    // resized.
    if (type.IsAbsent(list)) {
        type.Destroy(list);
        type.Construct(list);
    }
    // The list only grows. With 5 elements and 3 stored ones, the first 3 are replaced and the
    // last 2 stay.
    if (type.Count(list) < data->size())
        type.Resize(list, data->size());
    for (size_t i = 0; i < data->size(); ++i) {
        void* element = type.At(list, i);
        type.Element->Destroy(element); // always make a new element: other code may still use the old one
        type.Element->Construct(element);
        // The element is new, so a field missing from the data has its constructed value here, not
        // the old element's.
        FromData(*type.Element, element, (*data)[i]);
    }
}
