#include "Witness.h"
#include "Combat/Abilities/AbilityInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIElement.h"

#include <nlohmann/json.hpp>

static bool IsWaitingForPlayer(const GameUI& ui)
{
    const Ref<UIElement> top = ui.GetActiveElement();
    return ui.IsPointerActive || (top && top->Type() != eUIElement::Hud && top->IsInteractable());
}

void Witness::Look()
{
    const Ref<GameInst> game = GameCode::Game;
    if (!game || !game->UI)
        return;
    for (const Ref<UIElement>& screen : game->UI->ActiveElements)
        screens.insert(EnumName(screen->Type()));
    if (game->UI->Overlay)
        screens.insert(EnumName(game->UI->Overlay->Type()));
    levels.insert(EnumName(game->CurrentLevel()));
    for (const Ref<AbilityInst>& ability : game->Player->ActiveAbilities)
        abilities.insert(EnumName(ability->Type));
    waitFrames = game->IsCutscene() && !IsWaitingForPlayer(*game->UI) ? waitFrames + 1 : 0;
    longestWaitFrames = std::max(longestWaitFrames, waitFrames);
}

void Witness::Report(nlohmann::ordered_json& report) const
{
    report["screens_seen"] = screens;
    report["levels_seen"] = levels;
    report["abilities_used"] = abilities;
    report["longest_wait_seconds"] = longestWaitFrames / 60.0;
}
