/*
 * Checks how a float becomes a byte: scaled by 255, rounded, held within 0 to 255, with NaN as 0.
 */
#include "Core/Color.h"

TEST(Color, BytesAreClampedAndRoundHalvesToEven)
{
    const auto byteOf = [](float value) { return int(Color32(Color(value, 0, 0, 0)).r); };
    EXPECT_EQ(byteOf(0.5f), 128); // 127.5
    EXPECT_EQ(byteOf(0.1f), 26);  // 25.5
    EXPECT_EQ(byteOf(0.2f), 51);
    EXPECT_EQ(byteOf(1.7f), 255);
    EXPECT_EQ(byteOf(-3), 0);
    EXPECT_EQ(byteOf(std::nanf("")), 0);
}
