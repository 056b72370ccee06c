#include "Combat/Player/PlayerInst.h"
#include "Combat/Abilities/AbilitySuper.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Actors/HitBoxes.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Combat/Projectiles/Ornaments.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Defs/AttackDef.h"
#include "Data/GameParams.h"
#include "Data/Texts/Texts.h"
#include "Data/ePickup.h"
#include "Frame/Globals.h"
#include "Frame/ZintResources.h"
#include "Game/Economy/GameAch.h"
#include "Game/Economy/GameQuests.h"
#include "Game/GameInst.h"
#include "Game/World/GameAudio.h"
#include "Game/World/GameCamera.h"
#include "Presentation/FloatingTexts/HitStreakText.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Screens/GameUI.h"
#include "Render/SpriteRenderer.h"
#include "Save/Records/SavedData.h"
#include "Util/GameExtensions.h"
#include "Util/GameMath.h"
#include "Util/ListPool.h"
#include "Util/ZintBoundsExtensions.h"
#include "Util/ZintListExtensions.h"
#include "Util/ZintMath.h"

constexpr float SuperSpeed = 0.5f;
constexpr float MasterySpeed = 1;
constexpr float SpecialFXTail = 0.2f;

constexpr float RisingFrom = 40; // a blow that lands this high shows a rising star

constexpr float ChargedShare = 0.5f; // share of the damage in each tick of the status effect that a weapon from the street causes
constexpr float ChargedTime = 4;

constexpr Vec2 StreakPlace{0.74f, 0.78f}; // of the view: at the side, above the shop signs and clear of the wave's own counters
constexpr int StreakSpread = 4;
constexpr int StreakFontSize = 22;

// Choosing the attack

const List<eAttackType>& PlayerInst::GetAttackSequence(List<List<eAttackType>>& sequences) const
{
    Shuffle(sequences);
    for (const List<eAttackType>& sequence : sequences)
        if (std::none_of(sequence.begin(), sequence.end(), [](eAttackType attack) { return AttackDef::Get(attack)->IsLocked(); }))
            return sequence;
    return EmptyList<eAttackType>::Value;
}

Ref<AttackDef> PlayerInst::GetInputAttack(eDirection tap)
{
    GameInst& game = *GameCode::Game;
    if (const eAttackType pickup = game.GetPickupAttack(); pickup != eAttackType::None)
        return AttackDef::Get(pickup);
    if (AttackIndex >= AttackSequence.Count()) {
        // If there is no enemy on that side, the fighter plays the sequence that the last shuffle put first.
        const bool hasTarget
            = bool(game.Battle->GetClosestEnemyInDirection(IsLeft(tap) ? eFacing::Left : eFacing::Right, Position().x));
        AttackSequence = hasTarget ? GetAttackSequence(Auto->PlayerSequences) : Auto->PlayerSequences.front();
        if (AttackSequence.empty())
            AttackSequence = {eAttackType::MidPunchLeft};
        AttackIndex = 0;
    }
    return AttackDef::Get(AttackSequence[size_t(AttackIndex++)]);
}

// The swing

