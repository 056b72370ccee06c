/*
 * Picks the template that the active event's definition names. Without a definition or a name, the
 * screen's own PrefabName serves.
 */
#include "UI/Events/EventTemplate.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/UIElement.h"

const std::string& EventTemplate(const UIElement& screen, std::string SpecialEventDef::*name)
{
    const Ref<SpecialEventDef> event = SpecialEventDef::Get(GameCode::Game->ActiveEvent());
    return event && !(event.Get()->*name).empty() ? event.Get()->*name : screen.Data->PrefabName;
}
