#include "Combat/Battle/GameBattle.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Pets/PetInst_Base.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/CurvesAsset.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/Defs/LevelDef.h"
#include "Data/GameMisc.h"
#include "Data/GameParams.h"
#include "Data/eRewardSource.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/Economy/ChestInst.h"
#include "Game/GameInst.h"
#include "Game/Scenes/GameTips.h"
#include "Game/Views/BossContainerRefs.h"
#include "Game/Views/MinibossChestRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Online/Services/GameMetrics.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Presentation/Animation/ZintAnimScript.h"
#include "Presentation/Juice/BounceJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/MoveJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/SpriteRenderer.h"
#include "Save/Records/SavedLevel.h"
#include "UI/Offers/UIRewards.h"
#include "UI/Run/UIHud.h"
#include "Util/GameMath.h"
#include "Util/ZintBoundsExtensions.h"
#include "Util/ZintGameObjectExtensions.h"
#include "Util/ZintTransformExtensions.h"

constexpr Vec2 FarAway{10000, 10000};
constexpr float LandingRadius = 128;
constexpr Color SmokeTint{0.75f, 0.75f, 0.75f, 1};
constexpr float RunUpTime = 0.5f;
constexpr float RunUpDistance = 48; // the fighter stops this far before the landing

// A boss or miniboss keeps its look, however often it is summoned, until it is dead.

static void RememberLook(const Ref<EnemyInst>& enemy, SavedLevel& level)
{
    if (level.BOMBPallete == -1)
        level.BOMBPallete = enemy->InitialPalleteRow;
}

Ref<EnemyInst> GameBattle::SpawnBoss()
{
    const eEnemy type = LevelDef::Get(CurrentLevel->Current)->BossType;
    const Ref<EnemyInst> boss = SpawnEnemy(type, GetBossLevel(), FarAway,
        {.Facing = eFacing::Left, .PalleteRow = CurrentLevel->BOMBPallete, .State = eEnemyState::Idle});
    RememberLook(boss, *CurrentLevel);
    return boss;
}

Ref<EnemyInst> GameBattle::SpawnMiniboss()
{
    const eEnemy type = LevelDef::Get(CurrentLevel->Current)->MinibossType;
    const Ref<EnemyInst> miniboss = SpawnEnemy(type, GetMinibossLevel(), GetSpawnPos(1),
        {.Facing = eFacing::Left, .PalleteRow = CurrentLevel->BOMBPallete, .State = eEnemyState::Chase});
    RememberLook(miniboss, *CurrentLevel);
    return miniboss;
}

// Clearing the street for a boss or miniboss

static Routine WalkOffCR(Ref<EnemyInst> enemy, bool isLeft, float targetX, float speed)
{
    const Ref<Transform> view = enemy->RefsValue->T;
    const float duration = GameCode::GetDurationBetween(view->Position().x, targetX, speed);
    const Ref<MoveJuice> move = GameCode::JuiceMoveItWorld(view, GameCode::ToPositionX(targetX), duration);
    while (enemy && enemy->RefsValue && !enemy->IsDead()) {
        if (!move || move->IsFinished()) {
            GameCode::Game->KillEnemy(enemy);
            co_return;
        }
        if (move->StateTimer > 0.1f)
            enemy->SetFlipped(isLeft);
        if (!enemy->BodyAnim.IsPlayingTag(eAnimTag::Walk)) {
            float walkSpeed = 1;
            enemy->ModifySpeed(walkSpeed);
            enemy->PlayAnimation(eAnimTag::Walk, {.Speed = walkSpeed, .ResetPosition = true});
        }
        co_await NextFrame();
    }
    if (move)
        move->State = 0; // the enemy stays where it died
}

void GameBattle::ClearEnemiesForBOMB(float leftSpeed, float rightSpeed)
{
    const GameInst& game = *GameCode::Game;
    const List<Ref<EnemyInst>> enemies = Enemies;
    for (const Ref<EnemyInst>& enemy : enemies) {
        if (enemy->IsBOMB() || !enemy->RefsValue)
            continue;
        const bool isLeft = enemy->Position().x < game.Player->Position().x;
        enemy->SetY(game.Level->GroundY);
        const float targetX = game.Camera->Center.x + (isLeft ? -game.Camera->Size.x : game.Camera->Size.x);
        GameCode::Run(WalkOffCR(enemy, isLeft, targetX, isLeft ? leftSpeed : rightSpeed));
    }
}

