/*
 * Answers the game's web requests within the game itself. Answer chooses by path: a request
 * without a form is a download of the time, the settings or a support file, and a form goes to a
 * small imitation of the script it names. Whatever must last lies by name in one JSON file. A
 * Store reads that file when it is made and writes all of it at each Set, so requests make a fresh
 * one; an old one would write back outdated values.
 */
#include "Online/Server/StandInServer.h"
#include "Assets/Asset.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Online/Server/LBInfo.h"
#include "Online/Server/ServerRequests.h"
#include "Online/Settings/ServerDate.h"
#include "Online/Settings/SettingsCalendar.h"
#include "Phone/System.h"
#include "Phone/TrustedClock.h"
#include "Types/Json.h"
#include "Util/ZintStringExtensions.h"
#include "Util/ZintUtils.Text.h"

#include <nlohmann/json.hpp>

using namespace ServerRequests;
using nlohmann::json;
using Form = WebRequest::Form;
using Reply = WebRequest::Reply;

namespace {

constexpr int OnlyPlayerId = 1;
constexpr int MonthsServed = 3; // enough, because the game asks again at each start
const Reply BadRequest{400}, NotFound{404};

std::string Write(const json& value)
{
    // Bytes that are not UTF-8 are replaced; by default dump would throw on them, and uploaded
    // texts may hold some.
    return value.dump(-1, ' ', false, json::error_handler_t::replace);
}

json ReadAuthored(const std::string& text)
{
    return json::parse(text, nullptr, true, true); // with comments
}

// Texts by name, in a file. A damaged file counts as an empty one.
class Store {
public:
    explicit Store(std::filesystem::path path)
        : file(std::move(path))
    {
        std::string text;
        System::ReadWhole(file, text);
        // Without exceptions, a text that cannot be parsed gives a discarded value, which is no
        // object, so values stays empty.
        if (json read = json::parse(text, nullptr, false); read.is_object())
            values = std::move(read);
    }

    bool Has(const std::string& name) const { return values.contains(name) && values[name].is_string(); }
    std::string Get(const std::string& name) const { return Has(name) ? values[name].get<std::string>() : ""; }
    Reply Set(const Form& texts, std::string answer = {})
    {
        // Other names keep their texts. The answer is sent only if the file was written.
        for (const auto& [name, text] : texts)
            values[name] = text;
        return System::WriteWhole(file, Write(values)) ? Reply{.Body = std::move(answer)} : Reply{500};
    }

private:
    std::filesystem::path file;
    json values = json::object();
};

std::string Field(const Form& form, std::string_view name)
{
    const auto found = std::ranges::find(form, name, &Form::value_type::first);
    return found == form.end() ? "" : found->second;
}

bool IsSupportFile(std::string_view name)
{
    // For "UserData_12.txt" digits is 9 and end is 11, and ".txt" remains. Without a digit end
    // equals digits, and the name is refused. The check also keeps uploads from overwriting
    // entries such as Gift or Score.
    const size_t digits = name.find('_') + 1, end = name.find_first_not_of("0123456789", digits);
    return (name.starts_with("UserData_") || name.starts_with("UserLog_")) && end > digits && end != name.npos
        && name.substr(end) == ".txt";
}

Reply AnswerPlayerScript(const Form& form, const std::filesystem::path& file)
{
    if (!Field(form, "CheckingDevGift").empty()) {
        Store store(file);
        // Hands the gift out once: its text is read as the argument before Set empties the entry.
        return store.Get("Gift").empty() ? Reply() : store.Set({{"Gift", ""}}, store.Get("Gift"));
    }
    if (!Field(form, "Table").starts_with("PLAYER_"))
        return {};
    const int id = SafeParseInt(Field(form, "PlayerId"));
    return {.Body = std::to_string(id > 0 ? id : OnlyPlayerId)};
}

Reply AnswerLeaderboardScript(const Form& form, Store store)
{
    // The name of the first field is the action, so the order of the form's fields matters.
    const std::string action = form.empty() ? "" : form.front().first;
    if (action == "CheckNameAvailability")
        return store.Set({{"PlayerName", Field(form, "NameToCheck")}}, "true");
    if (action == "LBEntryToTable")
        return store.Set({{"PlayerName", Field(form, "PlayerName")}, {"Score", Field(form, "Score")},
            {"HeadGearId", Field(form, "HeadGearId")}});
    if (action != "GetLB")
        return BadRequest;
    LBInfo info;
    // A name may be stored before there is a score, so the score decides if there is a row.
    if (store.Has("Score")) {
        info.PlayerRow = {.PlayerId = SafeParseInt(Field(form, "PlayerId")),
            .Score = SafeParseInt(store.Get("Score")),
            .Rank = 1,
            .PlayerName = store.Get("PlayerName"),
            .HeadGearId = SafeParseInt(store.Get("HeadGearId"))};
        info.TopRows = {info.PlayerRow};
    }
    return {.Body = Json::WriteText(info)};
}

}

