#pragma once
#include <functional>
#include <string>
#include <vector>

// What a phone's games service offers, kept on this machine. Every answer comes in a later frame, on the game's thread, and
// requests are carried out one after the other.
namespace GamesService {

using Bytes = std::vector<uint8_t>;

void SignIn(std::function<void(bool)> answered);
bool IsSignedIn();
std::string UserName(); // the preference "user name": empty until the player has written one there

struct Client {
    bool HasSavedGames() const; // whether there is a folder for saved games, which may be empty
};
const Client* ActiveClient();

enum class RequestStatus { Success, InternalError };
struct OpenedGame {
    RequestStatus Status;
    std::string Metadata; // for the log
};

// To be called before a saved game is loaded or stored, also before the first time. The result comes at once, because a program
// that is ending has no later frame for it.
OpenedGame OpenSavedGame(const std::string& name);

struct SavedGame {
    bool Exists = false;
    Bytes Content;
    double PlayedSeconds = 0;
    std::string Description;
};
void LoadSavedGame(const std::string& name, std::function<void(bool, SavedGame)> answered);
void StoreSavedGame(const std::string& name, SavedGame game, std::function<void(bool)> answered);

void LoadAchievements(std::function<void(std::vector<std::string>)> answered); // the ids of those that are unlocked
void ReportAchievement(const std::string& id, double percent, std::function<void(bool)> answered);
void ReportScore(const std::string& leaderboard, int64_t score, std::function<void(bool)> answered); // the best one is kept

void Update(); // once a frame: gives the answers that are due

}
