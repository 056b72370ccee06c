#include "Combat/Enemies/EnemyInst.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Actors/HitBoxes.h"
#include "Combat/Actors/StatusEffectInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Enemies/CrowdFan.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Defs/EnemyDef.h"
#include "Data/GameParams.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Animation/PalleteRenderer.h"
#include "Presentation/Controls/UIControls.h"
#include "Presentation/Juice/ColorJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Juice/NumericModifierJuice.h"
#include "Presentation/Screens/GameUI.h"
#include "Presentation/Views/UICmpBarRefs.h"
#include "Render/SpriteRenderer.h"
#include "UI/Canvas.h"
#include "Util/ZintBoundsExtensions.h"
#include "Util/ZintMath.h"
#include "Util/ZintTransformExtensions.h"

constexpr float WindUpTime = 0.25f;
constexpr float KneelTime = 0.12f; // on hands and knees, before the enemy gets up
constexpr float MasteryChaseRange = 8;
constexpr float MasteryAttackRange = 4;
constexpr float HealthBarGap = 2;
constexpr int AttackFXOrder = 8;
constexpr float FlickerShare = 0.15f; // of the time until the dead body disappears
constexpr float PalleteStepTime = 0.1f;
constexpr int PalleteSteps = 4;

// Creation and end

static int DoublesOf(eEnemy type)
{
    static constexpr std::pair<eEnemy, int> Doubles[]
        = {{eEnemy::Rat, 2}, {eEnemy::Zombie, 6}, {eEnemy::Skinny, 4}, {eEnemy::Bob, 2}, {eEnemy::FemZomb, 2}};
    const auto found = std::ranges::find(Doubles, type, &std::pair<eEnemy, int>::first);
    return found == std::end(Doubles) ? 0 : found->second;
}

// Returns the clips of a new enemy. Enemies that come in crowds have several looks, with other heads, clothes and gaits. The new
// enemy gets the look that is rarest in the street; `place` decides between equally rare ones.
static Ref<ZintAnimStorage> ClipsOf(const EnemyDef& data, int place)
{
    const GameInst& game = *GameCode::Game;
    const int cast = DoublesOf(data.Type) + 1;
    std::vector<Ref<ZintAnimStorage>> all;
    for (int i = 0; i < cast; ++i) {
        const int who = (std::abs(place) + i) % cast;
        const std::string name = who == 0 ? data.AnimFileName : data.AnimFileName + "_" + std::to_string(who);
        all.push_back(game.Resources->GetAsset<ZintAnimStorage>(AB::enemies, name, ".asset"));
    }
    return *std::ranges::min_element(all, {}, [&](const Ref<ZintAnimStorage>& clips) {
        return std::ranges::count_if(
            game.Battle->Enemies, [&](const Ref<EnemyInst>& other) { return other && other->BodyAnim.Storage == clips; });
    });
}

// Changes only the picture: the clip that is playing goes on.
static void ShowPicture(const ZintAnimator& body, eAnimTag tag, int index)
{
    const Ref<ZintAnimClip> clip = body.Storage ? body.Storage->GetClipByTag(tag) : nullptr;
    if (const ZintAnimFrame* frame = clip ? clip->GetFrame(index) : nullptr; frame && body.TargetRnd)
        body.TargetRnd->SetSprite(frame->Texture);
}

void EnemyInst::Initialize(
    const Ref<EnemyRefs>& refs, const Ref<EnemyDef>& data, int level, Vec2 position, int flags, int sortOrder, int palleteRow)
{
    RefsValue = refs;
    SetPosition(position);
    Level = level;
    Flags = flags;
    Data = data;
    Type = data->Type;

    refs->HitBox->IsEnabled = true;
    refs->AttackBox->IsEnabled = false;
    SetShadowColor();
    RebuildAttribsCache();
    Health = GetMaxHealth();
    SetSortOrder(sortOrder); // after Health is set, or the enemy would be drawn as a dead one
    DamageJuice = ColorJuice::Damage(*this);
    InitialBodyPos = refs->BodyT->LocalPosition2();
    InitialColliderSize = refs->HitBox->Size;

    GameInst& game = *GameCode::Game;
    BodyAnim = ZintAnimator(
        ClipsOf(*data, sortOrder - int(game.Battle->Enemies.size())), refs->BodyT, refs->BodyR, refs->AttackBox, InitialBodyPos);
    // A scene may delay the first frame of the clip. Until then, the template's picture would show another enemy.
    ShowPicture(BodyAnim, eAnimTag::Idle, 0);
    OnReload();

    if (const Ref<PalleteRenderer> pallete = refs->BodyPR) {
        const bool isDrawn = palleteRow == -1;
        InitialPalleteRow = !isDrawn ? palleteRow
            : game.Battle->IsOnFrenzyWave()
            ? FrenzyRow
            : ZintRandom::Exclusive(VariantsRowStart, std::max(pallete->RowCount(), VariantsRowStart + 1));
        pallete->SetRow(InitialPalleteRow);
    }
    MakeHealthBar();
}

