/*
 * Gives lists a set of free functions for searching, reading with a fallback, editing, reordering,
 * random picks and building new lists. Functions that take a List<T>& may change the caller's
 * list; those that return a List<T> by value leave it as it is. Many are thin layers over a few:
 * InBounds and GetValueOrDefaultAt carry the reads with a fallback, RemoveAtAndReturn the taking
 * of items, and Filter, UnionAll and GetDuplicates the building of new lists. Parameters of type
 * ItemOf<T> take no part in deducing T, so the list sets it and the item converts. In searches for
 * a position, -1 means not found.
 */
#pragma once
#include "Core/List.h"
#include "Core/Random.h"
#include "Util/ZintUtils.h"

#include <fmt/format.h>

// Operations on lists. Taking an item from an empty list returns the type's default. Reading outside of a list raises GameError,
// unless said otherwise.
template <class T> using ItemOf = std::type_identity_t<T>;

// Tests and positions
template <class T> bool IsNullOrEmpty(const List<T>& list)
{
    return list.empty();
}
template <class T> bool IsEmpty(const List<T>& list)
{
    return list.empty();
}
template <class T> bool InBounds(const List<T>& list, int index)
{
    return index >= 0 && index < list.Count();
}
template <class T> bool IndexInRange(const List<T>& list, int index)
{
    return InBounds(list, index);
}
template <class T> bool IsInRange(int index, const List<T>& list)
{
    return InBounds(list, index);
}
template <class T> int LastIndex(const List<T>& list)
{
    return list.Count() - 1;
}
// An empty list has no range to clamp to, as its last index is -1, so the index comes back
// unchanged. GetValueClampedAt then ends in the default.
template <class T> int GetClampedIndex(const List<T>& list, int index)
{
    return list.empty() ? index : std::clamp(index, 0, LastIndex(list));
}
template <class T> bool Contains(const List<T>& list, const ItemOf<T>& item)
{
    return list.Has(item);
}
// The index is set even if the item is missing; it is -1 then.
template <class T> bool Contains(const List<T>& list, const ItemOf<T>& item, int& index)
{
    index = list.IndexOf(item);
    return index >= 0;
}
template <class T> int IndexOf(const List<T>& list, const ItemOf<T>& item)
{
    return list.IndexOf(item);
}
template <class T> bool ContainsValue(const List<T>& list, const ItemOf<T>& item)
{
    return list.Has(item);
}
// The constraint lets callables pick this overload and leaves plain values to the next one.
template <class T, class F>
    requires std::predicate<F, const T&>
int FindIndex(const List<T>& list, F&& predicate)
{
    const auto found = std::find_if(list.begin(), list.end(), predicate);
    return found == list.end() ? -1 : int(found - list.begin());
}
template <class T> int FindIndex(const List<T>& list, const ItemOf<T>& value)
{
    return list.IndexOf(value);
}
// A default result can mean that nothing matched, or that the matching item equals the default.
template <class T, class F>
    requires std::predicate<F, const T&>
T FindValue(const List<T>& list, F&& predicate)
{
    const auto found = std::find_if(list.begin(), list.end(), predicate);
    return found == list.end() ? T{} : *found;
}
template <class Wanted, class T> bool AnyIs(const List<Ref<T>>& list)
{
    return std::any_of(list.begin(), list.end(), [](const Ref<T>& item) { return bool(Cast<Wanted>(item)); });
}
// Compares each item with those after it, so T needs only ==, but the work grows with the square
// of the length.
template <class T> bool IsUnique(const List<T>& list)
{
    for (auto item = list.begin(); item != list.end(); ++item)
        if (std::find(item + 1, list.end(), *item) != list.end())
            return false;
    return true;
}
template <class T> bool IsEqualTo(const List<T>& a, const List<T>& b)
{
    return ZintUtils::AreEqual(a, b);
}
template <class T> bool EqualElements(const List<T>& a, const List<T>& b)
{
    return a == b;
}
template <class T> int NotNullCount(const List<T>& list)
{
    return int(std::count_if(list.begin(), list.end(), ZintUtils::IsPresent<T>));
}
inline int CountOfNonZero(const List<int>& list)
{
    return list.Count() - int(std::count(list.begin(), list.end(), 0));
}
// Starts from T{} and needs only +, so an empty list gives T{}. The sum has the type of the items,
// so an int total must fit in an int.
template <class T> T GetSum(const List<T>& list) // of numbers or vectors
{
    T sum{};
    for (const T& item : list)
        sum = sum + item;
    return sum;
}
int GetMaxIndex(const List<int>& list); // index of the greatest number, the first of equal ones; -1 for an empty list

