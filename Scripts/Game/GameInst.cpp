#include "Game/GameInst.h"
#include "Assets/Curve.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/GameInput.h"
#include "Combat/Player/PlayerInst.h"
#include "Core/Clock.h"
#include "Data/CurvesAsset.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Data/LayerIDs.h"
#include "Data/Texts/GameLOC.h"
#include "Data/Texts/Texts.h"
#include "Dev/GameDebug.h"
#include "Dev/InspectClass.h"
#include "Frame/GameEngine.h"
#include "Frame/Globals.h"
#include "Frame/IPlatform.h"
#include "Frame/ZintResources.h"
#include "Game/Economy/GameAch.h"
#include "Game/Economy/GameQuests.h"
#include "Game/Economy/GameSecrets.h"
#include "Game/Economy/TimeAway.h"
#include "Game/Scenes/GameTips.h"
#include "Game/Views/CameraRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Online/Server/GameServer.h"
#include "Online/Server/GameSessionStats.h"
#include "Online/Services/GameAds.h"
#include "Online/Services/GameMetrics.h"
#include "Online/Services/GamePushNotifs.h"
#include "Online/Services/ZintSOCIAL.h"
#include "Presentation/Animation/ZintAnimClip.h"
#include "Presentation/Juice/BounceJuicePool.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/Batch.h"
#include "Render/PictureShader.h"
#include "Save/Records/SavedData.h"
#include "Save/SaveWatch.h"
#include "Scene/Loop.h"
#include "Scene/RectTransform.h"
#include "UI/Player/UIOptions.h"
#include "UI/Run/UIHud.h"
#include "Util/GameObjectPool.h"

constexpr int DamageTextsAtStart = 8;

GameInst::GameInst()
    : KOForceDefault(GameParams::KOForceInitial)
{
    GameBattle::REFRESH_AND_SHOW_BUNDLE_POPUP = false;
    TimeAway::Begin();
}

// Start-up

bool GameInst::Initialize(Ref<GameUI>& ui, Ref<GameData>& datas, Ref<GameServer>& server)
{
    LoadAssets();
    datas = Datas = New<GameData>();
    Datas->Initialize();
    GameCode::Platform->Init();
    MakeFighterAndServices();
    MakeWorld();
    LoadProgress();

    IsCloudCheckOpen = SaveData->HasFlag(eSaveFlags::IsNew);
    SaveData->SetFlag(eSaveFlags::IsNew, false);
    const eLevel level = SaveData->Level->Current;
    // If the player has played on without answering the cloud's question, he is no new player, and is only asked again.
    const bool hasPlayedOn = level != eLevel::None && level != eLevel::Tutorial;
    const bool isNewPlayer = IsCloudCheckOpen && !hasPlayedOn;
    if (isNewPlayer)
        WelcomeNewPlayer();
    LOC = New<GameLOC>();
    LOC->Initialize(SaveData->Language);
    Datas->InitStreakData();
    PostProcessSaveData(*SaveData);
    SetEquippedPet(SaveData->EquippedPet);
    KillActivePickupsAndAbs();
    KillActiveScrolls();
    Audio->ApplyVolumeSettings(*SaveData->Options);

    ui = UI = New<GameUI>();
    UI->Initialize(Camera->Refs->MainCamera);
    MakePools();
    StartBattle();
    InitTimeScales();
    server = Server = New<GameServer>();
    Server->Initialize(*SaveData, isNewPlayer);
    UI->UpdateFonts(*UI->RootT, eLanguage::English, SaveData->Language);

    const float sessions = SaveData->ModStat(eStat::SessionCount, 1);
    Log::Info(fmt::format("New Session #{}", sessions));
    return isNewPlayer;
}

void GameInst::LoadAssets()
{
    RegisterLayers();
    InspectMe = New<InspectClass>();
    Resources = New<ZintResources>();
    Resources->Initialize();
    for (const AB bundle : {AB::materials, AB::shared, AB::fonts, AB::ui})
        Resources->GetBundle(bundle);
    const auto shader = [&](std::string_view name) { return Resources->GetAsset<TextAsset>(AB::materials, name, ".glsl")->Text; };
    Batch::Shared().SetManners(shader("Marks") + shader("Tints"));
    for (const std::string name : {"Transition", "Lightmap"})
        PictureShader::Add(name, shader(name));
    EffectStorage = Resources->GetAsset<ZintAnimStorage>(AB::effects, "Effects_1_Animations", ".asset");
    Curves = Resources->GetAsset<CurvesAsset>(AB::shared, "Curves", ".asset");
}

