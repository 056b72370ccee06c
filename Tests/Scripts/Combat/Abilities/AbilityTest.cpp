#include "Combat/Abilities/AbilityBoomBox.h"
#include "Combat/Abilities/AbilitySuper.h"
#include "Combat/Abilities/AbilityThrowBall.h"
#include "Combat/Abilities/AbilityThrowCucumber.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Actors/StatusEffectInst.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Pets/PetInst_Real.h"
#include "Combat/Player/PlayerAutoInst.h"
#include "Combat/Player/PlayerInst.h"
#include "Combat/Projectiles/ProjectileInst.h"
#include "Combat/Projectiles/SpawnableInst.h"
#include "Data/Colors.h"
#include "Data/Defs/AbilityDef.h"
#include "Data/Defs/PetDef.h"
#include "Data/GameData.h"
#include "Data/GameParams.h"
#include "Game/Scenes/SceneTest.h"
#include "Game/Views/PickupRefs.h"
#include "Game/Views/SpawnableRefs.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Juice/Juice.h"
#include "Presentation/Views/UICmpBarRefs.h"
#include "Presentation/Views/UIHudAbilityRefs.h"
#include "Presentation/Views/UIRootRefs.h"
#include "Render/SpriteRenderer.h"
#include "Situation/Sparring.h"
#include "UI/Run/UIGameOver.h"

namespace {

struct AbilityTest : SceneTest {
    static PlayerInst& Fighter() { return *Game().Player; }
    static PetInst_Real& Pet() { return *Cast<PetInst_Real>(Game().Pet); }

    void Begin(ePet pet = ePet::None)
    {
        Start({.GearLevel = 20, .Pet = pet});
        Play(0.2f);
    }
    // Plays until isThere() is true. The fighter does nothing by himself during that time.
    [[nodiscard]] static bool SparUntil(const std::function<bool()>& isThere, float mostSeconds = 10)
    {
        const auto step = [&] {
            Sparring::HoldFighter();
            if (UI().IsLastElementActive(eUIElement::SpecialOffer)) // the cucumber's pup opens this offer
                UI().GetActiveElement()->Close();
            return isThere();
        };
        return TapOnUntil(step, mostSeconds);
    }
    static void Spar(float seconds)
    {
        (void)SparUntil([] { return false; }, seconds);
    }
    static List<Ref<ProjectileInst>> Flying(eProjectile type)
    {
        List<Ref<ProjectileInst>> found = Game().Projectiles;
        std::erase_if(found, [=](const Ref<ProjectileInst>& proj) { return proj->Type != type; });
        return found;
    }
};

enum class eMishap { None, Death, Cutscene, NewStreet };

// Tries each ability and each pet's attack, with everything that can interrupt it.
struct EveryMoveTest : AbilityTest, testing::WithParamInterface<std::string> {
    static bool IsPet() { return FindEnum<ePet>(GetParam()).has_value(); }
    static bool IsOver() { return IsPet() ? Pet().State != ePetState::DoingAbility : !Fighter().GetActiveAbility(); }

    static void Suffer(eMishap mishap)
    {
        if (mishap == eMishap::Death) {
            Fighter().SetAttribValue(eAttrib::DodgeChance, -1);
            Kill(Fighter());
            ASSERT_TRUE(TapOnUntil([] { return UI().IsLastElementActive(eUIElement::GameOver); }, 20));
            Screen<UIGameOver>(eUIElement::GameOver).HasClickedPlayAgain = true;
        } else if (mishap == eMishap::Cutscene) {
            Game().PushCutscene();
            const Vec2 place = Fighter().Position();
            Play(1);
            EXPECT_EQ(Fighter().Position(), place);
            Game().PopCutscene();
        } else if (mishap == eMishap::NewStreet) {
            Game().GotoLevel(Game().CurrentLevel() == eLevel::Park ? eLevel::Midtown : eLevel::Park);
            const Vec2 entry = Fighter().Position();
            Sparring::ClearStreet();
            Spar(0.5f);
            EXPECT_EQ(Fighter().Position(), entry);
        }
    }