// Reading with a fallback
template <class T> T GetValueOrDefaultAt(const List<T>& list, int index, ItemOf<T> defaultValue = {})
{
    // A negative index counts as outside, too. LastOrDefault relies on that, since the last index
    // of an empty list is -1.
    return InBounds(list, index) ? list[size_t(index)] : defaultValue;
}
template <class T> T ValueOrDefault(const List<T>& list, int index)
{
    return GetValueOrDefaultAt(list, index);
}
template <class T> T GetValueClampedAt(const List<T>& list, int index)
{
    return GetValueOrDefaultAt(list, GetClampedIndex(list, index));
}
// The messages don't stop the call: the read below still runs, and gives the default for an empty
// list.
template <class T> T ClampedElement(const List<T>& list, int index)
{
    if (list.IsAbsent())
        Log::Error("[LisExtentions] == > ClampedElement() -- List is null");
    else if (list.empty())
        Log::Error("[LisExtentions] == > ClampedElement() -- List is empty");
    return GetValueClampedAt(list, index);
}
template <class T> T FirstOrDefault(const List<T>& list)
{
    return GetValueOrDefaultAt(list, 0);
}
template <class T> T LastOrDefault(const List<T>& list)
{
    return GetValueOrDefaultAt(list, LastIndex(list));
}
template <class T> T FirstNotNull(const List<T>& list)
{
    return FindValue(list, ZintUtils::IsPresent<T>);
}
template <class T> T FirstItem(const List<T>& list)
{
    return list.front();
} // an empty list is an error
template <class T> T LastItem(const List<T>& list)
{
    return list.back();
}
template <class T> T Peek(const List<T>& list)
{
    return LastOrDefault(list);
}
// Moves the index before reading, so a start of -1 gives the first item. With three items, index 2
// wraps to 0. An empty list leaves the index alone.
template <class T> T GetNextValue(const List<T>& list, int& index) // after the last comes the first
{
    if (list.empty())
        return {};
    index = (index + 1) % list.Count();
    return list[size_t(index)];
}

