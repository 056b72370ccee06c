/*
 * Keeps the running build at the end of a list, and at most one offered build beside it. Offer
 * loads and examines the new library, Tick waits until the game allows the change, and Switch
 * moves the type tables, the objects and then the code. Earlier builds stay in the list and so
 * remain loaded.
 */
#include "Reloader.h"

#include <chrono>

constexpr size_t SpareBytes = 256; // how much an object can grow, over all reloads together

Reloader::Reloader(const std::filesystem::path& library)
{
    Object::SpareBytes = SpareBytes;
    Types::Put(builds.emplace_back(library).Tables);
}

bool Reloader::Offer(const std::filesystem::path& library)
{
    try {
        // A newer offer replaces one that still waits. Clearing waitsFor below makes Tick log its
        // reason afresh.
        next.emplace(library);
        layoutsDiffer = Of(*next).LayoutsDiffer(builds.back().Tables, next->Tables);
        waitsFor = {};
        return !RefuseIfStuck();
    } catch (const GameError& error) {
        Log::Warning(fmt::format("[Reload] Refused: {}", error.what()));
        next.reset();
        return false;
    }
}

bool Reloader::RefuseIfStuck()
{
    const std::string obstacle = Of(*next).FindObstacle(next->Tables);
    if (obstacle.empty())
        return false;
    Log::Warning(fmt::format("[Reload] Refused: {}. Start the program again for this build.", obstacle));
    next.reset();
    return true;
}

void Reloader::Tick()
{
    if (!next)
        return;
    // Builds with equal layouts need not wait. The reason is logged only when it changes, not at
    // each frame.
    const std::string_view reason = layoutsDiffer ? Game().WaitsFor() : "";
    const bool hasWaited = !waitsFor.empty();
    if (reason != std::exchange(waitsFor, reason) && !reason.empty())
        Log::Info(fmt::format("[Reload] Layouts have changed: waiting for {}", reason));
    if (reason.empty() && !(hasWaited && RefuseIfStuck())) // objects made during the wait may be an obstacle
        Switch();
}

void Reloader::Switch()
{
    const auto start = std::chrono::steady_clock::now();
    Guarded([&] { Game().BeginReload(layoutsDiffer); });
    const Types::Tables earlier = Types::Take(CodeLibrary::Module);
    CodeLibrary& previous = builds.back();
    // Game() means the old build above this line and the new one below it. Adding to a std::list
    // moves no elements, so previous stays valid. The exchange empties next, so that Tick does not
    // switch again.
    CodeLibrary& build = builds.emplace_back(*std::exchange(next, std::nullopt));
    Types::Put(build.Tables);

    // Objects are patched before the new build takes over, since the old build's destructors must destroy their old versions.
    const int count = Game().PatchObjects(earlier);
    build.TakeOverFrom(previous);

    Guarded([&] { Game().EndReload(layoutsDiffer); });
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    Log::Info(fmt::format("[Reload] Build {} runs: {} objects in {:.0f} ms", builds.size(), count, time.count()));
}
