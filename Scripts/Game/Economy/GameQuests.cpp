/*
 * Progress flows from gameplay through Tick, which walks the quests of the place where the player
 * is, at home or inside the event, and marks those that reach their target as complete. TickDt
 * runs a countdown for each of the two lists and at zero calls its refresh, which replaces quests
 * that are over and leaves the others alone. A new quest is made from a definition, and its reward
 * value is fixed at that moment. Pay hands out that stored reward and marks the quest as
 * collected, which is what lets a later refresh replace it.
 */
#include "Game/Economy/GameQuests.h"
#include "Combat/Battle/GameBattle.h"
#include "Data/Defs/QuestDef.h"
#include "Data/Defs/SpecialEventDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/eRewardSource.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Online/Services/GameMetrics.h"
#include "Save/Records/SavedData.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintListExtensions.h"
#include "Util/ZintUtils.Text.h"

// Counting what the player does

// Returns whether what has happened is what a quest asks for. Below 0 the quest takes anything.
template <class E> static bool IsWanted(int wanted, std::optional<E> value)
{
    // An empty value only matches a negative wanted. Zero is a real value here: it has to be met
    // exactly.
    return wanted < 0 || (value && int(*value) == wanted);
}

bool GameQuests::CheckLevelOrEventCondition(const QuestDef& quest, const QuestContext& context)
{
    // OnEnemy passes here without a test, because CheckTick handles it, and only for abilities.
    switch (quest.Condition) {
    case eQuestCondition::InEvent:
        return IsWanted(quest.ConditionValue, context.Event);
    case eQuestCondition::InLevel:
        return IsWanted(quest.ConditionValue, context.Level);
    case eQuestCondition::None:
    case eQuestCondition::OnEnemy:
        break;
    }
    return true;
}

static bool IsOnEnemy(const QuestDef& quest)
{
    return quest.Condition == eQuestCondition::OnEnemy && quest.ConditionValue >= 0;
}

bool GameQuests::CheckTick(const QuestDef& quest, const QuestContext& context, int& tickValue)
{
    if (!CheckLevelOrEventCondition(quest, context))
        return false;
    const int wanted = quest.TargetSubValue;
    switch (quest.Type) {
    case eQuest::KillEnemy:
    case eQuest::KillMiniboss:
    case eQuest::KillBoss:
        return IsWanted(wanted, context.Enemy);
    case eQuest::UseScroll:
        return IsWanted(wanted, context.Scroll);
    case eQuest::UsePickup:
        return IsWanted(wanted, context.Pickup);
    case eQuest::UpgradeGear:
        return IsWanted(wanted, context.Gear);
    case eQuest::UseAbility:
        if (!IsWanted(wanted, context.Ability))
            return false;
        if (IsOnEnemy(quest)) // each live enemy of that kind counts
            tickValue = GameCode::Game->Battle->GetLiveEnemyCount(eEnemy(quest.ConditionValue));
        // With three such enemies alive, tickValue is now 3 and one use adds 3; with none alive,
        // the use does not count.
        return !IsOnEnemy(quest) || tickValue > 0;
    case eQuest::ReachHitStreak:
        // A streak has to reach the value, not equal it: a quest for 20 also takes a streak of 25.
        return wanted <= 0 || context.Streak >= wanted;
    case eQuest::ClearWaves:
    case eQuest::UseSpecialAttack:
    case eQuest::Master:
        return true;
    }
    return false;
}

void GameQuests::Tick(eQuest questType, int tickValue, const QuestContext& context)
{
    GameInst& game = *GameCode::Game;
    if (game.IsTutorial())
        return;
    // Only one list counts at a time, so daily quests stand still while the player is inside the
    // event.
    for (const Ref<SavedQuest>& quest : game.IsInsideEvent() ? game.SaveData->SpecialEvent->Quests : game.SaveData->Quests) {
        const Ref<QuestDef> data = quest && quest->IsTicking() ? quest->Data() : nullptr;
        if (!data || data->Type != questType || !CheckTick(*data, context, tickValue))
            continue;
        quest->IsDirty = true;
        // The cap makes the equality test below sufficient: 8 + 5 with a target of 10 gives 10,
        // not 13.
        quest->CurrentValue = std::min(quest->CurrentValue + tickValue, data->TargetValue);
        if (quest->CurrentValue == data->TargetValue) {
            quest->State = eQuestState::Complete;
            OnQuestComplete(*quest);
        }
    }
}

