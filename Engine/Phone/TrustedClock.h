#pragma once
#include <cstdint>

// A time that does not follow changes of the machine's clock: after the start, it goes by the clock that counts from boot. The
// last times of both clocks are saved, so that the next run notices if the machine's clock was set back, unless a time server
// sets it.
namespace TrustedClock {

void Start();
int64_t UtcTicks(); // 100 ns since year 1
int64_t LocalTicks();
int64_t UnixSeconds();
void Simulate(int64_t unixSeconds);     // tests: starts there, and runs with the simulated clock
void SimulateSync(bool isSynchronised); // tests: whether a time server sets the machine's clock

}