// Landings of bosses and minibosses

void GameBattle::OnBossLanded()
{
    GameInst& game = *GameCode::Game;
    PlayerInst& player = *game.Player;
    DamageParams dp(6.66f);
    dp.Flags = eDamageFlags::Forced;
    player.TakeDamage(dp);
    player.SetFlicker(1.5f);
    player.SetIdle(eAnimTag::Idle_1, -1);
    player.Knockdown({-165, 180}, false, 0.75f);
    game.Camera->SetFollow(0.005f);
}

void GameBattle::OnMinibossLanded()
{
    GameCode::Game->Camera->SetFollow(0.0015f);
    GameCode::Game->Player->PerformDash(0, 0, -1, 0.666f);
}

template <class Action>
static void ForOrdinaryEnemiesNear(const List<Ref<EnemyInst>>& enemies, float x, float range, Action action)
{
    const List<Ref<EnemyInst>> present = enemies; // a copy, since the action takes enemies out of the list
    for (const Ref<EnemyInst>& enemy : present)
        if (enemy->RefsValue && !enemy->IsDead() && !enemy->IsBOMB() && std::abs(enemy->Position().x - x) < range)
            action(enemy);
}

void GameBattle::GibsWithinRange(float x, float range, float mulX, float mulY)
{
    ForOrdinaryEnemiesNear(Enemies, x, range, [=](const Ref<EnemyInst>& enemy) {
        enemy->GibsShatter(false, mulX, mulY);
        GameCode::Game->KillEnemy(enemy);
    });
}

void GameBattle::KOWithinRange(float x, float range, float, float)
{
    ForOrdinaryEnemiesNear(Enemies, x, range, [](const Ref<EnemyInst>& enemy) {
        DamageParams dp(1);
        dp.Flags = eDamageFlags::Forced | eDamageFlags::OneHitKill | eDamageFlags::IgnoreHitStreak | eDamageFlags::IgnoreGoldDrop
            | eDamageFlags::IgnoreXP;
        dp.KOChance = 1;
        dp.KOForce = {-float(ZintRandom::Inclusive(60, 80)), float(ZintRandom::Inclusive(280, 300))};
        enemy->TakeDamage(dp);
    });
}

void GameBattle::SpawnContainerSmokes(Vec2 spawnPos, bool extraSmokes)
{
    GameInst& game = *GameCode::Game;
    game.SpawnItem(eSpawnable::Smoke_2, spawnPos);
    if (extraSmokes)
        for (const float y : {32.f, -32.f})
            game.SpawnItem(eSpawnable::Smoke_1, spawnPos + Vec2{0, y}, {.Color = SmokeTint});
}

// Shows the boss between the bars of the crate.
static void ShowCaptive(const Ref<BossContainerRefs>& crate, const EnemyInst& boss)
{
    const Ref<Sprite> cage = GameCode::Game->Resources->GetSprite(
        AB::shared, fmt::format("BossContainer_{}_{}", int(boss.Type), boss.InitialPalleteRow));
    if (!cage)
        return;
    crate->BodyA->GetAnimator().OnFrameEnter = [crate, cage](ZintAnimClip& clip, const ZintAnimFrame&, int index) {
        // The crate's scale as it lands.
        constexpr std::array Squash{Vec2{1, 1}, Vec2{1.16f, 0.8f}, Vec2{1.06f, 0.92f}, Vec2{0.97f, 1.05f}};
        crate->BodyT->SetLocalScale(clip.Name == "Land" ? At(Squash, size_t(index)) : Squash[0]);
        if (clip.Name != "Break" || index == 0)
            crate->BodyR->SetSprite(cage);
    };
}