static const char* RingAround(float faceSize)
{
    constexpr float SmallUpTo = 28, UsualUpTo = 32;
    return faceSize <= SmallUpTo ? "BossLife_Ring_Small" : faceSize <= UsualUpTo ? "BossLife_Ring" : "BossLife_Ring_Large";
}

void EnemyInst::MakeHealthBar()
{
    if (!GameCode::UI || !GameCode::UI->RootRefs)
        return;
    HealthBarUI = GameCode::Game->SpawnCmp<UICmpBarRefs>(IsBOMB() ? "BossBar" : "Bar", GetHealthBarPos());
    if (!HealthBarUI)
        return;
    HealthBarUI->BarGroup->Alpha = 0;
    if (const Ref<UIZintImage>& face = HealthBarUI->Face) {
        const Ref<Sprite> inHisLook
            = GameCode::Game->Resources->GetSprite(AB::ui, fmt::format("Enemy_{}_{}", int(Type), InitialPalleteRow));
        face->SetSprite(inHisLook ? inHisLook : EnemyDef::GetIcon(Type));
        face->SetNativeSize();
        HealthBarUI->Ring->SetSprite(GameCode::UI->GetSprite(RingAround(std::max(face->Width(), face->Height()))));
        HealthBarUI->Ring->SetNativeSize();
    }
    HealthBarJuice = NumericModifierJuice::CanvasAlpha(HealthBarUI->BarGroup, 0.1f, 0.1f, 0.5f);
    HealthBarJuice->SetValue = [bar = HealthBarUI](float value) { bar->Openness = value; };
}

void EnemyInst::OnReload()
{
    ExpiredDPList.clear();
    BodyAnim.OnFrameEnter = [this](ZintAnimClip& clip, const ZintAnimFrame& frame, int index) {
        if (const auto entered = GeneralFrameCallback)
            entered(clip, frame, index);
        OnEnemyFrame();
    };
}

void EnemyInst::DestroySelf()
{
    ActorInst::DestroySelf();
    for (const Ref<BaseJuice>& juice : {Ref<BaseJuice>(DamageJuice), Ref<BaseJuice>(HealthBarJuice)})
        if (juice) {
            if (juice->IsRunning())
                juice->Finished();
            Objects::Retire(*juice);
        }
    DamageJuice = nullptr;
    HealthBarJuice = nullptr;
    if (HealthBarUI)
        GameCode::DestroyIt(HealthBarUI->T);
}

bool EnemyInst::IsBoss() const
{
    return Data->IsBoss();
}

bool EnemyInst::IsMiniboss() const
{
    return Data->IsMiniboss();
}

void EnemyInst::RebuildAttribsCache()
{
    for (const AttribDef& attrib : Data->Attribs) {
        float value = GameCode::Game->GetEnemyAttribValue(attrib, Level);
        attrib.CapValue(value);
        SetAttribValue(attrib.Type, value);
    }
}

void EnemyInst::SetHealth(float value)
{
    Health = std::clamp(value, 0.f, GetMaxHealth());
}

// The enemy's looks

void EnemyInst::OnEnemyFrame()
{
    if (!::HasFlag(Data->Flags, eEnemyFlags::StaticShadow) && RefsValue->ShadowT)
        ::SetX(RefsValue->ShadowT, BodyBounds().Center.x);
}

void EnemyInst::SetSortOrder(int value)
{
    RefsValue->BodyR->SetSorting(RefsValue->BodyR->SortingLayer(), value);
    if (RefsValue->ShadowR)
        RefsValue->ShadowR->SetSorting(RefsValue->ShadowR->SortingLayer(), value - 1);
    ShowInCrowd(*this, {});
}

