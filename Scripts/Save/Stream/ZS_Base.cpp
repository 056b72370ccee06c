/*
 * Writes trees of serialized values as bytes and reads them back. Each value is a byte for its
 * kind and then its content; a container has a count and then its values, with a key before each
 * value of an object. SerializeData and WriteAll call each other to go down the tree, and
 * ValueReader follows the same layout, so both sides must change together. An unknown kind ends
 * reading with a failed result, while an impossible count or too deep nesting raises an error.
 */
#include "Save/Stream/ZS_Base.h"

namespace {

void WriteAll(BinaryWriter& writer, const ZS_List* items)
{
    // Null marks a missing container, which the reader keeps apart from an empty one with a count
    // of 0.
    writer.Write(items ? items->Count() : ZS_Base::Null);
    if (items)
        for (const ZS_SerializedValue& item : *items)
            ZS_Base::SerializeData(writer, item);
}

// Reads one value, with all values inside of it.
class ValueReader {
public:
    explicit ValueReader(BinaryReader& reader)
        : reader(reader)
    {
    }

    // Returns false once a kind is unknown, with the reason in Result. The open containers then
    // return at once without restoring depth and owed, so the reader cannot be used for another
    // value.
    bool Read(ZS_SerializedValue& output);

    ZS_Result Result = ZS_Result::Success();

private:
    template <class Container> bool ReadItems(ZS_SerializedValue& output);
    bool ReadEntries(ZS_SerializedValue& output);
    int ReadCount(size_t leastBytes);
    size_t Room(int count, size_t leastBytes) const;

    BinaryReader& reader;
    // Containers being read at the moment; ReadCount compares it with DeepestNesting before
    // another one is opened.
    int depth = 0;
    size_t owed = 0; // the fewest bytes that the unread values of all open containers can take
};

bool ValueReader::Read(ZS_SerializedValue& output)
{
    const auto code = reader.Read<uint8_t>();
    switch (ZS_SerializedType(code)) {
    case ZS_SerializedType::Int:
        output = reader.Read<int>();
        return true;
    case ZS_SerializedType::Long:
    case ZS_SerializedType::DateTime:
        output = reader.Read<int64_t>();
        return true;
    case ZS_SerializedType::ULong:
        output = reader.Read<uint64_t>();
        return true;
    case ZS_SerializedType::Bool:
        output = reader.Read<uint8_t>() != 0;
        return true;
    case ZS_SerializedType::Float:
        output = reader.Read<float>();
        return true;
    case ZS_SerializedType::Double:
        output = reader.Read<double>();
        return true;
    case ZS_SerializedType::String:
        output = reader.ReadText();
        return true;
    case ZS_SerializedType::List:
        return ReadItems<ZS_List>(output);
    case ZS_SerializedType::Array:
        return ReadItems<ZS_Array>(output);
    case ZS_SerializedType::Object:
        return ReadEntries(output);
    }
    Result = ZS_Result::Failure("Unknown type code `{0}` at position `{1}`", int(code), reader.Position());
    return false;
}

// Refuses a count that the remaining bytes cannot hold: with 10 bytes left and at least 2 for each
// entry, 5 passes and 6 raises an error. The nesting check applies to missing and empty containers
// too.
int ValueReader::ReadCount(size_t leastBytes)
{
    const int count = reader.Read<int>();
    if (count < ZS_Base::Null || (count > 0 && size_t(count) > reader.Left() / leastBytes))
        throw GameError(fmt::format("A container of {} values cannot lie in {} bytes", count, reader.Left()));
    if (depth == ZS_Base::DeepestNesting)
        throw GameError("Values are nested too deeply");
    return count;
}

// Returns for how many values a container reserves memory. A nested container may only claim bytes that the open ones don't need,
// so that damaged counts cannot reserve more than the bytes can fill.
size_t ValueReader::Room(int count, size_t leastBytes) const
{
    // The inner minimum keeps the unsigned difference from wrapping below 0. With 100 bytes left
    // and 40 owed, 60 are free, enough for 30 entries of 2 bytes.
    const size_t free = reader.Left() - std::min(owed, reader.Left());
    return std::min(size_t(count), free / leastBytes);
}

template <class Container> bool ValueReader::ReadItems(ZS_SerializedValue& output)
{
    constexpr size_t LeastBytes = 1;
    const int count = ReadCount(LeastBytes);
    output = ZS_SerializedValue::Default(std::is_same_v<Container, ZS_List> ? ZS_SerializedType::List : ZS_SerializedType::Array);
    if (count == ZS_Base::Null)
        return true;

    const auto items = std::make_shared<Container>();
    // Attached before it is filled, so after a failure output still holds the items read until
    // then.
    output.ValueRaw = items;
    // Must come before owed grows below, or the container's own values would count against its
    // room.
    items->reserve(Room(count, LeastBytes));
    ++depth;
    owed += count * LeastBytes;
    for (int i = 0; i < count; ++i) {
        // This value's byte is about to be read, so it is no longer owed. In a list of 3, owed is
        // 2 while the first value is read; a list nested there with 50 bytes left reserves for at
        // most 48 values.
        owed -= LeastBytes;
        ZS_SerializedValue item = 0;
        if (!Read(item))
            return false;
        items->push_back(std::move(item));
    }
    --depth;
    return true;
}

bool ValueReader::ReadEntries(ZS_SerializedValue& output)
{
    constexpr size_t LeastBytes = 2; // the length of an empty key, and a kind
    const int count = ReadCount(LeastBytes);
    output = ZS_SerializedValue::Default(ZS_SerializedType::Object);
    if (count == ZS_Base::Null)
        return true;

    const auto object = std::make_shared<ZS_SerializedObject>(Room(count, LeastBytes));
    output.ValueRaw = object;
    ++depth;
    owed += count * LeastBytes;
    for (int i = 0; i < count; ++i) {
        // Gives back the share of the key and the value together, before either is read.
        owed -= LeastBytes;
        const std::string key = reader.ReadText();
        ZS_SerializedValue value = 0;
        if (!Read(value))
            return false;
        object->Set(key, std::move(value));
    }
    --depth;
    return true;
}

}