Routine GameBattle::SpawnBossContainerCR(Ref<EnemyInst> enemy, bool isBig, Vec2 spawnPos, std::function<void()> onLanded)
{
    GameInst& game = *GameCode::Game;
    const Ref<SceneObject> view
        = GameCode::SpawnPrefab(AB::shared, isBig ? "BossContainer" : "MinibossContainer", enemy->T().Position(), game.Level->T);
    const Ref<BossContainerRefs> crate = view ? Ref<BossContainerRefs>(view->Find<BossContainerRefs>()) : nullptr;
    if (!crate) {
        onLanded();
        co_return;
    }
    const int order = game.Player->BodySortOrder();
    crate->BodyR->SetSorting(crate->BodyR->SortingLayer(), order);
    if (isBig)
        ShowCaptive(crate, *enemy);
    crate->BodyA->GetAnimator().PlayByName("Fall");
    co_await GameCode::Wait(GameCode::JuiceMoveItWorld(
        crate->T, GameCode::ToPosition(spawnPos - Vec2{0, 4}), 0.2f, eTime::Game, game.Curves->bulgeIn));

    crate->BodyA->GetAnimator().PlayByName("Land");
    game.Camera->Shake(Vec2{8, 3}, 0.275f, eTime::Game);
    GameCode::JuiceShakeIt(crate->T, {2, 2}, 0.3f, eTime::Game);
    for (const Vec2 offset : {Vec2{0, 0}, Vec2{18, 6}, Vec2{-18, 6}})
        game.SpawnItem(eSpawnable::Smoke_1, spawnPos + offset, {.SortOrder = order + 1});
    game.Audio->Play(eAudio::BossCrateLand, 0.85f);
    game.Audio->Play(eAudio::BattleExplosionFinal, 0.75f);
    onLanded();
    co_await GameCode::Wait(1.25f);

    game.Audio->Play(eAudio::BossCrateDoor, 2);
    game.Camera->Shake(Vec2{8, 3}, 0.275f, eTime::Game);
    if (!crate)
        co_return;
    crate->BodyA->GetAnimator().PlayByName("Break");
    GameCode::RunWhen([crate] { return !crate || !crate->BodyA->IsPlaying(); },
        [crate] {
            if (crate)
                GameCode::DestroyIt(crate->T);
        });
    SpawnContainerSmokes(crate->BodyC->Update().Center.XY(), isBig);
}

// Entrances of bosses and minibosses

void GameBattle::PlayEntrance(const Ref<EnemyInst>& enemy, Routine entranceCR)
{
    GameCode::Game->RunCutscene(std::move(entranceCR), [this, enemy](bool isWhole) {
        const GameInst& game = *GameCode::Game;
        if (!isWhole) { // the scene has failed: the enemy may still be hidden, or far away
            enemy->SetPosition(Vec2{game.Player->Position().x + RunUpDistance, game.Level->GroundY});
            ShowIfHidden(enemy->RefsValue);
        }
        BeginBOMBFight(enemy, game.Player);
    });
}

// Lets the fighter run towards the landing place, and ends when he is halfway there.
static Routine RunToLandingCR(float groundX)
{
    PlayerInst& player = *GameCode::Game->Player;
    player.SetFacing(eFacing::Right);
    player.PlayAnimation(eAnimTag::Run);
    GameCode::JuiceMoveItWorld(&player.T(), GameCode::ToPositionX(groundX - RunUpDistance), RunUpTime);
    co_await GameCode::Wait(RunUpTime / 2);
}

// The street empties, and the fighter feels that somebody is coming.
Routine GameBattle::ExpectBossCR(Ref<EnemyInst> boss)
{
    PlayerInst& player = *GameCode::Game->Player;
    Hide(boss->RefsValue);
    player.PlayAnimation(eAnimTag::Idle_2, {.Speed = 1.35f});
    player.ShowAlert();
    co_await GameCode::Wait(1);
    player.PlayAnimation(eAnimTag::Idle_1);
    if (Enemies.Count() >= 2)
        co_await GameCode::Wait(0.75f);
    UIHud::SetDirty();
}

