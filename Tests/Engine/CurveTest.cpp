/*
 * Checks curves whose keys hold time, value, incoming and outgoing slope. A curve without keys
 * returns its input.
 */
#include "Assets/Curve.h"

TEST(CurveTest, PassesThroughItsKeysWithTheirSlopesAndHoldsItsEnds)
{
    AnimationCurve curve;
    EXPECT_EQ(curve.Evaluate(0.25f), 0.25f);
    curve.Keys = {{0, 1, 0, 0}, {1, 3, 0, 2}, {2, 5, 2, 0}};
    EXPECT_EQ(curve.Evaluate(-1), 1);
    // Both slopes are flat here, so the middle is (1 + 3) / 2.
    EXPECT_EQ(curve.Evaluate(0.5f), 2);
    EXPECT_EQ(curve.Evaluate(1), 3);
    EXPECT_NEAR(curve.Evaluate(1.25f), 3.5f, 1e-6); // equal slopes on both sides: a straight line
    EXPECT_EQ(curve.Evaluate(9), 5);
    EXPECT_EQ(curve.Evaluate(NAN), 1);
}
