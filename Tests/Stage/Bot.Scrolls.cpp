// The bot reads its scrolls when a boss or miniboss has come, and the scroll that skips a wave whenever it can.
#include "Bot.h"
#include "Combat/Battle/GameBattle.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIPickupRefs.h"
#include "Presentation/Views/UIPlayerBag2Refs.h"
#include "Presentation/Views/UIScrollRefs.h"
#include "Save/Records/SavedData.h"
#include "UI/Player/UIPlayerBag2.h"

using GameCode::Game;
using eTab = UIPlayerBag2::eTab;

constexpr uint64_t GemsToSpare = 100; // with this many, the bot also buys a pickup

static bool IsWorthReading(const Ref<SavedScroll>& scroll)
{
    return Game->CanUseScroll(scroll) && (scroll->Type == eScroll::Teleport || Game->Battle->IsFightingBOMB());
}

bool Bot::WantsScrolls()
{
    return std::ranges::any_of(Game->SaveData->Scrolls, IsWorthReading);
}

bool Bot::UseScrollBag(const UIPlayerBag2& bag)
{
    const UIPlayerBag2Refs& views = *bag.Refs();
    const auto wanted = std::ranges::find_if(bag.Scrolls, IsWorthReading);
    if (wanted == bag.Scrolls.end())
        return hand.PressOnce(views.TabButtons[size_t(eTab::Pickups)])
            || (Game->HasCurrency(eCurrency::Gems, GemsToSpare) && hand.PressOnce(views.PickupRefs.front()->BuyButton));
    if (bag.CurrentTab != eTab::Scrolls)
        return hand.Press(views.TabButtons[size_t(eTab::Scrolls)]);
    if (const Ref<UIScrollRefs> row = bag.GetScrollUI(*wanted))
        return hand.Press(row->UseButton);
    // A row exists only while it is in sight, so scroll to it.
    return hand.Scroll(*views.ScrollsSV, wanted - bag.Scrolls.begin() < views.ScrollsSV->GetActiveRange().Value1 ? 2 : -2);
}
