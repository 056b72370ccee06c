#include "UI/Player/UIPlayerMenu.h"
#include "Frame/Diagnostics.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"

void UIPlayerMenu::OnLBLoaded() { }

void UIPlayerMenu::SetLBCallbacks() { }

void UIPlayerMenu::SelectLB()
{
    GameCode::NotImplemented("The leaderboard tab");
    GameCode::Game->SeenLBTab = true;
}

void UIPlayerMenu::TickLB() { }
