#include "Core/Random.h"

#include <algorithm>
#include <bit>
#include <random>

void RandomSource::Seed(uint64_t seed)
{
    for (uint64_t& word : state) {
        seed += 0x9E3779B97F4A7C15u;
        uint64_t mixed = seed;
        mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9u;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBu;
        word = mixed ^ (mixed >> 31);
    }
}

uint64_t RandomSource::Bits()
{
    const uint64_t result = std::rotl(state[1] * 5, 7) * 9;
    const uint64_t shifted = state[1] << 17;
    state[2] ^= state[0];
    state[3] ^= state[1];
    state[1] ^= state[2];
    state[0] ^= state[3];
    state[2] ^= shifted;
    state[3] = std::rotl(state[3], 45);
    return result;
}

float RandomSource::Value()
{
    if (!scripted.empty()) {
        const float value = scripted.front();
        scripted.pop_front();
        return value;
    }
    constexpr uint64_t last = (1u << 24) - 1;
    return float(Bits() >> 40) / float(last);
}

float RandomSource::Range(float a, float b)
{
    return a + (b - a) * Value();
}

int RandomSource::Range(int a, int b)
{
    if (a == b)
        return a;
    const int64_t low = std::min(a, b), count = std::max(a, b) - low;
    if (!scripted.empty())
        return int(low + std::min(int64_t(Value() * double(count)), count - 1));
    return int(low + int64_t((unsigned __int128)(Bits()) * uint64_t(count) >> 64));
}

Vec2 RandomSource::InsideUnitCircle()
{
    const float radius = std::sqrt(Value()), angle = Value() * 6.2831853f;
    return {radius * std::cos(angle), radius * std::sin(angle)};
}

RandomSource& Random::Shared()
{
    static RandomSource source(std::random_device{}() | uint64_t(std::random_device{}()) << 32);
    return source;
}
