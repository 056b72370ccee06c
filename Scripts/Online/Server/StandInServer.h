#pragma once
#include "Net/WebRequest.h"

// Answers in the servers' place while the game has no address for them: the settings that come with the game, the trusted
// clock's time, and a leaderboard of one. Keeps what it is told in a file.
class StandInServer {
public:
    struct Setup {
        std::string LiveSettings; // as they are authored: see SettingsCalendar
        std::string TestSettings; // what differs from those
        std::filesystem::path Store;
    };

    inline static std::string SettingsPatch; // for tests: JSON that is laid over whichever is served

    explicit StandInServer(Setup setup);
    static Setup OfThisGame(); // needs the session's assets
    static void PlugIn();      // from now on it gets the requests that name no host

    WebRequest::Reply Answer(const std::string& path, const std::optional<WebRequest::Form>& form) const;
    void LeaveGift(const std::string& giftText) const; // for the next check

private:
    WebRequest::Reply AnswerDownload(std::string_view path) const;
    std::string Settings(bool isTest) const;

    Setup setup;
};