void ZS_Base::SerializeData(BinaryWriter& writer, const ZS_SerializedValue& value)
{
    // The kind comes first because Read chooses by it how to read the bytes that follow.
    writer.Write(uint8_t(value.Type));
    switch (value.Type) {
    case ZS_SerializedType::Int:
        writer.Write(value.AsInt());
        break;
    case ZS_SerializedType::Long:
    case ZS_SerializedType::DateTime:
        writer.Write(value.ValueLong);
        break;
    case ZS_SerializedType::ULong:
        writer.Write(value.ValueULong);
        break;
    case ZS_SerializedType::Bool:
        writer.Write(value.AsBool());
        break;
    case ZS_SerializedType::Float:
        writer.Write(value.AsFloat());
        break;
    case ZS_SerializedType::Double:
        writer.Write(value.ValueDouble);
        break;
    case ZS_SerializedType::String:
        // A missing text is written like an empty one; unlike containers, texts have no mark for
        // missing.
        writer.WriteText(value.AsString() ? *value.AsString() : std::string_view());
        break;
    case ZS_SerializedType::List:
        WriteAll(writer, value.AsList());
        break;
    case ZS_SerializedType::Array:
        WriteAll(writer, value.AsArray());
        break;
    case ZS_SerializedType::Object: {
        const ZS_SerializedObject* object = value.AsObject();
        writer.Write(object ? int(object->size()) : Null);
        if (object)
            for (const auto& [key, item] : *object) {
                writer.WriteText(key);
                SerializeData(writer, item);
            }
        break;
    }
    }
}

ZS_Result ZS_Base::DeserializeData(BinaryReader& reader, ZS_SerializedValue& output)
{
    ValueReader values(reader);
    values.Read(output);
    // Set after a failure as well, so the caller also gets the part that was read.
    values.Result.Data = output;
    return values.Result;
}