void EnemyInst::SetSortLayerID(int value)
{
    RefsValue->BodyR->SetSorting(value, RefsValue->BodyR->SortingOrder());
    if (RefsValue->ShadowR)
        RefsValue->ShadowR->SetSorting(value, RefsValue->ShadowR->SortingOrder());
}

Vec3 EnemyInst::GetHealthBarPos() const
{
    return GameCode::GetUIPoint(TopCenter(BodyBounds()) + Vec3(Shift())) + Vec3(0, HealthBarGap);
}

float EnemyInst::PlayAnimation(eAnimTag tag, const AnimPlay& play)
{
    return IsFrozen() ? 0 : ActorInst::PlayAnimation(tag, play);
}

void EnemyInst::CheckPalleteRow()
{
    struct StatusLook {
        eStatusEffect Status;
        int Row;
        float Speed;
    };
    constexpr StatusLook looks[] = {
        {eStatusEffect::Freeze, FreezeRow, FreezeTickSpeed},
        {eStatusEffect::Burn, BurnRow, BurnTickSpeed},
        {eStatusEffect::Poison, PoisonRow, PoisonTickSpeed},
        {eStatusEffect::Electric, ElectricRow, ElectricTickSpeed},
        {eStatusEffect::Vampire, VampireRow, 0},
    };
    PalleteShifterStartingRow = InitialPalleteRow;
    PalleteTickSpeed = 0;
    for (const StatusLook& look : looks)
        if (HasAnyFlag(StatusFlags, look.Status)) {
            PalleteShifterStartingRow = look.Row;
            PalleteTickSpeed = look.Speed;
            break;
        }
    if (RefsValue->BodyPR)
        RefsValue->BodyPR->SetRow(PalleteShifterStartingRow);
}

void EnemyInst::TickPallete(float dt)
{
    PalleteTicker += PalleteTickSpeed * dt;
    if (PalleteTicker <= PalleteStepTime)
        return;
    PalleteTicker = 0;
    PalleteShifterRow = (PalleteShifterRow + 1) % PalleteSteps;
    if (RefsValue->BodyPR)
        RefsValue->BodyPR->SetRow(PalleteShifterStartingRow + PalleteShifterRow);
    if (PalleteShifterRow != 0)
        return;
    // After each round of the colours, some enemies of a crowd show flames or sparks.
    constexpr float FlamesApart = 20;
    if (PalleteShifterStartingRow == BurnRow && !Ornaments::IsShownNear("Burning", Position().x, FlamesApart))
        Ornaments::ShowOn(*this, "Burning", -1);
    else if (PalleteShifterStartingRow == ElectricRow && !Ornaments::IsShownNear("Crackle", Position().x))
        Ornaments::ShowOn(*this, "Crackle", 1);
}

void EnemyInst::OnStatusEffectAdded(const Ref<StatusEffectInst>& effect)
{
    ActorInst::OnStatusEffectAdded(effect);
    // A frozen enemy keeps a frightened look.
    constexpr int FrightFrame = 2; // of the clip for a hit, after the flash
    if (effect->Type == eStatusEffect::Freeze && !IsFrozen() && !IsDead() && !IsKnocked() && !IsGettingUp())
        ShowPicture(BodyAnim, eAnimTag::Hit, FrightFrame);
    if (effect->Type == eStatusEffect::Burn && (StatusFlags | effect->Type) != StatusFlags
        && !Ornaments::IsShownNear("Ablaze", Position().x))
        Ornaments::ShowOn(*this, "Ablaze", 1);
    StatusFlags |= effect->Type;
    if (effect->Type == eStatusEffect::SpiderBite) {
        const Ref<ActorRefs> view = RefsValue;
        GameCode::Game->SpawnItem(eSpawnable::SpiderCloud, {},
            {.Lifetime = 1024, // destroyed with the enemy
                .Parent = view->T,
                .ScaleTo = 0.5f,
                .Color = Color{0.75f, 0.5f, 0.75f, 1},
                .SortOrder = BodySortOrder() + 1,
                .GetPosition = [view] { return view->BodyR->GetBounds().Center.XY() + view->BodyR->Shift(); }});
    }
    if (effect->Type == eStatusEffect::Electric)
        GameCode::JuiceShakeIt(RefsValue->BodyT, {3, 2}, effect->Duration, eTime::Game);
    CheckPalleteRow();
}