// Adding and removing
template <class T> T RemoveAtAndReturn(List<T>& list, int index)
{
    // The item must be taken out before RemoveAt, which closes the gap over its place.
    T item = std::move(list[size_t(index)]);
    list.RemoveAt(size_t(index));
    return item;
}
// The test for an empty list comes first, as the index would be -1. A default result can also be a
// real item.
template <class T> T Pop(List<T>& list)
{
    return list.empty() ? T{} : RemoveAtAndReturn(list, LastIndex(list));
}
template <class T> T RemoveLast(List<T>& list)
{
    return Pop(list);
}
// Together with adding at the back, this makes the list a queue. The remaining items move down by
// one index.
template <class T> T Dequeue(List<T>& list)
{
    return list.empty() ? T{} : RemoveAtAndReturn(list, 0);
}
template <class T> void Insert(List<T>& list, ItemOf<T> item)
{
    list.insert(list.begin(), std::move(item));
} // inserts in front
// An index equal to the length is allowed and appends. The check must come first, since an
// iterator beyond the end would be undefined.
template <class T> void InsertAt(List<T>& list, int index, ItemOf<T> item)
{
    if (index < 0 || index > list.Count())
        RaiseOutside(index, list.size());
    list.insert(list.begin() + index, std::move(item));
}
template <class T> bool InsertIfNotExists(List<T>& list, ItemOf<T> item)
{
    if (list.Has(item))
        return false;
    Insert(list, std::move(item));
    return true;
}
template <class T> bool AddIfNotExists(List<T>& list, ItemOf<T> item)
{
    if (list.Has(item))
        return false;
    list.push_back(std::move(item));
    return true;
}
// The message is used only with throwNull; otherwise a missing item gives false and leaves the
// list unchanged.
template <class T> bool AddIfNotNull(List<T>& list, ItemOf<T> item, bool throwNull = false, std::string_view msg = {})
{
    if (ZintUtils::IsPresent(item)) {
        list.push_back(std::move(item));
        return true;
    }
    if (throwNull)
        throw GameError(std::string(msg));
    return false;
}
// The items must come from another list: the insertion may move the very items that are being
// read.
template <class T> void AddMultiple(List<T>& list, const List<T>& items)
{
    list.insert(list.end(), items.begin(), items.end());
}
// A negative count adds nothing; without the max it would become a huge size_t.
template <class T> void AddMultiple(List<T>& list, const ItemOf<T>& item, int count)
{
    list.insert(list.end(), size_t(std::max(count, 0)), item);
}
template <class T, class F> void AddRange(List<T>& list, const List<T>& items, F&& predicate)
{
    std::copy_if(items.begin(), items.end(), std::back_inserter(list), predicate);
}
// Each check sees the items just added, so repeats within the new items go in once: 1 with 2, 2
// added becomes 1, 2.
template <class T> void AddUniqueRange(List<T>& list, const List<T>& items)
{
    for (const T& item : items)
        AddIfNotExists(list, item);
}
template <class T> void ClearAndAdd(List<T>& list, ItemOf<T> item)
{
    list.assign(1, std::move(item));
}
template <class T> List<T>& AddAndGet(List<T>& list, ItemOf<T> item)
{
    list.push_back(std::move(item));
    return list;
}
template <class T> List<T>& ClearAndGet(List<T>& list)
{
    list.clear();
    return list;
}
template <class T> List<T>& InsertAndGet(List<T>& list, int index, ItemOf<T> item)
{
    InsertAt(list, index, std::move(item));
    return list;
}
template <class T> List<T>& RemoveAtAndGet(List<T>& list, int index)
{
    list.RemoveAt(size_t(index));
    return list;
}
// Copies the item first: it may refer to an element of this very list, which std::erase could
// overwrite while it still compares.
template <class T> void RemoveAll(List<T>& list, const ItemOf<T>& item)
{
    std::erase(list, T(item));
}
// An index outside of the list leaves nothing to keep, so the list is emptied. The kept item is
// copied out before the contents are replaced.
template <class T> List<T>& RemoveAllExcept(List<T>& list, int except)
{
    if (!InBounds(list, except))
        return ClearAndGet(list);
    ClearAndAdd(list, T(list[size_t(except)]));
    return list;
}
template <class T> void SafeRemove(List<T>& list, const ItemOf<T>& item) // removes only the first match
{
    if (const int index = list.IndexOf(item); index >= 0)
        list.RemoveAt(size_t(index));
}
// Each entry removes one match: 1, 1, 2 without 1 is 1, 2. Entries that aren't in the list are
// ignored.
template <class T> void BatchRemove(List<T>& list, const List<T>& items)
{
    for (const T& item : items)
        SafeRemove(list, item);
}
// Returns a new list; the given one keeps its nulls.
template <class T> List<T> ClearNulls(const List<T>& list)
{
    return Filter(list, ZintUtils::IsPresent<T>);
}
template <class T> void SetLast(List<T>& list, ItemOf<T> item)
{
    list.back() = std::move(item);
}
// An absent list stays absent. The count must not be negative, as it is converted to size_t.
template <class T> void SetCount(List<T>& list, int count)
{
    if (!list.IsAbsent())
        list.resize(size_t(count));
}
// Only grows: a list that is longer already keeps its length. The new places hold default items.
// The capacity must not be negative.
template <class T> void FillToCapacity(List<T>& list, int capacity)
{
    list.resize(std::max(list.size(), size_t(capacity)));
}
// Changes nothing itself and leaves that to the callbacks. From 4 items to 2 it calls remove(3),
// then remove(2): from the back, so that no removal shifts an index still to come.
template <class T, class Remove, class Add> void AdjustSize(const List<T>& list, int newSize, Remove&& remove, Add&& add)
{
    const int count = list.Count(); // the callbacks may change the list's length
    for (int i = count; i < newSize; ++i)
        add();
    for (int i = count - 1; i >= newSize; --i)
        remove(i);
}
// The list must be at least as long as the items. A shorter one raises the error only after its
// own items have been overwritten.
template <class T> void CopyFrom(List<T>& list, const List<T>& items) // overwrites the first items of the list
{
    for (size_t i = 0; i < items.size(); ++i)
        list[i] = items[i];
}
// Replaces each item with the result of get for its index; the length stays.
template <class T, class F> List<T>& Populate(List<T>& list, F&& get)
{
    for (int i = 0; i < list.Count(); ++i)
        list[size_t(i)] = get(i);
    return list;
}

