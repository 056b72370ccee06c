#pragma once
#include "Core/List.h"
#include "Data/Enums.h"
#include "Data/eAbility.h"
#include "Data/eEnemy.h"
#include "Data/ePet.h"
#include "Presentation/Screens/eUIElement.h"

#include <nlohmann/json.hpp>

class EnemyInst;
class GameInst;

// Notes which screens, levels, bosses and so on a run has seen, and which not.
class Witness {
public:
    void Look(); // after each frame
    void Report(nlohmann::ordered_json& report) const;

    // Returns a sentence for each thing that was wanted and not seen, and for a long wait or a purchase. Wanted is a single name,
    // such as "Mall", or a whole kind, such as "levels".
    List<std::string> Check(const List<std::string>& wanted) const;

private:
    enum class eSubsystem { Frame, Save, Data, Presentation, Game, Combat, RunScreens, StoreScreens, Online, Dev, Count };

    // All that can be seen of one kind.
    struct Sights {
        std::string Kind;
        List<std::string> Seen;
        List<std::string> Missed;
    };

    // Counts for how many frames in a row a condition is true, and keeps the highest count.
    struct Stretch {
        int Frames = 0;
        int Longest = 0;

        void Count(bool holds) { Longest = std::max(Longest, Frames = holds ? Frames + 1 : 0); }
        double LongestSeconds() const { return Longest / 60.0; }
    };

    // Adds up the rises of a number that may also fall.
    struct Tally {
        int Total = 0;
        std::optional<int64_t> Last;

        void Follow(int64_t value) { Total += int(std::max<int64_t>(value - std::exchange(Last, value).value_or(value), 0)); }
    };

    void CountRewards(const GameInst& game);
    void LookAtSights(const GameInst& game);
    void LookAtSubsystems(const GameInst& game);
    void NoteHour(const GameInst& game);
    List<Sights> AllSights() const;

    EnumArray<eUIElement, bool> screens;
    EnumArray<eLevel, bool> levels;
    EnumArray<eEnemy, bool> bosses; // beaten
    EnumArray<eSpecialEvent, bool> events;
    EnumArray<eAbility, bool> abilities;
    EnumArray<ePet, bool> pets;
    EnumArray<eScroll, bool> scrolls;
    EnumArray<eSubsystem, bool> subsystems;

    Ref<EnemyInst> foe; // the boss or miniboss of the last look
    int frames = 0;
    nlohmann::ordered_json hours = nlohmann::ordered_json::array();
    List<double> masteryHours;
    int64_t masteries = -1; // in the save, at the last look
    float kills = 0;
    int session = 0;
    int starts = 0;
    int moneySpent = 0;
    bool hasKeptProgress = false; // from one start to the next
    Tally ads, chests, dailyRewards, quests, eventQuests, achievements, waveRewards;
    Stretch waiting; // frames in a cutscene that asks nothing of the player
    Stretch withoutKill;
};