void GameInst::MakeFighterAndServices()
{
    Ads = New<GameAds>();
    InitAttribMuls();
    Player = New<PlayerInst>();
    Player->Initialize();
    Input = New<GameInput>();
    Input->Initialize();
    Audio = New<GameAudio>();
    Audio->Initialize(GameEngine::Instance->Owner());
    Tips = New<GameTips>();
    Tips->Initialize();
    Metrics = New<GameMetrics>();
    Metrics->Initialize();
    Ach = New<GameAch>();
    Notifs = New<GamePushNotifs>();
    Secrets = New<GameSecrets>();
    Quests = New<GameQuests>();
}

void GameInst::MakeWorld()
{
    const Ref<SceneObject> rig = GameCode::SpawnPrefab(AB::shared, "Camera", {});
    Camera = New<GameCamera>();
    Camera->Initialize(rig->Find<CameraRefs>());
    Level = New<GameLevel>();
    Level->Initialize();
    DBG = New<GameDebug>();
}

void GameInst::LoadProgress()
{
    SaveData = LoadDataFromDisk();
    SaveData->UpdateData();
    CleanupLegacySaves();
    SessionStats = New<GameSessionStats>();
}

void GameInst::WelcomeNewPlayer()
{
    SaveData->SuspendTime = GetTimeNoCheat();
    SaveData->Language = GameCode::GetSystemLanguage();
    SaveData->AdChestTimerNormal->StartTicking();
    SaveData->AdChestTimerSuper->StartTicking();
}

void GameInst::MakePools()
{
    Transform* const root = UI->RootT.Get();
    const Ref<SceneObject> node = SceneObject::CreateRect("UIPoolsParent", root);
    node->GetTransform().SetSiblingIndex(1);
    const auto makePool = [&](const char* prefab) {
        const Ref<GameObjectPool> pool = New<GameObjectPool>();
        pool->Prefab = Resources->GetPrefab(AB::ui, prefab);
        pool->Parent = &node->GetTransform();
        return pool;
    };
    const auto makeBouncePool = [&](AB bundle, const char* prefab) {
        const Ref<BounceJuicePool> pool = New<BounceJuicePool>();
        pool->Prefab = Resources->GetPrefab(bundle, prefab);
        pool->Parent = &node->GetTransform();
        return pool;
    };
    CoinBouncePool = makeBouncePool(AB::ui, "GoldCoin");
    IceChunksPool = makeBouncePool(AB::effects, "IceChunk");
    ChestBouncePool = makeBouncePool(AB::ui, "ChestDropUI");
    DamageTextPool_1 = makePool("TextDamage_1");
    DamageTextPool_2 = makePool("TextDamage_2");
    DamageTextPool_1->Fill(DamageTextsAtStart);
}

void GameInst::StartBattle()
{
    Battle = New<GameBattle>();
    Battle->Initialize(SaveData->GetLevel());
    UI->Hud->InitCache(*SaveData);
    UI->CheckEventUI();
    for (const eActionItem item : List<eActionItem>(SaveData->ActionItems))
        UI->RequestActionItem(item, {.IgnoreSave = true});
}

// The frame

void GameInst::TickGame()
{
    PullTimeContext();
    TimeAway::NoteFrame();
    if (CanProcessPause())
        TimeAway::Pay();
    const float dt = FrameDt * GameTimeScale;
    SessionStats->AddSessionTime(FrameDtUnscaled);
    Resources->Tick(FrameDtUnscaled);
    Server->Tick(FrameDtUnscaled);

    const float moved = TakePlayerMove();
    Camera->UpdateBounds();
    Camera->TickTransition(FrameDtUnscaled);
    GameCode::JuiceTick(FrameDt, FrameDtUnscaled);
    UI->Tick(FrameDt, FrameDtUnscaled);
    SkipOneGameTickFrame = false; // the screens have ticked, and left the time away out of their countdowns
    Audio->Tick(FrameDtUnscaled);
    TickLogin();
    if (const std::optional<SaveWatch::Notice> notice = SaveWatch::TakeNotice())
        UI->RequestConfirm(notice->Title, notice->Message);
    if (SaveData->dailyWelcomeBackAdsWatched > 0)
        SaveData->dailyWelcomeBackAdsTimer += FrameDtUnscaled;

    if (IsPlaying())
        TickPlaying(dt, moved);
    else
        TickCutscene(dt);

    Camera->FollowTarget(Camera->FocusPoint.value_or(Player->Position()));
    Level->CoverLeftEdge();
    TickSpawnables(dt, FrameDtUnscaled);
    TickChests(FrameDtUnscaled);
    TickDR(FrameDtUnscaled);
    Quests->TickDt(FrameDtUnscaled);
    Metrics->Tick(FrameDtUnscaled);
    TickOffers();
    TickPlaytime(FrameDtUnscaled);
    TickSpecialEvent(FrameDtUnscaled);
}

void GameInst::PullTimeContext()
{
    FrameTime = float(Clock::Time());
    FrameTimeUnscaled = float(Clock::UnscaledTime());
    FrameDt = Clock::Dt();
    FrameDtUnscaled = Clock::UnscaledDt();
}

