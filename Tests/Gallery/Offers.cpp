/*
 * Registers an ad offer and a reward screen, both filled from the same kind of chest.
 */
#include "Data/GameMisc.h"
#include "Frame/Globals.h"
#include "Gallery.h"
#include "Game/Economy/ChestInst.h"
#include "Online/Settings/ZintServerSettings.h"
#include "Presentation/Screens/GameUI.h"

// Builds a new chest for each call, so the samples share no state.
static Ref<ChestInst> MakeChest()
{
    const Ref<ChestInst> chest = New<ChestInst>();
    chest->Type = eChestType::Miniboss;
    chest->Add(eReward::Gears, 1023);
    chest->Add(eReward::Gold, 12'345);
    chest->Add(eReward::Gems, 10);
    return chest;
}

static const Gallery::Samples samples({
    {"AdOffer", [] { GameCode::UI->ShowAdOffer(MakeChest(), eAdLocations::AfterFrenzy, true); }},
    {"Rewards", [] { GameCode::UI->ShowRewards(MakeChest()); }},
});
