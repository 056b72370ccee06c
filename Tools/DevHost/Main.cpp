/*
 * Reads the command line, loads the game's library from the build folder and runs the frame loop.
 * A file watcher notices finished builds and offers them to the reloader, which switches between
 * two frames. The engine is linked into this program and cannot be replaced that way, so a newer
 * engine archive is refused both at the start and at each offer. The exit code is 2 for wrong
 * options, 1 for a refusal or an error, and 0 otherwise.
 */
#include "Phone/System.h"
#include "Reloader.h"
#include "Render/DebugDraw.h"
#include "Scene/Loop.h"
#include "Types/Register.h"
#include "XFileWatcher.h"

#include <SDL_keyboard.h>
#include <arpa/inet.h>

constexpr char Usage[] = R"(vqr-dev: the game for developers. It takes over each new build while it runs; see docs/developing.md.
  --console IP   where the console is; 127.0.0.1 otherwise. Whoever can send from there commands the game
  --port N       the console's port; 666 otherwise
  --shapes       debug shapes from the start; F3 switches them
  --ads-test     the test screen for advertisements instead of the game
  --data FOLDER  for progress
  --unseen       no window and no sound
)";
constexpr char EngineHasChanged[] = "the engine has changed. Build the target vqr-dev, and start it again.";

struct Options {
    DevOptions Game;
    std::filesystem::path Data;
    bool IsUnseen = false;
};

// An unknown word, or an option at the end that lacks its value, gives nullopt and so leads to the
// usage text. The shapes are switched on directly in DebugDraw, not through the result.
static std::optional<Options> ReadOptions(const List<std::string>& words)
{
    Options options;
    for (size_t i = 0; i < words.size(); ++i) {
        const std::string& word = words[i];
        const bool hasValue = i + 1 < words.size();
        if (word == "--console" && hasValue)
            options.Game.ConsoleIP = words[++i];
        else if (word == "--port" && hasValue)
            options.Game.ConsolePort = std::atoi(words[++i].c_str());
        else if (word == "--data" && hasValue)
            options.Data = words[++i];
        else if (word == "--shapes")
            DebugDraw::IsOn = true;
        else if (word == "--ads-test")
            DebugDraw::IsOn = options.Game.IsAdsTest = true;
        else if (word == "--unseen")
            options.IsUnseen = true;
        else
            return std::nullopt;
    }
    in_addr address;
    // atoi returns 0 for text such as "abc", which the range of the port then rejects. inet_pton
    // takes only numeric addresses, so a host name is refused as well.
    const bool isValid = inet_pton(AF_INET, options.Game.ConsoleIP.c_str(), &address) == 1 && options.Game.ConsolePort > 0
        && options.Game.ConsolePort <= UINT16_MAX;
    return isValid ? std::optional(options) : std::nullopt;
}

static void SwitchShapesByKey()
{
    static bool wasDown = false;
    const bool isDown = SDL_GetKeyboardState(nullptr)[SDL_SCANCODE_F3];
    // exchange stores the new state and returns the old one, so the shapes switch only in the
    // frame in which the key goes down, however long it is held.
    if (!std::exchange(wasDown, isDown) && isDown)
        DebugDraw::IsOn = !DebugDraw::IsOn;
}

static bool Refuse(std::string_view reason)
{
    fmt::print(stderr, "vqr-dev: {}\n", reason);
    return false;
}

static bool Run(const Options& options)
{
    // The link leads to the program's real place, whatever the working directory is. The build
    // folder is two levels above the file.
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
    const std::filesystem::path build = program.parent_path().parent_path(), library = build / "reload/libgame.so";
    // The program's time is taken once, at the start, so linking it again on disk later does not
    // hide that the running engine is old.
    const auto hasOldEngine = [&, linked = std::filesystem::last_write_time(program)] {
        std::error_code failure;
        // If the archive is missing, this call returns the earliest possible time instead of
        // throwing, and the engine counts as unchanged.
        return std::filesystem::last_write_time(build / "libengine.a", failure) > linked;
    };
    if (hasOldEngine()) // the library was built for a newer engine than this program's
        return Refuse(EngineHasChanged);
    System::SetFolders(options.Data, build / "bundles");
    // The folders must be set first, since the lock applies to the data folder chosen there.
    if (!System::LockDataFolder())
        return Refuse(fmt::format("another game is running on {}: --data names another folder.", System::DataFolder().string()));

    Reloader reloader(library);
    // The path that arrives is that of the marker file, so it is ignored and the library is loaded
    // instead.
    const auto offer = [&](const std::filesystem::path&) {
        if (hasOldEngine())
            Log::Warning(fmt::format("[Reload] Refused: {}", EngineHasChanged));
        else
            reloader.Offer(library);
    };
    // The build writes this file last, when the library is complete.
    XFileWatcher watcher(library.parent_path(), "*.built", false, {.Changed = offer});

    Loop::Start({.Window = {.Title = "Velvet Quarter Rumble, for developers", .IsOffscreen = options.IsUnseen},
        .IsSilent = options.IsUnseen,
        .LoadStartScene = [&] { reloader.Game().LoadStartScene(options.Game); }});
    // Polling and ticking happen after a step has finished, so no code is replaced in the middle
    // of a frame. Polling comes first, so a new build can take over in the same round.
    while (Loop::Step()) {
        SwitchShapesByKey();
        watcher.Poll();
        reloader.Tick();
    }
    Loop::Run(); // the loop has ended: this call only closes the window
    return true;
}

int main(int count, char** arguments)
{
    RegisterEngineTypes();
    const std::optional<Options> options = ReadOptions({arguments + 1, arguments + count});
    if (!options) {
        std::fputs(Usage, stderr);
        return 2;
    }
    bool hasRun = false;
    // If Run throws, hasRun stays false and the exit code is 1.
    Guarded([&] { hasRun = Run(*options); });
    return hasRun ? 0 : 1;
}
