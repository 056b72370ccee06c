#include "Phone/GamesService.h"
#include "Core/Clock.h"
#include "Phone/Preferences.h"
#include "Phone/System.h"

#include <atomic>
#include <cstring>
#include <deque>
#include <unistd.h>

namespace GamesService {

constexpr const char* AchievementPrefix = "achievement "; // names of preferences begin with these
constexpr const char* LeaderboardPrefix = "leaderboard ";

// Each request begins its work inside the call, so that nothing is lost when the game ends right after it. Answers wait for the
// next frame.
static std::deque<std::function<void()>> answers;
static std::atomic<int> unfinishedWrites = 0; // while there are any, no answer is given, so that all keep their order
static bool isSignedIn = false;

template <class... Values>
static void AnswerLater(std::function<void(Values...)> answered, std::type_identity_t<Values>... values)
{
    answers.push_back([answered = std::move(answered), ... values = std::move(values)] {
        if (answered)
            answered(values...);
    });
}

bool IsSignedIn()
{
    return isSignedIn;
}

std::string UserName()
{
    return Preferences::GetText("user name"); // not the login name, because this one is sent to servers
}

// The folder lies beside the data folder, not in it: a player who deletes one still has the other.
static std::filesystem::path SavedGamesFolder()
{
    const std::filesystem::path folder = System::DataFolder().string() + "-saved-games";
    std::error_code failure;
    std::filesystem::create_directories(folder, failure);
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all, failure);
    return folder;
}

void SignIn(std::function<void(bool)> answered)
{
    System::RemoveUnfinished(SavedGamesFolder());
    answers.push_back([answered = std::move(answered)] {
        isSignedIn = true;
        if (answered)
            answered(true);
    });
}

static std::filesystem::path FileOf(const std::string& name)
{
    return SavedGamesFolder() / std::filesystem::path(name).filename();
}

const Client* ActiveClient()
{
    static const Client client;
    return &client;
}

bool Client::HasSavedGames() const
{
    std::error_code failure;
    return std::filesystem::is_directory(SavedGamesFolder(), failure);
}

OpenedGame OpenSavedGame(const std::string& name)
{
    const std::filesystem::path file = FileOf(name);
    std::error_code failure;
    const std::filesystem::file_type type = std::filesystem::status(file, failure).type();
    const bool isOpen = type == std::filesystem::file_type::not_found
        || (type == std::filesystem::file_type::regular && access(file.c_str(), R_OK) == 0);
    return {isOpen ? RequestStatus::Success : RequestStatus::InternalError, file.string()};
}

// The file of a saved game has this header, then the description, then the content.
struct Header {
    char Magic[8] = {'S', 'A', 'V', 'E', 'D', '0', '0', '1'};
    double PlayedSeconds = 0;
    uint64_t DescriptionSize = 0;
};

static bool Read(const std::string& name, SavedGame& game)
{
    std::string file;
    if (!System::ReadWhole(FileOf(name), file)) {
        std::error_code failure;
        return !std::filesystem::exists(FileOf(name), failure) && !failure; // no file yet: that is a success, too
    }
    Header header;
    if (file.size() < sizeof header || std::memcmp(file.data(), header.Magic, sizeof header.Magic) != 0)
        return false;
    std::memcpy(&header, file.data(), sizeof header);
    if (header.DescriptionSize > file.size() - sizeof header)
        return false;
    const auto description = file.begin() + sizeof header, content = description + ptrdiff_t(header.DescriptionSize);
    game = {true, Bytes(content, file.end()), header.PlayedSeconds, std::string(description, content)};
    return true;
}

static std::string AsFile(const SavedGame& game)
{
    const Header header{.PlayedSeconds = game.PlayedSeconds, .DescriptionSize = game.Description.size()};
    std::string file(reinterpret_cast<const char*>(&header), sizeof header);
    file += game.Description;
    file.append(game.Content.begin(), game.Content.end());
    return file;
}

void LoadSavedGame(const std::string& name, std::function<void(bool, SavedGame)> answered)
{
    SavedGame game;
    const bool isRead = Read(name, game);
    AnswerLater<bool, SavedGame>(std::move(answered), isRead, std::move(game));
}

void StoreSavedGame(const std::string& name, SavedGame game, std::function<void(bool)> answered)
{
    if (game.Content.empty())
        return AnswerLater<bool>(std::move(answered), false);
    const auto isStored = std::make_shared<bool>(false);
    ++unfinishedWrites;
    System::WriteWholeLater(FileOf(name), AsFile(game), [isStored](bool isWritten) {
        *isStored = isWritten;
        --unfinishedWrites;
    });
    answers.push_back([answered = std::move(answered), isStored] {
        if (answered)
            answered(*isStored);
    });
}

void LoadAchievements(std::function<void(std::vector<std::string>)> answered)
{
    AnswerLater<std::vector<std::string>>(std::move(answered), Preferences::NamesAfter(AchievementPrefix));
}

void ReportAchievement(const std::string& id, double percent, std::function<void(bool)> answered)
{
    if (percent >= 100 && !id.empty())
        Preferences::SetInt(AchievementPrefix + id, 1);
    AnswerLater<bool>(std::move(answered), !id.empty());
}

void ReportScore(const std::string& leaderboard, int64_t score, std::function<void(bool)> answered)
{
    const std::string name = LeaderboardPrefix + leaderboard;
    if (score > Preferences::GetInt(name))
        Preferences::SetInt(name, Saturated<int>(double(score)));
    AnswerLater<bool>(std::move(answered), !leaderboard.empty());
}

void Update()
{
    if (unfinishedWrites > 0 && Clock::IsSimulated())
        System::WaitForWrites(); // a simulated run must not depend on the speed of the disk
    if (unfinishedWrites > 0)
        return;
    // Answers may make new requests, which are answered in the next frame.
    for (size_t count = answers.size(); count > 0; --count) {
        const auto answer = std::move(answers.front());
        answers.pop_front();
        Guarded(answer);
    }
}

}
