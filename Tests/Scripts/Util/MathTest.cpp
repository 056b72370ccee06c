/*
 * Checks rounding, ranges, geometry, random choices, growth formulas and displacements, chiefly at
 * their limits. Random results are made exact by scripting the numbers the generator hands out,
 * and time by a simulated clock. Scripted numbers are used up in order, so a test must make its
 * calls in the order of its script. The fixture empties the script afterwards.
 */
#include "Presentation/Juice/Displacement.h"
#include "Util/GameMath.h"
#include "Util/ZintMath.h"
#include "Util/ZintRandom.h"

#include <fmt/ranges.h>
#include <numeric>

struct MathTest : testing::Test {
    ~MathTest() { Random::Shared().Script({}); }

    // Makes the next random whole number from 0 to count - 1 this value.
    static void DrawOf(int value, int count) { Random::Shared().Script({(float(value) + 0.5f) / float(count)}); }
};

TEST_F(MathTest, RoundsHalvesToEven)
{
    // A half goes to the even neighbour, so 1.5 and 2.5 both give 2. A value too large for an int
    // stops at the largest int.
    const std::pair<float, int> cases[] = {{0.5f, 0}, {1.5f, 2}, {2.5f, 2}, {3.5f, 4}, {-0.5f, 0}, {-1.5f, -2}, {2.4f, 2},
        {2.6f, 3}, {1e20f, std::numeric_limits<int>::max()}};
    for (const auto& [value, rounded] : cases)
        EXPECT_EQ(ZintMath::Round(value), rounded) << value;
    EXPECT_EQ(ZintMath::RoundToNearest(25, 10), 20);
    EXPECT_EQ(ZintMath::RoundToNearest(35, 10), 40);
    EXPECT_EQ(ZintMath::RoundUpToNearest(21, 10), 30);
    // Down means towards minus infinity, not towards zero.
    EXPECT_EQ(ZintMath::RoundDownToNearest(-21, 10), -30);
}

TEST_F(MathTest, KeepsValuesWithinTheirRanges)
{
    EXPECT_EQ(ZintMath::ClampAbs(-7, 5), -5);
    EXPECT_EQ(ZintMath::ClampAbs(3, 5), 3);
    EXPECT_EQ(ZintMath::Normalize(NAN), 0);
    // Remap01 stops at the end of the target range, while Remap carries on past it: 20 is twice
    // the source range, so 1 + 2 * 2 = 5.
    EXPECT_EQ(ZintMath::Remap01(20, 0, 10, 1, 3), 3);
    EXPECT_EQ(ZintMath::Remap(20, 0, 10, 1, 3), 5);

    Clock::Simulate();
    // The step is speed times this quarter second. At speed 10 that is 2.5, which is stopped at
    // the target 1. At speed 4 it is 1, taken towards -5.
    Clock::Advance(0.25);
    EXPECT_EQ(ZintMath::IncrementTowards(0, 1, 10), 1);
    EXPECT_EQ(ZintMath::IncrementTowards(0, -5, 4), -1);
}

TEST_F(MathTest, TouchingBoxesOverlap)
{
    EXPECT_TRUE(ZintMath::IsOverlappingAABB({0, 0}, {1, 1}, {1, 1}, {2, 2}));
    EXPECT_FALSE(ZintMath::IsOverlappingAABB({0, 0}, {1, 1}, {0, 1.1f}, {2, 2}));
    // The distance is exactly 5, and unlike the edge of a box, the edge of the circle does not
    // count as inside.
    EXPECT_FALSE(ZintMath::InRadius({3, 4}, {0, 0}, 5));
}

TEST_F(MathTest, LongCurvesAreMeasuredToo)
{
    EXPECT_NEAR(ZintMath::Bezier2DLength({0, 0}, {5, 0}, {10, 0}), 10, 0.01);
    // The tolerance grows with the curve: 400 is one percent of its length.
    EXPECT_NEAR(ZintMath::Bezier2DLength({0, 0}, {20000, 0}, {40000, 0}), 40000, 400);
    EXPECT_EQ(ZintMath::Bezier2DLength({1, 1}, {5, 0}, {1, 1}), 0);
}