Routine GameBattle::BeginBossIntroCR(Ref<EnemyInst> boss, eBossEntrance entrance)
{
    GameInst& game = *GameCode::Game;
    PlayerInst& player = *game.Player;
    ClearEnemiesForBOMB(150, 48);
    co_await ExpectBossCR(boss);
    if (!game.IsTutorial())
        co_await game.Tips->CheckCR(eTip::DrZBigBoss);
    game.Audio->StopMusic();
    game.Audio->Play(eAudio::Music_BossFight);
    if (entrance == eBossEntrance::Container) {
        game.NegativeFX(0.5f, 6, Color::White(), [] { // called when the negative picture has faded
            GameCode::Game->Camera->Shake(1, 1, eTime::Game);
            GameCode::Game->Audio->Play(eAudio::BossDropWhistle);
        });
        game.Audio->Play(eAudio::BossHeartBeat, 1.5f);
        co_await GameCode::Wait(0.2f);
    }

    const Vec2 above = game.Camera->Max - Vec2{32, 0};
    const Vec2 ground{above.x, player.Position().y};
    boss->SetPosition(above);
    co_await RunToLandingCR(ground.x);
    game.ResetClampPoint();
    co_await NextFrame();

    if (entrance == eBossEntrance::JumpDown)
        co_await JumpDownCR(boss, ground);
    else
        co_await LeaveContainerCR(boss, ground);

    const bool laughs = boss->BodyAnim.Storage && boss->BodyAnim.Storage->HasClip(eAnimTag::Idle_2);
    if (laughs) {
        boss->PlayAnimation(eAnimTag::Idle_2);
        co_await GameCode::Wait(1.25f);
    }
    boss->PlayAnimation(eAnimTag::Idle);
    if (!laughs)
        co_await GameCode::Wait(1.25f);
    GameCode::Run(player.GetUpFromBossKOCR({80, 125}));
    co_await GameCode::Wait(1);
    co_await ShowFightTextCR();
}

Routine GameBattle::JumpDownCR(Ref<EnemyInst> boss, Vec2 ground)
{
    GameInst& game = *GameCode::Game;
    Show(boss->RefsValue);
    boss->PlayAnimation(eAnimTag::Attack_2, {.OnFrameEnter = [boss](ZintAnimClip&, const ZintAnimFrame&, int index) {
        if (index != 2)
            return;
        boss->BodyAnim.Pause(); // the boss holds this pose in the air
        boss->GeneralFrameCallback = {};
    }});
    co_await GameCode::Wait(
        GameCode::JuiceMoveItWorld(&boss->T(), GameCode::ToPosition(ground), 0.2f, eTime::Game, game.Curves->bulgeIn));

    const Vec2 feet = ground - Vec2{2, 0};
    game.SpawnItem(eSpawnable::Smoke_2, feet, {.SortOrder = boss->BodySortOrder() - 1});
    game.SpawnItem(eSpawnable::Smoke_2, feet,
        {.Lifetime = 1, .ScaleTo = 0.5f, .ScaleDuration = 1, .Color = SmokeTint, .SortOrder = boss->BodySortOrder() + 1});
    game.Camera->Shake(Vec2{8, 1}, 0.3f, eTime::Game);
    GameCode::JuiceShakeIt(&boss->T(), {2, 2}, 0.1f, eTime::Game);
    game.Audio->Play(eAudio::BossCrateDoor, 1.5f);
    OnBossLanded();
    KOWithinRange(ground.x, LandingRadius, float(ZintRandom::Inclusive(1, 3)), ZintRandom::Inclusive(0.9f, 1.1f));
    co_await GameCode::Wait(0.3f);
    boss->BodyAnim.Resume();
}

Routine GameBattle::LeaveContainerCR(Ref<EnemyInst> boss, Vec2 ground)
{
    co_await SpawnBossContainerCR(boss, !GameCode::Game->IsTutorial(), ground, [this, ground] {
        OnBossLanded();
        GibsWithinRange(ground.x, LandingRadius, float(ZintRandom::Inclusive(1, 2)), ZintRandom::Inclusive(0.9f, 1.1f));
    });
    boss->SetPosition(ground);
    Show(boss->RefsValue);
    boss->PlayAnimation(eAnimTag::Attack_1);
    boss->BodyAnim.SetFrame(3);
    boss->BodyAnim.Pause();
    co_await GameCode::Wait(0.2f);
    boss->BodyAnim.Resume();
    co_await GameCode::Wait(0.6f);
}

