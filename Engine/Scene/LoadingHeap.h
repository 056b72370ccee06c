#pragma once
#include <array>
#include <thread>

// The heap while the game loads. Fresh memory costs more than what is written into it, so none is given back meanwhile, and
// other threads fetch so many bytes of it from the system ahead of the one that loads. What is left over goes back at the end.
class LoadingHeap {
public:
    explicit LoadingHeap(size_t bytesAhead = 0);
    ~LoadingHeap();

private:
    std::array<std::jthread, 3> fetchers;
};
