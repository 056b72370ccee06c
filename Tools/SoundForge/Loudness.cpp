/*
 * Measures loudness in two ways from one table. Energies filters both channels and sums their
 * squares in pieces of 50 ms; the two public functions average runs of these pieces, and Level
 * turns the result into decibels. Means are taken of energies, not of decibels.
 */
#include "Loudness.h"
#include "Filter.h"

namespace {

// Returns the weighted energy of each piece of 50 ms.
std::vector<double> Energies(const Signal& signal)
{
    constexpr size_t Piece = SampleRate / 20;
    // The extra piece takes the samples left over at the end. It too is divided by the full 50 ms,
    // so a part-filled piece counts as quieter.
    std::vector<double> energies(signal.Length() / Piece + 1);
    for (const std::vector<float>* channel : {&signal.Left, &signal.Right}) {
        // The two filters of the K-weighting, for any sample rate: a shelf for the head, and a high pass for the ear.
        const double k1 = std::tan(std::numbers::pi * 1681.974450955533 / SampleRate), q1 = 0.7071752369554196;
        const double high = std::pow(10.0, 3.999843853973347 / 20), middle = std::pow(high, 0.4996667741545416);
        // Built anew for each channel: a filter remembers earlier samples, and the right channel
        // mustn't start with those of the left.
        Biquad head(high + middle * k1 / q1 + k1 * k1, 2 * (k1 * k1 - high), high - middle * k1 / q1 + k1 * k1,
            1 + k1 / q1 + k1 * k1, 2 * (k1 * k1 - 1), 1 - k1 / q1 + k1 * k1);
        const double k2 = std::tan(std::numbers::pi * 38.13547087602444 / SampleRate), q2 = 0.5003270373238773;
        Biquad ear(1, -2, 1, 1 + k2 / q2 + k2 * k2, 2 * (k2 * k2 - 1), 1 - k2 / q2 + k2 * k2);
        for (size_t i = 0; i < channel->size(); i++) {
            const double heard = ear(head((*channel)[i]));
            energies[i / Piece] += heard * heard / Piece;
        }
    }
    return energies;
}

float Level(double energy)
{
    return static_cast<float>(-0.691 + 10 * std::log10(std::max(energy, 1e-12)));
}

}

float LoudestMoment(const Signal& signal)
{
    constexpr size_t Pieces = 4;
    const std::vector<double> energies = Energies(signal);
    double most = 0, window = 0;
    for (size_t i = 0; i < energies.size(); i++) {
        window += energies[i] - (i >= Pieces ? energies[i - Pieces] : 0);
        most = std::max(most, window / Pieces);
    }
    return Level(most);
}

float MeanLoudness(const Signal& signal)
{
    constexpr size_t Pieces = 8;
    const std::vector<double> energies = Energies(signal);
    std::vector<double> blocks;
    // Blocks of 400 ms, one starting every 100 ms. With fewer than 8 pieces there is no block, and
    // the result is that of silence, about -120.7.
    for (size_t i = 0; i + Pieces <= energies.size(); i += 2) {
        double sum = 0;
        for (size_t k = 0; k < Pieces; k++)
            sum += energies[i + k] / Pieces;
        blocks.push_back(sum);
    }
    const auto mean = [&](float floor) {
        double sum = 0;
        int count = 0;
        for (const double block : blocks)
            if (Level(block) > floor) {
                sum += block;
                count++;
            }
        return Level(sum / std::max(count, 1));
    };
    // The first mean sets the floor for the second. One block at -20 and one at -50 give about
    // -23, so the floor is -33 and the result -20.
    return mean(mean(-70) - 10);
}
