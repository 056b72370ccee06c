/*
 * Appends each event to a file in the data folder as one JSON object per line, with the event's
 * name first and the values in their given order.
 */
#include "Phone/Analytics.h"
#include "Phone/System.h"

#include <fstream>
#include <nlohmann/json.hpp>

namespace Analytics {

constexpr uintmax_t LargestFile = 8 << 20; // a larger file is emptied before the next event

Result Send(const std::string& event, const std::vector<std::pair<std::string, std::string>>& values)
{
    if (event.empty())
        return Result::InvalidData;
    nlohmann::ordered_json line{{"event", event}};
    for (const auto& [name, value] : values)
        line[name] = value;

    const std::filesystem::path path = System::DataFolder() / "events.jsonl";
    std::error_code failure;
    const auto size = std::filesystem::file_size(path, failure);
    // A missing file sets failure, and append mode then creates it.
    std::ofstream file(path, !failure && size > LargestFile ? std::ios::trunc : std::ios::app);
    // Invalid UTF-8 is replaced, where the default would throw.
    file << line.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace) << '\n';
    return file.flush() ? Result::Ok : Result::NotInitialized;
}

}