// Order and chance
template <class T> List<T>& Swap(List<T>& list, int i, int j)
{
    std::swap(list[size_t(i)], list[size_t(j)]);
    return list;
}
// Down is toward the end, and the last item changes places with the first. The max avoids a
// division by 0 for an empty list.
template <class T> void MoveElementDown(List<T>& list, int index)
{
    Swap(list, index, (index + 1) % std::max(list.Count(), 1));
}
// At index 0 the first and last items change places; those between stay where they are.
template <class T> void MoveElementUp(List<T>& list, int index)
{
    Swap(list, index, index > 0 ? index - 1 : LastIndex(list));
}
// The same for a list whose type is only known by its description.
struct UntypedList {
    // Neither member owns anything: the list and its description must outlive this struct.
    const TypeDesc& Type;
    void* Address;

    int Count() const { return int(Type.Count(Address)); }
};
UntypedList Swap_NonGeneric(UntypedList list, int i, int j);
void MoveElementDown_NonGeneric(UntypedList list, int index);
void MoveElementUp_NonGeneric(UntypedList list, int index);

// The removal runs before InsertAt checks the index, so the check uses the shortened list. Moving
// 0 to 2 in a, b, c, d gives b, c, a, d.
template <class T> void MoveItem(List<T>& list, int from, int to) // "to" is the index after the removal
{
    InsertAt(list, to, RemoveAtAndReturn(list, from));
}
// Moves all items by one place; the one that falls off comes in at the other end.
template <class T> List<T>& Shift(List<T>& list, bool forward)
{
    if (list.empty())
        RaiseOutside(0, 0);
    // The middle iterator names the new first item: 1, 2, 3 becomes 3, 1, 2 forward, and 2, 3, 1
    // backward. Both need at least one item, hence the check above.
    std::rotate(list.begin(), forward ? std::prev(list.end()) : std::next(list.begin()), list.end());
    return list;
}
// Picks the item for place i from those not yet placed. The item at i must be among them, or some
// orders could never come up. The last place has no choice left, so the loop stops before it.
template <class T> void Shuffle(List<T>& list, RandomSource& source)
{
    for (int i = 0; i < list.Count() - 1; ++i)
        Swap(list, i, source.Range(i, list.Count()));
}
template <class T> void Shuffle(List<T>& list)
{
    Shuffle(list, Random::Shared());
}
// The parameter is taken by value, so it already is the copy, and the caller's list keeps its
// order.
template <class T> List<T> GetShuffledCopy(List<T> list)
{
    Shuffle(list);
    return list;
}
// Uses a source of its own, so the order doesn't depend on earlier random numbers, and the shared
// source doesn't advance.
template <class T> void ShuffleArray(List<T>& list, int seed) // the same seed always gives the same order
{
    RandomSource source{uint64_t(seed)};
    Shuffle(list, source);
}
template <class T> List<T> GetReversed(const List<T>& list)
{
    return {list.rbegin(), list.rend()};
}
template <class T> int RandomIndex(const List<T>& list)
{
    return Random::Range(0, list.Count());
}
int WeightedRandom(const List<int>& chances); // Returns a random index, in exact proportion to the chances; 0 if all are 0.

// Returns a random index. The chances are rising thresholds for one random number from 0 to 1: of 0.2, 0.5 and 1, the first comes
// with a chance of 0.2, the second 0.3, the third 0.5.
int GetIndexOfChance(const List<float>& chances);
// The results of chance are read as thresholds, not as weights: for shares of 0.2, 0.3 and 0.5 it
// must return 0.2, 0.5 and 1.
template <class T, class F> int GetIndexOfChance(const List<T>& list, F&& chance)
{
    List<float> chances;
    for (const T& item : list)
        chances.push_back(chance(item));
    return GetIndexOfChance(chances);
}
template <class T, class F> T GetValueOfChance(const List<T>& list, F&& chance)
{
    return list[size_t(GetIndexOfChance(list, chance))];
}

// With three items, 2 becomes 0. An empty list leaves the value alone, as there is no length to
// divide by.
template <class T> void WrapIncrement(const List<T>& list, int& value)
{
    if (!list.empty())
        value = (value + 1) % list.Count();
}
// Adding the length first keeps the left side of % from going negative: with three items, 0
// becomes (0 + 3 - 1) % 3 = 2.
template <class T> void WrapDecrement(const List<T>& list, int& value)
{
    if (!list.empty())
        value = (value + list.Count() - 1) % list.Count();
}

