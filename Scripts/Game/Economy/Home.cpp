#include "Game/Economy/Home.h"
#include "Frame/Globals.h"
#include "Game/Economy/GameQuests.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIShowRequest.h"
#include "Save/Records/SavedData.h"

// Counts the player as at home while this exists, and sets the flag back even if an error is raised.
class CountedAtHome {
public:
    CountedAtHome() = default;
    CountedAtHome(const CountedAtHome&) = delete;
    ~CountedAtHome() { isInsideEvent = wasInsideEvent; }

private:
    bool& isInsideEvent = GameCode::Game->SaveData->IsInsideEvent;
    const bool wasInsideEvent = std::exchange(isInsideEvent, false);
};

// The gear that counts and its prices depend on where the player is.
uint64_t Home::GearCost(float times)
{
    const CountedAtHome there;
    return GameCode::Game->GetAverageGearCost(times);
}

bool Home::IsGiftReady()
{
    return !GameCode::Game->IsInsideEvent() && GameCode::Game->SaveData->HasPendingDR();
}

void Home::CollectEventQuests()
{
    GameInst& game = *GameCode::Game;
    for (const Ref<SavedQuest>& quest : game.SaveData->SpecialEvent->Quests)
        if (quest && quest->IsComplete() && quest->Data())
            game.Quests->Pay(*quest);
}

// An event's summary stays first: it leads home.
void Home::PreferLastRequest()
{
    List<Ref<UIShowRequest>>& requests = GameCode::UI->ShowRequests;
    const auto last = std::prev(requests.end());
    const auto next = std::find_if(requests.begin(), last, [](const Ref<UIShowRequest>& request) {
        return request->IsPending() && request->ElementType != eUIElement::EventSummary;
    });
    std::rotate(next, last, requests.end());
}
