#include "Game/GameInst.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerInst.h"
#include "Core/Errors.h"
#include "Data/LayerIDs.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Screens/GameUI.h"
#include "UI/Run/UIHud.h"
#include "Util/ZintGameObjectExtensions.h"

constexpr float GiveBackTime = 0.25f;

static Routine BodyCR(Routine body, std::shared_ptr<bool> isWhole)
{
    co_await std::move(body);
    *isWhole = true;
}

// Runs the closing steps in a routine of its own, which goes on when the body is stopped. It is started after the body, and so
// runs them in the same frame in which the body ends.
static Routine CloseAfterCR(RoutineHandle body, std::shared_ptr<bool> isWhole, GameInst::ClosingSteps close)
{
    if (Routines::IsRunning(body))
        co_await Ended(body);
    close(*isWhole);
}

RoutineHandle GameInst::RunScene(Routine body, ClosingSteps close)
{
    const auto isWhole = std::make_shared<bool>(false);
    const RoutineHandle scene = GameCode::Run(BodyCR(std::move(body), isWhole));
    GameCode::Run(CloseAfterCR(scene, isWhole, std::move(close)));
    return scene;
}

RoutineHandle GameInst::RunCutscene(Routine body, ClosingSteps close)
{
    Guarded([this] { PushCutscene(); });
    return RunScene(std::move(body), [this, close = std::move(close)](bool isWhole) { EndCutscene(close, isWhole); });
}

Routine GameInst::CutsceneCR(Routine body, ClosingSteps close)
{
    const RoutineHandle scene = RunCutscene(std::move(body), std::move(close));
    if (Routines::IsRunning(scene))
        co_await Ended(scene);
}

void GameInst::EndCutscene(const ClosingSteps& close, bool isWhole)
{
    Guarded([this] { PopCutscene(); });
    const bool hasClosed = !close || Guarded([&] { close(isWhole); });
    hasBrokenScene |= !isWhole || !hasClosed;
    if (hasBrokenScene && CutscenePushCount == 0)
        GiveBackEverything();
}

// A screen can only be closed when it is fully open.
static Routine ReturnToHudCR()
{
    GameUI& ui = *GameCode::UI;
    while (ui.IsTransitionInProgress())
        co_await NextFrame();
    for (const Ref<UIElement>& screen : List<Ref<UIElement>>(ui.ActiveElements))
        if (screen != ui.Hud)
            screen->Close();
    while (ui.IsTransitionInProgress())
        co_await NextFrame();
    ui.ShowHud();
}

void GameInst::GiveBackEverything()
{
    hasBrokenScene = false;
    SetGlobalTimeScale(1);
    GameTimeScale = 1;
    UI->SetPointer({});
    UI->Hud->EnableInteraction();
    GameCode::Run(ReturnToHudCR());
    SmoothSetColor(Color::White(), GiveBackTime);
    if (Camera->TransitionState != eFadeState::Invisible)
        Camera->EndTransition(GiveBackTime);
    ShowIfHidden(Player->RefsValue);
    Player->SetLayer(LayerIDs::Default);
    Player->SetOutline(false);
    Player->SetRenderer(eActorRenderer::Shadow | eActorRenderer::HealthBar, true, {.Fade = true});
    SetActiveScrollsFX(true);
    Pet->Poof(true);
}

void GameInst::EnterLevel(eLevel level)
{
    const LevelSpawnInfo info = Level->Spawn(level, true);
    Player->Reset(info);
    Player->SetIdle(eAnimTag::Idle_1, -1);
    Camera->Reset(info);
}
