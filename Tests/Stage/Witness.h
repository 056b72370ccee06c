#pragma once
#include <nlohmann/json_fwd.hpp>

#include <set>

// Notes what a run has been through.
class Witness {
public:
    void Look(); // after each frame
    void Report(nlohmann::ordered_json& report) const;

private:
    std::set<std::string> screens;
    std::set<std::string> levels;
    std::set<std::string> abilities;
    int waitFrames = 0; // of cutscene, in which nothing waits for the player
    int longestWaitFrames = 0;
};
