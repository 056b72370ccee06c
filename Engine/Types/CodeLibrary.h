#pragma once
#include "Types/TypeDesc.h"

#include <filesystem>
#include <unordered_map>

// One build of a game's code, loaded into the running program. It is never unloaded: callbacks and routines may still point
// into it. The library defines `extern "C" void RegisterLibraryTypes()`, which fills its tables of the module "Game".
class CodeLibrary {
public:
    static constexpr std::string_view Module = "Game";

    // Loads a copy, so that the file can be built anew. The tables in use stay as they are. Raises GameError.
    explicit CodeLibrary(const std::filesystem::path& file);

    Types::Tables Tables;

    // Raises GameError if the library has nothing of that name.
    template <class T> T& Find(const char* name) const { return *reinterpret_cast<T*>(Address(name)); }

    // Makes the previous build, and all that it has taken over from, use this build's functions, virtual functions, variables of
    // headers and tables. Only routines that wait and lambdas that are stored go on with an earlier build's code.
    void TakeOverFrom(CodeLibrary& previous);

private:
    struct Entry {
        char** Address;
        ptrdiff_t Addend;
    };
    using Entries = std::unordered_map<std::string_view, std::vector<Entry>>; // by the name of what lies at the address

    void* Address(const char* name) const;
    void AddEntries(Entries& entries) const;

    void* handle = nullptr;
    Entries earlierEntries; // of all earlier builds: each name is then looked up once, however many builds there are
};
