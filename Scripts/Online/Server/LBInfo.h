#pragma once
#include "Core/List.h"

// The names of the members are the keys of the server's reply.
struct LBRow {
    int PlayerId = 0;
    int Score = 0; // the highest wave
    int Rank = 0;  // from 1
    std::string PlayerName;
    int HeadGearId = 0;
};

struct LBInfo {
    LBRow PlayerRow; // the player's own
    List<LBRow> TopRows;
};

// Players see the numbers, and tell them to support.
enum class eLBErrorCode : int {
    Success = 0,
    FailedToSetName_NoConnect = 1,
    FailedToSetName_NoSuccess = 2, // the name is taken
    FailedToSendScore_1 = 101,     // the player has no name
    FailedToSendScore_3 = 103,
    FailedToFetchScores_1 = 1001,
    FailedToFetchScores_2 = 1002, // the reply is empty
    FailedToFetchScores_3 = 1003, // the reply cannot be read
};
