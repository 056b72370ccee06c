#pragma once
#include "Save/Stream/ZS_Base.h"

// Turns the saved records into tagged values and back, with the help of the type tables. Saves each public field that is not
// marked otherwise, under its name, in the order of the source.
class ZintSerializer : public ZS_Base {
public:
    template <class T> static ZS_SerializedValue ConvertToData(const T& value) { return ToData(TypeOf<T>(), &value); }

    // Never fails. A number of another kind reads as ZS_SerializedValue says, a record or list of another kind as absent. An
    // existing record is filled in place, and a field that was not stored keeps its value. If a list is longer than the stored
    // one, its other elements stay.
    template <class T> static void ConvertFromData(T& output, const ZS_SerializedValue& data)
    {
        FromData(TypeOf<T>(), &output, data);
    }

    template <class T> static void Serialize(BinaryWriter& writer, const T& value)
    {
        SerializeData(writer, ConvertToData(value));
    }
    template <class T> static ZS_Result Deserialize(BinaryReader& reader, T& output) // a failure leaves the output as it is
    {
        ZS_SerializedValue data;
        ZS_Result result = DeserializeData(reader, data);
        if (result.IsSuccessful)
            ConvertFromData(output, data);
        return result;
    }

    static bool IsSaved(const FieldDesc& field) { return !(field.Marks & (NotPublic | NotSaved | Ignored)); }

private:
    static ZS_SerializedValue ToData(const TypeDesc& type, const void* value);
    static ZS_SerializedValue RecordToData(const TypeDesc& type, const void* record);
    static ZS_SerializedValue ListToData(const TypeDesc& type, const void* list);
    static void FromData(const TypeDesc& type, void* output, const ZS_SerializedValue& data);
    static void RecordFromData(const TypeDesc& type, void* record, const ZS_SerializedObject& data);
    static void RefFromData(const TypeDesc& target, int& id, const ZS_SerializedObject* data);
    static void ListFromData(const TypeDesc& type, void* list, const ZS_List* data);
};