void EnemyInst::OnStatusEffectRemoved(const Ref<StatusEffectInst>& effect)
{
    ActorInst::OnStatusEffectRemoved(effect);
    if (!GameCode::Game->HasStatusEffect(this, effect->Type))
        StatusFlags &= ~effect->Type;
    CheckPalleteRow();
}

void EnemyInst::ModifySpeed(float& speed) const
{
    const bool isBig = IsBOMB();
    if (IsSpiderBite())
        speed *= isBig ? 0.666f : SPIDER_SPEED_MUL;
    else if (IsPoisoned())
        speed *= isBig ? 0.75f : POISON_SPEED_MUL;
    else if (IsElectric())
        speed *= isBig ? 0.85f : ELECTRIC_SPEED_MUL;
    if (GameCode::Game->Battle->IsOnFrenzyWave())
        speed *= FRENZY_SPEED_MUL;
}

float EnemyInst::ModifiedSpeed(float speed) const
{
    ModifySpeed(speed);
    return speed;
}

// Ticking the enemy

void EnemyInst::Tick(float dt, bool shouldTickState)
{
    GameInst& game = *GameCode::Game;
    TickKO(dt);
    if (!IsFrozen())
        BodyAnim.Tick(dt);
    if (StatusFlags != eStatusEffect::None)
        TickPallete(dt);

    if (IsDead())
        TickDeath(dt);
    else if (!IsFrozen() && shouldTickState) {
        if (!IsKnocked() && !IsGettingUp()) {
            TickCollision();
            if (game.Battle->IsInKillZone(*this)) { // the fighter has left this enemy behind: it comes again from ahead
                SetFacing(eFacing::Left);
                SetPosition(game.Battle->GetSpawnPos(1));
            }
        }
        TickState(dt);
    }
    if (!RefsValue)
        return;

    const bool hasBar = IsBOMB() || (HealthBarJuice && HealthBarJuice->IsRunning()); // a boss's bar stays between blows
    if (hasBar && !HasFlag(int(eEnemyFlags::HideHealthBar)) && HealthBarUI) {
        GameCode::UI->SetHealthBar(*HealthBarUI, Health, GetMaxHealth());
        HealthBarUI->T->SetPosition(GetHealthBarPos());
        if (IsNormal() && IsAirborne())
            HealthBarUI->Openness = 0; // above several enemies in the air, nobody could tell whose bar it is
    }
    if (IsBOMB()) {
        const float halfWidth = std::abs(RefsValue->HitBox->Size.x) / 2;
        SetX(std::max(std::min(Position().x, game.Camera->Max.x - halfWidth), game.Camera->Min.x + halfWidth));
    }
}

void EnemyInst::TickDeath(float dt)
{
    DeadFor += dt;
    StateTimer -= dt;
    if (StateTimer > 0) {
        FlickerTimer -= dt;
        if (FlickerTimer <= 0) {
            SetBodyIsVisible(!BodyIsVisible());
            FlickerTimer = StateTimer * FlickerShare; // faster and faster
        }
        return;
    }
    StateTimer = 0;
    if (!GameCode::Game->IsMastery)
        SpawnDeathFX();
    GameCode::Game->KillEnemy(this);
}

void EnemyInst::SpawnDeathFX()
{
    static constexpr const char* smokes[] = {"Smoke_1", "Smoke_Heap", "Smoke_Plume"};
    const auto place = unsigned(int(Position().x) / 14); // many enemies may disappear at once: neighbours get different smoke
    const auto spawn = [this, place](eSpawnable effect) {
        const Bounds body = BodyBounds();
        SpawnParams params{.ClipName = effect == eSpawnable::HitSpark_2 ? "IceSpark_2" // for an enemy that was frozen
                : effect == eSpawnable::Smoke_1                         ? smokes[place % std::size(smokes)]
                                                                        : "",
            .AnimSpeed = 1.5f,
            .Shift = Shift(),
            .IsFlipped = place % 2 == 0};
        if (effect == eSpawnable::SpiderPoof) {
            params.ScaleTo = 0.75f;
            params.Color = Color{0.75f, 0.5f, 0.75f, 1};
        }
        GameCode::Game->SpawnItem(effect, Vec2{body.Center.x, body.Center.y - body.Extents.y / 2}, std::move(params));
    };
    if (DeathFX != eSpawnable::None) {
        spawn(DeathFX);
        return;
    }
    if (IsSpiderBite())
        spawn(eSpawnable::SpiderPoof);
    if (IsPoisoned())
        spawn(eSpawnable::PoisonSkull);
    if (!IsSpiderBite() && !IsPoisoned())
        spawn(eSpawnable::Smoke_1);
}