    static void ExpectAllAsBefore()
    {
        ExpectPlaying();
        Sparring::ClearStreet();
        EXPECT_TRUE(
            SparUntil([] { return !Game().IsTinted() && !Fighter().IsInvincible() && Game().GetGlobalTimeScale() == 1; }, 4));
        EXPECT_TRUE(SparUntil([] { return Game().Camera->FollowPercent == GameCamera::OriginalFollowPercent; }, 3));
        EXPECT_FALSE(Fighter().IsDoingAbility());
        EXPECT_FALSE(Fighter().RefsValue->BodyR->FlipY());
        EXPECT_FALSE(Fighter().IsOutlineActive);
        EXPECT_NEAR(Fighter().Position().y, Game().Level->GroundY, 0.01f);
        if (!IsPet())
            return;
        EXPECT_TRUE(SparUntil([] { return !Pet().IsOffScreen(); }, 3));
        EXPECT_NEAR(Pet().Position().y, Game().Level->GroundY, 0.01f);
        EXPECT_TRUE(Pet().RefsValue->ShadowR->IsLive());
        EXPECT_EQ(Pet().RefsValue->ShadowT->LocalPosition().y, 0);
    }
};

TEST_P(EveryMoveTest, StartsHurtsAndEndsWhateverHappens)
{
    Begin();
    const std::pair<eMishap, eFacing> cases[] = {{eMishap::None, eFacing::Right}, {eMishap::None, eFacing::Left},
        {eMishap::Cutscene, eFacing::Right}, {eMishap::NewStreet, eFacing::Left}, {eMishap::Death, eFacing::Right}};
    for (const auto& [mishap, facing] : cases) {
        SCOPED_TRACE(fmt::format("mishap {}, facing {}", int(mishap), int(facing)));
        const List<Ref<EnemyInst>> crowd = Sparring::Begin(GetParam(), facing);
        ASSERT_TRUE(SparUntil([] { return !IsOver(); }, 2));
        const auto isHurt = [](const Ref<EnemyInst>& enemy) { return enemy->Health < enemy->GetMaxHealth(); };
        bool hasHurt = false;
        if (mishap == eMishap::None) {
            EXPECT_TRUE(SparUntil([&] { return (hasHurt |= std::ranges::any_of(crowd, isHurt)) || (IsPet() && IsOver()); }, 4));
            EXPECT_TRUE(hasHurt);
        } else {
            Spar(0.2f);
            Suffer(mishap);
        }
        if (const Ref<AbilitySuper> super = Fighter().GetActiveSuper()) // shortens the super, which takes long
            super->AbilityEffect->Timer = std::min(super->AbilityEffect->Timer, 2.f);
        ASSERT_TRUE(SparUntil(IsOver, 25));
        ExpectAllAsBefore();
    }
}
INSTANTIATE_TEST_SUITE_P(Fight, EveryMoveTest, testing::ValuesIn(Sparring::Moves()), [](const auto& info) { return info.param; });

TEST_F(AbilityTest, ASlotCoolsDownAndOnlyASuperLetsAnotherOneIn)
{
    Begin();
    for (const eAbility ability : {eAbility::Shurikens, eAbility::Fireball, eAbility::PathOfTheTiger})
        Game().EquipAbility(ability);
    UIHud::SetDirty();
    const List<Ref<EnemyInst>> crowd = Sparring::GatherCrowd();
    Spar(0.1f);
    const auto cooldown = [](eAbilityTier tier) { return Save().GetAbilityByTier(tier)->Timer->Value; };
    const auto fire = [](eAbilityTier tier) { Game().UseAbilitySlot(*UI().Hud->GetAbilitySlot(tier), false); };
    fire(eAbilityTier::Mind);
    EXPECT_EQ(cooldown(eAbilityTier::Mind), 45 * Fighter().GetAttribValue(eAttrib::AbilityCooldownMul));
    fire(eAbilityTier::Super);
    EXPECT_FALSE(Fighter().IsSuperActive());
    EXPECT_TRUE(Flying(eProjectile::Fireball).empty()) << "it leaves at the second hit frame";
    ASSERT_TRUE(SparUntil([] { return !Fighter().GetActiveAbility(); }));
    EXPECT_EQ(Flying(eProjectile::Fireball).size(), 1u);

    fire(eAbilityTier::Super);
    EXPECT_EQ(Game().BattleTimeScale, 0);
    ASSERT_TRUE(SparUntil([] { return Game().IsTinted() && !Fighter().IsDoingAbility(); }));
    fire(eAbilityTier::Fist);
    EXPECT_TRUE(Fighter().IsAbilityActive(eAbility::Shurikens));
}

TEST_F(AbilityTest, ANewOneStaysInItsSlotThoughThePlayerQuitsOrTheGameIsKilled)
{
    for (const bool isKilled : {false, true}) {
        Start({.PlayerLevel = 3});
        Game().ForceLevelUp();
        Game().SaveGame(false); // as at the end of a wave
        const Ref<AbilityDef> ability = GameCode::Datas->Abilities->GetAtPlayerLevel(4);
        const auto isEquipped = [&] { return Save().GetAbilityByTier(ability->Tier)->Id == ability->Id; };
        if (isKilled)
            ASSERT_TRUE(PlayUntil(isEquipped, 5));
        Play(0.1f);
        Game().IsSaveHeld = isKilled;
        StartAgain(Situation::QuietDay());
        EXPECT_TRUE(isEquipped()) << isKilled;
    }
}

TEST_F(AbilityTest, TheShadowKickEndsWhereItBeganAlsoWhenTheCameraRunsAhead)
{
    Begin();
    Sparring::ClearStreet();
    for (const float follow : {GameCamera::OriginalFollowPercent, 0.9f}) {
        Spar(1);
        const Vec2 start = Fighter().Position();
        Game().Camera->SetFollow(follow);
        ASSERT_TRUE(Fighter().UseAbilityByType(eAbility::ShadowKick));
        EXPECT_TRUE(SparUntil([] { return !Fighter().IsDoingAbility(); }, 2));
        EXPECT_EQ(Game().Camera->FollowPercent, follow);
        if (follow == GameCamera::OriginalFollowPercent)
            EXPECT_EQ(Fighter().Position(), start);
    }
}

TEST_F(AbilityTest, StrikesFallWhereTheyBelong)
{
    Begin();
    Sparring::ClearStreet();
    const auto placesOf = [](eAbility ability, eSpawnable strike) {
        std::vector<float> offsets;
        std::set<int> seen;
        Fighter().UseAbilityByType(ability);
        EXPECT_TRUE(SparUntil([&] {
            for (const Ref<SpawnableInst>& item : Game().SpawnList)
                if (item->Type == strike && item->Refs && seen.insert(item.Id()).second)
                    offsets.push_back(std::round(item->Refs->T->Position().x - Fighter().Position().x));
            return !Fighter().IsDoingAbility();
        }));
        return offsets;
    };
    Spar(0.1f);
    Fighter().SetFacing(eFacing::Left);
    EXPECT_EQ(placesOf(eAbility::Lightning, eSpawnable::Lightning_Strike), (std::vector<float>{-64, 64, -128, 128}));
    EXPECT_EQ(placesOf(eAbility::IceStrike, eSpawnable::Ice_Strike), (std::vector<float>{126, -126, 84, -84, 42, -42}));
    EXPECT_EQ(Fighter().Facing(), eFacing::Left);
    EXPECT_FALSE(Fighter().IsInvincible());
    Spar(0.2f);
    EXPECT_EQ(Flying(eProjectile::IceSpike).size(), 6u);
}

TEST_F(AbilityTest, ASceneIsNotDisturbedByWhatTheFighterWasDoing)
{
    Begin();
    for (const eAbility ability : {eAbility::Lightning, eAbility::IceStrike, eAbility::DashForward}) {
        SCOPED_TRACE(EnumName(ability));
        Sparring::ClearStreet();
        Spar(1);
        Fighter().SetFacing(eFacing::Right);
        const Ref<EnemyInst> enemy = Game().Battle->SpawnEnemy(eEnemy::Zombie, 60, Fighter().Position() + Vec2{100, 0});
        enemy->SetIdle(eAnimTag::Nothing, 10);
        ASSERT_TRUE(Fighter().UseAbilityByType(ability, enemy->InstanceId(), 1));
        if (ability == eAbility::DashForward)
            Spar(0.1f);
        else
            ASSERT_TRUE(SparUntil([] { return Fighter().Facing() == eFacing::Left; }, 2));
        Game().PushCutscene();
        EXPECT_EQ(Fighter().Facing(), eFacing::Right);
        Fighter().PlayAnimation(eAnimTag::Idle_3);
        const Vec2 place = Fighter().Position();
        for (int frame = 0; frame < 90; ++frame) {
            Play(Clock::FrameSeconds);
            ASSERT_EQ(Fighter().Facing(), eFacing::Right);
            ASSERT_TRUE(Fighter().BodyAnim.IsPlayingTag(eAnimTag::Idle_3));
        }
        EXPECT_EQ(Fighter().Position(), place);
        Game().PopCutscene();
    }
}

TEST_F(AbilityTest, AllThatRunsEndsAtOnceAndNothingOfItStays)
{
    Begin();
    Sparring::ClearStreet();
    const float attack = Fighter().GetDamage();
    ASSERT_TRUE(Fighter().UseAbilityByType(eAbility::PathOfTheTiger));
    ASSERT_TRUE(SparUntil([] { return !Fighter().IsDoingAbility(); }));
    const Vec2 start = Fighter().Position();
    ASSERT_TRUE(Fighter().UseAbilityByType(eAbility::ShadowKick));
    Spar(0.3f);
    Fighter().KillActiveAbility();
    EXPECT_FALSE(Fighter().GetActiveAbility());
    Spar(0.3f);
    EXPECT_EQ(Fighter().Position(), start);
    EXPECT_EQ(Fighter().GetDamage(), attack);
    EXPECT_EQ(Fighter().SpeedBoost, 0);
}

TEST_F(AbilityTest, TheBoomBoxIsSteeredAndTakesItsChargesAlong)
{
    Begin();
    Save().PickupUses = {ePickup::Pepper};
    Sparring::Begin("BoomBox", eFacing::Right);
    ASSERT_TRUE(SparUntil([] { return Fighter().RefsValue->BodyR->FlipY(); }));
    const Ref<AbilityBoomBox> spin = Cast<AbilityBoomBox>(Fighter().GetActiveAbility());
    spin->Velocity = 460;
    spin->Move(1.15f);
    EXPECT_EQ(spin->Velocity, 500);
    spin->Velocity = -100;
    Spar(1);
    EXPECT_EQ(spin->Velocity, 0);

    Fighter().SetHealth(1); // a cucumber that the fighter cannot throw heals him once
    Game().SpawnPickup(ePickup::Cucumber, Vec3(Fighter().Position()));
    Play(0.05f);
    EXPECT_GT(Fighter().GetHealthPercent(), 0.5f);
    Fighter().SetHealth(Fighter().GetMaxHealth() / 2);
    Play(0.05f);
    EXPECT_LE(Fighter().GetHealthPercent(), 0.5f);
    Game().KillActivePickups();

    EXPECT_TRUE(SparUntil([&] { return spin->IsFinished(); }, 10));
    EXPECT_EQ(Save().PickupUses, List<ePickup>{ePickup::Pepper});
}

TEST_F(AbilityTest, TheSpinOutlivesAMoveThatEndsMeanwhile)
{
    Begin();
    Sparring::ClearStreet();
    for (const float seconds : {0.05f, 1.f}) { // during the sweep, and while the fighter spins on his head
        SCOPED_TRACE(seconds);
        ASSERT_TRUE(Fighter().UseAbilityByType(eAbility::Lightning));
        ASSERT_TRUE(Fighter().UseAbilityByType(eAbility::BoomBox));
        Game().PickupActivate(*Save().GetPickup(ePickup::BoomBox));
        Spar(seconds);
        Fighter().KillActiveAbility(eAbility::Lightning);
        Fighter().DoneAbility();
        EXPECT_TRUE(SparUntil([] { return Fighter().IsDoingAbility() && Fighter().RefsValue->BodyR->FlipY(); }, 1));
        EXPECT_TRUE(SparUntil([] { return !Fighter().IsAbilityActive(eAbility::BoomBox); }, 11));
        EXPECT_FALSE(Fighter().RefsValue->BodyR->FlipY());
    }
}

TEST_F(AbilityTest, ABallFallsWhenItsThrowerDoes)
{
    Begin();
    Sparring::ClearStreet();
    const Ref<PickupRefs> ball = Game().SpawnPickup(ePickup::BasketBall, Vec3(Fighter().Position()));
    ball->ThrowTarget = &SceneObject::Create("Hoop")->GetTransform();
    Fighter().ThrowBall(ball);
    Spar(0.2f);
    EXPECT_GT(ball->BodyT->Position().y, Fighter().Position().y + 20);
    Fighter().KillActiveAbility();
    EXPECT_TRUE(SparUntil([&] { return ball->BodyT->Position().y < Fighter().Position().y + 1; }, 1));
    EXPECT_TRUE(SparUntil([&] { return !ball; }, 5));
}

TEST_F(AbilityTest, AShadowThatIsFadingOutCanBeShownAgain)
{
    Begin();
    const Ref<SpriteRenderer> shadow = Fighter().RefsValue->ShadowR;
    Fighter().SetRenderer(eActorRenderer::Shadow, false, {.Fade = true});
    Spar(0.1f);
    Fighter().SetRenderer(eActorRenderer::Shadow, true, {.Fade = true});
    Spar(0.5f);
    EXPECT_TRUE(shadow->Owner().IsActive());
    EXPECT_GT(shadow->GetColor().a, 0);
    Fighter().SetRenderer(eActorRenderer::Shadow, true, {.Fade = true});
    Fighter().SetRenderer(eActorRenderer::Shadow, false, {.Fade = true});
    Spar(0.5f);
    EXPECT_FALSE(shadow->Owner().IsActive());
}

TEST_F(AbilityTest, TheDunkLeavesNothingBehind)
{
    Begin();
    Sparring::ClearStreet();
    Spar(0.1f);
    const int bars = UI().RootRefs->CmpParent->ChildCount();
    const Ref<PickupRefs> ball = Game().SpawnPickup(ePickup::BasketBall, Vec3(Fighter().Position()));
    ball->IsPicked = true;
    const Ref<Transform> hoop = &SceneObject::Create("Hoop")->GetTransform();
    hoop->SetPosition(Vec3(Fighter().Position() + Vec2{100, 70}));
    GameCode::Run(AbilityThrowBall::ThrowBallCR(ball, hoop, true));
    EXPECT_TRUE(SparUntil([&] { return UI().RootRefs->CmpParent->ChildCount() > bars; }));
    EXPECT_TRUE(Game().Battle->Enemies.empty());
    EXPECT_TRUE(SparUntil([&] { return !ball && UI().RootRefs->CmpParent->ChildCount() == bars; }));
    EXPECT_EQ(Game().GetGlobalTimeScale(), 1);
}

TEST_F(AbilityTest, TheStreetMayChangeAtAnyMomentOfADunk)
{
    Begin();
    for (const float seconds : {0.1f, 0.5f, 1.2f, 1.8f, 2.6f}) {
        Sparring::ClearStreet();
        const Ref<PickupRefs> ball = Game().SpawnPickup(ePickup::BasketBall, Vec3(Fighter().Position()));
        ball->IsPicked = true;
        const Ref<Transform> hoop = &SceneObject::Create("Hoop")->GetTransform();
        hoop->SetPosition(Vec3(Fighter().Position() + Vec2{100, 70}));
        GameCode::Run(AbilityThrowBall::ThrowBallCR(ball, hoop, true));
        Spar(seconds);
        Game().GotoLevel(Game().CurrentLevel() == eLevel::Park ? eLevel::Midtown : eLevel::Park);
        Sparring::ClearStreet();
        Spar(1.5f);
        EXPECT_EQ(Game().GetGlobalTimeScale(), 1) << seconds;
    }
}

TEST_F(AbilityTest, ASuperEndsWithABlowAndGivesItsStrengthBack)
{
    Begin();
    Sparring::ClearStreet();
    const float attack = Fighter().GetDamage();
    Fighter().UseAbilityByType(eAbility::PathOfTheTiger);
    const Ref<AbilitySuper> super = Fighter().GetActiveSuper();
    ASSERT_TRUE(SparUntil([&] { return super->AbilityEffect->Timer < 0.1f; }, 25));
    EXPECT_GT(Fighter().GetDamage(), attack);
    const auto standAt = [](float offset) {
        const Ref<EnemyInst> enemy = Game().Battle->SpawnEnemy(eEnemy::Zombie, 60, Fighter().Position() + Vec2{offset, 0});
        enemy->SetIdle(eAnimTag::Nothing, 10);
        return enemy;
    };
    const Ref<EnemyInst> near = standAt(-90), far = standAt(110);
    Spar(1);
    EXPECT_LT(near->Health, near->GetMaxHealth());
    EXPECT_EQ(far->Health, far->GetMaxHealth());
    EXPECT_EQ(Fighter().GetDamage(), attack);
}

TEST_F(AbilityTest, AWeaponIsTakenOnceTheMoveHasLanded)
{
    Begin();
    const auto countStrikes = [](eAbility ability, bool isWeaponThere) {
        Sparring::ClearStreet();
        Spar(1);
        Fighter().UseAbilityByType(ability);
        if (isWeaponThere)
            Game().SpawnPickup(ePickup::Pepper, Vec3(Fighter().Position() + Vec2{20, 8}));
        std::set<int> strikes;
        EXPECT_TRUE(SparUntil([&] {
            for (const Ref<ProjectileInst>& strike : Game().Projectiles)
                strikes.insert(strike.Id());
            return !Fighter().IsDoingAbility();
        }));
        return strikes.size();
    };
    for (const eAbility ability : {eAbility::PowerSlide, eAbility::EarthShatter}) {
        SCOPED_TRACE(EnumName(ability));
        const size_t strikes = countStrikes(ability, false);
        EXPECT_GT(strikes, 1u);
        EXPECT_EQ(countStrikes(ability, true), strikes);
        EXPECT_TRUE(SparUntil([] { return Save().NextPickup() == ePickup::Pepper && Game().IsCutscene(); }, 0.1f));
        EXPECT_TRUE(SparUntil([] { return Game().IsPlaying(); }, 2));
        Save().PickupUses.clear();
    }
}

TEST_F(AbilityTest, AWeaponLeavesTheSuperItsOutline)
{
    Begin();
    Sparring::ClearStreet();
    ASSERT_TRUE(Fighter().UseAbilityByType(eAbility::PathOfTheTiger));
    ASSERT_TRUE(SparUntil([] { return !Fighter().IsDoingAbility(); }));
    const auto outline = [] { return Fighter().Refs()->OutlineR[0]->GetColor().WithAlpha(1); };
    const Color own = outline();
    Game().SpawnPickup(ePickup::Pepper, Vec3(Fighter().Position()));
    ASSERT_TRUE(SparUntil([&] { return outline() != own; }, 1));
    ASSERT_TRUE(SparUntil([] { return Game().IsPlaying(); }, 2));
    EXPECT_TRUE(Fighter().IsOutlineActive);
    EXPECT_EQ(outline(), own);
}

TEST_F(AbilityTest, AFighterWhoGlowsFromAHitGetsHisOwnColourAgain)
{
    Begin();
    Sparring::ClearStreet();
    const PlayerRefs& refs = *Fighter().Refs();
    const auto expectAll = [&refs](Color color) {
        for (const Ref<SpriteRenderer>& layer : {refs.BodyR, refs.TopR, refs.MidR, refs.LowR})
            EXPECT_EQ(layer->GetColor(), color);
    };
    const auto beHit = [] {
        Fighter().SetAttribValue(eAttrib::DodgeChance, -1);
        Fighter().FlickerLastTime = Game().FrameTime; // a flicker would end the glow
        Fighter().TakeDamage(DamageParams(Fighter().Health / 2));
        Play(0.05f);
        EXPECT_LT(Fighter().BodyColor().g, 0.9f);
    };
    beHit();
    Fighter().HealUpPercent(0.2f, {.FX = true});
    Play(1.5f);
    expectAll(Colors::White);

    beHit();
    ASSERT_TRUE(Fighter().UseAbilityByType(eAbility::PathOfTheTiger));
    Play(0.8f);
    expectAll(Colors::Black);
    ASSERT_TRUE(SparUntil([] { return !Fighter().IsDoingAbility(); }));
    expectAll(Colors::White);
}

TEST_F(AbilityTest, TheCucumbersSceneClosesWithoutItsPup)
{
    Begin();
    const List<Ref<EnemyInst>> crowd = Sparring::Begin("ThrowCucumber", eFacing::Right);
    ASSERT_TRUE(SparUntil([] { return Game().GetGlobalTimeScale() == 0.25f; }));
    Cast<AbilityThrowCucumber>(Fighter().GetActiveAbility())->Pup->DestroySelf();
    ExpectPlaying();
    Spar(2);
    EXPECT_FALSE(Game().IsTinted());
    for (const Ref<EnemyInst>& enemy : Game().Battle->Enemies)
        EXPECT_GT(enemy->BodyColor().r, 0.5f);
}

// Pets

TEST_F(AbilityTest, EveryPetBitesWithEachOfItsAttacks)
{
    Begin();
    for (int type = 1; type < int(ePet::Count); ++type) {
        Sparring::ClearStreet();
        Save().UnlockPet(ePet(type));
        Game().SetEquippedPet(ePet(type));
        for (const PetAttackInfo& attack : Pet().Data->AttackInfos) {
            SCOPED_TRACE(fmt::format("{}, attack {}", EnumName(ePet(type)), attack.Variant));
            Sparring::ClearStreet();
            Pet().SetPosition(Fighter().Position());
            Pet().SetFacing(eFacing::Right);
            const Ref<EnemyInst> enemy = Game().Battle->SpawnEnemy(eEnemy::Zombie, 20, Pet().Position());
            enemy->SetIdle(eAnimTag::Nothing, 10);
            enemy->ModX(
                enemy->RefsValue->HitBox->Update().Extents.x + Pet().RefsValue->HitBox->Update().Extents.x + attack.Range - 0.5f);
            Pet().Target = enemy;
            Pet().LastAttackInfo = &attack;
            Pet().SetState(ePetState::Attack);
            Pet().AttackDirect(attack.Variant);
            Pet().StateTimer = 10;
            EXPECT_TRUE(SparUntil([&] { return enemy->Health < enemy->GetMaxHealth(); }, 1.5f)) << "at the end of its range";
        }
    }
}

TEST_F(AbilityTest, APetKeepsUpAndLendsItsBonusOnlyWhileItIsThere)
{
    Begin();
    const float alone = Fighter().GetMaxHealth();
    EXPECT_EQ(Game().Pet->Position(), Vec2{});
    EXPECT_EQ(Game().Pet->BodySortOrder(), 0);
    Save().UnlockPet(ePet::Pup);
    Game().SetEquippedPet(ePet::Pup);
    EXPECT_GT(Fighter().GetMaxHealth(), alone);

    Sparring::ClearStreet();
    Pet().ModX(-2000);
    EXPECT_TRUE(SparUntil([] { return std::abs(Pet().Position().x - Fighter().Position().x) < 60; }, 3));
    const Ref<ActorRefs> view = Pet().RefsValue;
    Game().SetEquippedPet(ePet::None);
    Play(0.1f);
    EXPECT_FALSE(view);
    EXPECT_EQ(Fighter().GetMaxHealth(), alone);
    EXPECT_LE(Fighter().Health, alone);
}

TEST_F(AbilityTest, AnElfGrindsOnWhileSomebodyStandsInHisWay)
{
    Begin(ePet::Elf);
    Fighter().SetInvincible(60);
    for (const float side : {1.f, -1.f}) {
        Sparring::ClearStreet();
        const Vec2 start = Fighter().Position() - Vec2{100 * side, 0};
        for (const float offset : {80.f, 55.f, 30.f}) {
            Pet().Target = Game().Battle->SpawnEnemy(eEnemy::Zombie, 60, start + Vec2{offset * side, 0});
            Pet().Target->SetIdle(eAnimTag::Nothing, 10);
        }
        Pet().SetPosition(start);
        Pet().SetFacing(eFacing(side));
        ASSERT_TRUE(Pet().DoAbility());
        EXPECT_TRUE(SparUntil([] { return Pet().AbilityCounter1 > 1; }, 1.5f)) << side;
        EXPECT_GT((Pet().Position().x - start.x) * side, 50);
        ASSERT_TRUE(SparUntil([] { return Pet().State != ePetState::DoingAbility; }, 3));
    }
}

TEST_F(AbilityTest, ADragonThatFindsNobodyComesUpBesideTheFighter)
{
    Begin();
    Sparring::Begin("Dragon", eFacing::Right);
    ASSERT_TRUE(SparUntil([] { return !Pet().RefsValue->IsLive(); }));
    Sparring::ClearStreet();
    ASSERT_TRUE(SparUntil([] { return Pet().RefsValue->IsLive(); }, 1.5f));
    EXPECT_EQ(Pet().Position().x, Fighter().Position().x - 32);
    EXPECT_TRUE(Flying(eProjectile::WaterGeyser).empty());
}

}
