#pragma once
#include "Abuse.h"
#include "Options.h"

#include <functional>

struct TrialRecord;

// One saved game, badly treated by one process after the other. Each is killed at a random moment, or now and then ended in the
// proper way; the last one has the bot play on. Stops at the first that fails, and tells how to play that one again.
int RunTrial(const StageOptions& options, const std::function<int(StageOptions)>& play);

// The part of one process in that. Without a trial around it, it is the last and only one.
class Life {
public:
    explicit Life(const StageOptions& options); // once the game runs

    bool BeginFrame(double now); // true: it is the bot's turn
    bool GoesOn(double now);     // after the last frame
    void End(bool hasFaults);    // may not return

private:
    void NoteSights();

    Abuse abuse;
    double seconds;
    TrialRecord* record;
    int frames = 0;
    int64_t lastSave = 0;
};