TEST_F(MathTest, WeightedChoiceFavoursTheFirstALittle)
{
    struct Offer {
        int weight;
        int GetWeight() const { return weight; }
    };
    // Each case is weights, draw and chosen index. The first item with a weight above 0 whose
    // running total reaches the draw is chosen. For 2, 3, 4 the totals are 2, 5, 9, so draw 5
    // gives index 1 and draw 6 gives index 2. If all weights are 0, the last index is chosen.
    const std::tuple<List<int>, int, int> cases[] = {{{1, 1}, 0, 0}, {{1, 1}, 1, 0}, {{1, 1}, 2, 1}, {{0, 5}, 0, 1},
        {{0, 5}, 5, 1}, {{0, 0}, 0, 1}, {{3}, 3, 0}, {{2, 3, 4}, 5, 1}, {{2, 3, 4}, 6, 2}};
    for (const auto& [weights, draw, chosen] : cases) {
        // Draws run from 0 to the total inclusive, hence the extra one. With weights 1 and 1 the
        // first item gets two draws out of three.
        const int draws = std::accumulate(weights.begin(), weights.end(), 0) + 1;
        List<WeightedValue> values;
        List<Offer> offers;
        for (const int weight : weights) {
            // The value 9 is no index in these cases, so returning it in place of the index would
            // fail.
            values.push_back({9, weight});
            offers.push_back({weight});
        }
        const std::string text = fmt::format("{} {}", fmt::join(weights, ","), draw);
        // Every choice uses up its scripted number, so the draw is set anew before each of the
        // three.
        DrawOf(draw, draws);
        EXPECT_EQ(ZintRandom::GetWeightedChoice(weights), chosen) << text;
        DrawOf(draw, draws);
        EXPECT_EQ(ZintRandom::GetWeightedChoice(values), chosen) << text;
        DrawOf(draw, draws);
        EXPECT_EQ(ZintRandom::GetWeightedChoice(offers), chosen) << text;
    }
    EXPECT_EQ(ZintRandom::GetWeightedChoice(List<int>()), 0);
}

TEST_F(MathTest, ChancesCountTheirEnds)
{
    // One number for each of the five calls below. A roll equal to the chance succeeds, so even
    // chance 0 succeeds on a roll of exactly 0.
    Random::Shared().Script({0, 0.0001f, 1, 0.5f, 0.4999f});
    EXPECT_TRUE(ZintRandom::RollChance(0));
    EXPECT_FALSE(ZintRandom::RollChance(0));
    EXPECT_TRUE(ZintRandom::RollChance(1));
    EXPECT_EQ(ZintRandom::Sign(), 1);
    EXPECT_EQ(ZintRandom::Sign(), -1);
    EXPECT_EQ(ZintRandom::RandomValue(List<int>()), 0);
    EXPECT_EQ(ZintRandom::RandomValue(int2d{7, 7}), 7);
}

TEST_F(MathTest, GrowthAndPurses)
{
    EXPECT_EQ(GameCode::GetLinearScaledValue(10, 2, 1), 10);
    // Level 1 is the base, so level 11 adds ten steps of 2. A maximum of 0 means no limit.
    EXPECT_EQ(GameCode::GetLinearScaledValue(10, 2, 11, 0), 30);
    EXPECT_EQ(GameCode::GetLinearScaledValue(10, 2, 11, 25), 25);
    EXPECT_EQ(GameCode::GetLogScaledValue(10, 2, 10, 3), 168);

    const std::tuple<uint64_t, uint64_t, uint64_t> cases[] = {{50, 980, 20}, {50, 1000, 0}, {50, 2000, 0}, {5, 980, 5}};
    // Copied, not referenced, because the guard lowers the increment in place to the room left
    // below 1000. At or above the limit it becomes 0, where an unsigned subtraction would wrap
    // round.
    for (auto [increment, current, allowed] : cases) {
        GameCode::OverflowGuard(increment, current, 1000);
        EXPECT_EQ(increment, allowed) << current;
    }
}

TEST_F(MathTest, OffsetsCountOnlyWithoutAPosition)
{
    Displacement both = GameCode::ToPositionY(3);
    both.OffsetX = 5;
    // A position on any one axis switches off the offsets on the others too: X stays 1 in spite of
    // its offset of 5.
    EXPECT_EQ(both.GetValueFrom({1, 1, 1}), Vec3(1, 3, 1));
    EXPECT_EQ(GameCode::ToOffsetX(5).GetValueFrom({1, 1, 1}), Vec3(6, 1, 1));
    EXPECT_EQ(GameCode::ToZeroX().GetValueFrom({4, 5, 6}), Vec3(0, 5, 6));
}