void PlayerInst::StartAttack(const AttackDef& attack, eDirection tap, float snap)
{
    GameInst& game = *GameCode::Game;
    CurrentState = ePlayerState::Attacking;
    if (tap != eDirection::None)
        SetFacing(IsLeft(tap) ? eFacing::Left : eFacing::Right);
    const float facing = float(Facing());

    if (attack.EffectAnim != eAnimTag::Nothing)
        PlaySyncedAnimation(attack.EffectAnim);
    else
        SetSyncAnimator(false);
    if (attack.Type == eAttackType::FireBreath)
        HandleFireBreath();

    SetDamageContext(GetAttackDamage(attack));
    if (attack.AttackSFX != eAudio::None)
        game.Audio->PlayAtMostEvery(1, attack.AttackSFX, 0.75f);
    StateTimer = PlayAnimation(attack.AttackAnim,
        {.Speed = GetAttackSpeed(),
            .ResetPosition = true,
            .PositionMul = {facing, 1},
            .ColliderMul = attack.AttackColSize,
            .OnFrameEnter = [this](ZintAnimClip&, const ZintAnimFrame& frame, int) { OnAttackFrame(frame); }});

    if (attack.IsSpecial()) {
        if (!OverrideIgnoreDashFX) {
            DashFX(eDashType::SpecialAttack, StateTimer + SpecialFXTail);
            game.Audio->PlayAtMostEvery(0.1f, eAudio::SpecialAttackStart, 1.25f);
            game.Quests->Tick(eQuest::UseSpecialAttack, 1, QuestContext::Default());
        }
        game.SaveData->ModStat(eStat::CombosDone, 1);
    }
    OverrideIgnoreDashFX = false;

    ModX(snap * facing);
    if (HasAnyFlag(attack.DataFlags, eAttackFlags::CausesThrust))
        ModX(GameParams::PlayerAttackThrust * facing);
    if (!IsSuperActive())
        game.Audio->Play(eAudio::PlayerSwingMiss, 0.4f);
    LastAttack = AttackDef::Get(attack.Type);
}

float PlayerInst::GetAttackSpeed() const
{
    const float speed = Auto->IsDoingSequence() ? GameParams::PlayerAttackSpeedIdle : GameParams::PlayerAttackSpeedManual;
    const Ref<AbilitySuper> super = GetActiveSuper();
    return !super ? speed : speed + (super->Type == eAbility::Mastery ? MasterySpeed : SuperSpeed);
}

DamageParams PlayerInst::GetAttackDamage(const AttackDef& attack)
{
    GameInst& game = *GameCode::Game;
    DamageParams dp = attack.dp;
    if (dp.Version != -1)
        dp.UpdateVersion(); // an enemy who was hit by the last swing can be hit by this one
    dp.Flags |= eDamageFlags::AlignKOForce;

    float damage = GetDamage();
    TryCritDamage(damage, dp.Flags, 1);
    if (attack.SEDamageMul == 0)
        damage *= attack.DamageMul;
    else {
        const float intelligence = GetAttribValue(eAttrib::INT);
        dp.SEDamage = intelligence * attack.SEDamageMul;
        damage += intelligence * attack.DamageMul;
    }
    dp.DamageAmount = damage;

    if (game.IsMastery) {
        dp.Flags |= eDamageFlags::Forced | eDamageFlags::OneHitKill | eDamageFlags::IgnoreHitStreak
            | eDamageFlags::IgnoreDamageText | eDamageFlags::IgnoreGoldDrop;
        if (dp.Shake == eCameraShake::None)
            dp.Shake = eCameraShake::Standard;
    }
    dp.KOForce = OverrideKOForce ? *OverrideKOForce : GameCode::GetVarriedForce(dp.KOForce, dp.KOVariance);
    OverrideKOForce.reset();

    if (attack.PickupId > 0) {
        ModifyPickupDamage(ePickup(attack.PickupId), damage, dp);
        game.PickupUsed(ePickup(attack.PickupId));
    }
    return dp;
}

bool PlayerInst::TryCritDamage(float& damage, eDamageFlags& flags, float chanceMul) const
{
    if (!ZintRandom::RollChance(GetAttribValue(eAttrib::CritChance) * chanceMul))
        return false;
    damage += damage * GetAttribValue(eAttrib::CritPercent);
    flags |= eDamageFlags::Critical;
    return true;
}

void PlayerInst::ModifyPickupDamage(ePickup pickup, float damage, DamageParams& dp) const
{
    const auto addStatus = [&](eStatusEffect effect, float tickRate) {
        dp.SetStatusEffect(effect, damage * ChargedShare, ChargedTime, tickRate, 0, eDamageFlags::None, 0);
    };
    if (pickup == ePickup::Nuckles)
        addStatus(eStatusEffect::Poison, 1);
    else if (pickup == ePickup::Pepper)
        addStatus(eStatusEffect::Burn, 1);
    else if (pickup == ePickup::Electrix)
        addStatus(eStatusEffect::Electric, 0.25f);
}

