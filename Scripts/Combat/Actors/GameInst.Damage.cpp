#include "Game/GameInst.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Actors/StatusEffectInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Frame/Globals.h"
#include "Frame/Scheduling.h"
#include "Frame/ZintResources.h"
#include "Game/Views/GrenadeRefs.h"
#include "Game/Views/TriggerRefs.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Game/World/GameLevel.h"
#include "Presentation/FloatingTexts/DamageText.h"
#include "Presentation/Juice/BounceJuice.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Util/GameMath.h"
#include "Util/ZintBoundsExtensions.h"

constexpr float TickSoundPause = 0.5f;
constexpr float VampireShowPause = 1;
constexpr float TextTime = 0.25f;
constexpr float TrainBombRadius = 300;
constexpr int TrainBombBlows = 8;
constexpr float GrenadeScatter = 32; // greatest distance of an explosion from a grenade that explodes several times

// Status effects

static Ref<StatusEffectInst> StartEffect(
    GameInst& game, const Ref<ActorInst>& target, StatusEffectInst& effect, float value, float duration, float tickRate)
{
    effect.Target = target;
    effect.Value = value;
    effect.Timer = effect.Duration = duration;
    effect.TickRate = tickRate;
    game.StatusEffects.push_back(&effect);
    target->OnStatusEffectAdded(&effect);
    return &effect;
}

Ref<StatusEffectInst> GameInst::AddStatusEffect(
    const Ref<ActorInst>& target, eAttrib attrib, float value, float duration, eStatusOperator op, float tickRate)
{
    const Ref<StatusEffectInst> effect = New<StatusEffectInst>();
    effect->Attrib = attrib;
    effect->Operator = op;
    return StartEffect(*this, target, *effect, value, duration, tickRate);
}

Ref<StatusEffectInst> GameInst::AddStatusEffect(const Ref<ActorInst>& target, eStatusEffect type, float damage, float duration,
    float tickRate, float pushBack, eDamageFlags flags, int sourceId)
{
    const Ref<StatusEffectInst> effect = New<StatusEffectInst>();
    effect->Type = type;
    effect->Operator = eStatusOperator::Mul;
    effect->PushBack = pushBack;
    effect->Flags = flags;
    effect->SourceId = sourceId;
    if (type == eStatusEffect::Freeze)
        Audio->PlayAtMostEvery(0.75f, eAudio::AbilityIceballSizzle);
    return StartEffect(*this, target, *effect, damage, duration, tickRate);
}

bool GameInst::HasStatusEffect(const Ref<ActorInst>& target, eStatusEffect effect) const
{
    return std::any_of(StatusEffects.begin(), StatusEffects.end(),
        [&](const Ref<StatusEffectInst>& other) { return other->Target == target && HasAnyFlag(other->Type, effect); });
}

bool GameInst::HasStatusEffect(const Ref<ActorInst>& target, eAttrib attrib) const
{
    return std::any_of(StatusEffects.begin(), StatusEffects.end(),
        [&](const Ref<StatusEffectInst>& other) { return other->Target == target && other->Attrib == attrib; });
}

bool GameInst::IsActorValid(const Ref<ActorInst>& actor) const
{
    return actor && actor->RefsValue;
}

void GameInst::TickStatusEffects(float dt)
{
    for (int i = StatusEffects.Count() - 1; i >= 0; --i) {
        if (i >= StatusEffects.Count())
            continue; // the last tick has removed several effects at once
        const Ref<StatusEffectInst> effect = StatusEffects[size_t(i)];
        const Ref<ActorInst> target = effect->Target;
        if (IsActorValid(target)) {
            if (effect->TickRate > 0 && (effect->TickTack -= dt) <= 0) {
                effect->TickTack = effect->TickRate;
                TickStatusEffect(*effect, *target);
            }
            effect->Timer -= dt;
            if (!effect->IsFinished())
                continue;
        }
        std::erase(StatusEffects, effect);
        Objects::Retire(*effect);
        if (IsActorValid(target))
            target->OnStatusEffectRemoved(effect);
    }
}

void GameInst::TickStatusEffect(StatusEffectInst& effect, ActorInst& target)
{
    if (effect.Attrib == eAttrib::CurrentHP) {
        if (&target == Player.Get())
            Player->HealUpPercent(effect.Value, {.FX = true});
        else
            target.ModHealth(effect.Value * target.GetMaxHealth());
        return;
    }
    DamageParams dp(effect.Value);
    dp.AttackerId = effect.SourceId;
    dp.Version = -1;
    dp.PushBackAmount = effect.PushBack;
    dp.Flags = effect.Flags | eDamageFlags::IgnoreHitStreak | eDamageFlags::IgnoreKO;
    if (target.TakeDamage(dp))
        ShowStatusTick(effect, target);
}

