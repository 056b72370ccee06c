#pragma once
#include "Data/Enums.h"
#include "Core/DateTime.h"
#include "Frame/ZintObject.h"

class BinaryReader;
class BinaryWriter;
class GameData;
class GamePushNotifs;
class GameQuests;
class GameServer;
class GameUI;
class PlayerInst;
class ZintResources;
struct AbilityDef;
struct SavedData;
struct SavedGear;
struct SavedQuest;
struct SavedWR;
struct ServerBundleSettings;

enum class eEventTeleport : int { None, TeleportIn, TeleportOut };

// The one session: from start-up until the game ends or restarts. It makes and owns everything that lives that long.
class GameInst : public ZintObject {
public:
    // Builds the session, and stores the three globals as soon as each exists. True for a new player.
    bool Initialize(Ref<GameUI>& ui, Ref<GameData>& datas, Ref<GameServer>& server);
    void TickGame();
    void OnPauseChanged(bool isPaused);
    void OnQuit();
    void StartPlaying(bool simulate); // with the progress of the time away, if asked for

    Routine IntroCR(); // the first-run sequence

    // Cutscenes nest: the session plays on when the last one has ended.
    void PushCutscene();
    void PopCutscene();
    void RunCutscene(Routine cutsceneCR);
    int CutscenePushCount = 0;

    Ref<ZintResources> Resources;
    Ref<GamePushNotifs> Notifs;

    // Time. Read once at the start of each frame.
    float FrameTime = 0;
    float FrameTimeUnscaled = 0;
    float FrameDt = 0;
    float FrameDtUnscaled = 0;
    bool GlobalScaleLock = false; // while up, the global time scale stays as it is

    float GetDt(bool ignoreTS) const { return ignoreTS ? FrameDtUnscaled : FrameDt; }
    float GetGlobalTimeScale() const;
    void SetGlobalTimeScale(float value);

    // The trusted clock
    DateTime GetTimeNoCheat() const; // local
    DateTime GetTimeNoCheatUTC() const;
    int64_t GetTimeNoCheatUnix() const;

    // The player's progress, and the file that keeps it
    using Bytes = std::vector<uint8_t>;
    Ref<SavedData> SaveData;
    bool IsPendingCloudCheck = false; // waits until the player has signed in

    bool IsInsideEvent() const;
    void SaveGame(bool toCloud, bool waitsForDisk = false); // waiting may take longer than a frame: on pause and quit only
    void SaveGame(const Ref<SavedData>& data, bool toCloud, bool waitsForDisk = false);
    void EraseSave();
    static std::string GetSavePath(int version); // 1: the old file, 2: the current one
    static std::string GetLoadPath();
    Ref<SavedData> LoadDataFromDisk(); // a new record when there is none that can be read
    void CleanupLegacySaves();
    static std::string LoadSaveDataFromDiskAsString(); // for support; empty without a file

    // A copy from elsewhere: the player is asked before it takes the place of the progress here.
    void TickLogin(); // the check that waits
    void PerformCloudCheck();
    bool LoadDataFromCloud(std::optional<Bytes> cloudBytes); // false: nothing usable
    void LoadCloudPrompt(const Ref<SavedData>& cloudData);
    static Ref<SavedData> LoadDataFromBytes(Bytes& bytes); // of either version; unscrambles them in place

    // The form of the file
    static void WriteHeader(BinaryWriter& writer, int version);
    static void BufferCook(std::span<uint8_t> buffer, int version); // scrambles, and undoes it
    static int GetBufferVersion(std::span<const uint8_t> buffer);
    static void EatHeader(Bytes& buffer, int version);
    static void EatHeader(BinaryReader& reader, int version);

    // Brings a loaded record to the current version and mends what should never be, by the content of this game.
    void PostProcessSaveData(SavedData& data);
    void ValidateQuestList(List<Ref<SavedQuest>>& quests);
    static bool IsInvalidSavedActionSlot(eActionItem item);

    // What progress depends on
    Ref<PlayerInst> Player;
    Ref<GameQuests> Quests;
    Ref<ServerBundleSettings> BundleSettings; // once the server's have arrived
    eEventTeleport EventTeleportFlag = eEventTeleport::None; // the next tick takes the player into the event or out of it
    EnumArray<eAttrib, float> PlayerAttribMuls;

    void GenerateGearPerks(SavedGear& gear);
    bool IsAbilityLocked(eAbility ability);
    bool IsAbilityLocked(const Ref<AbilityDef>& ability, SavedData& data);
    void CheckLevelUnlock(SavedData& data);
    void CheckWR(SavedWR& reward, int highestWaveCleared);
    uint64_t TokenToJadePointsConversion(uint64_t tokens);

private:
    void PullTimeContext();

    bool isCurrentSaveRead = false;
};
