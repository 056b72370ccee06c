#pragma once
#include "GameLibrary.h"
#include "Types/CodeLibrary.h"

#include <list>

// Runs one build of the game, and puts the next in its place between two frames.
class Reloader {
public:
    explicit Reloader(const std::filesystem::path& library); // raises GameError

    const GameLibrary& Game() const { return Of(builds.back()); }

    // Returns false for a build that cannot be taken, and logs the reason; the game goes on with the old build.
    bool Offer(const std::filesystem::path& library);
    bool IsWaiting() const { return next.has_value(); }
    void Tick(); // called between frames; switches to the offered build as soon as possible

private:
    static const GameLibrary& Of(const CodeLibrary& build) { return build.Find<GameLibrary>(GameLibrary::Symbol); }
    bool RefuseIfStuck();
    void Switch();

    std::list<CodeLibrary> builds; // the last one runs
    std::optional<CodeLibrary> next;
    bool layoutsDiffer = false;
    std::string_view waitsFor;
};