// The enemy's blows

void EnemyInst::TickCollision()
{
    CollisionBox& attack = *RefsValue->AttackBox;
    GameInst& game = *GameCode::Game;
    if (IsAttackOverlapping || !attack.IsEnabled || !game.CanCheckCollisions())
        return;
    PlayerInst& player = *game.Player;
    if (!ZintMath::IsOverlappingAABB(player.RefsValue->HitBox->Update(), attack.Update()))
        return;
    IsAttackOverlapping = true;
    DamageParams dp(player.GetMitigatedDamage(GetDamage()));
    dp.AttackerId = InstanceId();
    const bool isHeavyBlow = IsBoss() && (LastAttackAnim == eAnimTag::Attack_1 || LastAttackAnim == eAnimTag::Attack_3);
    if (player.TakeDamage(dp) && isHeavyBlow)
        game.Audio->Play(eAudio::BossPunch);
}

// The enemy's states

bool EnemyInst::SetState(eEnemyState newState, const StateContext& context)
{
    const bool isDown = IsDown();
    const bool isForced = context.Force;
    switch (newState) {
    case eEnemyState::Idle: {
        if (IsDead() && !isForced)
            return false;
        if (isDown)
            StandUp(); // for a cutscene, or after a hit while the enemy was getting up
        const eAnimTag clip = eAnimTag(int64_t(context.Value1));
        StateTimer = context.Value2 != 0 ? context.Value2 : ZintRandom::RandomValue(GameParams::EnemyIdleTime);
        PlayAnimation(clip != eAnimTag::Nothing ? clip : eAnimTag::Idle, {.Speed = ModifiedSpeed(1)});
        break;
    }
    case eEnemyState::Chase:
        if (!isForced && (IsDead() || isDown))
            return false;
        PlayAnimation(eAnimTag::Walk, {.Speed = ModifiedSpeed(1)});
        break;
    case eEnemyState::Attack:
        if (!isForced && (IsDead() || isDown))
            return false;
        StateTimer = WindUpTime;
        break;
    case eEnemyState::Knocked:
        if (!isForced && (IsDead() || IsGettingUp()))
            return false;
        StateTimer = -1;
        break;
    case eEnemyState::GettingUp:
        GetUp();
        StateTimer = GameParams::EnemyGetUpTime;
        break;
    }
    AttackState = newState == eEnemyState::Attack ? eAttackState::WindUp : eAttackState::None;
    State = newState;
    return true;
}

void EnemyInst::SetIdle(eAnimTag idleAnim, float duration)
{
    SetState(eEnemyState::Idle, StateContext().SetValue1(float(uint32_t(idleAnim))).SetValue2(duration));
}

bool EnemyInst::IsWithinPlayerRange(float range) const
{
    return GameCode::IsWithinRangeX(this, GameCode::Game->Player, range);
}

void EnemyInst::LookAtTarget()
{
    LookAt(GameCode::Game->Player->Position().x);
}

void EnemyInst::TickState(float dt)
{
    switch (State) {
    case eEnemyState::Idle:
        StateTimer -= dt;
        if (StateTimer > 0)
            return;
        if (IsWithinPlayerRange(GameCode::Game->IsMastery ? MasteryChaseRange : Data->ChaseRange)) {
            LookAtTarget();
            SetState(eEnemyState::Attack);
        } else
            SetState(eEnemyState::Chase);
        return;
    case eEnemyState::Chase:
        TickChase(dt);
        return;
    case eEnemyState::Attack:
        TickAttack(dt);
        return;
    case eEnemyState::Knocked:
        if (StateTimer == -1)
            return;
        StateTimer -= dt;
        if (StateTimer <= KneelTime && BodyAnim.IsPlayingName("Down"))
            PlayAnimation(eAnimTag::Nothing, {.PositionMul = {}, .ClipName = "Rise"});
        if (StateTimer <= 0)
            SetState(eEnemyState::GettingUp);
        return;
    case eEnemyState::GettingUp:
        StateTimer -= dt;
        if (StateTimer > 0)
            return;
        StateTimer = 0;
        SetRenderer(eActorRenderer::Shadow, true, {.Fade = true});
        SetState(eEnemyState::Chase, true);
        return;
    }
}

