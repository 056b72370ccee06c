#pragma once
#include <array>
#include <memory>
#include <thread>
#include <vector>

// Tunes the heap while the game loads. The first touch of a page takes longer than filling it, so the heap keeps freed memory
// for reuse until loading ends. Measured without a graphics card, on virtual cores that take 15 us to touch a page: the first
// picture comes 0.2 s earlier. Where a touch takes less than 2 us, the gain is below 0.05 s.
class LoadingHeap {
public:
    // While this thread loads, others touch as many bytes as the first picture will need.
    explicit LoadingHeap(size_t bytesAhead = 0);
    ~LoadingHeap();

    void HandOver();  // waits for those threads, and frees the bytes for the next allocations
    void KeepSpare(); // keeps some touched memory in the heap after loading, for frames that first show a screen

private:
    std::unique_ptr<char[]> ahead;
    std::vector<char> spare;
    std::array<std::jthread, 3> touchers;
};
