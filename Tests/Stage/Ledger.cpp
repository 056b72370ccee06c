#include "Ledger.h"
#include "Combat/Battle/GameBattle.h"
#include "Data/Enums.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/Economy/OfflineSimResult.h"
#include "Game/GameInst.h"
#include "Save/Records/SavedData.h"

#include <numeric>

namespace {

enum class Kind {
    Plain,
    Gold,
    Progress,  // is saved at the end of the wave that brought it
    Milestone, // is saved at once, with everything before it
};

struct Holding {
    size_t Slot = 0; // its place in Ledger::spans, the same for every saved game
    const char* Name = "";
    size_t Index = 0;
    double Value = 0;
    Kind Kind = Kind::Plain;
};

template <class Items, class Worth> double Sum(const Items& items, Worth worth)
{
    double sum = 0;
    for (const auto& item : items)
        sum += item ? double(worth(*item)) : 0;
    return sum;
}

template <class Visit> void ForEachHolding(const SavedData& data, Visit visit)
{
    size_t slot = 0;
    const auto one = [&](const char* name, auto value, Kind kind = Kind::Plain, size_t index = 0) {
        visit(Holding{slot++, name, index, double(value), kind});
    };
    const auto each = [&](const char* name, const auto& items, auto worth) {
        for (size_t i = 0; i < items.size(); ++i)
            one(name, worth(*items[i]), Kind::Plain, i);
    };
    const auto fighter = [&](const SavedProgressXP& progress, const List<Ref<SavedGear>>& gears, size_t side) {
        one("level", progress.PlayerLevel, Kind::Plain, side);
        one("experience", progress.PlayerXP, Kind::Plain, side);
        one("belt experience", progress.BeltXP, Kind::Plain, side);
        one("pieces of gear", gears.size(), Kind::Plain, side);
        one("kinds of gear", Sum(gears, [](const SavedGear& gear) { return gear.Id; }), Kind::Plain, side);
        one("levels of gear", Sum(gears, [](const SavedGear& gear) { return gear.Level; }), Kind::Plain, side);
        one("perks", Sum(gears, [](const SavedGear& gear) { return gear.Perks.size(); }), Kind::Plain, side);
    };

    one("masteries", data.MasteryCount, Kind::Milestone);
    one("purchases", std::reduce(data.PurchasedItems.begin(), data.PurchasedItems.end()), Kind::Milestone);
    one("waves of the run", data.IsTutorial ? 0 : data.Level->WavesCleared, Kind::Progress);
    one("waves of all runs", data.GetStat(eStat::WavesCleared), Kind::Progress);
    one("highest wave", data.GetStat(eStat::HighestWave), Kind::Progress);
    one("kills", data.GetStat(eStat::EnemiesKilled));
    one("bosses", data.GetStat(eStat::BossesKilled));
    one("gold", data.Gold(), Kind::Gold);
    one("gems", data.Gems());
    one("mastery points", data.MP());
    fighter(*data.ProgressXP, data.Gears, 0);
    one("costumes", Sum(data.Costumes, [](const SavedGear& gear) { return gear.Id; }));
    one("abilities", data.PurchasedAbilities.size());
    one("upgrades of mastery", Sum(data.MasteryUpgrades, [](const SavedMasteryUpgrade& upgrade) { return upgrade.Count; }));
    one("chests", Sum(data.Chests, [](const SavedChest& chest) { return chest.Count; }));
    one("achievements", Sum(data.AchList, [](const SavedAch& ach) { return ach.IsCollected(); }));
    one("wave rewards", Sum(data.WaveRewards, [](const SavedWR& reward) { return reward.IsCollected(); }));
    one("tips", std::ranges::count(data.Tips, eTipState::Seen));
    each("pet", data.Pets, [](const SavedPet& pet) { return pet.LockState == ePetLock::Locked ? 0 : pet.Level; });
    each("scroll", data.Scrolls, [](const SavedScroll& scroll) { return scroll.Count; });
    each("pickup", data.Pickups, [](const SavedPickup& pickup) { return pickup.IsFound; });

    one("tokens", data.Tokens());
    // Added up, because gold can move between the two within one frame: the time away is paid into the event, the game saves, and
    // the event ends and brings its gold home.
    one("gold at home and in the event", double(data.Gold()) + double(data.SpecialEvent->Gold), Kind::Gold);
    one("waves of the event", data.SpecialEvent->Level->WavesCleared, Kind::Progress);
    fighter(*data.SpecialEvent->ProgressXP, data.SpecialEvent->Gears, 1);
}

}

