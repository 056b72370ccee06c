#include "Situation/Situation.h"
#include "Data/Defs/GameXPData.h"
#include "Data/GameData.h"
#include "Frame/GameEngine.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Save/Records/SavedData.h"
#include "Scene/Loop.h"
#include "UI/Run/UIHud.h"

#include <sstream>

constexpr int MostFrames = 600; // that a single wait may take

template <class E> static E Named(const std::string& name)
{
    for (int value = 0; value < int(E::Count); ++value)
        if (EnumName(E(value)) == name)
            return E(value);
    throw std::invalid_argument("there is no " + name);
}

static DateTime ReadDate(const std::string& text)
{
    int year = 0, month = 0, day = 0;
    if (std::sscanf(text.c_str(), "%d-%d-%d", &year, &month, &day) != 3)
        throw std::invalid_argument(text + " is not YEAR-MONTH-DAY");
    return DateTime::From(year, month, day, 12);
}

static void Set(Situation& situation, const std::string& key, const std::string& value)
{
    if (key == "level")
        situation.Level = Named<eLevel>(value);
    else if (key == "wave")
        situation.Wave = std::stoi(value);
    else if (key == "cleared")
        situation.WavesCleared = std::stoi(value);
    else if (key == "player")
        situation.PlayerLevel = std::stoi(value);
    else if (key == "gear")
        situation.GearLevel = std::stoi(value);
    else if (key == "gold")
        situation.Gold = std::stoull(value);
    else if (key == "gems")
        situation.Gems = std::stoull(value);
    else if (key == "mp")
        situation.MP = std::stoull(value);
    else if (key == "pet")
        situation.Pet = Named<ePet>(value);
    else if (key == "costume")
        situation.Costume = Named<eCostume>(value);
    else if (key == "scrolls")
        situation.Edit = [count = std::stoi(value)](SavedData& data) {
            for (const Ref<SavedScroll>& scroll : data.Scrolls)
                scroll->Count = count;
        };
    else if (key == "tips")
        situation.AreTipsSeen = value == "seen";
    else if (key == "date")
        situation.Date = ReadDate(value);
    else
        throw std::invalid_argument(key + " is unknown");
}

Situation Situation::Parse(const std::string& text)
{
    Situation situation;
    std::istringstream items(text);
    for (std::string item; std::getline(items, item, ',');) {
        const size_t sign = item.find('=');
        if (sign == item.npos)
            throw std::invalid_argument(item + " is not KEY=VALUE");
        Set(situation, item.substr(0, sign), item.substr(sign + 1));
    }
    return situation;
}

static void StepUntil(const std::function<bool()>& isThere)
{
    for (int frame = 0; !isThere(); ++frame)
        if (frame == MostFrames || !Loop::Step())
            throw std::runtime_error("the game does not reach the situation");
}

static void StepUntilRestarted()
{
    StepUntil([before = GameCode::Game.Id()] { return GameCode::Game && GameCode::Game.Id() != before; });
}

static void Write(const Situation& situation, GameInst& game)
{
    SavedData& data = *game.SaveData;
    if (situation.AreTipsSeen)
        std::ranges::fill(data.Tips, eTipState::Seen);
    const int cleared = situation.WavesCleared.value_or(situation.Wave);
    data.Level->WavesCleared = cleared;
    data.SetStatIfHigher(eStat::HighestWave, float(cleared + 1));
    game.CheckLevelUnlock(data);
    data.Level->SetNodeState(situation.Level, eNodeState::Unlocked, false);
    game.SetLevel(situation.Level, game.GetNextLevel(situation.Level, eSpecialEvent::None), situation.Wave);
    data.ProgressXP->PlayerLevel = std::min(situation.PlayerLevel, GameCode::Datas->PlayerLevels->GetMaxLevel());
    data.ProgressXP->PlayerXP = GameCode::Datas->PlayerLevels->GetDef(situation.PlayerLevel)->ReqXPTotal;
    if (situation.GearLevel)
        data.HeadGear()->Level = data.ShirtGear()->Level = data.PantsGear()->Level = *situation.GearLevel;
    data.Currencies = {situation.Gold, situation.Gems, situation.MP, 0};
    if (situation.Pet != ePet::None)
        data.UnlockPet(situation.Pet);
    data.EquippedPet = situation.Pet;
    if (situation.Costume != eCostume::None) {
        game.GiveCostume(situation.Costume);
        data.EquipCostume(situation.Costume);
    }
    // Otherwise the window of the featured sidekick would open at the next start.
    data.FeaturedSidekickInfo->NextRefreshTime = situation.Date.AddDays(3);
    if (situation.Edit)
        situation.Edit(data);
}

void Situation::Arrange() const
{
    StepUntil([] { return bool(GameCode::Game); });
    GameCode::Game->IsCloudCheckOpen = false;
    GameCode::Game->SkipTutorial();
    StepUntilRestarted();
    Write(*this, *GameCode::Game);
    GameCode::Game->SaveGame(false);
    GameEngine::Restart();
    StepUntilRestarted();
    StepUntil([] { return !GameCode::UI->IsTransitionInProgress(); });
}
