// Reads any bytes as tagged values. What can be read must be writable, and must then always read the same.
#include "Fuzz.h"
#include "Save/Stream/ZS_Base.h"

void Start() { }

static std::vector<uint8_t> Write(const ZS_SerializedValue& value)
{
    BinaryWriter writer;
    ZS_Base::SerializeData(writer, value);
    return writer.Take();
}

void Run(std::span<const uint8_t> bytes)
{
    ZS_SerializedValue value;
    try {
        BinaryReader reader(bytes);
        if (!ZS_Base::DeserializeData(reader, value).IsSuccessful)
            return;
    } catch (const GameError&) {
        return;
    }
    value.ToString();
    ZS_Base::ConvertSerializedValueToString(value);

    const std::vector<uint8_t> first = Write(value);
    BinaryReader reader(first);
    Require(ZS_Base::DeserializeData(reader, value).IsSuccessful, "what was written can be read");
    Require(reader.Left() == 0, "all of it");
    Require(Write(value) == first, "and is written the same again");
}
