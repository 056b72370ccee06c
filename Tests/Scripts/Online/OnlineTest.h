#pragma once
#include "GameTest.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/UIShowRequest.h"
#include "Presentation/Screens/eUIElement.h"

class OnlineTest : public GameTest {
protected:
    static GameServer& Server() { return *GameCode::Server; }

    // Removes the expected errors that begin with this text. Returns whether there were any.
    bool TakeError(std::string_view start)
    {
        return std::erase_if(Errors, [&](const std::string& line) { return line.starts_with(start); }) > 0;
    }
    int CountLines(std::string_view start) const
    {
        return int(std::ranges::count_if(Lines, [&](const std::string& line) { return line.starts_with(start); }));
    }

    // Starts the game again, and plays to the frame in which it applies the settings. Screens that the settings request are not
    // open yet in that frame.
    void NextStart(DateTime date = Situation::QuietDay())
    {
        StartAgain(date);
        ASSERT_TRUE(PlayUntil([] { return Server().IsConnected; }, 1));
    }
    static int Requests(eUIElement screen)
    {
        return int(std::ranges::count_if(
            UI().ShowRequests, [&](const Ref<UIShowRequest>& request) { return request->ElementType == screen; }));
    }
    static std::vector<std::string> RequestedTitles()
    {
        std::vector<std::string> titles;
        for (const Ref<UIShowRequest>& request : UI().ShowRequests)
            if (const Ref<UIConfirmContent> content = Cast<UIConfirmContent>(request->Content))
                titles.push_back(content->Title);
        return titles;
    }

    ~OnlineTest() { Log::RemoveHandler(listener); }

    std::vector<std::string> Lines; // the whole log

private:
    const int listener = Log::AddHandler([this](const LogLine& line) { Lines.emplace_back(line.Message); });
};
