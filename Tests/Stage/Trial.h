#pragma once
#include "Abuse.h"
#include "Options.h"

#include <functional>

struct TrialRecord;

// Plays one saved game with abuse, in one process after the other. Each process is killed at a random moment, or now and then
// quits normally; in the last one the bot must play on. Stops at the first process that fails, and prints how to play it again.
int RunTrial(const StageOptions& options, const std::function<int(StageOptions)>& play);

// One process of a trial. With --abuse alone it is the only one.
class Life {
public:
    explicit Life(const StageOptions& options); // create it once the game runs

    bool BeginFrame(double now); // returns whether it is the bot's turn
    bool GoesOn(double now);     // call it before each frame; returns whether to play it
    void End(bool hasFaults);    // may kill the process

private:
    void NoteSights();

    Abuse abuse;
    double seconds;
    TrialRecord* record;
    int frames = 0;
    int64_t lastSave = 0;
};
