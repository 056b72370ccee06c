#include "Witness.h"
#include "Combat/Abilities/AbilityInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/PetDef.h"
#include "Data/GameData.h"
#include "Data/Texts/Texts.h"
#include "Dev/GameDebug.h"
#include "Dev/InspectClass.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Online/Server/GameServer.h"
#include "Phone/RewardedAds.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIElement.h"
#include "Save/Records/SavedData.h"

constexpr int FramesPerHour = 60 * 60 * 60;
constexpr double LongestWait = 60; // seconds

// Screens that no button and no scene opens in a player's game.
constexpr eUIElement ScreensOutOfReach[]
    = {eUIElement::Loading, eUIElement::DebugMenu, eUIElement::FakeAd, eUIElement::SidekickPromo};

constexpr const char* SubsystemNames[]
    = {"Frame", "Save", "Data", "Presentation", "Game", "Combat", "RunScreens", "StoreScreens", "Online", "Dev"};

// Looking

static bool IsWaitingForPlayer(const GameUI& ui)
{
    const Ref<UIElement> top = ui.GetActiveElement();
    return ui.IsPointerActive || (top && top->Type() != eUIElement::Hud && top->IsInteractable());
}

void Witness::Look()
{
    ++frames;
    if (!GameCode::Game || !GameCode::Game->UI)
        return;
    const GameInst& game = *GameCode::Game;
    const SavedData& data = *game.SaveData;
    if (std::exchange(session, GameCode::Game.Id()) != GameCode::Game.Id()) {
        ++starts;
        hasKeptProgress |= kills > 0 && data.GetStat(eStat::EnemiesKilled) >= kills;
    }
    moneySpent = data.SpendTotal;
    if (const int64_t before = std::exchange(masteries, data.MasteryCount); before >= 0 && masteries > before)
        masteryHours.push_back(std::round(100.0 * frames / FramesPerHour) / 100);
    waiting.Count(game.IsCutscene() && !IsWaitingForPlayer(*game.UI));
    withoutKill.Count(std::exchange(kills, data.GetStat(eStat::EnemiesKilled)) == data.GetStat(eStat::EnemiesKilled));
    CountRewards(game);
    LookAtSights(game);
    LookAtSubsystems(game);
    if (frames % FramesPerHour == 0)
        NoteHour(game);
}

void Witness::CountRewards(const GameInst& game)
{
    const SavedData& data = *game.SaveData;
    const auto collected = [](const auto& list) {
        return std::ranges::count_if(list, [](const auto& item) { return item && item->IsCollected(); });
    };
    dailyRewards.Follow(!data.HasPendingDR());
    quests.Follow(collected(data.Quests));
    eventQuests.Follow(collected(data.SpecialEvent->Quests));
    achievements.Follow(collected(data.AchList));
    waveRewards.Follow(collected(data.WaveRewards));
    ads.Follow(RewardedAds::SecondsLeft().has_value());
    chests.Follow(data.ChestsOpened);
}

void Witness::LookAtSights(const GameInst& game)
{
    for (const Ref<UIElement>& screen : game.UI->ActiveElements)
        screens[screen->Type()] = true;
    if (game.UI->Overlay)
        screens[game.UI->Overlay->Type()] = true;
    levels[game.CurrentLevel()] = true;
    events[game.GetEventOrNone()] = true;
    pets[game.SaveData->EquippedPet] = true;
    if (foe && foe->IsDead())
        bosses[foe->Type] = true;
    foe = game.Battle->ActiveBoss ? game.Battle->ActiveBoss : game.Battle->ActiveMiniboss;
    for (const Ref<AbilityInst>& ability : game.Player->ActiveAbilities)
        abilities[ability->Type] = true;
    for (const Ref<SavedScroll>& scroll : game.SaveData->Scrolls)
        scrolls[scroll->Type] |= scroll->IsActive();
}

// Marks a subsystem as seen once its work has shown in the game.
void Witness::LookAtSubsystems(const GameInst& game)
{
    using enum eUIElement;
    const auto any = [](const auto& seen) { return std::ranges::count(seen, true) > 0; };
    const auto note
        = [this](eSubsystem subsystem, auto hasShown) { subsystems[subsystem] = subsystems[subsystem] || hasShown(); };
    const SavedData& data = *game.SaveData;
    note(eSubsystem::Frame, [&] { return starts > 1 && game.HandledFirstUnpause && game.IsPlaying(); });
    note(eSubsystem::Save, [&] { return hasKeptProgress; });
    note(eSubsystem::Data, [&] { return game.Battle->GetWaveAtIndex(0) && GameCode::TOKEN("g_wave") != "g_wave"; });
    note(eSubsystem::Presentation, [&] { return !game.JuiceList.empty() && game.UI->IsTransitionInProgress(); });
    note(eSubsystem::Game,
        [&] { return screens[WelcomeBack] && data.GetStat(eStat::TotalUpgrades) > 0 && levels[eLevel::Subway]; });
    note(eSubsystem::Combat, [&] { return any(bosses) && any(abilities) && any(scrolls); });
    note(eSubsystem::RunScreens, [&] { return screens[Map] && screens[PlayerBag1] && screens[PlayerMenu] && screens[Options]; });
    note(eSubsystem::StoreScreens, [&] { return screens[Shop] && screens[CardRewards] && screens[EventWindow]; });
    note(eSubsystem::Online,
        [&] { return game.Server->IsConnected && data.PlayerId != 0 && data.HasValidName() && ads.Total > 0; });
    note(eSubsystem::Dev, [&] { return game.InspectMe && game.DBG && game.DBG->Toggles() == data.DebugToggles; });
}