struct StatusTickLook {
    eStatusEffect Type;
    eAudio Sound;
    Color TextColor;
};
constexpr StatusTickLook StatusTickLooks[] = {
    {eStatusEffect::Freeze, eAudio::AbilityIceballSizzle, Colors::Cyan},
    {eStatusEffect::Burn, eAudio::AbilityFireballSizzle, Colors::Red},
    {eStatusEffect::Poison, eAudio::AbilityFireballSizzle, Colors::Green},
    {eStatusEffect::Electric, eAudio::AbilityStaticHit, Colors::Magenta},
};

// Returns a place for a number beside the actor's head, a little different each time.
static Vec3 BesideHead(const ActorInst& actor, float side)
{
    const Bounds body = actor.BodyBounds();
    return TopCenter(body) + Vec3(body.Extents.x * side + ZintRandom::PlusMinus(2), ZintRandom::PlusMinus(2), -body.Center.z);
}

void GameInst::ShowStatusTick(const StatusEffectInst& effect, ActorInst& target)
{
    if (effect.Type == eStatusEffect::Vampire) {
        const bool isShown = GameCode::CheckTime(LastVampireHealTime, VampireShowPause);
        Player->HealUpAmount(effect.Value * GameParams::VampireHealPercent, {.Text = isShown, .SFX = isShown, .FX = isShown});
    }
    StatusTickLook look{effect.Type, eAudio::None, Colors::White};
    for (const StatusTickLook& known : StatusTickLooks)
        if (known.Type == effect.Type)
            look = known;
    Audio->PlayAtMostEvery(TickSoundPause, look.Sound, 0.5f);
    DamageText::SpawnQuietly(effect.Value, BesideHead(target, -float(target.Facing())),
        {.Size = 7, .C1 = Colors::Yellow, .C2 = look.TextColor}, Cast<EnemyInst>(&target));
}

// Blasts

void GameInst::ExplosiveDamageV1(Vec2 sourcePos, float amount, float radius, eDamageFlags flags)
{
    DamageParams dp(amount);
    dp.KOChance = 1;
    dp.KOForce = {25, 500};
    dp.KOVariance = {1, 0.9f};
    dp.Flags = flags | eDamageFlags::IgnoreHitStreak;
    ExplosiveDamageV1(sourcePos, dp, radius, false);
}

// Calls the action with each living enemy within the radius. The action may remove enemies from the list, and cause more blasts.
template <class Action> static void ForEnemiesWithin(float x, float radius, Action action)
{
    const List<Ref<EnemyInst>>& enemies = GameCode::Game->Battle->Enemies;
    for (int i = 0; i < enemies.Count(); ++i) {
        const Ref<EnemyInst> enemy = enemies[size_t(i)];
        const float distance = enemy->Position().x - x;
        if (!enemy->IsDead() && std::abs(distance) <= radius)
            action(enemy, distance >= 0);
    }
}

void GameInst::ExplosiveDamageV1(Vec2 sourcePos, const DamageParams& dp, float radius, bool showDamageText)
{
    ForEnemiesWithin(sourcePos.x, radius, [&](const Ref<EnemyInst>& enemy, bool isRight) {
        DamageParams hit = dp;
        hit.KOForce.x = isRight ? dp.KOForce.x : -dp.KOForce.x;
        enemy->TakeDamage(hit);
        if (showDamageText)
            ShowDamageText(enemy, hit);
    });
}

void GameInst::ExplosiveDamageV2(Vec2 sourcePos, float radius, const DamageParams& dp, std::optional<Vec2> forceOverride)
{
    ForEnemiesWithin(sourcePos.x, radius, [&](const Ref<EnemyInst>& enemy, bool isRight) {
        const float side = isRight ? 1.f : -1.f;
        DamageParams hit = dp;
        if (dp.KOChance > 0)
            hit.KOForce = forceOverride
                ? *forceOverride
                : Vec2{side * float(ZintRandom::Inclusive(60, 80)), float(ZintRandom::Inclusive(280, 300))};
        if (dp.PushBackAmount > 0)
            hit.PushBackAmount = side * dp.PushBackAmount;
        if (enemy->TakeDamage(hit) && !hit.HasFlag(eDamageFlags::IgnoreDamageText))
            ShowDamageText(enemy, hit);
    });
}

