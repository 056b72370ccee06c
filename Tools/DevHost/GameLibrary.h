#pragma once
#include "Types/TypeDesc.h"

struct DevOptions {
    std::string ConsoleIP = "127.0.0.1";
    int ConsolePort = 666;
    bool IsAdsTest = false; // instead of the game
};

// What the host calls in a build of the game. The host has no code of the game: its names would win over every library's.
struct GameLibrary {
    static constexpr char Symbol[] = "TheGameLibrary";

    void (*LoadStartScene)(const DevOptions& options);

    // A reload, in this order. The first two ask the next build, the next two the one that runs.
    std::string (*FindObstacle)(const Types::Tables& next);
    bool (*LayoutsDiffer)(const Types::Tables& earlier, const Types::Tables& next);
    std::string_view (*WaitsFor)();
    void (*BeginReload)(bool layoutsDiffer);
    int (*PatchObjects)(const Types::Tables& earlier); // the next build again, now with its tables in use
    void (*EndReload)(bool layoutsDiffer);             // and after it has taken over
};
