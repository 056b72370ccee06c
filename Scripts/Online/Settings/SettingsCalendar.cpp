#include "Online/Settings/SettingsCalendar.h"
#include "Online/Settings/ServerDate.h"

#include <nlohmann/json.hpp>

using nlohmann::json;

static void AddDated(json& dated, const json& entry, DateTime month, DateTime today)
{
    for (const json& rule : entry["Calendar"]) {
        const DateTime start = month.AddDays(rule.at("FirstDay").get<int>() - 1);
        const DateTime end = start.AddDays(rule.at("Days").get<int>());
        const json& months = rule.at("Months");
        if (end <= today || std::find(months.begin(), months.end(), month.Month()) == months.end())
            continue;
        json& added = dated.emplace_back(entry);
        added.erase("Calendar");
        added["StartTime"] = ServerDate::Write(start);
        added["EndTime"] = ServerDate::Write(end);
    }
}

void SettingsCalendar::WriteOut(json& settings, DateTime today, int months)
{
    const DateTime thisMonth = DateTime::From(today.Year(), today.Month(), 1);
    for (const char* list : {"SpecialEvents", "StoreSales"}) {
        json dated = json::array();
        for (const json& entry : settings[list]) {
            if (!entry.contains("Calendar"))
                dated.push_back(entry);
            else
                for (int month = -1; month < months; ++month)
                    AddDated(dated, entry, thisMonth.AddMonths(month), today);
        }
        const auto startOf = [](const json& entry) { return ServerDate::Read(entry.value("StartTime", "")); };
        std::stable_sort(dated.begin(), dated.end(), [&](const json& a, const json& b) { return startOf(a) < startOf(b); });
        settings[list] = std::move(dated);
    }
}