void GameInst::ThrowTrainBomb()
{
    const Ref<SceneObject> view = GameCode::SpawnPrefab(AB::effects, "Grenade", Vec3(Player->Position()), Level->T);
    const Ref<GrenadeRefs> grenade = view ? Ref<GrenadeRefs>(view->Find<GrenadeRefs>()) : nullptr;
    if (!grenade)
        return;
    DamageParams dp(666);
    dp.KOChance = 1;
    dp.Flags = eDamageFlags::Forced | eDamageFlags::OneHitKill | eDamageFlags::IgnoreGoldDrop | eDamageFlags::IgnoreXP;

    const RoutineHandle spin
        = GameCode::Run(GameCode::RotateItWhileActive(&view->GetTransform(), ZintRandom::Inclusive(666.f, 666.6f)));
    const Ref<TriggerRefs> exit = Level->GetTrigger(eTriggerType::PlayerExit);
    const Ref<BounceJuice> flight = New<BounceJuice>();
    flight->Target = &view->GetTransform();
    flight->Flight = {.GroundY = exit ? exit->GetTransform().Position().y : Level->GroundY,
        .EnergyLoss = 0.8f,
        .Velocity = {10, float(ZintRandom::Inclusive(250, 275))}};
    flight->WaitTimeRange = {0.1f, 0.1f};
    flight->OnBounceCallback = [spin] { GameCode::Stop(spin); };
    flight->OnFinishedCallback
        = [grenade, dp](const Ref<BaseJuice>&) { GameCode::Game->BlowGrenade(grenade, TrainBombRadius, dp, TrainBombBlows); };
    GameCode::JuiceAddAndBegin(flight);
}

static void SpawnExplosion(Vec2 place)
{
    GameInst& game = *GameCode::Game;
    game.SpawnItem(eSpawnable::Explosion, place, {.Parent = game.Level->T});
    game.Camera->Shake(eCameraShake::SuperPowerful);
}

void GameInst::BlowGrenade(const Ref<GrenadeRefs>& grenade, float blowRadius, const DamageParams& dp, int blowCount)
{
    if (!grenade)
        return;
    const Vec2 place = grenade->GetTransform().Position2();
    GameCode::DestroyIt(Ref<Object>(&grenade->Owner()));
    const Vec2 force{float(ZintRandom::Sign() * ZintRandom::Inclusive(60, 80)), float(ZintRandom::Inclusive(325, 400))};
    ExplosiveDamageV2(place, blowRadius, dp, force);
    if (blowCount < 2) {
        SpawnExplosion(place);
        return;
    }
    for (int i = 0; i < blowCount; ++i)
        GameCode::RunDelayed(float(i) * 0.1f, [place] { SpawnExplosion(place + Random::InsideUnitCircle() * GrenadeScatter); });
}

// Numbers

void GameInst::ShowDamageText(const Ref<EnemyInst>& enemy, const DamageParams& dp)
{
    const Bounds body = enemy->BodyBounds();
    const float before = float(enemy->Facing()) * body.Extents.x;
    const Vec3 place = TopCenter(body) + Vec3(before + ZintRandom::PlusMinus(2), float(ZintRandom::Inclusive(15, 25)));
    DamageText::SpawnBlow(dp.DamageAmount, place, {.Size = 9}, enemy);
}

void GameInst::ShowDamageText(const Ref<ActorInst>& source, const DamageParams& dp, Vec2 hitTextPos, const Ref<EnemyInst>& victim)
{
    const bool isCritical = dp.HasFlag(eDamageFlags::Critical);
    Color color = isCritical ? Colors::Magenta : Colors::White;
    if (isCritical)
        Audio->PlayAtMostEvery(0.2f, eAudio::PlayerCriticalHit, 1.4f);
    else if (source && HasStatusEffect(source, eAttrib::ATK))
        color = Colors::Orange;
    if (source)
        hitTextPos.x += float(source->Facing()) * source->BodyBounds().Extents.x;
    const Vec3 place(hitTextPos.x + ZintRandom::PlusMinus(2), hitTextPos.y + ZintRandom::PlusMinus(2));
    const TextLook look{.Size = isCritical ? 13 : 8, .C1 = Colors::Yellow, .C2 = color, .Pop = isCritical ? 0.4f : 0.2f};
    const bool isOfPet = source && source != Player;
    (isOfPet ? DamageText::SpawnQuietly : DamageText::SpawnBlow)(dp.DamageAmount, place, look, victim);
}

void GameInst::ShowHealText(float healAmount)
{
    GameCode::UI->SpawnText(nullptr, "+" + GameCode::TEXT_K(healAmount), Player->T().Position(),
        {.Size = 7, .C2 = Colors::Green, .Duration = TextTime});
}
