// SerializerGenerator FILE: writes a serializer for the whole saved game.
#include "Frame/RegisterTypes.h"
#include "Save/Records/SavedData.h"
#include "Types/Register.h"
#include "ZS_Generator.h"

#include <fstream>
#include <sstream>

int main(int count, char** arguments)
{
    if (count != 2) {
        fmt::print(stderr, "SerializerGenerator FILE\n");
        return 2;
    }
    RegisterEngineTypes();
    RegisterGameTypes();
    // With all that the generator can write, for the tests. The saved game has no array of its own.
    ZS_Generator::Options = ZS_GeneratorOptions::GenerateReadable;
    const std::string source
        = ZS_Generator::GenerateTypesCode("GeneratedSerializer", {&TypeOf<Ref<SavedData>>(), &TypeOf<std::array<float, 3>>()},
            {"Online/Settings/StoreReward.h", "Save/Records/SavedData.h"});

    std::stringstream old;
    old << std::ifstream(arguments[1]).rdbuf();
    if (old.str() == source)
        return 0; // nothing to compile again
    std::ofstream file(arguments[1]);
    file << source;
    return file.flush() ? 0 : 1;
}
