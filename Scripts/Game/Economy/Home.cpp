#include "Game/Economy/Home.h"
#include "Frame/Globals.h"
#include "Game/Economy/GameQuests.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIShowRequest.h"
#include "Save/Records/SavedData.h"

// While it lives, all is counted as there. He stays where he is, also when that goes wrong.
class CountedAtHome {
public:
    CountedAtHome() = default;
    CountedAtHome(const CountedAtHome&) = delete;
    ~CountedAtHome() { isInsideEvent = wasInsideEvent; }

private:
    bool& isInsideEvent = GameCode::Game->SaveData->IsInsideEvent;
    const bool wasInsideEvent = std::exchange(isInsideEvent, false);
};

// Both the gear that counts and its prices hang on where he is.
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

void Home::PreferLastRequest()
{
    List<Ref<UIShowRequest>>& requests = GameCode::UI->ShowRequests;
    const auto next = std::ranges::find_if(requests, [](const Ref<UIShowRequest>& request) { return request->IsPending(); });
    std::rotate(next, std::prev(requests.end()), requests.end());
}