void Witness::NoteHour(const GameInst& game)
{
    const SavedData& data = *game.SaveData;
    const DateTime today = game.GetTimeNoCheatUTC();
    hours.push_back(fmt::format("{}: {:02}-{:02}, {} wave {}, best wave {}, {} masteries, level {}, belt {}",
        frames / FramesPerHour, today.Month(), today.Day(), EnumName(game.CurrentLevel()), game.Battle->WavesCleared() + 1,
        data.GetHighestWave(), data.MasteryCount, data.ProgressXP->PlayerLevel, data.ProgressXP->BeltLevel));
}

// Telling

static bool IsBoss(eEnemy enemy)
{
    return enemy != eEnemy::None && std::ranges::any_of(GameCode::Datas->Levels->Items, [=](const Ref<LevelDef>& level) {
        return level->BossType == enemy || level->MinibossType == enemy;
    });
}

// An event's list of levels leaves some of its streets out: a player cannot get there.
static bool IsOnTheMap(eLevel level)
{
    return level != eLevel::None
        && (LevelDef::Get(level)->EventType == eSpecialEvent::None
            || GameCode::Datas->GetLevelList(LevelDef::Get(level)->EventType).Has(level));
}

List<Witness::Sights> Witness::AllSights() const
{
    List<Sights> all;
    const auto add = [&]<class E>(const char* kind, const EnumArray<E, bool>& seen, auto canBeSeen) {
        Sights& sights = all.emplace_back(Sights{kind});
        for (int value = 0; value < int(E::Count); ++value) {
            if (!canBeSeen(E(value)))
                continue;
            List<std::string>& list = seen[E(value)] ? sights.Seen : sights.Missed;
            if constexpr (std::is_same_v<E, eSubsystem>)
                list.push_back(SubsystemNames[value]);
            else
                list.push_back(EnumName(E(value)));
        }
    };
    add("screens", screens, [](eUIElement screen) { return std::ranges::count(ScreensOutOfReach, screen) == 0; });
    add("levels", levels, IsOnTheMap);
    add("bosses", bosses, IsBoss);
    add("events", events, [](eSpecialEvent event) { return event != eSpecialEvent::None; });
    add("abilities", abilities, [](eAbility ability) {
        return GameCode::Datas->Abilities->GetByType(ability)->UnlockMethod != eAbilityUnlock::NeverUnlock;
    });
    add("pets", pets, [](ePet pet) { return pet != ePet::None; });
    // Only scrolls that stay active for a while can be seen.
    add("scrolls", scrolls, [](eScroll scroll) { return scroll >= eScroll::Fury; });
    add("subsystems", subsystems, [](eSubsystem) { return true; });
    return all;
}

void Witness::Report(nlohmann::ordered_json& report) const
{
    report["hours"] = hours;
    report["mastered_at_hours"] = masteryHours;
    for (const Sights& sights : AllSights()) {
        report[sights.Kind + "_seen"] = sights.Seen;
        report[sights.Kind + "_missed"] = sights.Missed;
    }
    report["taken"]
        = {{"ads", ads.Total}, {"chests", chests.Total}, {"daily_rewards", dailyRewards.Total}, {"quests", quests.Total},
            {"event_quests", eventQuests.Total}, {"achievements", achievements.Total}, {"wave_rewards", waveRewards.Total}};
    report["money_spent"] = moneySpent;
    report["longest_wait_seconds"] = waiting.LongestSeconds();
    report["longest_without_kill_seconds"] = withoutKill.LongestSeconds();
}

List<std::string> Witness::Check(const List<std::string>& wanted) const
{
    List<std::string> complaints;
    const List<Sights> all = AllSights();
    for (const std::string& name : wanted) {
        if (const auto kind = std::ranges::find(all, name, &Sights::Kind); kind != all.end()) {
            if (!kind->Missed.empty())
                complaints.push_back(fmt::format("{} missed: {}", name, fmt::join(kind->Missed, ", ")));
        } else if (std::ranges::none_of(all, [&](const Sights& sights) { return sights.Seen.Has(name); })) {
            complaints.push_back("missed: " + name);
        }
    }
    if (waiting.LongestSeconds() >= LongestWait)
        complaints.push_back(fmt::format("the player had to wait for {:.0f} seconds", waiting.LongestSeconds()));
    if (moneySpent > 0)
        complaints.push_back("something was bought at the till");
    return complaints;
}
