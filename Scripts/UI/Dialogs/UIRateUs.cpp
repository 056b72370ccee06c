/*
 * Asks the player to rate the game and keeps the progress in the save: NotShown becomes Shown when
 * the texts are set, and Shown becomes RatedYes or RatedNo with the answer. Later showings leave a
 * given answer as it is.
 */
#include "UI/Dialogs/UIRateUs.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Game/GameInst.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Services/Help.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Views/UIRateUsRefs.h"
#include "Save/Records/SavedData.h"

void UIRateUs::SetContent(Ref<Object> rawContent)
{
    UIElement::SetContent(rawContent);
    const UIRateUsRefs& views = *Refs();
    views.TitleText->SetText(GameCode::TOKEN("rateus_title"));
    views.BodyText->SetText(GameCode::TOKEN("rateus_body"));
    views.YesText->SetText(GameCode::TOKEN("rateus_yes"));
    views.NoText->SetText(GameCode::TOKEN("rateus_no"));
    if (eRateUsState& state = GameCode::Game->SaveData->RateUs; state == eRateUsState::NotShown)
        state = eRateUsState::Shown;
}

void UIRateUs::SetCallbacks()
{
    Refs()->YesButton->SetCallback([this] { ClickedYes(); });
    Refs()->NoButton->SetCallback([this] { ClickedNo(); });
}

// Only the first answer counts.
static void NoteAnswer(eRateUsState answer, std::string_view word)
{
    GameInst& game = *GameCode::Game;
    // Once an answer is saved, another tap neither reports to the metrics nor changes the save.
    if (game.SaveData->RateUs != eRateUsState::Shown)
        return;
    game.Metrics->Submit(eMetricType::RateUs, "Answer", word);
    game.SaveData->RateUs = answer;
}

void UIRateUs::ClickedYes()
{
    NoteAnswer(eRateUsState::RatedYes, "Yes");
    // Does not depend on NoteAnswer, so the store link opens even if an answer was saved before.
    GameCode::OpenLink(GameParams::StoreLink, true);
    Close();
}

void UIRateUs::ClickedNo()
{
    if (!IsOpened()) // the back key was pressed before the question could be read
        return;
    NoteAnswer(eRateUsState::RatedNo, "No");
    Close();
}
