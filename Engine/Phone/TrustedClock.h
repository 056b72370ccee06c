#pragma once
#include <cstdint>

// A time that does not follow changes of the machine's clock: anchored once at the start to the clock that counts from boot.
// The last pair of both is kept, so that a clock set back between two runs is noticed, unless a time server keeps it.
namespace TrustedClock {

void Start();
int64_t UtcTicks(); // 100 ns since year 1
int64_t LocalTicks();
int64_t UnixSeconds();
void Simulate(int64_t unixSeconds);     // tests: starts there, and runs with the simulated clock
void SimulateSync(bool isSynchronised); // and that a time server keeps the machine's clock, or doesn't

}
