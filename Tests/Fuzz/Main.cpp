#include "Fuzz.h"
#include "Frame/RegisterTypes.h"
#include "Types/Register.h"

#include <cstdio>
#include <cstdlib>

void Require(bool condition, const char* what)
{
    if (condition)
        return;
    std::fprintf(stderr, "Does not hold: %s\n", what);
    std::abort();
}

extern "C" int LLVMFuzzerInitialize(int*, char***)
{
    RegisterEngineTypes();
    RegisterGameTypes();
    Log::SetQuiet(true);
    Start();
    return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const int before = Objects::LastId();
    Run({data, size});
    for (int id = before + 1; id <= Objects::LastId(); ++id)
        delete Objects::Find(id);
    return 0;
}
