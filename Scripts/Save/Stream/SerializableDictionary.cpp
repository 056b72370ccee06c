/*
 * Chooses prime table sizes. GetPrime takes the first number of Primes that is large enough and,
 * above the last one, tries odd numbers with IsPrime. ExpandPrime doubles an old size and passes
 * it to GetPrime, unless the doubled size exceeds Largest while the old one does not reach it;
 * then it returns Largest.
 */
#include "Save/Stream/SerializableDictionary.h"

constexpr int Largest = 0x7FEFFFFD;
constexpr int HashStep = 101;

constexpr int Primes[] = {3, 7, 11, 17, 23, 29, 37, 47, 59, 71, 89, 107, 131, 163, 197, 239, 293, 353, 431, 521, 631, 761, 919,
    1103, 1327, 1597, 1931, 2333, 2801, 3371, 4049, 4861, 5839, 7013, 8419, 10103, 12143, 14591, 17519, 21023, 25229, 30293,
    36353, 43627, 52361, 62851, 75431, 90523, 108631, 130363, 156437, 187751, 225307, 270371, 324449, 389357, 467237, 560689,
    672827, 807403, 968897, 1162687, 1395263, 1674319, 2009191, 2411033, 2893249, 3471899, 4166287, 4999559, 5999471, 7199369};

bool PrimeHelper::IsPrime(int candidate)
{
    if (candidate % 2 == 0)
        return candidate == 2;
    for (int divisor = 3; int64_t(divisor) * divisor <= candidate; divisor += 2)
        if (candidate % divisor == 0)
            return false;
    return true;
}

int PrimeHelper::GetPrime(int min)
{
    if (min < 0)
        throw GameError("min < 0");
    // The binary search needs Primes in rising order. A min of 100 gives 107, and 0 gives 3, so a
    // size is never 0.
    if (const auto found = std::ranges::lower_bound(Primes, min); found != std::end(Primes))
        return *found;
    for (int64_t candidate = min | 1; candidate <= std::numeric_limits<int>::max(); candidate += 2)
        if (IsPrime(int(candidate)) && (candidate - 1) % HashStep != 0)
            return int(candidate);
    return min;
}

int PrimeHelper::ExpandPrime(int oldSize)
{
    // Doubling in 64 bits cannot overflow. A size of 7 becomes 14, and GetPrime makes it 17.
    const int64_t doubled = int64_t(oldSize) * 2;
    if (doubled > Largest && oldSize < Largest)
        return Largest;
    return GetPrime(int(std::min<int64_t>(doubled, std::numeric_limits<int>::max())));
}
