// While an event is on, the bot plays in the event and at home by turns.
#include "Bot.h"
#include "Frame/Globals.h"
#include "Game/Economy/GameQuests.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIEventRewardRefs.h"
#include "Presentation/Views/UIEventWindowRefs.h"
#include "Presentation/Views/UIQuestRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Events/UIEventWindow.h"

using GameCode::Game;

constexpr double TimeAtHome = 900; // seconds
constexpr double TimeInside = 1800;

static bool IsAffordable(const UIEventWindow::RewardInfo& reward)
{
    return reward.CanPurchase && Game->HasCurrency(eCurrency::Tokens, uint64_t(reward.Cost));
}

static bool HasQuestRewards()
{
    return GameQuests::HasCompletedQuest(Game->SaveData->SpecialEvent->Quests);
}

bool Bot::WantsToChangeSides() const
{
    // Being stalled matters only inside the event; at home the time alone decides.
    // FollowProgress() restarts runBegan at each change of sides, so after 1800 seconds inside,
    // the bot stays at home for 900 before it wants to go back.
    return Game->IsInsideEvent() ? IsStalled() || now - runBegan > TimeInside : now - runBegan > TimeAtHome;
}

bool Bot::WantsEventWindow() const
{
    const SavedSpecialEvent& event = *Game->SaveData->SpecialEvent;
    return event.TimeLeft > 0 && (HasQuestRewards() || event.WantWindowCheck || WantsToChangeSides());
}

bool Bot::UseEventWindow(const UIEventWindow& window)
{
    const UIEventWindowRefs& views = *window.Refs();
    // Finished quests come first. Once none is left, the next call switches to the main tab for
    // purchases and the change of sides.
    const eEventTab tab = HasQuestRewards() ? eEventTab::Quests : eEventTab::Main;
    if (window.CurrentTab != tab)
        return hand.Press(views.TabButtons[size_t(tab)]);
    for (const Ref<UIQuestRefs>& row : views.QuestList)
        if (hand.Press(row->CollectButton))
            return true;
    // An index must mean the same reward in the window's list and in its views.
    for (size_t i = 0; i < window.RewardsList.size(); ++i)
        if (IsAffordable(window.RewardsList[i]))
            return hand.Press(views.RewardsList[i]->BuyButton);
    // Comes last, so that the bot buys what it can afford before it changes sides.
    return WantsToChangeSides() && hand.Press(views.EventButton);
}