const DamageParams& PlayerInst::SetDamageContext(DamageParams dp)
{
    dp.AttackerId = InstanceId();
    dp.AttackerFacing = float(Facing());
    if (const Ref<AbilitySuper> super = GetActiveSuper(); super && super->SEType != eStatusEffect::None)
        dp.SetStatusEffect(super->SEType, super->SEDamage, super->SEDuration, super->SETickRate, 0, eDamageFlags::None, 0);
    return DamageContext = dp;
}

// Frames of the fighter's clips

void PlayerInst::OnPlayerFrame(ZintAnimClip& clip, const ZintAnimFrame& frame, int index)
{
    UpdateGearSprites();
    rim.Tick(*Refs()); // other code may give the fighter a pose after his own tick
    if (IsOutlineActive)
        UpdateOutlineSprites(frame.Texture);
    const bool hitsAnew = frame.IsHitFrame()
        && (clip.HasTag(eAnimTag::HurricaneKick) || clip.HasTag(eAnimTag::Special_2) || clip.HasTag(eAnimTag::Special_3));
    if (const auto entered = GeneralFrameCallback) // the callback may start the next attack
        entered(clip, frame, index);
    if (hitsAnew)
        DamageContext.UpdateVersion();
}

// From the switch frame on, the next attack need not wait for the end of the clip.
void PlayerInst::OnAttackFrame(const ZintAnimFrame& frame)
{
    if (!IsAttacking() || CanAttack || !frame.HasFlag(eFrameFlags::SwitchFrame) || (Auto->IsDoingSequence() && !IsSuperActive()))
        return;
    CanAttack = true;
    CheckAutoAttackSeq();
}

// Hits

static Ref<Transform> contactStar; // of the last swing

// Shows a star behind the fist or foot, and in front of the crowd: one for each swing, however many enemies it hits.
static void ShowContact(const PlayerInst& fighter, int64_t swing)
{
    static int64_t lastSwing = 0;
    if (!fighter.IsAttacking() || !fighter.LastAttack || fighter.LastAttack->Contact == Vec2{}
        || std::exchange(lastSwing, swing) == swing)
        return;
    const Vec2 limb = fighter.LastAttack->Contact;
    if (contactStar)
        GameCode::DestroyIt(contactStar);
    contactStar = Ornaments::Show(limb.y > RisingFrom ? "Blow_Rising" : "Blow",
        fighter.Position() + limb * Vec2{float(fighter.Facing()), 1}, float(fighter.Facing()) < 0, fighter.RefsValue->T);
}

// Removes the star as soon as the fighter draws the fist or foot back.
static void EndContact(const PlayerInst& fighter)
{
    if (contactStar && !fighter.RefsValue->AttackBox->IsEnabled)
        GameCode::DestroyIt(std::exchange(contactStar, nullptr));
}

void PlayerInst::TickCollision()
{
    EndContact(*this);
    GameInst& game = *GameCode::Game;
    CollisionBox& attackBox = *RefsValue->AttackBox;
    if (!attackBox.IsEnabled || !game.CanCheckCollisions())
        return;
    DamageParams dp = DamageContext;
    const Bounds box = attackBox.Update();
    Ref<EnemyInst> victim; // the first one
    Vec2 textPos;
    GameCode::ForEnemiesIn(box, [&](const Ref<EnemyInst>& enemy, const Bounds& target) {
        dp.DamagePoint = ClampedPositionInBounds(box, target.Center.XY());
        if (!enemy->TakeDamage(dp))
            return;
        if (!victim) {
            victim = enemy;
            textPos = TopCenter(target).XY();
        }
        OnEnemyHit(enemy);
    });
    if (!victim)
        return;
    ShowContact(*this, dp.Version);
    if (!dp.HasFlag(eDamageFlags::IgnoreDamageText))
        game.ShowDamageText(this, dp, textPos, victim);
    if (!game.IsSubway && !dp.HasFlag(eDamageFlags::IgnoreHitStreak))
        CountHit();
}

