#pragma once
#include <filesystem>
#include <functional>
#include <map>

// Tells what happens to the files of a folder whose names fit a pattern such as "*.so".
class XFileWatcher {
public:
    using Handler = std::function<void(const std::filesystem::path&)>;
    struct Handlers {
        Handler Changed; // written and closed
        Handler Created;
        Handler Deleted;
        Handler Renamed; // with its new name
    };

    // A recursive watcher also watches the folders inside the path, but none that are made later.
    XFileWatcher(std::filesystem::path path, std::string filter, bool isRecursive, Handlers handlers);
    XFileWatcher(const XFileWatcher&) = delete;
    ~XFileWatcher() { Dispose(); }

    void Poll(); // calls the handlers for all changes since the last call; never waits
    void Dispose();

private:
    void Watch(const std::filesystem::path& folder);

    std::filesystem::path path;
    std::string filter;
    Handlers handlers;
    int Handle = -1;
    std::map<int, std::filesystem::path> folders; // by the number of inotify's watch
};
