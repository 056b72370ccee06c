/*
 * Checks JSON conversion, type queries, mirrored directions and animator timing. The JSON tests go
 * from a clean round trip to replies that are damaged or don't fit, which must give nothing
 * instead of throwing. The remaining tests stand alone and build their own small inputs.
 */
#include "Dev/Reflection/ZintReflectionExtensions.h"
#include "Frame/GameEngine.h"
#include "Frame/ZintBuildSettings.h"
#include "Util/GameExtensions.h"
#include "Util/ZintAnimatorExtensions.h"
#include "Util/ZintMiscExtensions.h"
#include "Util/int2d.h"

TEST(MiscTest, RecordsSurviveJson)
{
    const int2d range = FromJson<int2d>(ToJson(int2d{3, -8}));
    EXPECT_EQ(range, (int2d{3, -8}));
    // Bytes are written as Base64 text.
    EXPECT_EQ(GetString(std::vector<uint8_t>{'a', 'b', 'c'}), "YWJj");

    const Ref<ZintBuildSettings> settings = New<ZintBuildSettings>();
    settings->BuildVersion = 7;
    const Ref<ZintBuildSettings> copy = DeepCopyJson(settings);
    EXPECT_NE(copy, settings);
    EXPECT_EQ(copy->BuildVersion, 7);
}

TEST(MiscTest, RepliesThatDoNotFitAreNothing)
{
    // A missing field keeps its default of 0, and an unknown one is skipped.
    EXPECT_EQ(GameEngine::DeserializeJson<int2d>(R"({"Value2": 5, "Unknown": [1]})"), (int2d{0, 5}));
    // Empty, cut off, not JSON at all, and a field of the wrong type.
    for (const char* bad : {"", "{", "<html>", R"({"Value1": "x"})"})
        EXPECT_FALSE(GameEngine::DeserializeJson<int2d>(bad)) << bad;
    EXPECT_FALSE(GameEngine::DeserializeJson<ZintBuildSettings>("nonsense"));
}

TEST(MiscTest, TypesKnowTheirFamily)
{
    using namespace ZintReflectionExtensions;
    const TypeDesc& engine = TypeOf<GameEngine>();
    EXPECT_TRUE(IsA<GameEngine>(engine) && IsA<Component>(engine) && IsSubclassOf<Component>(engine));
    // IsA accepts the type itself, but a type is not its own subclass.
    EXPECT_FALSE(IsSubclassOf<GameEngine>(engine));
    EXPECT_TRUE(GetAllUserTypesOf<Component>().Has(&engine));
    EXPECT_FALSE(GetAllEngineTypesOf<Component>().Has(&engine));
    EXPECT_GT(GetMembersBeneath<Component>(engine, true).size(), GetMembersBeneath<Component>(engine, false).size());
    EXPECT_TRUE(ActivatorInstance<Asset>(TypeOf<ZintBuildSettings>()));
    // The type asked for is checked: the build settings are an Asset but no Component.
    EXPECT_THROW(ActivatorInstance<Component>(TypeOf<ZintBuildSettings>()), GameError);
}

TEST(MiscTest, DirectionsHaveAMirrorWhenTheyHaveASide)
{
    EXPECT_EQ(GetMirror(eDirection::LeftMid), eDirection::RightMid);
    EXPECT_EQ(GetMirror(eDirection::Top), eDirection::Top);
    EXPECT_TRUE(IsLeft(eDirection::LeftLow) && IsBottom(eDirection::LeftLow));
    EXPECT_FALSE(IsLeft(eDirection::RightTop));
}

TEST(MiscTest, StatesCountTheirRounds)
{
    // The state lasts 2 seconds and stands at 2.25 rounds. That makes two full rounds, a progress
    // of 0.25, and 0.75 * 2 = 1.5 seconds until the current round ends.
    StateMachineAnimator animator{.Layers = {{"Run", 2, 2.25f}}, .Clips = {{"Jump", 0.5f}}};
    EXPECT_EQ(GetProgress(animator, 0), 0.25f);
    // The factor 10 keeps the two counts apart in one number: 2 for Run and 0 for Jump, which is
    // not the current state.
    EXPECT_EQ(GetNumTimesPlayed(animator, "Run", 0) * 10 + GetNumTimesPlayed(animator, "Jump", 0), 20);
    EXPECT_EQ(TimeUntilCurrentStateEnds(animator, 0), 1.5f);
    // Fly has no clip and so adds no time, yet it still becomes the current state.
    EXPECT_EQ(PlayAndGetTime(animator, "Jump") + PlayAndGetTime(animator, "Fly"), 0.5f);
    EXPECT_TRUE(IsInState(animator, "Fly"));
    EXPECT_FALSE(ReachedPath({.IsPathPending = true}));
}
