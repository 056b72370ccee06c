#pragma once
#include "Core/DateTime.h"
#include "Frame/ZintObject.h"

class GameSessionStats;
struct SavedData;
struct TimedDevNote;
struct TimedEvent;
struct TimedSale;
struct ZintServerSettings;

// The player server and the settings that it sends.
class GameServer : public ZintObject {
public:
    bool IsConnected = false; // it has answered
    Ref<ZintServerSettings> Settings;
    Ref<TimedEvent> CurrentEvent; // always one: without an event, one that is not active
    Ref<TimedSale> CurrentSale;   // likewise
    List<Ref<TimedDevNote>> ActiveDevNotes;
    DateTime CurrentTimeUTC; // of the download: it does not advance

    void Initialize(SavedData& data, bool isNewPlayer);
    void Tick(float dt) { }
    void UploadCustomData(int playerId, bool showConfirmation) { } // the saved game and the log, for support
    void DownloadCustomData(int playerId) { }
    void OnGameOverReport(SavedData& data, Ref<GameSessionStats>& stats); // the counters start anew
};
