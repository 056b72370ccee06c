#pragma once
#include "Types/TypeDesc.h"

struct DevOptions {
    std::string ConsoleIP = "127.0.0.1";
    int ConsolePort = 666;
    bool IsAdsTest = false; // starts the test of the advertisements instead of the game
};

// The functions that vqr-dev, the host, calls in each build of the game. The host itself contains no game code: otherwise the
// linker would use the host's code instead of that of the loaded build.
struct GameLibrary {
    static constexpr char Symbol[] = "TheGameLibrary";

    void (*LoadStartScene)(const DevOptions& options);

    // A reload calls these in this order: the first two in the new build, the next two in the one that runs.
    std::string (*FindObstacle)(const Types::Tables& next);
    bool (*LayoutsDiffer)(const Types::Tables& earlier, const Types::Tables& next);
    std::string_view (*WaitsFor)();
    void (*BeginReload)(bool layoutsDiffer);
    int (*PatchObjects)(const Types::Tables& earlier); // in the new build, whose tables are now in use
    void (*EndReload)(bool layoutsDiffer);             // in the new build, after it has taken over
};
