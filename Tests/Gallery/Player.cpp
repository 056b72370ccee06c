#include "Gallery.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/eUIElement.h"
#include "Save/Records/SavedData.h"

static void ShowBag()
{
    SavedData& data = *GameCode::Game->SaveData;
    for (const int id : {1014, 1002, 1023, 1030}) {
        const Ref<SavedGear> shirt = GameCode::Game->GenerateGear(id, id % 50);
        shirt->IsExpanded = shirt->Perks.Count() > 1;
        data.GetGears().push_back(shirt);
    }
    GameCode::UI->ShowElement(eUIElement::PlayerBag1);
}

static const Gallery::Samples samples({
    {"PlayerBag1", ShowBag},
    {"Options", [] { GameCode::UI->ShowElement(eUIElement::Options); }},
    {"LanguageMenu", [] { GameCode::UI->ShowElement(eUIElement::LanguageMenu); }},
});
