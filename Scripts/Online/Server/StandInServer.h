#pragma once
#include "Net/WebRequest.h"

// Answers in place of the servers while the game has no address for them: with the settings that come with the game, the trusted
// clock's time, and a leaderboard of one player. It keeps what it is sent in a file.
class StandInServer {
public:
    struct Setup {
        std::string LiveSettings; // as they are authored: see SettingsCalendar
        std::string TestSettings; // the differences from LiveSettings
        std::filesystem::path Store;
    };

    inline static std::string SettingsPatch; // for tests: JSON that is merged into the settings before they are served

    explicit StandInServer(Setup setup);
    static Setup OfThisGame(); // needs the session's assets
    static void PlugIn();      // from now on, requests that name no host come here

    WebRequest::Reply Answer(const std::string& path, const std::optional<WebRequest::Form>& form) const;
    void LeaveGift(const std::string& giftText) const; // the next check for gifts finds it

private:
    WebRequest::Reply AnswerDownload(std::string_view path) const;
    std::string Settings(bool isTest) const;

    Setup setup;
};