void EnemyInst::TickChase(float dt)
{
    GameInst& game = *GameCode::Game;
    LookAtTarget();
    if (IsWithinPlayerRange(game.IsMastery ? MasteryAttackRange : Data->AttackRange)) {
        SetState(eEnemyState::Attack);
        return;
    }
    // An enemy behind the fighter hurries, to catch up with him while he walks.
    const bool isBehind = Facing() == eFacing::Right;
    float factor = isBehind && IsNormal() ? GameParams::EnemySpeedMulFast : GameParams::EnemySpeedMulBase;
    if (game.Player->IsSuperActive())
        factor *= game.Player->IsAbilityActive(eAbility::Mastery) ? 2 : 1.5f;
    const float speed = ModifiedSpeed(GetAttribValue(eAttrib::MoveSpeed));
    ModXSetY(factor * float(Facing()) * speed * dt, game.Level->GroundY);
}

void EnemyInst::TickAttack(float dt)
{
    LookAtTarget();
    StateTimer -= dt;
    if (StateTimer > 0)
        return;
    if (AttackState == eAttackState::WindUp)
        BeginSwing();
    else if (AttackState == eAttackState::Swing)
        SetIdle();
}

void EnemyInst::BeginSwing()
{
    LastAttackAnim = ActorDef::GetRandomAttackVariant(Data->AttackVariants);
    const float clipLength = PlayAnimation(LastAttackAnim, {.Speed = ModifiedSpeed(1)});
    const float rate = GetAttribValue(eAttrib::ATKSpeed);
    IsAttackOverlapping = false;
    StateTimer = std::max(rate > 0 ? 1 / rate : 0, clipLength);
    AttackState = eAttackState::Swing;
    if (Data->AttackRecoil > 0)
        ModX(-Data->AttackRecoil * float(Facing()));
    if (Data->AttackFX == eSpawnable::None)
        return;
    GameCode::Game->SpawnItem(Data->AttackFX, RefsValue->BodyT->LocalPosition2(),
        {.RelativeTo = Space::Self,
            .Parent = RefsValue->T,
            .Shift = Shift(),
            .SortOrder = GameCode::Game->Player->BodySortOrder() + AttackFXOrder,
            .IsFlipped = IsFlipped()});
}

// Knock-outs

namespace {

// The Death clip is drawn for a short fall. An enemy that is thrown high plays "Flight", if it has that clip, until it meets the
// street, and then the rest of Death. A dead enemy lies still; a living one props itself up ("Down").
void ShowFall(ZintAnimator& body, float height, bool isDead)
{
    constexpr int ImpactFrame = 2; // of the Death clip
    constexpr float High = 10;
    const bool isDown = body.IsPlayingName("Down") || (isDead && body.IsPlayingName("Rise"));
    if (body.IsPlayingName("Flight")) {
        if (height > 0)
            return;
        body.PlayByTag(eAnimTag::Death, ImpactFrame);
    }
    if (!isDown && (!body.IsPlayingName("Death") || body.IsReverse || body.FrameIndex < ImpactFrame))
        return;
    if (height > High)
        body.PlayByNameIfNotAlready("Flight");
    else if (!isDead)
        body.PlayByNameIfNotAlready("Down");
    else if (isDown)
        body.PlayByTag(eAnimTag::Death, -1);
}

}

bool EnemyInst::IsAirborne() const
{
    return Position().y > GameCode::Game->Level->GroundY - 8 && KO.CurrentEnergy > 0;
}

void EnemyInst::TickKO(float dt)
{
    if (KO.CurrentEnergy > 0)
        FlyOn(dt);
    if (!IsFrozen() && (IsKnocked() || IsDead()))
        ShowFall(BodyAnim, KO.CurrentEnergy > 0 ? Position().y - GameCode::Game->Level->GroundY : 0, IsDead());
    if (KO.CurrentEnergy == 0 && StateTimer == -1 && IsKnocked())
        StateTimer = ZintRandom::RandomValue(GameParams::EnemyKOTime); // the enemy lies on the street
}