// All values at once
template <class T> void SetAllTo(List<T>& list, const ItemOf<T>& value)
{
    std::fill(list.begin(), list.end(), value);
}
template <class T> void SetDefault(List<T>& list)
{
    SetAllTo(list, T{});
}
void SetToValueDisincluding(List<bool>& list, int disinclude, bool value);
void Normalize(List<float>& list);            // clamps each to 0..1
void Mult(List<int>& list, float multiplier); // the multiplier is rounded to a whole number first
void Add(List<int>& list, int value);

// New lists, texts, loops
template <class T, class F> List<T> Filter(const List<T>& list, F&& predicate)
{
    List<T> found;
    std::copy_if(list.begin(), list.end(), std::back_inserter(found), predicate);
    return found;
}
// Start and end are included; stops at the end of the list.
template <class T> List<T> SubList(const List<T>& list, int start, int end)
{
    // An end before the start gives an empty list. Only the upper side is limited here, so a
    // negative start within the range raises the error.
    List<T> part;
    for (int i = start; i <= end && i < list.Count(); ++i)
        part.push_back(list[size_t(i)]);
    return part;
}
template <class T> List<T> GetArrayCopy(const List<T>& list)
{
    return list;
}
// Keeps an item only if its Cast gives something other than null; the order stays.
template <class Wanted, class T> List<Ref<Wanted>> OfType(const List<Ref<T>>& list)
{
    List<Ref<Wanted>> found;
    for (const Ref<T>& item : list)
        if (const Ref<Wanted> match = Cast<Wanted>(item))
            found.push_back(match);
    return found;
}
template <class Wanted> List<Ref<Wanted>> ToList(const List<Ref<Object>>& list) // leaves out objects of other types
{
    return OfType<Wanted>(list);
}
template <class T> List<T> Disinclude(const List<T>& list, const ItemOf<T>& value)
{
    return Filter(list, [&](const T& item) { return !(item == value); });
}
template <class A, class B, class F> auto Zip(const List<A>& a, const List<B>& b, F&& combine) // as long as the shorter list
{
    List<std::invoke_result_t<F, const A&, const B&>> combined;
    for (size_t i = 0; i < std::min(a.size(), b.size()); ++i)
        combined.push_back(combine(a[i], b[i]));
    return combined;
}
// Returns each item once, in the order in which they first appear.
template <class T, class Equal = std::equal_to<T>> List<T> UnionAll(const List<List<T>>& lists, Equal areEqual = {})
{
    // Compares each item with those already kept, so T needs an equality but no hash or order. 1,
    // 2, 1 and 2, 3 give 1, 2, 3.
    List<T> all;
    for (const List<T>& list : lists)
        for (const T& item : list)
            if (std::ranges::none_of(all, std::bind_front(areEqual, item)))
                all.push_back(item);
    return all;
}
// Returns the items that all lists have, in the order of the first list.
template <class T, class Equal = std::equal_to<T>> List<T> IntersectAll(const List<List<T>>& lists, Equal areEqual = {})
{
    // SubList gives at most the first list, so without lists the result is empty. UnionAll drops
    // repeats: 1, 2, 2, 3 and 2, 3, 4 start as 1, 2, 3 and end as 2, 3.
    List<T> common = UnionAll(SubList(lists, 0, 0), areEqual);
    for (const List<T>& list : lists)
        std::erase_if(common, [&](const T& item) { return std::ranges::none_of(list, std::bind_front(areEqual, item)); });
    return common;
}

