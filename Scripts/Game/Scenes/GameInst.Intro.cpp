#include "Game/GameInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Screens/UIContents.h"
#include "Presentation/Screens/eUIElement.h"
#include "Render/SpriteRenderer.h"
#include "UI/Dialogs/UIDialog.h"
#include "Util/ZintGameObjectExtensions.h"
#include "Util/ZintRandom.h"

// A new player's first minutes

void GameInst::PlayIntro()
{
    RunCutscene(IntroCR(), [this](bool isWhole) {
        if (!isWhole) {
            SetLevel(eLevel::Tutorial, eLevel::Midtown, 0);
            EnterLevel(eLevel::Tutorial);
        }
        if (UIElement& story = *UI->AllElements[size_t(eUIElement::IntroScreen)]; story.IsClosed() && story.IsLoaded())
            story.Forget();
        UI->SetSkip(nullptr);
        SaveGame(false);
    });
}

Routine GameInst::IntroCR()
{
    LevelSpawnInfo info = Level->Spawn(eLevel::Tutorial, true);
    SetLevel(eLevel::Tutorial, eLevel::Midtown, 0);
    Camera->Reset(info);
    Camera->SetFollow(0);
    info.EntryPoint.x = Camera->Min.x - Player->BodyBounds().Extents.x * 2;
    Player->Reset(info);
    Player->SetRenderer(eActorRenderer::HealthBar, false);
    co_await ShowStoryCR();
    co_await PlayerIntroSlideCR();
    GameCode::RunDelayed(0.1f, [] {
        GameCode::Game->SpawnCivilians({.CivCount = ZintRandom::Inclusive(6, 8),
            .WithZombies = true,
            .MoveSpeed = 1.25f,
            .SpawnOffset = 32,
            .MoveDelayMin = 0.5f,
            .MoveDelayMax = 1});
    });
    Battle->DoneCivilianSpawn = true;
    Metrics->SubmitFtue(eMetricFtueStep::P1_RunSlide);
    Player->SetIdle(eAnimTag::Idle_1, -1);
    co_await GameCode::Wait(3);
    co_await MeetSenseiCR();

    Battle->SetWave(0);
    UI->ShowHud();
    Player->SetRenderer(eActorRenderer::HealthBar, true, {.Fade = true});
    SpawnFightText();
}

Routine GameInst::ShowStoryCR()
{
    co_await UI->WaitUntilNoElementIsActive();
    const auto isFadingOut = std::make_shared<bool>(false);
    const Ref<UIIntroContent> content = New<UIIntroContent>();
    content->OnFadingOut = [isFadingOut] { *isFadingOut = true; };
    const Ref<UIElement> story = UI->ShowElement(eUIElement::IntroScreen, content);
    while (story && !story->IsClosed() && !*isFadingOut)
        co_await NextFrame();
    co_await GameCode::Wait(0.2f);
    Metrics->SubmitFtue(eMetricFtueStep::P1_StoryPanels);
    co_await UI->WaitUntilNoElementIsActive();
}

Routine GameInst::MeetSenseiCR()
{
    constexpr float distance = 64;
    Camera->ResetFollow();
    const Vec2 place = Player->Position() - Vec2{distance, 0};
    const Ref<ActorRefs> sensei = SpawnSensei(place, Player->BodySortOrder(), eFacing::Right, Player->T().Owner().Layer, true);
    Audio->Play(eAudio::SenseiAppear);
    Player->PlayAnimation(eAnimTag::Idle_3, {.Speed = 1.5f});
    co_await GameCode::Wait(1);
    co_await UI->WaitUntilNoElementIsActive();
    const List<std::string> words
        = GameCode::TOKENS({"tut_dialog_combat_1", "tut_dialog_combat_2", "tut_dialog_combat_3", "tut_dialog_combat_4"});
    co_await GameCode::Wait(UI->ShowDialog(words, 1, eCharacter::Sensei));
    Metrics->SubmitFtue(eMetricFtueStep::P1_Combat);
    SenseiPoofOut(sensei);
}

// The sensei

constexpr float PoofTime = 0.1f;

static void SpawnSenseiSmoke(Vec2 position)
{
    GameInst& game = *GameCode::Game;
    game.SpawnItem(eSpawnable::SenseiSmoke, position, {.Layer = game.Player->T().Owner().Layer});
}

Ref<ActorRefs> GameInst::SpawnSensei(Vec2 position, int sortOrder, eFacing facing, int layer, bool poof)
{
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::shared, "Sensei", position);
    const Ref<ActorRefs> sensei = view ? view->Find<ActorRefs>() : nullptr;
    if (!sensei)
        return nullptr;
    sensei->BodyR->SetFlip(facing == eFacing::Left, false);
    sensei->BodyR->SetSorting(sensei->BodyR->SortingLayer(), sortOrder);
    if (layer != 0)
        SetLayerRecursive(view, layer);
    if (poof) {
        SpawnSenseiSmoke(position);
        GameCode::JuiceScaleIt(sensei->T, 0.25f, 1, PoofTime, eTime::Game, Curves->bulgeIn);
    }
    return sensei;
}

void GameInst::SenseiStomp(const Ref<ActorRefs>& sensei)
{
    if (sensei)
        sensei->BodyAnimScript->GetAnimator().PlayByTag(eAnimTag::Attack_2);
}

void GameInst::SenseiPoofOut(const Ref<ActorRefs>& sensei)
{
    if (!sensei)
        return;
    SpawnSenseiSmoke(sensei->T->Position2());
    GameCode::JuiceScaleIt(sensei->T, 1, 0.15f, PoofTime, eTime::Game, Curves->bulgeIn, eCallback::DestroyTarget);
}