Routine GameBattle::BeginMinibossIntroCR(Ref<EnemyInst> miniboss, eBossEntrance entrance)
{
    GameInst& game = *GameCode::Game;
    PlayerInst& player = *game.Player;
    ClearEnemiesForBOMB(150, 150);
    co_await ExpectBossCR(miniboss);
    game.Audio->StopMusic();
    game.Audio->Play(eAudio::Music_BossFight);
    game.ResetClampPoint();
    co_await NextFrame();
    game.Audio->Play(eAudio::BossDropWhistle);
    co_await GameCode::Wait(0.2f);

    const Vec3 extents = miniboss->BodyBounds().Extents;
    const Vec2 above = game.Camera->Max + Vec2{-2 * extents.x, extents.y};
    const Vec2 ground{above.x, player.Position().y};
    miniboss->SetPosition(above);
    co_await RunToLandingCR(ground.x);
    co_await SpawnBossContainerCR(miniboss, false, ground, [this] { OnMinibossLanded(); });

    miniboss->SetPosition(ground);
    Show(miniboss->RefsValue);
    miniboss->PlayAnimation(eAnimTag::Hit, {.Speed = 0.25f});
    co_await GameCode::Wait(1.15f);
    miniboss->PlayAnimation(eAnimTag::Attack_1);
    game.Audio->Play(miniboss->Data->AppearSFX);
    co_await GameCode::Wait(0.5f);
    miniboss->PlayAnimation(eAnimTag::Idle);
    co_await GameCode::Wait(0.5f);
    co_await ShowFightTextCR();
}

Routine GameBattle::ShowFightTextCR()
{
    GameCode::Game->Audio->Play(eAudio::UIGong, 2);
    co_await NextFrame();
    GameCode::Game->SpawnFightText();
    co_await GameCode::Wait(0.5f);
}

void GameBattle::BeginBOMBFight(const Ref<EnemyInst>& enemy, const Ref<PlayerInst>& player)
{
    GameInst& game = *GameCode::Game;
    player->SetMove();
    player->Auto->Reset();
    enemy->SetState(eEnemyState::Chase);
    game.Camera->SetFocus(GameCode::GetMidPoint(*enemy, *player));
}

// Deaths of bosses and minibosses

void GameBattle::PlayBossDeath()
{
    GameCode::Game->RunCutscene(OnBossDeathCR(), [](bool isWhole) {
        GameInst& game = *GameCode::Game;
        game.SetActiveScrollsFX(true);
        if (isWhole)
            return;
        game.Battle->KillAllEnemies(false);
        game.EnterLevel(game.CurrentLevel());
        game.UI->CheckHudButtons();
    });
}

Routine GameBattle::OnBossDeathCR()
{
    GameInst& game = *GameCode::Game;
    const eLevel current = CurrentLevel->Current;
    eLevel spawned = eLevel::Midtown;
    eLevel mapCurrent = eLevel::None;
    eLevel mapNext = eLevel::Midtown;
    if (game.IsTutorial())
        game.Metrics->SubmitFtue(eMetricFtueStep::P1_Boss);
    else if (game.IsInsideEvent()) {
        spawned = game.GetNextLevel(current, game.ActiveEvent());
        mapNext = eLevel::None;
    } else {
        spawned = eLevel::Subway;
        mapCurrent = current;
        mapNext = game.GetNextLevel(current, eSpecialEvent::None);
    }
    game.SetLevel(spawned, mapNext, 0, -1);
    game.ResetClampPoint();
    game.Audio->StopMusic();
    game.Pet->Poof(false);
    game.SetActiveScrollsFX(false);
    game.KillActivePickupsAndAbs();
    co_await game.BossChestSequenceCR();

    const SavedLevel& level = *CurrentLevel;
    const int waves = level.SessionWaveKills;
    const int kills = level.SessionEnemyKills;
    const uint64_t gold = level.SessionGoldEarn;
    const int streak = level.SessionHitStreak;
    CurrentLevel->ResetSession();
    co_await game.LevelTransitionCR(spawned, mapCurrent, mapNext, waves, kills, gold, streak);
}

