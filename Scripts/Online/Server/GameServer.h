#pragma once
#include "Core/DateTime.h"
#include "Core/Routine.h"
#include "Frame/ZintObject.h"

class GameSessionStats;
enum class eLBErrorCode : int;
enum class eTimeFlags : int;
struct GiftDef;
struct LBInfo;
struct SavedData;
struct TimedDevNote;
struct TimedEvent;
struct TimedSale;
struct ZintServerSettings;

enum class eDataSubmission : int { UserData, LogFile };

// The client of the settings server and the player server; docs/Server.md tells what passes between them. Nothing waits for
// an answer, and whatever fails is logged and leaves the game as it was.
class GameServer : public ZintObject {
public:
    static constexpr const char* PLAYER_TABLE = "PLAYER";
    static constexpr const char* SESSION_TABLE = "SESSION";

    // ---- The settings and the time (GameServer.cpp)

    inline static std::optional<std::string> AddressOverride; // in place of the address in the build settings

    bool IsConnected = false; // the server has told the time
    Ref<ZintServerSettings> Settings;
    Ref<TimedEvent> CurrentEvent; // never empty: if there is no event, this one is not active
    Ref<TimedSale> CurrentSale;   // never empty either
    List<Ref<TimedDevNote>> ActiveDevNotes;
    DateTime CurrentTimeUTC; // time of the download; it does not advance

    void Initialize(SavedData& data, bool isNewPlayer);
    void Tick(float dt);
    static std::string GetTableName(const std::string& tablePrefix);
    Routine DownloadSettingsCR();
    static Routine DownloadFileCR(std::string url, int currentTries, int totalTries, float waitBetweenPings,
        std::function<void(std::optional<std::string>)> setValue);

    // ---- Periods (GameServer.Periods.cpp). For an active period these return the time that is left.

    std::optional<TimeSpan> EvaluateIfPeriodIsActive(
        DateTime currentTime, std::string_view startTime, std::string_view endTime, eTimeFlags flags) const;
    std::optional<TimeSpan> EvaluateIfPeriodIsActive(
        DateTime currentTime, DateTime startTime, DateTime endTime, eTimeFlags flags) const;
    void AdjustWeeklyDate(DateTime startTime, DateTime endTime, DateTime& adjustedStart, DateTime& adjustedEnd) const;
    void AdjustMonthlyDate(DateTime startTime, DateTime endTime, DateTime& adjustedStart, DateTime& adjustedEnd) const;
    float DiscountOfCurrentFeaturedSale() const;
    static bool IsPlayable(const TimedEvent& event);

    // Both Find functions set the RemainingTime of the active items. FindActiveItem returns an inactive item if it finds none.
    template <class T> using Match = std::type_identity_t<std::function<bool(const T&)>>;
    template <class T> Ref<T> FindActiveItem(const List<Ref<T>>& items, DateTime currentTimeUTC, const Match<T>& match = {}) const
    {
        for (const Ref<T>& item : items)
            if (IsActiveMatch(item, currentTimeUTC, match))
                return item;
        return New<T>();
    }
    template <class T>
    void FindActiveItems(
        List<Ref<T>>& itemsOut, const List<Ref<T>>& itemsIn, DateTime currentTimeUTC, const Match<T>& match = {}) const
    {
        for (const Ref<T>& item : itemsIn)
            if (IsActiveMatch(item, currentTimeUTC, match))
                itemsOut.push_back(item);
    }

    // ---- Reports (GameServer.Reports.cpp)

    Routine OnPlayerLoginCR(Ref<SavedData> data, bool isNewPlayer);
    void OnGameOverReport(SavedData& data, Ref<GameSessionStats>& stats); // also starts the counters again
    static Routine ReportPlayerDataCR(Ref<SavedData> data, bool isNewPlayer);
    static Routine ReportPlayerSessionCR(Ref<SavedData> data, Ref<GameSessionStats> stats); // also retires the stats

    // ---- Gifts of the developers (GameServer.Gifts.cpp)

    static Routine CheckDevGiftCR(Ref<SavedData> data);
    static void TakeGifts(std::string_view giftText);
    static bool TryParseGift(std::string_view parameter, Ref<GiftDef>& gift);
    static bool TryParseGiftValues(const GiftDef& gift, int expectedSplits, List<int>& values);
    static void RewardGift(const GiftDef& gift);

    // ---- Files for support (GameServer.Support.cpp)

    void UploadCustomData(int playerId, bool showConfirmation); // uploads the saved game and the log
    void UploadCustomData(eDataSubmission submissionType, const std::string& filename, const std::string& confirmation);
    void DownloadCustomData(int playerId);
    static Routine UploadCustomDataCR(eDataSubmission submissionType, std::string filename, std::string confirmation);
    static Routine DownloadCustomDataCR(std::string filename);

    // ---- The leaderboard (GameServer.Leaderboard.cpp). Each request calls `result` exactly once.

    using LBResult = std::function<void(eLBErrorCode)>;
    using LBRows = std::function<void(const LBInfo&)>;

    float LBRefreshTimer = 0; // seconds until the leaderboard is fetched again
    float LBRefreshInterval = 15;
    int LBLastReportedScore = 0;

    static std::string LBGetTableName(std::string& platformString);
    void LBTrySetName(SavedData& data, const std::string& nameToCheck, LBResult result);
    void LBReport(SavedData& data, int score, LBResult result);
    void LBFetch(SavedData& data, LBRows rows, LBResult result);
    bool LBShouldRefresh() const { return LBRefreshTimer <= 0; }
    float LBRefreshProgress() const { return 1 - LBRefreshTimer / LBRefreshInterval; }

private:
    void TakeServerTime(const std::string& text, const ZintServerSettings& settings);
    template <class T> bool IsActiveMatch(const Ref<T>& item, DateTime now, const Match<T>& match) const
    {
        const auto left = item ? EvaluateIfPeriodIsActive(now, item->StartTime, item->EndTime, item->Recurrence) : std::nullopt;
        if (left)
            item->RemainingTime = *left;
        return left && (!match || match(*item));
    }

    static Routine LBTrySetNameCR(Ref<SavedData> data, std::string nameToCheck, LBResult result);
    Routine LBReportCR(Ref<SavedData> data, int score, LBResult result);
    static Routine LBFetchCR(Ref<SavedData> data, LBRows rows, LBResult result);
};