// Returns how far to the right the fighter has moved since the start of the last frame.
float GameInst::TakePlayerMove()
{
    const float x = Player->Position().x;
    const float moved = std::max(x - Player->PreviousFrameX, 0.f);
    Player->PreviousFrameX = x;
    return moved;
}

void GameInst::TickPlaying(float dt, float moved)
{
    const auto hasJustFallen = [this] { return IsCutscene() && Player->IsDead(); }; // no scene may begin beside the game over
    if (!IsMastery)
        Input->Tick(dt);
    Player->TickMain(dt);
    TickProjectiles(dt, FrameDt);
    Pet->TickMain(dt);
    Level->Tick(dt);
    if (hasJustFallen())
        return;
    if (IsSubway)
        TickSubway(FrameDt);
    Battle->Tick(dt * BattleTimeScale, moved * BattleTimeScale);
    TickEnemies(dt * BattleTimeScale, true);
    if (hasJustFallen())
        return;
    if (TickAbilitySlots(dt))
        UIHud::SetDirty(eHudPortion::Abilities);
    TickScrolls(dt);
    TickStatusEffects(dt);
    TickPickups(dt, FrameDtUnscaled);
    if (DepartState == eDepartState::Ticking && !Player->IsDead())
        TickDepart(dt);
}

void GameInst::TickCutscene(float dt)
{
    Player->TickCutscene(FrameDt);
    Pet->TickCutscene(dt);
    TickProjectiles(dt, FrameDt);
    Level->Tick(dt);
    TickEnemies(dt * BattleTimeScale, false);
    TickPickupRefs(FrameDt);
}

void GameInst::TickOffers()
{
    if (IsTutorial())
        return;
    TickBundle(FrameDtUnscaled);
    if (Server->IsConnected)
        TickFeaturedSidekick(FrameDtUnscaled);
}

void GameInst::TickPlaytime(float dt)
{
    SaveData->AddPlayTime(dt);
    if (SaveData->IsInsideEvent)
        SaveData->SpecialEvent->AddPlaytime(dt);
}

// Leaving and coming back

static const char* YesNo(bool value)
{
    return value ? "True" : "False";
}

// During a scene or the tutorial nothing is saved, and the time away is paid later.
bool GameInst::CanProcessPause() const
{
    return SaveData && !GameEngine::Instance->IsInterruptedByExternalApp() && !IsTutorial() && IsPlaying();
}

void GameInst::OnPauseChanged(bool isPaused)
{
    SkipOneGameTickFrame |= !isPaused;
    const bool canProcess = CanProcessPause();
    Log::Info(fmt::format("[Pause][VQR] OnPauseChanged({})  CanProcessPause = (!IsTutorial:{}) && (IsPlaying:{}) && "
                          "(!IsInterruptedByExternalApp:{})",
        YesNo(isPaused), YesNo(!IsTutorial()), YesNo(IsPlaying()), YesNo(!GameEngine::Instance->IsInterruptedByExternalApp())));
    if (isPaused) {
        if (!canProcess)
            return;
        Log::Info("[Pause] Paused, saving");
        if (CanSaveOnQuit())
            ReportAndSave(true);
        return;
    }
    if (!std::exchange(HandledFirstUnpause, true)) {
        Log::Info("[Pause] First unpause!  Setting HandledFirstUnpause = true");
        return;
    }
    if (!canProcess)
        return;
    GameCode::Platform->OnResumeSuccess();
    Log::Info(fmt::format("[Pause] [VQR] HandledFirstUnpause = true,  Unpaused, resuming  SimulateOffline({})",
        GameParams::OfflineSimulateWaitThreshold));
    TimeAway::NoteFrame();
    TimeAway::Pay();
}

void GameInst::OnQuit()
{
    if (const auto complete = std::exchange(BeforeQuit, nullptr))
        complete();
    UnlockForNewLevels();
    if (CanSaveOnQuit())
        ReportAndSave(!IsTutorial());
    if (Loop::IsPaused())
        return; // the notifications were scheduled when the pause began, and count from then
    Notifs->Init();
    Notifs->ScheduleAll();
}

void GameInst::ReportAndSave(bool toCloud)
{
    PayOfflineGold();
    Server->OnGameOverReport(*SaveData, SessionStats);
    SaveGame(toCloud);
}

void GameInst::GameQuit()
{
    Loop::Quit();
}

void GameInst::SoftReset()
{
    Battle->KillAllEnemies(false);
    Battle->ResetAbilityCooldowns(true);
    Battle->Initialize(SaveData->GetLevel());
    GameCode::JuiceFinishAll();
    KillActivePickupsAndAbs();
    KillDummies();
    KillProjectiles();
    InitTimeScales();
    PostProcessSaveData(*SaveData);
    StartPlaying(false);
}
