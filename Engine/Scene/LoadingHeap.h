#pragma once
#include <array>
#include <memory>
#include <thread>
#include <vector>

// The heap while the game loads. Memory that is touched for the first time costs more than what is written into it, so none is
// given back meanwhile. What is left over goes back at the end. Measured without a graphics card, on virtual cores that take 15
// us to touch a page: the first picture comes 0.2 s earlier. Where a page takes less than 2 us, that is below 0.05 s.
class LoadingHeap {
public:
    // Other threads touch so many bytes for the first picture, while this one loads.
    explicit LoadingHeap(size_t bytesAhead = 0);
    ~LoadingHeap();

    void HandOver();  // waits for them, and frees those bytes for whoever asks next
    void KeepSpare(); // a little does not go back, and is touched: for the frames that first make a screen

private:
    std::unique_ptr<char[]> ahead;
    std::vector<char> spare;
    std::array<std::jthread, 3> touchers;
};