Ref<SavedQuest> GameQuests::GetCompletedQuest(const List<Ref<SavedQuest>>& quests)
{
    return FindValue(quests, [](const Ref<SavedQuest>& quest) { return quest && quest->IsComplete(); });
}

// Drawing new quests

bool GameQuests::IsQuestValid(const QuestDef& quest)
{
    GameInst& game = *GameCode::Game;
    const SavedData& save = *game.SaveData;
    // CheckLevelOrEventCondition takes a negative value as any event, but such a quest is not
    // drawn: an event quest needs a value above 0.
    if (quest.IsDisabled || (quest.Condition == eQuestCondition::InEvent && quest.ConditionValue <= 0))
        return false;
    // A level that has no node in the save counts as closed, just like a locked one.
    const auto isOpen = [&](const Ref<SavedNode>& node) { return int(node->Level) == quest.ConditionValue && !node->IsLocked(); };
    if (quest.Condition == eQuestCondition::InLevel && std::ranges::none_of(save.Level->Nodes, isOpen))
        return false;
    const int wanted = quest.TargetSubValue;
    if (wanted < 0)
        return true;
    switch (quest.Type) {
    case eQuest::UseAbility:
        return !game.IsAbilityLocked(eAbility(wanted)) && (!IsOnEnemy(quest) || save.IsEnemySeen(eEnemy(quest.ConditionValue)));
    case eQuest::UsePickup:
        return save.IsPickupFound(ePickup(wanted));
    case eQuest::KillEnemy:
        return save.IsEnemySeen(eEnemy(wanted));
    // For these types the player's progress is not asked, even if the quest names a particular
    // value.
    case eQuest::KillMiniboss:
    case eQuest::KillBoss:
    case eQuest::UseScroll:
    case eQuest::ClearWaves:
    case eQuest::UseSpecialAttack:
    case eQuest::UpgradeGear:
    case eQuest::Master:
    case eQuest::ReachHitStreak:
        break;
    }
    return true;
}

// For gear, a quest's definition only gives the rarity: the piece is drawn now.
void GameQuests::AssignRewardValue(SavedQuest& quest, const Ref<QuestDef>& data)
{
    const bool isGear = data->RewardType == eReward::Gears;
    // Pay hands over this stored value, so the piece drawn here is the one that the player gets.
    quest.RewardFinalValue = isGear ? GameCode::Game->GetGearIdRewardOfRarity(eRarity(data->RewardValue)) : data->RewardValue;
}

Ref<SavedQuest> GameQuests::GenerateQuest(int id)
{
    const Ref<QuestDef> data = GameCode::Datas->Quests->GetById(id);
    // The overload that takes a definition does not look at IsDisabled, so it is tested here.
    return data && !data->IsDisabled ? GenerateQuest(data) : nullptr;
}

Ref<SavedQuest> GameQuests::GenerateQuest(const Ref<QuestDef>& data)
{
    const Ref<SavedQuest> quest = New<SavedQuest>();
    quest->Id = data->Id;
    quest->IsDirty = true;
    AssignRewardValue(*quest, data);
    return quest;
}

Ref<SavedQuest> GameQuests::GenerateQuest(eQuestDifficulty difficulty)
{
    // This shuffles the shared lookup list itself, so nothing may rely on its order. The first
    // valid quest is then a random pick among the valid ones.
    List<Ref<QuestDef>>& quests = GameCode::Datas->Quests->LookupByDifficulty[difficulty];
    Shuffle(quests);
    const auto found = std::ranges::find_if(quests, [](const Ref<QuestDef>& quest) { return IsQuestValid(*quest); });
    if (found != quests.end())
        return GenerateQuest(*found);
    GameCode::fatal(fmt::format("Couldn't find a valid quest for difficulty{}", EnumName(difficulty)));
    // The null makes Refresh_Normal fall back to the starting quest of that slot.
    return nullptr;
}

bool GameQuests::IsInvalidQuest(const Ref<SavedQuest>& quest)
{
    return !quest || quest->Id <= 0;
}

static bool IsOver(const Ref<SavedQuest>& quest)
{
    // A complete quest that is not collected yet is not over, so its reward survives a refresh.
    // One whose definition is gone or disabled is over, whatever its progress.
    return quest->IsCollected() || !quest->Data() || quest->Data()->IsDisabled;
}

static void Retire(const Ref<SavedQuest>& quest)
{
    if (quest)
        Objects::Retire(*quest);
}

