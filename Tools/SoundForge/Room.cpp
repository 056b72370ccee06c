#include "Room.h"

Room::Room(float size, float decay, float cutoff)
    : damping(std::exp(-TwoPi * cutoff / SampleRate))
{
    // Lengths without common factors, so that no echo falls onto another.
    static constexpr float Milliseconds[Lines] = {31.7f, 37.1f, 41.3f, 47.9f, 53.3f, 61.1f, 67.7f, 73.9f};
    static constexpr float DiffuserMilliseconds[3] = {4.77f, 3.59f, 12.73f};
    for (int i = 0; i < Lines; i++) {
        const float seconds = std::max(Milliseconds[i] * size / 1000, 0.0007f);
        lines[i].memory.resize(Samples(seconds) + i % 2);
        loss[i] = std::pow(0.001f, seconds / std::max(decay, 0.01f));
    }
    for (int i = 0; i < 3; i++) {
        const float seconds = DiffuserMilliseconds[i] * std::clamp(size, 0.1f, 1.2f) / 1000;
        diffuseLeft[i].delay.memory.resize(Samples(seconds) + 1);
        diffuseRight[i].delay.memory.resize(Samples(seconds * 1.13f) + 2);
    }
}

float Room::Diffuser::operator()(float input)
{
    static constexpr float Share = 0.65f;
    const float late = delay.memory[delay.position];
    const float inner = input + late * Share;
    delay.Next(inner);
    return late - inner * Share;
}

void Room::Push(float left, float right)
{
    for (Diffuser& diffuse : diffuseLeft)
        left = diffuse(left);
    for (Diffuser& diffuse : diffuseRight)
        right = diffuse(right);

    // Each line gets its own output less a quarter of the sum of all. This reflects the sound without a loss of energy.
    float sum = 0;
    for (const float value : out)
        sum += value;
    outLeft = outRight = 0;
    for (int i = 0; i < Lines; i++) {
        const float back = out[i] - sum * (2.f / Lines);
        const float late = lines[i].Next(back + (i % 2 ? right : left) * 0.5f);
        wall[i] = late + (wall[i] - late) * damping;
        out[i] = wall[i] * loss[i];
        (i % 2 ? outRight : outLeft) += i & 2 ? -out[i] : out[i];
    }
}
