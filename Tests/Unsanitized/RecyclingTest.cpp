/*
 * Checks that a returned block is handed out again for sizes of its own class only, and that
 * blocks held at the same time never overlap, whatever their sizes.
 */
#include "Core/Recycling.h"

#include <gtest/gtest.h>

#include <malloc.h>
#include <random>

TEST(Recycling, ABlockServesTheNextWhoNeedsItsSize)
{
    void* block = Recycling::Take(33);
    // Sizes from 33 to 48 share a class, so this block may serve 48 but neither 32 nor 49.
    Recycling::GiveBack(block, 33);
    EXPECT_NE(Recycling::Take(49), block);
    EXPECT_NE(Recycling::Take(32), block);
    EXPECT_EQ(Recycling::Take(48), block); // malloc rounds sizes differently, and would return another block
    EXPECT_NE(Recycling::Take(48), block);
}

TEST(Recycling, BlocksOfAnySizeAreWholeAndNobodyElses)
{
    std::mt19937 random(1);
    std::array<std::span<char>, 200> held;
    for (int turn = 0; turn < 100'000; ++turn) {
        const size_t place = random() % held.size();
        std::span<char>& block = held[place];
        if (block.data()) {
            // Each block is filled with the number of its place, and the 200 places give 200
            // different bytes. An overlapping block would have overwritten some of them.
            ASSERT_EQ(size_t(std::ranges::count(block, char(place))), block.size());
            Recycling::GiveBack(block.data(), block.size());
        }
        const size_t size = random() % (turn % 2 ? 100 : 2200); // includes 0, and sizes that are too large to be recycled
        block = {static_cast<char*>(Recycling::Take(size)), size};
        ASSERT_EQ(uintptr_t(block.data()) % alignof(std::max_align_t), 0u);
        ASSERT_GE(malloc_usable_size(block.data()), size);
        std::ranges::fill(block, char(place));
    }
}
