/*
 * Registers the leaderboard tab of the player menu in three states: with rows, and with each of
 * two errors. All go through ShowTab, which returns the menu so that a sample can put its error on
 * top.
 */
#include "Frame/Globals.h"
#include "Gallery.h"
#include "Game/GameInst.h"
#include "Online/Server/GameServer.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/eUIElement.h"
#include "Save/Records/SavedData.h"
#include "UI/Player/UIPlayerMenu.h"

static UIPlayerMenu& ShowTab(const std::string& playerName, const LBInfo& info = {})
{
    GameCode::Game->SaveData->PlayerName = playerName;
    GameCode::Game->SaveData->PlayerId = 1;
    GameCode::Server->LBRefreshTimer = 10;
    UIPlayerMenu& menu = *Cast<UIPlayerMenu>(GameCode::UI->ShowElement(eUIElement::PlayerMenu));
    // The list is filled before its tab is selected and refreshed; the error samples pass no info
    // and so use the default one.
    menu.LBPopulateList(info);
    menu.SelectTab(UIPlayerMenu::eTab::LB);
    menu.RefreshTab();
    return menu;
}

static void ShowRows()
{
    // The names try the limits of a row: very wide letters, a markup tag and Cyrillic with an
    // underscore.
    ShowTab("Kim",
        {{1, 57, 10482, "Kim", 1},
            {{2, 12390, 1, "DrZ", 1}, {3, 980, 2, "WWWWWWWWWWWWWWWWWWWWWWWWWW", 8}, {4, 975, 3, "<b>Zoë", 22},
                {5, 600, 4, "Velvet", 3}, {6, 412, 5, "Ли_Вэй", 30}, {7, 411, 6, "Rumble", 5}}});
}

static const Gallery::Samples samples({
    {"Leaderboard", ShowRows},
    {"LeaderboardName", [] { ShowTab("").LBError("lb_error_badname"); }},
    {"LeaderboardRetry", [] { ShowTab("Kim").LBError("lb_error_server", 1001); }},
});