StandInServer::StandInServer(Setup setup)
    : setup(std::move(setup))
{
}

StandInServer::Setup StandInServer::OfThisGame()
{
    const auto authored
        = [](std::string_view name) { return GameCode::Game->Resources->GetAsset<TextAsset>(AB::shared, name, ".json")->Text; };
    return {authored("Settings_Live"), authored("Settings_Test"), System::DataFolder() / "server.json"};
}

void StandInServer::PlugIn()
{
    // bind_front keeps its own StandInServer, so the asset texts are read once, here.
    WebRequest::SetLocalServer(std::bind_front(&StandInServer::Answer, StandInServer(OfThisGame())));
}

Reply StandInServer::Answer(const std::string& path, const std::optional<Form>& form) const
{
    if (!form)
        return AnswerDownload(path);
    if (path == PlayerScript)
        return AnswerPlayerScript(*form, setup.Store);
    if (path == LeaderboardScript)
        return AnswerLeaderboardScript(*form, Store(setup.Store));
    if (path != SupportScript)
        return NotFound;
    const std::string name = Field(*form, "File");
    return IsSupportFile(name) ? Store(setup.Store).Set({{name, Field(*form, "CustomData")}}) : BadRequest;
}

Reply StandInServer::AnswerDownload(std::string_view path) const
{
    // Compared with its query, so this has to come before the query is cut off.
    if (path == "/scripts/Services.php?action=GetServerTime")
        return {.Body = ServerDate::Write({TrustedClock::UtcTicks()})};
    path = path.substr(0, path.find('?'));
    if (const bool isTest = path == "/settings/Settings_Test.txt"; isTest || path == "/settings/Settings_Live.txt")
        return {.Body = ZintUtils::XORString(Settings(isTest), ZintUtils::SharedXORKey)};
    if (!path.starts_with(SupportFolder))
        return NotFound;
    const std::string name(path.substr(std::string_view(SupportFolder).size()));
    const Store store(setup.Store);
    return IsSupportFile(name) && store.Has(name) ? Reply{.Body = store.Get(name)} : NotFound;
}

std::string StandInServer::Settings(bool isTest) const
{
    json settings = ReadAuthored(setup.LiveSettings);
    if (isTest)
        settings.merge_patch(ReadAuthored(setup.TestSettings));
    // The order counts: the calendar works on the merged settings, and the patch comes last to
    // override what it wrote. A null in a patch removes the key, and an array replaces the whole
    // old one.
    SettingsCalendar::WriteOut(settings, {TrustedClock::UtcTicks()}, MonthsServed);
    if (!SettingsPatch.empty())
        settings.merge_patch(ReadAuthored(SettingsPatch));
    return Write(settings);
}

void StandInServer::LeaveGift(const std::string& giftText) const
{
    // Replaces a gift that was not fetched yet.
    Store(setup.Store).Set({{"Gift", giftText}});
}
