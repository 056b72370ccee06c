/*
 * Reads inotify events without waiting, and passes those with a fitting name to the handler for
 * their kind. Each watched folder has a number, which leads from an event back to the full path.
 */
#include "XFileWatcher.h"

#include <fnmatch.h>
#include <sys/inotify.h>
#include <unistd.h>

XFileWatcher::XFileWatcher(std::filesystem::path watched, std::string pattern, bool isRecursive, Handlers given)
    : path(std::move(watched))
    , filter(std::move(pattern))
    , handlers(std::move(given))
    , Handle(inotify_init1(IN_NONBLOCK | IN_CLOEXEC))
{
    // The iteration below yields only what is inside the path, so the path itself is watched here.
    Watch(path);
    if (!isRecursive)
        return;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(path))
        if (entry.is_directory())
            Watch(entry.path());
}

void XFileWatcher::Watch(const std::filesystem::path& folder)
{
    const int watch = inotify_add_watch(Handle, folder.c_str(), IN_CLOSE_WRITE | IN_CREATE | IN_DELETE | IN_MOVED_TO);
    if (watch < 0)
        Log::Error(fmt::format("{} cannot be watched", folder.string()));
    folders[watch] = folder;
}

void XFileWatcher::Poll()
{
    alignas(inotify_event) char buffer[4096];
    // The handle does not block: once the queue is empty, read returns -1 and the loop ends.
    for (ssize_t size; (size = read(Handle, buffer, sizeof buffer)) > 0;) {
        for (const char* place = buffer; place < buffer + size;) {
            const auto& event = *reinterpret_cast<const inotify_event*>(place);
            // Events vary in size, as the padded name follows each header and len counts its
            // bytes.
            place += sizeof event + event.len;
            const Handler& handler = event.mask & IN_CLOSE_WRITE ? handlers.Changed
                : event.mask & IN_CREATE                         ? handlers.Created
                : event.mask & IN_DELETE                         ? handlers.Deleted
                                                                 : handlers.Renamed;
            // Events about a watched folder itself carry no name, so their len is 0 and they are
            // skipped.
            if (handler && event.len && fnmatch(filter.c_str(), event.name, 0) == 0)
                handler(folders[event.wd] / event.name);
        }
    }
}

void XFileWatcher::Dispose()
{
    if (Handle < 0)
        return;
    Log::Info("XFileWatcher::Dispose " + path.string());
    // The -1 makes a second call harmless, such as the destructor's after an explicit Dispose.
    close(std::exchange(Handle, -1));
}