static Ref<BounceJuice> ThrowChest(const Ref<MinibossChestRefs>& chest, float facing)
{
    const Ref<BounceJuice> flight = New<BounceJuice>();
    flight->Target = chest->T;
    flight->Flight = {.GroundY = GameCode::Game->Level->GroundY,
        .EnergyLoss = 0.65f,
        .Velocity = {float(ZintRandom::Inclusive(75, 100)) * facing, float(ZintRandom::Inclusive(225, 250))}};
    GameCode::JuiceAddAndBegin(flight);
    return flight;
}

Routine GameBattle::OnMinibossDeathCR(Ref<EnemyInst> enemy)
{
    GameInst& game = *GameCode::Game;
    // The reward is given first: the wave is saved as cleared before the fighter opens the chest, and that save must include it.
    const Ref<ChestInst> reward = game.GetPopulatedChest(eChestType::Miniboss);
    game.AwardChest(*reward, eRewardSource::MinibossChest);
    game.Audio->PlayLevelMusic(eLevel::None);
    // The miniboss's view is destroyed during this scene, so it is read now. If the miniboss has burst, it may be gone already.
    const ActorInst& fallen = game.IsActorValid(enemy) ? static_cast<ActorInst&>(*enemy) : *game.Player;
    const Vec3 place = fallen.T().Position();
    const int order = fallen.BodySortOrder() - 1;
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::shared, "MinibossChest", place, game.Level->T);
    if (const Ref<MinibossChestRefs> chest = view ? Ref<MinibossChestRefs>(view->Find<MinibossChestRefs>()) : nullptr)
        co_await KickChestCR(chest, order);
    co_await ShowMinibossChestCR(reward);
    game.CheckPickupTip();
    game.Player->Auto->Reset();
    GameCode::DestroyIt(view);
}

Routine GameBattle::KickChestCR(Ref<MinibossChestRefs> chest, int order)
{
    GameInst& game = *GameCode::Game;
    PlayerInst& player = *game.Player;
    Show(chest);
    chest->R->SetSorting(chest->R->SortingLayer(), order);
    for (const Ref<SpriteRenderer>& gib : chest->GibsR)
        gib->SetSorting(gib->SortingLayer(), order + 1);
    player.LookAt(chest->T->Position().x);
    const float facing = float(player.Facing());
    const Ref<BounceJuice> flight = ThrowChest(chest, facing);
    co_await GameCode::Wait(1);
    if (flight && !flight->IsFinished())
        flight->Finished();
    co_await GameCode::UI->WaitUntilHudIsActive();
    if (!chest)
        co_return;

    Vec2 target = chest->T->Position2();
    target.x -= facing * chest->R->GetBounds().Extents.x;
    player.PlayAnimation(eAnimTag::Run);
    co_await GameCode::Wait(GameCode::JuiceMoveItWorld(
        &player.T(), GameCode::ToPosition(target), GameCode::GetDurationBetween(player.Position(), target, 128)));
    player.PlayAnimation(eAnimTag::BackKick);
    while (player.BodyAnim.IsPlaying && !player.BodyAnim.IsOnFrame(eFrameFlags::HitFrame))
        co_await NextFrame();
    GameCode::RunWhen(
        [] { return !GameCode::Game->Player->IsAnimating(); }, [] { GameCode::Game->Player->PlayAnimation(eAnimTag::Idle); });

    game.Camera->Shake(Vec2{4, 1}, 0.25f, eTime::Game);
    game.Audio->Play(eAudio::PlayerCriticalHit);
    game.SpawnItem(eSpawnable::Smoke_2, target + Vec2{facing * 32, 10},
        {.AnimSpeed = 2, .Color = SmokeTint.WithAlpha(0.85f), .SortOrder = order + 20});
    Hide(chest->BodyT);
    game.GibsBlow(chest->GibsR, facing, 1, false);
    co_await GameCode::Wait(0.65f);
}

Routine GameBattle::ShowMinibossChestCR(Ref<ChestInst> chest)
{
    const Ref<UIElement> screen = GameCode::UI->ShowRewards(chest);
    if (const int gear = chest->RewardTypes.IndexOf(eReward::Gears); gear >= 0)
        GameCode::Game->Metrics->SubmitMinibossReward(int(chest->RewardValues[size_t(gear)]));
    co_await GameCode::Wait(screen);
    GameCode::Game->OfferAd(eAdLocations::AfterMinibossChest);
}
