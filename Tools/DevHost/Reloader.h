#pragma once
#include "GameLibrary.h"
#include "Types/CodeLibrary.h"

#include <list>

// Runs one build of the game, and puts the next in its place between two frames.
class Reloader {
public:
    explicit Reloader(const std::filesystem::path& library); // raises GameError

    const GameLibrary& Game() const { return Of(builds.back()); }

    // False, with a line in the log, for a build that cannot be taken: the game plays on as it is.
    bool Offer(const std::filesystem::path& library);
    bool IsWaiting() const { return next.has_value(); }
    void Tick(); // between frames: takes the offered build as soon as it can

private:
    static const GameLibrary& Of(const CodeLibrary& build) { return build.Find<GameLibrary>(GameLibrary::Symbol); }
    bool RefuseIfStuck();
    void Switch();

    std::list<CodeLibrary> builds; // the last one runs
    std::optional<CodeLibrary> next;
    bool layoutsDiffer = false;
    std::string_view waitsFor;
};
