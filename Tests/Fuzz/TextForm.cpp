// Reads any text as the data language. The parser must come to an end, with objects or with an error.
#include "Data/Enums.h"
#include "Fuzz.h"
#include "Save/Stream/ZS_Base.h"

static ZS_Base base;

void Start()
{
    base.AddEnums(std::array{&TypeOf<eReward>()});
}

void Run(std::span<const uint8_t> bytes)
{
    ZS_List objects;
    try {
        base.ParseData(objects, {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    } catch (const GameError&) {
    }
    BinaryWriter writer;
    ZS_Base::SerializeData(writer, objects);
}