void PlayerInst::CountHit()
{
    GameInst& game = *GameCode::Game;
    ++HitStreak;
    if (HitStreak > 1)
        SpawnHitStreakText();
    game.Ach->Tick(eAchType::ReachHitStreak, uint64_t(HitStreak));
    game.Quests->Tick(eQuest::ReachHitStreak, 1, QuestContext::Default().SetStreak(HitStreak));
    game.SaveData->SetStatIfHigher(eStat::HighestStreak, float(HitStreak));
}

void PlayerInst::SpawnHitStreakText()
{
    const Ref<HitStreakText> counter = GameCode::UI ? GameCode::UI->HitText : nullptr;
    if (!counter)
        return;
    Vec3 place = GameCode::Game->Camera->ViewportToWorldPoint(StreakPlace);
    place.y += float(ZintRandom::Inclusive(-StreakSpread, StreakSpread));
    counter->Begin(
        GameCode::TOKEN("x_hits", HitStreak), GameCode::GetUIPoint(place), true, Color::White(), Color::White(), StreakFontSize);
}

// The effect layer

void PlayerInst::SetSyncAnimator(bool value)
{
    Refs()->EffectR->SetEnabled(value);
    SyncAnimatorEnabled = value;
}

bool PlayerInst::PlaySyncedAnimation(eAnimTag tag, const std::string& animName)
{
    const bool isPlayed = (tag != eAnimTag::Nothing && SyncedAnimator.PlayByTag(tag))
        || (!animName.empty() && SyncedAnimator.PlayByName(animName));
    if (!isPlayed)
        return false;
    PlayerRefs& refs = *Refs();
    refs.EffectT->SetLocalPosition(refs.BodyT->LocalPosition());
    refs.EffectR->SetFlip(IsFlipped(), refs.EffectR->FlipY());
    SyncedAnimator.PositionOffsetMul.x = float(Facing());
    SyncedAnimator.Pause();
    SetSyncAnimator(true);
    return true;
}

void PlayerInst::TickAnimations(float dt)
{
    BodyAnim.Tick(dt);
    if (!SyncAnimatorEnabled)
        return;
    SpriteRenderer& effect = *Refs()->EffectR;
    effect.SetFlip(IsFlipped(), effect.FlipY());
    SyncedAnimator.Speed = BodyAnim.Speed;
    SyncedAnimator.SetFrame(BodyAnim.FrameIndex);
}

void PlayerInst::CheckSyncAnimation()
{
    const bool holdsBat = GameCode::Game->SaveData->NextPickup() == ePickup::BaseballBat
        || (LastAttack && LastAttack->PickupId == int(ePickup::BaseballBat));
    if (holdsBat ? !SyncBatAnim() : !LastAttack || LastAttack->EffectAnim == eAnimTag::Nothing)
        SetSyncAnimator(false);
}

bool PlayerInst::SyncBatAnim()
{
    for (const eAnimTag move : {eAnimTag::Run, eAnimTag::Slide, eAnimTag::Idle, eAnimTag::Walk})
        if (BodyAnim.IsPlayingTag(move))
            return PlaySyncedAnimation(eAnimTag::Pickup_1 | move);
    return BodyAnim.IsPlayingTag(eAnimTag::Pickup_1) && PlaySyncedAnimation(eAnimTag::Pickup_1 | eAnimTag::Attack);
}

void PlayerInst::HandleFireBreath()
{
    GameCode::Game->SpawnItem(eSpawnable::FireBreath, Vec2{},
        {.RelativeTo = Space::Self,
            .Parent = RefsValue->BodyT,
            .FadeOutDelay = 0.5f,
            .FadeOutDuration = 0.25f,
            .SortOrder = Refs()->EffectR->SortingOrder() + 1,
            .IsFlipped = IsFlipped()});
}
