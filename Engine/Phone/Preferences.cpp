/*
 * Keeps named values as one JSON object in memory, filled from the file at the first use, so later
 * reads need no disk. The setters change that object and pass its whole text to the late writer.
 * SetTextOnDisk goes the other way round: it writes first and takes over the new values only on
 * success.
 */
#include "Phone/Preferences.h"
#include "Phone/System.h"

#include <nlohmann/json.hpp>

using nlohmann::json;

namespace Preferences {

static std::optional<json> kept;

static std::filesystem::path File()
{
    return System::DataFolder() / "preferences.json";
}

static json& Values()
{
    if (kept)
        return *kept;
    std::string text;
    System::ReadWhole(File(), text);
    // With exceptions switched off, a missing or broken file parses to a discarded value, which is
    // no object, so the values start empty.
    json values = json::parse(text, nullptr, false);
    return kept.emplace(values.is_object() ? std::move(values) : json::object());
}

static std::string TextOf(const json& values)
{
    // Text that is not valid UTF-8 gets replacement characters; by default dump would throw.
    return values.dump(1, '\t', false, json::error_handler_t::replace);
}

static void Set(const std::string& name, json value)
{
    // A new name gets a null here, which equals no text or number, so its first value is written
    // even if it is 0 or empty.
    json& present = Values()[name];
    if (present == value)
        return;
    present = std::move(value);
    System::WriteWholeLater(File(), TextOf(Values()), [](bool isWritten) {
        if (!isWritten)
            Log::Error("The preferences cannot be written");
    });
}

std::string GetText(const std::string& name)
{
    const auto found = Values().find(name);
    return found != Values().end() && found->is_string() ? found->get<std::string>() : "";
}

void SetText(const std::string& name, const std::string& value)
{
    Set(name, value);
}

bool SetTextOnDisk(const std::string& name, const std::string& value)
{
    json values = Values();
    values[name] = value;
    if (!System::WriteWhole(File(), TextOf(values), true))
        return false;
    kept = std::move(values);
    return true;
}

int GetInt(const std::string& name, int missing)
{
    const auto found = Values().find(name);
    return found != Values().end() && found->is_number_integer() ? found->get<int>() : missing;
}

void SetInt(const std::string& name, int value)
{
    Set(name, value);
}

std::vector<std::string> NamesAfter(const std::string& prefix)
{
    std::vector<std::string> names;
    for (const auto& entry : Values().items())
        if (entry.key().starts_with(prefix))
            names.push_back(entry.key().substr(prefix.size()));
    return names;
}

void Forget()
{
    kept.reset();
}

}
