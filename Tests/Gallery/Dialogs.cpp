#include "Gallery.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Presentation/Screens/GameUI.h"

using GameCode::TOKEN;

static void ShowConfirm()
{
    GameCode::UI->ShowConfirm(TOKEN("options_cloud_found_title"), TOKEN("gameover_tip_5") + "\n" + TOKEN("gameover_tip_9"));
}

static void ShowDialog()
{
    GameCode::UI->ShowDialog(GameCode::TOKENS({"tut_dialog_combat_2", "tut_dialog_combat_3"}), 0, eCharacter::Sensei);
}

static const Gallery::Samples samples({
    {"Confirm", ShowConfirm},
    {"Question", [] { GameCode::UI->ShowQuestion(TOKEN("g_confirm"), TOKEN("exit_message"), {}); }},
    {"Dialog", ShowDialog},
});