void Ledger::Compare()
{
    GameInst& game = *GameCode::Game;
    const Ref<SavedData> file = game.LoadDataFromDisk();
    const bool isSaved = file->Version > 0;
    if (isSaved && session)
        Check(*file, true);
    if (session) {
        Check(*game.SaveData, false);
        ++Comparisons;
    }
    Open(isSaved ? *file : *game.SaveData);
}

// The file must hold neither less nor more than the player had. The session that was started from the file must not hold less;
// repairs and the time away may have added to it.
void Ledger::Check(const SavedData& data, bool isFile) const
{
    ForEachHolding(data, [&](const Holding& holding) {
        const Span& span = spans.at(holding.Slot);
        if (holding.Value < span.Least || (isFile && holding.Value > span.Most))
            GameCode::fatal(fmt::format("The {} has {} ({}): {}. Since the last wave it had been {} to {}",
                isFile ? "file" : "session", holding.Name, holding.Index, holding.Value, span.Least, span.Most));
    });
}

void Ledger::Open(const SavedData& data)
{
    session = GameCode::Game.Id();
    wavesWon = data.GetLevel().SessionWaveKills;
    isInsideEvent = data.IsInsideEvent;
    isDue = false;
    ForEachHolding(data, [&](const Holding& holding) {
        spans.at(holding.Slot) = {holding.Value, holding.Value, holding.Value, holding.Value};
    });
}

// Returns the gold that was earned while away and is not paid yet. The next save pays it. If a mastery then takes all gold in the
// same frame, only the file shows that it was paid.
static double UnpaidGold()
{
    const Ref<OfflineSimResult> away = GameCode::Game->LastSuccessfulSim;
    return away && !away->IsGoldPaid ? double(away->GoldEarned) : 0;
}

void Ledger::Note()
{
    GameInst& game = *GameCode::Game;
    if (session != game.InstanceId()) // the game has restarted, from a file that it wrote just before
        Open(*game.LoadDataFromDisk());
    const SavedData& data = *game.SaveData;
    // Asks the battle, not the record, whether the fighter is in an event. The battle changes over when the game saves. The
    // record can change earlier: a broken event is closed at once, and the way home takes its time.
    const Ref<SavedLevel> street = game.Battle->CurrentLevel;
    const int waves = street->SessionWaveKills;
    const bool isInEvent = street != data.Level;
    isDue |= waves > std::exchange(wavesWon, waves);
    isDue |= isInEvent != std::exchange(isInsideEvent, isInEvent);
    ForEachHolding(data, [&](const Holding& holding) {
        Span& span = spans.at(holding.Slot);
        isDue |= holding.Kind == Kind::Milestone && holding.Value > span.Last;
        const double most = holding.Value + (holding.Kind == Kind::Gold ? UnpaidGold() : 0);
        span = {std::min(span.Least, holding.Value), std::max(span.Most, most), span.Last, holding.Value};
    });
}

// The game has saved during the last frame. A coin may have come after that, so the values before and after the frame both hold.
void Ledger::Settle()
{
    if (!isDue || GameCode::Game->IsSaveHeld) // the game saves a mastery only when its scene is over
        return;
    isDue = false;
    ForEachHolding(*GameCode::Game->SaveData, [&](const Holding& holding) {
        Span& span = spans.at(holding.Slot);
        const bool isSafe = holding.Kind == Kind::Progress || holding.Kind == Kind::Milestone;
        const double before = isSafe ? span.Last : span.Before;
        std::tie(span.Least, span.Most) = std::minmax(before, span.Last);
    });
}

void Ledger::NoteQuit()
{
    Note();
    if (GameCode::Game->CanSaveOnQuit())
        Open(*GameCode::Game->SaveData);
}
