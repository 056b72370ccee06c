/*
 * Registers samples of the gear bag with a sale, of its costumes, and of the mastery rewards. The
 * two bag samples first put their items into the save, then open the bag and call its click
 * handlers directly, as a player's taps would. The rewards come from a chest that is built on the
 * spot.
 */
#include "Frame/Globals.h"
#include "Gallery.h"
#include "Game/Economy/ChestInst.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Presentation/Screens/GameUI.h"
#include "Save/Records/SavedData.h"
#include "UI/Player/UIPlayerBag1.h"

static Ref<UIPlayerBag1> OpenBag()
{
    return Cast<UIPlayerBag1>(GameCode::UI->ShowElement(eUIElement::PlayerBag1));
}

static void ShowSale()
{
    GameInst& game = *GameCode::Game;
    const Ref<SavedGear> rare = game.GenerateGear(1023, 23), common = game.GenerateGear(1002, 2);
    game.ForceGearPerk(*rare, 21);
    // The gears must be in the save before the bag opens, as the clicks below look up their views
    // by instance id.
    game.SaveData->GetGears().insert(game.SaveData->GetGears().end(), {rare, common});
    const Ref<UIPlayerBag1> bag = OpenBag();
    bag->ClickedGearInfo(bag->GetGearUI(rare->InstanceId()));
    bag->ClickedGearSell(bag->GetGearUI(common->InstanceId()));
}

static void ShowCostumes()
{
    GameInst& game = *GameCode::Game;
    game.Tips->SetSeen(eTip::Costumes);
    for (const int costume : {1, 2, 6})
        game.GiveCostume(eCostume(costume));
    // Costume 2 is among those given above, so it is owned when it is equipped and its info is
    // opened.
    game.SaveData->EquipCostume(eCostume(2));
    const Ref<UIPlayerBag1> bag = OpenBag();
    bag->SelectTab(eBagTab::Costumes);
    bag->ClickedCostumeInfo(2);
}

static void ShowMasteryRewards()
{
    // The chest mixes several kinds of reward, so that their different rows can be seen together.
    const Ref<ChestInst> chest = New<ChestInst>();
    chest->Add(eReward::Chests, 0);
    chest->Add(eReward::Gears, 34); // has a name of two lines
    chest->Add(eReward::Gears, 1023);
    chest->Add(eReward::MP, 4'321);
    GameCode::UI->ShowRewards(chest, "", {.IsMastery = true});
}

static const Gallery::Samples samples({
    {"GearSale", ShowSale},
    {"Costumes", ShowCostumes},
    {"MasteryRewards", ShowMasteryRewards},
});