void EnemyInst::FlyOn(float dt)
{
    Vec2 position = Position() + KO.Move(dt);
    KO.Bounce(position.y);

    const GameCamera& camera = *GameCode::Game->Camera;
    const float halfWidth = BodyBounds().Extents.x;
    if (position.y > camera.Max.y - halfWidth) {
        position.y = camera.Max.y - halfWidth;
        KO.Velocity.y = 0;
    }
    const float left = camera.Min.x + halfWidth;
    const float right = camera.Max.x - halfWidth;
    if (HasAnyFlag(KOBounce, eBounceFlags::BounceX) && (position.x > right || position.x < left)) {
        position.x = position.x > right ? right : left;
        KO.Velocity.x *= -0.25f * KO.EnergyLoss;
        if (!IsFrozen() && HasAnyFlag(KOBounce, eBounceFlags::DeathOnBounce))
            PlayKOAnimation(KO.Speed);
        KOBounce &= ~eBounceFlags::BounceX; // only one bounce off a wall in each flight
    }
    SetPosition(position);
}

void EnemyInst::Knockdown(Vec2 force, bool slowmo, eBounceFlags bounce)
{
    if (SetState(eEnemyState::Knocked))
        SetKOForce(force, slowmo, bounce, false, 0);
}

void EnemyInst::SetKOForce(Vec2 force, bool slowmo, eBounceFlags bounce, bool factorEnemyDirection, float attackerFacing)
{
    float speed = slowmo ? std::min(1.f, 0.375f + 0.15f * float(KOCount)) : 1;
    KOBounce = bounce != eBounceFlags::None ? bounce : eBounceFlags::DeathOnKO;
    ++KOCount;
    speed += ZintRandom::PlusMinus(0.1f);
    force.x += ZintRandom::PlusMinus(4);
    force.y += ZintRandom::PlusMinus(4);
    if (factorEnemyDirection)
        force.x *= GameCode::Game->Player->Position().x > Position().x ? -attackerFacing : attackerFacing;
    KO = {.GroundY = GameCode::Game->Level->GroundY, .EnergyLoss = 0.45f, .Velocity = force, .Speed = speed};
    SetRenderer(eActorRenderer::Shadow, false);
    if (IsFrozen())
        return; // a frozen enemy flies without a clip
    KO.GroundY -= BodyBounds().Extents.y / 4;
    if (HasAnyFlag(KOBounce, eBounceFlags::DeathOnKO))
        PlayKOAnimation(KO.Speed);
}

void EnemyInst::PlayKOAnimation(float speed)
{
    PlayAnimation(eAnimTag::Death, {.Speed = speed, .PositionMul = {}});
    if (::HasFlag(Data->Flags, eEnemyFlags::FlipColliderOnKO))
        RefsValue->HitBox->Size = {InitialColliderSize.y, InitialColliderSize.x};
}

void EnemyInst::GetUp()
{
    if (::HasFlag(Data->Flags, eEnemyFlags::FlipColliderOnKO))
        RefsValue->HitBox->Size = InitialColliderSize;
    KOCount = 0;
    SetY(GameCode::Game->Level->GroundY);
    if (BodyAnim.IsPlayingTag(eAnimTag::Death) && !BodyAnim.IsPlayingName("Rise"))
        PlayAnimation(
            eAnimTag::Death, {.Speed = GameParams::EnemyGetUpSpeed, .Reverse = true, .ResetPosition = true, .PositionMul = {}});
}

// Puts the enemy on its feet without the getting-up state. If it still flies, it lands on them.
void EnemyInst::StandUp()
{
    if (::HasFlag(Data->Flags, eEnemyFlags::FlipColliderOnKO))
        RefsValue->HitBox->Size = InitialColliderSize;
    KOCount = 0;
    KO.GroundY = GameCode::Game->Level->GroundY;
    if (KO.CurrentEnergy == 0)
        SetY(KO.GroundY);
    SetRenderer(eActorRenderer::Shadow, true, {.Fade = true});
}

const EnemyPlayerDistanceComparer EnemyPlayerDistanceComparer::Instance;

bool EnemyPlayerDistanceComparer::operator()(const Ref<EnemyInst>& a, const Ref<EnemyInst>& b) const
{
    const float x = GameCode::Game->Player->Position().x;
    return std::abs(a->Position().x - x) < std::abs(b->Position().x - x);
}