void GameQuests::Refresh_Normal()
{
    List<Ref<SavedQuest>>& quests = GameCode::Game->SaveData->Quests;
    // The list grows if needed but never shrinks. Added slots are null and count as free.
    quests.resize(std::max(quests.size(), GameParams::StartingQuests.size()));
    for (size_t slot = 0; slot < GameParams::StartingQuests.size(); ++slot) {
        const bool isFree = IsInvalidQuest(quests[slot]);
        if (!isFree && !IsOver(quests[slot]))
            continue;
        Retire(quests[slot]);
        // The slot number is the difficulty. Only a slot that held a quest draws a new one; an
        // empty slot goes straight to its starting quest.
        quests[slot] = isFree ? nullptr : GenerateQuest(eQuestDifficulty(slot));
        if (!quests[slot]) // the starting quest, which every player can do
            quests[slot] = GenerateQuest(GameParams::StartingQuests[slot]);
    }
}

void GameQuests::Refresh_Event()
{
    GameInst& game = *GameCode::Game;
    SavedSpecialEvent& event = *game.SaveData->SpecialEvent;
    // This is reset at each refresh, even if the return below leaves the quests as they are.
    event.FreeTokens = 0;
    const Ref<SpecialEventDef> data = SpecialEventDef::Get(game.ActiveEvent());
    if (!data || event.QuestIndex >= data->Quests.Count() || event.QuestCount <= 0)
        return;
    // The predicate also retires what it removes. std::erase_if asks it once for each element, so
    // no quest is retired twice.
    std::erase_if(event.Quests, [](const Ref<SavedQuest>& quest) {
        const bool isDone = IsInvalidQuest(quest) || IsOver(quest);
        if (isDone)
            Retire(quest);
        return isDone;
    });
    // QuestIndex moves on through the event's list, so quests come in its order. With a QuestCount
    // of 3, one quest kept and an index of 5 in a list of 7, this adds numbers 5 and 6 and stops
    // at 7.
    while (event.Quests.Count() < event.QuestCount && event.QuestIndex < data->Quests.Count()) {
        const Ref<SavedQuest> quest = GenerateQuest(data->Quests[size_t(event.QuestIndex++)]);
        quest->EventType = data->Type;
        event.Quests.push_back(quest);
    }
    NotifyEventUI = true;
}

// Daily quests change at local midnight, those of an event at the same moment all over the world.
float GameQuests::GetNextRefreshTime(bool localTime) const
{
    const GameInst& game = *GameCode::Game;
    const DateTime now = localTime ? game.GetTimeNoCheat() : game.GetTimeNoCheatUTC();
    // Both times come from the same clock, so at 22:00 this gives 7200 seconds.
    return float((ZintUtils::GetNext12AMTime(now, 0) - now).TotalSeconds());
}

void GameQuests::TickDt(float dt)
{
    GameInst& game = *GameCode::Game;
    SavedData& save = *game.SaveData;
    // The event's countdown runs while the event is active, even if the player is at home.
    if (game.IsEventActive()) {
        float& timer = save.SpecialEvent->QuestRefreshTimer;
        timer = exactEventTimer.Add(timer, -dt);
        if (timer <= 0) {
            Refresh_Event();
            timer = GetNextRefreshTime(false);
        }
    }
    save.QuestRefreshTimer = exactTimer.Add(save.QuestRefreshTimer, -dt);
    // A short list or an empty slot is filled at once, without waiting for midnight. The size test
    // is needed because IsAnyInvalid finds nothing in an empty list.
    if (save.QuestRefreshTimer <= 0 || save.Quests.size() < GameParams::StartingQuests.size() || IsAnyInvalid(save.Quests)) {
        Refresh_Normal();
        save.QuestRefreshTimer = GetNextRefreshTime(true);
    }
}

void GameQuests::Pay(SavedQuest& quest)
{
    GameInst& game = *GameCode::Game;
    // The caller makes sure that the quest is complete and has a definition, as CollectEventQuests
    // does.
    const QuestDef& data = *quest.Data();
    quest.State = eQuestState::Collected;
    const uint64_t amount = game.GetQuestRewardAmount(data.RewardType, float(quest.RewardFinalValue));
    // The stored value goes along with the amount, because for gear it is the id of the piece.
    game.GiveQuestReward(data.RewardType, amount, quest.RewardFinalValue, eRewardSource::Quest);
    UIHud::SetDirty(eHudPortion::Currency);
    game.Metrics->SubmitQuest(data);
    if (data.RewardType == eReward::Tokens && game.IsInsideEvent())
        game.Metrics->SubmitEventTok_Quest(int(amount));
}
