#include "Combat/FighterTest.h"
#include "Data/Defs/LevelDef.h"
#include "Data/Defs/PickupDef.h"
#include "Game/Views/PickupRefs.h"

// A street in which pickups can lie. The fighter stands at x = 0.
struct PickupTest : FighterTest {
    PickupTest()
    {
        const std::string view
            = R"([{"name": "Pickup", "parent": -1, "components": [{"type": "Transform"}, {"type": "PickupRefs", "fields":
            {"T": "#0.0", "BodyT": "#1.0", "BodyR": "#1.1", "C": "#0.2", "R": ["#1.1"]}},
            {"type": "CollisionBox", "fields": {"T": "#0.0", "Size": [10, 20]}}]},
            {"name": "Body", "parent": 0, "components": [{"type": "Transform"}, {"type": "SpriteRenderer"}]}])";
        StoredZip zip;
        zip.Add("Pickup_Generic", view);
        zip.Add("manifest.json", R"({"Pickup_Generic": {"kind": "template", "file": "Pickup_Generic"}})");
        System::WriteWhole(ZintResources::GetBundlePath("shared"), zip.Bytes());
        Game().SaveData->PickupTimer = 1000;
    }

    // Lets time pass for the pickups alone.
    void Tick(float seconds = Clock::FrameSeconds)
    {
        Step();
        Game().TickPickups(seconds, seconds);
    }
    static SavedPickup& Saved(ePickup type) { return *Game().SaveData->GetPickup(type); }
    static void LayAtFeet(ePickup type) { Game().SpawnPickup(type, Vec3(0, 10, 0)); }
    static List<Ref<PickupRefs>>& Lying() { return Game().ActivePickups; }
};

TEST_F(PickupTest, AWeaponLoadsMoreWhenItIsNew)
{
    SavedData& save = *Game().SaveData;
    save.PickupUses = {ePickup::Pepper};
    for (const size_t uses : {45, 15}) {
        const size_t before = save.PickupUses.size();
        LayAtFeet(ePickup::BaseballBat);
        Tick();
        EXPECT_EQ(save.PickupUses.size(), before + uses);
        EXPECT_EQ(save.NextPickup(), ePickup::BaseballBat) << "the new charges go first";
        EXPECT_TRUE(Game().IsCutscene()) << "it is held up";
        Tick();
        EXPECT_EQ(save.PickupUses.size(), before + uses) << "taken once only";
        Play(1.1f);
        EXPECT_FALSE(Game().IsCutscene());
        EXPECT_TRUE(Fighter().IsAttacking()) << "and tried out";
        EXPECT_EQ(save.PickupUses.size(), before + uses - 1);
        Tick();
        EXPECT_TRUE(Lying().empty());
    }
    EXPECT_TRUE(Saved(ePickup::BaseballBat).IsFound);
}

TEST_F(PickupTest, APizzaHealsAThirdAndIsGone)
{
    Fighter().SetHealth(10);
    LayAtFeet(ePickup::Pizza);
    Tick();
    EXPECT_NEAR(Fighter().Health, 45, 0.01f);
    EXPECT_TRUE(Lying().empty());
    EXPECT_TRUE(Saved(ePickup::Pizza).IsFound);
}

TEST_F(PickupTest, TheNextComesWhenItsTimeIsUpAndTheStreetIsClear)
{
    Saved(ePickup::BaseballBat).IsFound = Saved(ePickup::Pepper).IsFound = Saved(ePickup::Pizza).IsFound = true;
    Saved(ePickup::BaseballBat).Weight = 0;
    Tick(999);
    EXPECT_TRUE(Lying().empty());
    Tick(2);
    ASSERT_EQ(Lying().size(), 1u);
    EXPECT_EQ(ePickup(Lying()[0]->TypeId), ePickup::Pepper);
    EXPECT_GT(Lying()[0]->T->Position().x, Game().Camera->Max.x);
    EXPECT_EQ(Saved(ePickup::Pepper).Weight, 0);
    EXPECT_EQ(Saved(ePickup::BaseballBat).Weight, 1) << "likelier next time";
    Tick(1000);
    EXPECT_EQ(Lying().size(), 1u) << "one at a time";

    Lying()[0]->T->SetPosition({Game().Camera->Min.x - Game().Camera->Extents.x - 1, 0, 0});
    Tick();
    ASSERT_EQ(Lying().size(), 1u) << "left behind, it makes room";
    EXPECT_EQ(ePickup(Lying()[0]->TypeId), ePickup::BaseballBat);
}

TEST_F(PickupTest, ABallFliesIntoItsHoop)
{
    LayAtFeet(ePickup::BasketBall);
    const Ref<PickupRefs> ball = Lying()[0];
    ball->ThrowTarget = &SceneObject::Create("Hoop")->GetTransform();
    ball->ThrowTarget->SetPosition({60, 80, 0});
    Tick();
    EXPECT_TRUE(Fighter().IsAbilityActive(eAbility::ThrowBall));
    Play(0.95f);
    EXPECT_FALSE(Fighter().IsDoingAbility());
    ASSERT_TRUE(ball);
    EXPECT_NEAR(ball->BodyT->Position().x, 60, 2);
    EXPECT_NEAR(ball->BodyT->Position().y, 80, 2);
    Play(5);
    EXPECT_FALSE(ball);
}
