#include "Data/Texts/GameLOC.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Gallery.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "UI/Dialogs/UIDialog.h"

using GameCode::TOKEN;

static void ShowConfirm()
{
    GameCode::UI->ShowConfirm(TOKEN("options_cloud_found_title"), TOKEN("gameover_tip_5") + "\n" + TOKEN("gameover_tip_9"));
}

static void ShowDialog()
{
    GameCode::UI->ShowDialog(GameCode::TOKENS({"tut_dialog_combat_2", "tut_dialog_combat_3"}), 0, eCharacter::Sensei);
}

// Shows the longest speech in this language, completely written out.
static void ShowLongestDialog()
{
    std::string longest;
    for (const auto& [token, text] : GameLOC::Current->PrimaryLanguage)
        if ((token.starts_with("tut_") || token.find("dialog") != token.npos) && text.size() > longest.size())
            longest = text;
    const Ref<UIDialog> dialog = Cast<UIDialog>(GameCode::UI->ShowDialog({longest}, 0, eCharacter::Sensei));
    dialog->Content()->TapDelay = -1;
    dialog->Continue();
}

static const Gallery::Samples samples({
    {"Confirm", ShowConfirm},
    {"ConfirmNotSaved",
        [] {
            const std::string folder = "/home/velvetplayer/.local/share/vqr";
            GameCode::UI->ShowConfirm(TOKEN("save_failed_title"), TOKEN("save_forbidden_message", folder));
        }},
    {"Question", [] { GameCode::UI->ShowQuestion(TOKEN("g_confirm"), TOKEN("exit_message"), {}); }},
    {"Dialog", ShowDialog},
    {"DialogLongest", ShowLongestDialog},
});
