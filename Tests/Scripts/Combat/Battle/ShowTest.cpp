#include "Game/Scenes/SceneTest.h"
#include "Combat/Actors/CollisionBox.h"
#include "Combat/Battle/GameBattle.h"
#include "Combat/Player/PlayerInst.h"
#include "Data/Defs/GearDef.h"
#include "Data/Defs/WaveDef.h"
#include "Game/World/GameLevel.h"
#include "Presentation/Juice/BounceJuicePool.h"
#include "Render/SpriteRenderer.h"
#include "Situation/Sparring.h"

namespace {

using ShowTest = SceneTest;

TEST_F(ShowTest, BossesAndMinibossesComeOnceWhenTheyAreCalledByEveryEntrance)
{
    for (const eWaveType type : {eWaveType::Miniboss, eWaveType::Boss})
        for (const eBossEntrance entrance : {eBossEntrance::Container, eBossEntrance::JumpDown}) {
            Start({.GearLevel = 40});
            GameBattle& battle = *Game().Battle;
            battle.BossEntrance = battle.MinibossEntrance = entrance;
            battle.SetWave(battle.GetWaveIndex(0, [=](const WaveDef& wave) { return wave.Type == type; }), 0, -1, true);
            battle.TriggerBOMB();
            battle.TriggerBOMB();
            ASSERT_TRUE(TapOnUntil([&] { return battle.IsFightingBOMB() && Game().IsPlaying(); }, 30));
            ExpectPlaying();
            EXPECT_EQ(std::ranges::count_if(battle.Enemies, [](const Ref<EnemyInst>& enemy) { return enemy->IsBOMB(); }), 1);
        }
}

TEST_F(ShowTest, AMinibossWhoseBodyIsGoneStillLeavesHisChest)
{
    Start({.GearLevel = 40});
    Sparring::ClearStreet();
    const Ref<EnemyInst> miniboss = Game().Battle->SpawnMiniboss();
    Game().KillEnemy(miniboss);
    Play(0.1f);
    Game().RunCutscene(Game().Battle->OnMinibossDeathCR(miniboss));
    EXPECT_TRUE(PlayUntil([] { return UI().IsLastElementActive(eUIElement::Rewards); }, 10));
    EXPECT_TRUE(TapOnUntil([] { return Game().IsPlaying(); }));
}

TEST_F(ShowTest, TheGrenadeThatIsLeftBehindClearsTheStreet)
{
    Start();
    Sparring::GatherCrowd();
    Game().PushCutscene();
    Game().ThrowTrainBomb();
    EXPECT_TRUE(PlayUntil([] { return !Game().Battle->HasLiveEnemies(); }, 5));
}

TEST_F(ShowTest, IceAndGibsAreSweptUp)
{
    Start();
    Sparring::ClearStreet();
    const auto spawn = [] { return Game().Battle->SpawnEnemy(eEnemy::Zombie, 1, Game().Player->Position() + Vec2{80, 0}); };
    const Ref<EnemyInst> frozen = spawn(), torn = spawn();
    const Ref<ActorRefs> frozenView = frozen->RefsValue, tornView = torn->RefsValue;
    Game().AddStatusEffect(frozen, eStatusEffect::Freeze, 0, 5, 0, 0, eDamageFlags::None, 0);
    DamageParams blow(1e9f);
    blow.Flags = eDamageFlags::IgnoreGoldDrop;
    frozen->TakeDamage(blow);
    blow.GibsChance = 1;
    torn->TakeDamage(blow);
    Play(0.1f);
    EXPECT_FALSE(Game().IceChunksPool->ActiveList.empty());
    EXPECT_TRUE(PlayUntil([&] { return !frozenView && !tornView && Game().IceChunksPool->ActiveList.empty(); }, 15));
    EXPECT_EQ(Game().GetGlobalTimeScale(), 1);
}

TEST_F(ShowTest, TheClothesFlashWithTheBodyAndKeepAColourOfTheirOwnOtherwise)
{
    Start();
    Sparring::ClearStreet();
    PlayerInst& fighter = *Game().Player;
    fighter.SetAttribValue(eAttrib::DodgeChance, -1);
    fighter.TakeDamage(DamageParams(1));
    ASSERT_TRUE(PlayUntil([&] { return fighter.BodyColor() != Color::White(); }, 0.5f));
    EXPECT_EQ(fighter.Refs()->MidR->GetColor(), fighter.BodyColor());
    Play(1.5f);
    EXPECT_EQ(fighter.Refs()->MidR->GetColor(), Color::White());
    fighter.Refs()->MidR->SetColor({0, 1, 0, 1});
    fighter.Refs()->TopR->SetColor({0, 1, 0, 1});
    Play(0.1f);
    EXPECT_EQ(fighter.Refs()->MidR->GetColor(), (Color{0, 1, 0, 1}));
}

TEST_F(ShowTest, ACostumeHidesTheGear)
{
    Start();
    const auto shirt = [] { return Game().Player->UpdateGearSprites(), Game().Player->Refs()->MidR->GetSprite(); };
    const Ref<Sprite> gear = shirt();
    Game().GiveCostume(eCostume::Fancy);
    Save().EquipCostume(eCostume::Fancy);
    EXPECT_TRUE(Game().Player->GearSprites[eGearSubtype::FancyTop].Has(shirt()));
    EXPECT_NE(shirt(), gear);
}

}
