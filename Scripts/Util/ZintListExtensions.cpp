/*
 * Holds the list operations that need no template: picks by weight or threshold, changes to whole
 * lists of numbers or flags, and swaps on lists known only by a TypeDesc. The text versions of
 * Uniqify and JoinString hand over to the templates, with std::identity as the text of an item.
 */
#include "Util/ZintListExtensions.h"

#include <numeric>

int GetMaxIndex(const List<int>& list)
{
    int best = std::numeric_limits<int>::min();
    int index = -1;
    for (int i = 0; i < list.Count(); ++i)
        if (list[size_t(i)] > best) {
            best = list[size_t(i)];
            index = i;
        }
    return index;
}

int WeightedRandom(const List<int>& chances)
{
    // With chances 2, 0, 3 the roll is 0 to 4 and the running sums are 2, 2, 5: rolls 0 and 1 give
    // index 0, the others index 2. A chance of 0 never wins over a positive one.
    const int roll = Random::Range(0, GetSum(chances));
    int sum = 0;
    for (int i = 0; i < chances.Count(); ++i)
        if ((sum += chances[size_t(i)]) > roll)
            return i;
    return 0;
}

int GetIndexOfChance(const List<float>& chances)
{
    const float roll = Random::Value();
    List<int> order(chances.size());
    std::iota(order.begin(), order.end(), 0);
    // Sorts indices, so the result still refers to the caller's order: a roll of 0.3 against 0.5,
    // 0.2, 1 passes over 0.2 and gives index 0.
    std::stable_sort(order.begin(), order.end(), [&](int a, int b) { return chances[size_t(a)] < chances[size_t(b)]; });
    for (const int index : order)
        if (chances[size_t(index)] > roll)
            return index;
    return order.back();
}

void SetToValueDisincluding(List<bool>& list, int disinclude, bool value)
{
    for (int i = 0; i < list.Count(); ++i)
        if (i != disinclude)
            list[size_t(i)] = value;
}

void Normalize(List<float>& list)
{
    for (float& item : list)
        item = std::clamp(item, 0.f, 1.f);
}

void Mult(List<int>& list, float multiplier)
{
    const int factor = Round(multiplier);
    for (int& item : list)
        item *= factor;
}

void Add(List<int>& list, int value)
{
    for (int& item : list)
        item += value;
}

List<std::string>& Uniqify(List<std::string>& list, std::string_view postfix)
{
    return Uniqify(list, postfix, std::identity(),
        [](auto& texts, int position, const std::string& text) { texts[size_t(position)] = text; });
}

// A start of 1 and a count of 2 end at index 2. A count of 0 gives an empty text, a negative one
// runs to the last item.
std::string JoinString(const List<std::string>& list, std::string_view separator, int start, int count)
{
    return JoinString(SubList(list, start, count < 0 ? LastIndex(list) : start + count - 1), separator, std::identity());
}

UntypedList Swap_NonGeneric(UntypedList list, int i, int j)
{
    const TypeDesc& item = *list.Type.Element;
    if (!list.Type.At || !item.Construct || !item.Copy)
        throw GameError(fmt::format("The items of a {} cannot be moved", list.Type.Name));
    void* const a = list.Type.At(list.Address, size_t(i));
    void* const b = list.Type.At(list.Address, size_t(j));
    // The extra unit leaves room for a remainder. This is raw, aligned memory, so Construct must
    // come before the first Copy.
    std::vector<std::max_align_t> spare(item.Size / sizeof(std::max_align_t) + 1);
    item.Construct(spare.data());
    item.Copy(spare.data(), a);
    item.Copy(a, b);
    item.Copy(b, spare.data());
    item.Destroy(spare.data());
    return list;
}

void MoveElementDown_NonGeneric(UntypedList list, int index)
{
    Swap_NonGeneric(list, index, (index + 1) % std::max(list.Count(), 1));
}

void MoveElementUp_NonGeneric(UntypedList list, int index)
{
    Swap_NonGeneric(list, index, index > 0 ? index - 1 : list.Count() - 1);
}
