#include "Phone/Preferences.h"
#include "Phone/System.h"

#include <nlohmann/json.hpp>

using nlohmann::json;

namespace Preferences {

static std::filesystem::path File()
{
    return System::DataFolder() / "preferences.json";
}

static json Load()
{
    std::string text;
    System::ReadWhole(File(), text);
    json values = json::parse(text, nullptr, false);
    return values.is_object() ? values : json::object();
}

static void Store(const std::string& name, json value)
{
    json values = Load();
    values[name] = std::move(value);
    System::WriteWhole(File(), values.dump(1, '\t', false, json::error_handler_t::replace));
}

std::string GetText(const std::string& name)
{
    const json values = Load();
    const auto found = values.find(name);
    return found != values.end() && found->is_string() ? found->get<std::string>() : "";
}

void SetText(const std::string& name, const std::string& value)
{
    Store(name, value);
}

int GetInt(const std::string& name, int missing)
{
    const json values = Load();
    const auto found = values.find(name);
    return found != values.end() && found->is_number_integer() ? found->get<int>() : missing;
}

std::vector<std::string> NamesAfter(const std::string& prefix)
{
    const json values = Load();
    std::vector<std::string> names;
    for (const auto& entry : values.items())
        if (entry.key().starts_with(prefix))
            names.push_back(entry.key().substr(prefix.size()));
    return names;
}

void SetInt(const std::string& name, int value)
{
    Store(name, value);
}

}
