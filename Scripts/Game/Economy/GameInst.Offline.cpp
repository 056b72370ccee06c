#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/WaveDef.h"
#include "Data/GameParams.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Game/Economy/ChestInst.h"
#include "Game/Economy/GameQuests.h"
#include "Game/Economy/Gold.h"
#include "Game/Economy/Home.h"
#include "Game/Economy/OfflineSimResult.h"
#include "Game/Economy/TimeAway.h"
#include "Online/Server/GameServer.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/eUIElement.h"
#include "Save/Records/SavedData.h"

constexpr int KillsPerWave = 20;
constexpr float SecondsPerKill = 3; // at rate 1
constexpr float LongestAbsence = 10 * 365 * 86400.f;
constexpr float SecondsPerHour = 3600;

std::string OfflineSimResult::ToString() const
{
    if (!Success)
        return fmt::format("SimResult: Failed. DeltaTime={} seconds", DeltaTime);
    return fmt::format("SimResult: Kills={}, WaveAdvance={}, Gold={} (maxed:{}), DeltaTime={} seconds", KillCount, WaveAdvance,
        GoldEarned, IsGoldMaxed ? "True" : "False", Truncate(DeltaTime));
}

float GameInst::GetOfflineTimeMul() const
{
    return (Player->GetAttribValue(eAttrib::GoldRateOffline) + 1) * GameParams::OfflineSimRate;
}

float GameInst::GetOfflineSecondsPerKill() const
{
    return SecondsPerKill / GetOfflineTimeMul();
}

// What the time away would have brought

Ref<OfflineSimResult> GameInst::SimulateOffline(
    eLevel simLevel, DateTime suspendTime, bool isEvent, int waveIndex, int wavesCleared, float waitThreshold)
{
    const Ref<OfflineSimResult> result = New<OfflineSimResult>();
    result->DeltaTime
        = std::clamp(float((GetTimeNoCheat() - suspendTime).TotalSeconds()), 0.f, LongestAbsence); // the clock may be wrong
    if (!(result->DeltaTime > waitThreshold))
        return result;
    result->KillCount = Round(result->DeltaTime / GetOfflineSecondsPerKill());

    const uint64_t goldPerKill = std::max<uint64_t>(GameCode::GetEnemyGoldDrop(wavesCleared + 1, isEvent), 1);
    const uint64_t gold = Round<uint64_t>(double(goldPerKill) * result->KillCount);
    const uint64_t balance = GetCurrency(eCurrency::Gold), limit = GetCurrencyMax(eCurrency::Gold);
    const uint64_t room = balance < limit ? limit - balance : 0;
    result->GoldEarned = std::min(room, gold);
    result->IsGoldMaxed = gold > room;

    result->WaveAdvance = GetOfflineWaveAdvance(simLevel, waveIndex, result->KillCount);
    result->Success = true;
    LastSuccessfulSim = result;
    return result;
}

static bool IsSpecialWave(const WaveDef& wave)
{
    return wave.IsBOMBWave() || wave.IsFrenzyWave();
}

// Returns how many waves the fighter moves on: up to the next special wave, and never past the level's last.
int GameInst::GetOfflineWaveAdvance(eLevel simLevel, int waveIndex, int kills) const
{
    const List<Ref<SavedWave>>& waves = SaveData->GetLevel().Waves;
    const Ref<WaveDef> wave = waveIndex >= 0 && waveIndex < waves.Count() ? waves[size_t(waveIndex)]->Data() : nullptr;
    if (!wave || IsSpecialWave(*wave))
        return 0;
    const int advance = kills / KillsPerWave;
    int last = LevelDef::Get(simLevel)->WaveCount - 1;
    if (const int special = Battle->GetWaveIndex(waveIndex, IsSpecialWave); special >= 0)
        last = std::min(last, special);
    return std::clamp(advance, 0, std::max(last - waveIndex, 0));
}

// Applying the result

Ref<OfflineSimResult> GameInst::SimulateOffline(float waitThreshold)
{
    PayOfflineGold();
    SavedLevel& level = SaveData->GetLevel();
    const DateTime now = GetTimeNoCheat();
    const Ref<OfflineSimResult> result = SimulateOffline(
        level.Current, now - TimeAway::Take(), IsInsideEvent(), level.WaveIndex, level.WavesCleared, waitThreshold);
    SaveData->SuspendTime = TimeAway::LastPlayed(); // the next save must not leave this time to be paid again
    if (!result->Success) {
        Objects::Retire(*result);
        return result;
    }
    if (result->WaveAdvance > 0) {
        Battle->KillAllEnemies(false);
        Battle->IncWavesCleared(result->WaveAdvance);
        Battle->SetWave(level.WaveIndex + result->WaveAdvance, {.SpawnKills = level.SpawnKills});
    }
    TickTimersAway(result->DeltaTime);
    // An absence that goes beyond the end of an event is paid in two parts. The condition holds for only one of them, so the
    // reward for a long absence comes once.
    const double rest = (now - SaveData->SuspendTime).TotalSeconds();
    if (result->DeltaTime + rest > GameParams::OfflineWeMissYouRewardTime && rest <= GameParams::OfflineWeMissYouRewardTime)
        GiveAndShowGemReward(
            GameParams::OfflineWeMissYouRewardAmount, eRewardSource::WeMissYouReward, "missyou_reward_title", false);
    RenewWelcomeBackAds(result->DeltaTime);
    if (result->GoldEarned > 0 || result->KillCount > 0 || result->WaveAdvance > 0) {
        UI->RemoveAllRequests(eUIElement::WelcomeBack); // a welcome for the event that ended meanwhile: one is enough
        UI->RequestElement(eUIElement::WelcomeBack, result);
        Home::PreferLastRequest(); // otherwise the offers of the start, requested before, would come first
        ++SaveData->WelcomeBackCount;
    }
    return result;
}

// These timers run on while the game is closed.
void GameInst::TickTimersAway(float seconds)
{
    TickChests(seconds);
    Quests->TickDt(seconds);
    TickAbilitySlots(seconds);
    SaveData->PickupTimer -= seconds;
    TickDR(seconds);
}

void GameInst::RenewWelcomeBackAds(float seconds)
{
    float& timer = SaveData->dailyWelcomeBackAdsTimer;
    if (SaveData->dailyWelcomeBackAdsWatched > 0) {
        Log::Info(
            fmt::format("[Welcome Back Ads] Adding Simulated Time to timer: {} + {} = {}", timer, seconds, timer + seconds));
        timer += seconds;
    }
    const int refreshHours = Server ? Server->Settings->InternalAdsSettings->welcomeBackAdsRefreshHours
                                    : ZintAdSettings().welcomeBackAdsRefreshHours;
    if (timer / SecondsPerHour < float(refreshHours))
        return;
    SaveData->dailyWelcomeBackAdsWatched = 0;
    timer = 0;
    Log::Info("[Welcome Back Ads] Welcome Back Ad Timer Reset!");
}

// The time away counts as paid at once, but its gold comes when the welcome-back screen closes. A player who quits before that
// gets the gold, too.
void GameInst::PayOfflineGold()
{
    if (!LastSuccessfulSim || std::exchange(LastSuccessfulSim->IsGoldPaid, true) || LastSuccessfulSim->GoldEarned == 0)
        return;
    const Ref<ChestInst> chest = New<ChestInst>();
    chest->Add(eReward::Gold, LastSuccessfulSim->GoldEarned);
    AwardChest(*chest, eRewardSource::AdBoxNormal);
    Objects::Retire(*chest);
}
