// SerializerGenerator FILE [--everything]: writes a serializer for the whole saved game. The option is for the tests: it adds the
// functions for the text form, and those for arrays, although the saved game has no arrays.
#include "Frame/RegisterTypes.h"
#include "Save/Records/SavedData.h"
#include "Types/Register.h"
#include "ZS_Generator.h"

#include <fstream>
#include <sstream>

int main(int count, char** arguments)
{
    const bool isEverything = count == 3 && std::string_view(arguments[2]) == "--everything";
    if (count != 2 && !isEverything) {
        fmt::print(stderr, "SerializerGenerator FILE [--everything]\n");
        return 2;
    }
    RegisterEngineTypes();
    RegisterGameTypes();
    ZS_Generator::TypeList roots{&TypeOf<Ref<SavedData>>()};
    if (isEverything) {
        ZS_Generator::Options = ZS_GeneratorOptions::GenerateReadable;
        roots.insert(roots.end(), {&TypeOf<SizedArray<SizedArray<float>>>(), &TypeOf<std::array<float, 3>>()});
    }
    const std::string source
        = ZS_Generator::GenerateTypesCode("GeneratedSerializer", roots, {"Data/StoreReward.h", "Save/Records/SavedData.h"});

    std::stringstream old;
    old << std::ifstream(arguments[1]).rdbuf();
    if (old.str() == source)
        return 0; // the unchanged file keeps its date, so it is not compiled again
    std::ofstream file(arguments[1]);
    file << source;
    return file.flush() ? 0 : 1;
}