// Returns, for each group of items with equal keys, its first item and the indices of all. Items that stand alone are left out.
template <class T> using Duplicates = List<std::pair<T, List<int>>>;
template <class T, class F> Duplicates<T> GetDuplicates(const List<T>& list, F&& key)
{
    using Key = std::remove_cvref_t<std::invoke_result_t<F, const T&>>;
    // Both lists grow together, so a key and its group have the same index. For a, b, a the groups
    // are a with 0 and 2, and b with 1.
    List<Key> keys;
    Duplicates<T> groups;
    for (int i = 0; i < list.Count(); ++i) {
        int group = keys.IndexOf(key(list[size_t(i)]));
        if (group < 0) {
            group = keys.Count();
            // The key is computed a second time here, so the function must give equal results for
            // the same item.
            keys.push_back(key(list[size_t(i)]));
            groups.push_back({list[size_t(i)], {}});
        }
        groups[size_t(group)].second.push_back(i);
    }
    // This must wait until the loop is done: removing a group ends the match between the indices
    // of keys and groups. In the example, b goes.
    std::erase_if(groups, [](const auto& group) { return group.second.size() < 2; });
    return groups;
}
template <class T> Duplicates<T> GetDuplicates(const List<T>& list)
{
    return GetDuplicates(list, std::identity());
}

// There must be at least as many values as keys, or reading the values raises an error. Extra
// values are ignored.
template <class Key, class T> std::unordered_map<Key, T> CreateDictionary(const List<Key>& keys, const List<T>& values)
{
    std::unordered_map<Key, T> dictionary;
    for (size_t i = 0; i < keys.size(); ++i)
        if (!dictionary.emplace(keys[i], values[i]).second)
            throw GameError("The same key twice");
    return dictionary;
}

// Numbers the items that have the same text. The number stands in place of the "$": a, b, a become "a (1)", b, "a (2)".
template <class T, class Key, class Set> List<T>& Uniqify(List<T>& list, std::string_view postfix, Key&& key, Set&& set)
{
    // All positions are collected before the first item changes, so new texts cannot disturb the
    // grouping.
    for (const auto& [first, positions] : GetDuplicates(list, key)) {
        const std::string text = key(first);
        int number = 0;
        for (const int position : positions) {
            std::string numbered = text;
            ++number;
            // Each "$" becomes the number. A postfix without one gives the whole group the same
            // text.
            for (const char c : postfix)
                numbered += c == '$' ? std::to_string(number) : std::string(1, c);
            set(list, position, numbered);
        }
    }
    return list;
}
List<std::string>& Uniqify(List<std::string>& list, std::string_view postfix = " ($)");

template <class T, class F> std::string JoinString(const List<T>& list, std::string_view separator, F&& text)
{
    std::string joined;
    // The separator goes in front of each item but the first, so none is left at the end.
    for (size_t i = 0; i < list.size(); ++i)
        joined.append(i ? separator : "").append(text(list[i]));
    return joined;
}
std::string JoinString(const List<std::string>& list, std::string_view separator = {}, int start = 0, int count = -1);

// An action that accepts both forms gets the index, too. The length is read again before each
// step, so items that the action appends are visited as well.
template <class T, class F> List<T>& Foreach(List<T>& list, F&& action) // calls the action with the item, or with item and index
{
    for (int i = 0; i < list.Count(); ++i)
        if constexpr (std::invocable<F, T&, int>)
            action(list[size_t(i)], i);
        else
            action(list[size_t(i)]);
    return list;
}
template <class T, class F> void For(const List<T>& list, F&& action) // the length is read again before each step
{
    for (int i = 0; i < list.Count(); ++i)
        action(i);
}
// The list isn't read: goesOn alone ends the loop. A start of 4, a step of -2 and the condition i
// >= 0 give 4, 2, 0.
template <class T, class Condition, class F> void For(const List<T>&, int start, Condition&& goesOn, int step, F&& action)
{
    for (int i = start; goesOn(i); i += step)
        action(i);
}
// Calls the action with the item, or with item and index. Stops after the first item for which the predicate is true.
template <class T, class F>
void RunFuncOnAll(List<T>& list, F&& action, const std::function<bool(ItemOf<T>&)>& breakPredicate = {})
{
    for (int i = 0; i < list.Count(); ++i) {
        // The action may be nullptr; then only the predicate runs.
        if constexpr (std::invocable<F, T&, int>)
            action(list[size_t(i)], i);
        else if constexpr (!std::is_null_pointer_v<std::remove_cvref_t<F>>)
            action(list[size_t(i)]);
        // Tested after the action, so the predicate sees what the action changed, and the item
        // that stops the loop has been handled, too.
        if (breakPredicate && breakPredicate(list[size_t(i)]))
            return;
    }
}
// An index outside of the list is skipped without an error.
template <class T, class F> void RunFuncOnIndex(List<T>& list, int index, F&& action)
{
    if (InBounds(list, index))
        action(list[size_t(index)]);
}
