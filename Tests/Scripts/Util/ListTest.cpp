/*
 * Checks the helpers for lists, maps, hashes, pooled lists and callbacks, mostly at their edges:
 * empty lists, indices out of range, duplicates and destroyed objects. The tests share two
 * constant lists, so a helper that changes its list works on a local copy. Many expectations join
 * several results into one string, where an empty string stands for a default value. Random draws
 * can be scripted through the shared generator, and the fixture empties that script after each
 * test.
 */
#include "Frame/ZintObject.h"
#include "Scene/Scene.h"
#include "Util/IntMap.h"
#include "Util/ListPool.h"
#include "Util/SpriteNameComparer.h"
#include "Util/ZintDelegateExtensions.h"
#include "Util/ZintListExtensions.h"
#include "Util/ZintTuple.h"

using Letters = List<std::string>;

struct ListTest : testing::Test {
    // The generator outlives the test, so numbers left in its script would otherwise be drawn by
    // the next one.
    ~ListTest() { Random::Shared().Script({}); }

    const Letters abcd{"a", "b", "c", "d"};
    const Letters none;
};

TEST_F(ListTest, ReadsWithAFallback)
{
    // Both -1 and 4 lie outside the four letters and give the fallback, while 3 is still the last
    // valid index.
    EXPECT_EQ(GetValueOrDefaultAt(abcd, -1, "x") + GetValueOrDefaultAt(abcd, 4, "x") + GetValueOrDefaultAt(abcd, 3, "x"), "xxd");
    EXPECT_EQ(GetValueClampedAt(abcd, -5) + GetValueClampedAt(abcd, 7) + GetValueClampedAt(none, 2), "ad");
    // An empty list has no index to clamp to, so 7 comes back unchanged. The caller must not take
    // the result as valid without checking the list.
    EXPECT_EQ(GetClampedIndex(none, 7), 7);
    EXPECT_EQ(FirstOrDefault(none) + LastOrDefault(none) + Peek(none), "");
    // On a tie the first of the largest values wins, and an empty list gives -1.
    EXPECT_EQ(GetMaxIndex({3, 7, 7, 2}), 1);
    EXPECT_EQ(GetMaxIndex({}), -1);
    // Unlike LastOrDefault, this one insists on an item and throws.
    EXPECT_THROW(LastItem(none), GameError);

    // The index moves before the read: from 2 to 3, which gives d, then round to 0, which gives a.
    // The empty list leaves it usable, and stepping back from 0 wraps to 3.
    int index = 2;
    EXPECT_EQ(GetNextValue(abcd, index) + GetNextValue(abcd, index), "da");
    EXPECT_EQ(GetNextValue(none, index), "");
    WrapDecrement(abcd, index);
    EXPECT_EQ(index, 3);
}

TEST_F(ListTest, AddsAndRemoves)
{
    Letters list = abcd;
    // Pop takes from the end and Dequeue from the front, so b and c remain, and the insert below
    // goes in front of them.
    EXPECT_EQ(Pop(list) + Dequeue(list), "da");
    Insert(list, "x");
    EXPECT_FALSE(AddIfNotExists(list, "b"));
    EXPECT_EQ(list, (Letters{"x", "b", "c"}));
    // Duplicates are checked against the growing list: b is already there, and the second y meets
    // the first.
    AddUniqueRange(list, {"b", "y", "y"});
    RemoveAll(list, "b");
    EXPECT_EQ(list, (Letters{"x", "c", "y"}));
    // The argument is the index to keep, not a value, and the list itself is changed. Index 9
    // matches nothing and so empties it, after which Pop and Dequeue give defaults instead of
    // throwing.
    EXPECT_EQ(RemoveAllExcept(list, 2), (Letters{"y"}));
    EXPECT_EQ(RemoveAllExcept(list, 9), none);
    EXPECT_EQ(Pop(list) + Dequeue(list), "");
    SetCount(list, 2);
    EXPECT_EQ(list, (Letters{"", ""}));

    List<int> filled;
    FillToCapacity(filled, 3);
    EXPECT_EQ(filled, (List<int>{0, 0, 0}));
}

TEST_F(ListTest, WhatIsGoneIsNotPresent)
{
    const Ref<SceneObject> gone = SceneObject::Create("gone"), here = SceneObject::Create("here");
    List<Ref<SceneObject>> list{gone, here, nullptr};
    // The list still holds its reference to the destroyed object, but from here on that reference
    // counts as null.
    Scene::DestroyNow(gone.Get());
    EXPECT_EQ(NotNullCount(list), 1);
    EXPECT_EQ(ClearNulls(list), (List<Ref<SceneObject>>{here}));
    EXPECT_EQ(FirstNotNull(list), here);
    EXPECT_FALSE(AddIfNotNull(list, gone));
    // With the flag set, a missing object is an error instead of a quiet false.
    EXPECT_THROW(AddIfNotNull(list, gone, true, "missing"), GameError);
    // Still three entries: ClearNulls returned a new list and left this one alone, and neither
    // attempt to add the destroyed object changed it.
    EXPECT_EQ(list.Count(), 3);
    Scene::Clear();
}

TEST_F(ListTest, ChangesTheOrder)
{
    // Hands each change a fresh copy of the four letters, so the cases below don't build on each
    // other.
    const auto changed = [&](auto change) {
        Letters list = abcd;
        change(list);
        return JoinString(list, "");
    };
    EXPECT_EQ(changed([](Letters& l) { Shift(l, true); }), "dabc");
    EXPECT_EQ(changed([](Letters& l) { Shift(l, false); }), "bcda");
    // The target index counts in the finished list: a leaves 0 and ends up at 2.
    EXPECT_EQ(changed([](Letters& l) { MoveItem(l, 0, 2); }), "bcad");
    // Moving past an end swaps the first and last items and leaves the middle in place. A rotation
    // would give dabc instead.
    EXPECT_EQ(changed([](Letters& l) { MoveElementDown(l, 3); }), "dbca");
    EXPECT_EQ(changed([](Letters& l) { MoveElementUp(l, 0); }), "dbca");
    // The same seed must give the same order, whatever that order is.
    EXPECT_EQ(changed([](Letters& l) { ShuffleArray(l, 5); }), changed([](Letters& l) { ShuffleArray(l, 5); }));

    // Shuffling a single item draws no random number.
    Random::Shared().Script({0.25f});
    Letters one{"a"};
    Shuffle(one);
    EXPECT_EQ(Random::Value(), 0.25f);
}

TEST_F(ListTest, PicksByChance)
{
    const List<float> chances{1, 0.2f, 0.5f};
    // The smallest chance strictly above the roll wins. A roll of 0.1 picks 0.2, but a roll of
    // exactly 0.2 passes it and picks 0.5. A roll of 1 is above none of them and still gives index
    // 0.
    for (const auto& [roll, index] : {std::pair(0.1f, 1), {0.2f, 2}, {0.5f, 0}, {1.f, 0}}) {
        Random::Shared().Script({roll});
        EXPECT_EQ(GetIndexOfChance(chances, std::identity()), index) << roll;
    }
    EXPECT_EQ(WeightedRandom({0, 5, 0}), 1);
    // With no weight to draw from, or no items at all, the answer is 0, which for an empty list is
    // not a valid index.
    EXPECT_EQ(WeightedRandom({0, 0}), 0);
    EXPECT_EQ(RandomIndex(none), 0);
}

TEST_F(ListTest, ChangesAllNumbers)
{
    List<int> numbers{3, -4};
    // The factor is cut to a whole number before multiplying: 2.5 counts as 2, so 3 becomes 6 and
    // not 7. For the same reason 0.5 turns everything into 0.
    Mult(numbers, 2.5f);
    EXPECT_EQ(numbers, (List<int>{6, -8}));
    Mult(numbers, 0.5f);
    EXPECT_EQ(numbers, (List<int>{0, 0}));
    List<float> shares{-1, 0.5f, 2};
    Normalize(shares);
    EXPECT_EQ(shares, (List<float>{0, 0.5f, 1}));
    EXPECT_EQ(GetSum(List<Vec3>{{1, 2, 3}, {1, 1, 1}}), Vec3(2, 3, 4));
}

TEST_F(ListTest, MakesNewLists)
{
    // The last argument is an inclusive end index, not a count. An end past the list is cut to it,
    // and an end before the start gives an empty list.
    EXPECT_EQ(SubList(abcd, 1, 2), (Letters{"b", "c"}));
    EXPECT_EQ(SubList(abcd, 2, 9), (Letters{"c", "d"}));
    EXPECT_EQ(SubList(abcd, 2, 1), none);
    EXPECT_EQ(Disinclude(abcd, "b").Count(), 3);
    // Pairing stops with the shorter list, so 3 is dropped.
    EXPECT_EQ(Zip(List<int>{1, 2, 3}, Letters{"x", "y"}, [](int n, const std::string& s) { return s + std::to_string(n); }),
        (Letters{"x1", "y2"}));
    // The result follows the order of the first list and holds each value once.
    EXPECT_EQ(IntersectAll<int>({{1, 2, 2, 3}, {3, 2}}), (List<int>{2, 3}));
    EXPECT_EQ(IntersectAll<int>({}), List<int>());
    EXPECT_EQ(UnionAll<int>({{1, 2}, {2, 3, 1}}), (List<int>{1, 2, 3}));
    EXPECT_EQ(JoinString(abcd, "-", 1, 2), "b-c");

    Letters names{"a", "b", "a", "a"};
    // A repeated name is numbered from its first occurrence on, while a name that occurs once
    // stays as it is.
    EXPECT_EQ(Uniqify(names), (Letters{"a (1)", "b", "a (2)", "a (3)"}));
    // The third value has no key and is ignored, but a repeated key throws.
    EXPECT_EQ(CreateDictionary<std::string>({"x", "y"}, List<int>{1, 2, 3}).at("y"), 2);
    EXPECT_THROW(CreateDictionary<std::string>({"x", "x"}, List<int>{1, 2}), GameError);
}

TEST_F(ListTest, KeptElementsStayWhenAListChangesItsLength)
{
    List<int> list{1, 2, 3, 4};
    ZintUtils::UpdateList(list, 2);
    // The maker is called only for the places that are new, so 1 and 2 survive both changes of
    // length.
    ZintUtils::UpdateList(list, 4, [] { return 9; });
    EXPECT_EQ(list, (List<int>{1, 2, 9, 9}));

    List<int> shorter{1, 2}, longer{1, 2, 3};
    // A list that is too short keeps its own items and takes only the missing tail, here 7 and 8.
    // One that is too long is replaced by the other list's items, so 1 and 2 do not survive.
    ZintUtils::UpdateArray(shorter, {5, 6, 7, 8});
    ZintUtils::UpdateArray(longer, {5, 6});
    EXPECT_EQ(shorter, (List<int>{1, 2, 7, 8}));
    EXPECT_EQ(longer, (List<int>{5, 6}));

    List<Ref<ZintObject>> nothing;
    ZintUtils::UpdateList(nothing, 2, false);
    EXPECT_EQ(NotNullCount(nothing), 0);
}

TEST_F(ListTest, AnAbsentListIsNoEmptyOne)
{
    List<int> absent, empty;
    absent.SetAbsent();
    // An absent list equals nothing, not even itself, and setting its count does not bring it into
    // being. NewOrClear does, and yields an ordinary empty list.
    EXPECT_FALSE(IsEqualTo(absent, absent));
    EXPECT_TRUE(IsEqualTo(empty, empty));
    SetCount(absent, 2);
    EXPECT_TRUE(absent.IsAbsent());
    ZintUtils::NewOrClear(absent);
    EXPECT_TRUE(IsEqualTo(absent, empty));
}

// Saved games hold such hashes.
TEST_F(ListTest, HashesNeverChange)
{
    using ZintUtils::CombineHashCodes;
    // The hash starts at 17 and for each part multiplies by 31 and adds that part, so two parts
    // begin from 17 * 31 * 31 = 16337.
    EXPECT_EQ(CombineHashCodes(2, 3), 16337 + 31 * 2 + 3);
    // A float adds its bit pattern: 8 is 1090519040, plus 16337 and 31 * 7.
    EXPECT_EQ(CombineHashCodes(7, 8.f), 1090535594);
    // Negative zero has other bits than zero but equals it, so both must hash alike.
    EXPECT_EQ(CombineHashCodes(-0.f), CombineHashCodes(0));
    EXPECT_EQ(CombineHashCodes(NAN), 17 * 31 + 0x7F800000);
    // A null reference is skipped altogether. Counted as a 0, it would still cost a multiplication
    // by 31.
    EXPECT_EQ(CombineHashCodes(Ref<SceneObject>(), 5), 17 * 31 + 5);
    EXPECT_EQ(CombineHashCodes(std::string("note")), CombineHashCodes("note"));
    EXPECT_EQ(CombineHashCodes("note"), -1852174772);
    EXPECT_EQ(CombineHashCodes(std::string_view("note")), -1852174772);
    EXPECT_EQ(Tuple::Create(1, std::string("a")).GetHashCode(), CombineHashCodes(1, "a"));
}

TEST_F(ListTest, MapsKeepTheOrderOfTheirEntries)
{
    StringMap<int> map;
    map["Gold"] = 1;
    map["gold"] = 2;
    map["last"] = 3;
    EXPECT_TRUE(map.Remove(std::string_view("Gold")));
    EXPECT_FALSE(map.Has("Gold"));
    ++map["gold"];
    // A key that was removed and set again goes to the end, and keys differing only in case are
    // separate entries.
    map["Gold"] = 4;
    std::string seen;
    for (const auto& [key, value] : map)
        seen += fmt::format("{}={} ", key, value);
    EXPECT_EQ(seen, "gold=3 last=3 Gold=4 ");

    LongMap<int> wide;
    wide[1] = 1;
    // This key has the same low 32 bits as 1, so a map that cut its keys to 32 bits would merge
    // the two.
    wide[1 + (1LL << 32)] = 2;
    EXPECT_EQ(wide.Count(), 2);
}

TEST_F(ListTest, BorrowedListsComeBackOnce)
{
    const double* first = nullptr;
    {
        auto list = ListPool::Get<double>(64);
        list.push_back(1);
        // Kept only to compare addresses later. The list goes back to the pool at the end of this
        // block.
        first = list.data();
    }
    {
        // The first borrower gets the returned buffer, emptied but with its capacity kept. The
        // second must get another one while the first is still out.
        auto again = ListPool::Get<double>(), other = ListPool::Get<double>();
        EXPECT_TRUE(again.empty());
        EXPECT_GE(again.capacity(), 64u);
        EXPECT_EQ(again.data(), first);
        EXPECT_NE(other.data(), first);
    }
    EXPECT_EQ(ListPoolInternal<double>::Pool.size(), 2u);
}

TEST_F(ListTest, FramesSortByTheDigitsOfTheirNames)
{
    List<Ref<Sprite>> sprites;
    for (const char* name : {"Run_2", "run_10", "Run_1"}) {
        sprites.push_back(New<Sprite>());
        sprites.back()->Name = name;
    }
    std::sort(sprites.begin(), sprites.end(), SpriteNameComparer::Instance);
    // Digits compare as text, which puts 10 between 1 and 2, and the small r does not push its
    // name to the end.
    EXPECT_EQ(JoinString(sprites, " ", [](const Ref<Sprite>& sprite) { return sprite->Name; }), "Run_1 run_10 Run_2");
}

TEST_F(ListTest, CallbacksMayBeMissing)
{
    EXPECT_EQ(SafeInvoke(std::function<int(int)>(), 3), 0);
    EXPECT_EQ(SafeInvoke(std::function<int(int)>([](int n) { return n * 2; }), 3), 6);
    SafeInvoke(std::function<void()>());

    int calls = 0;
    // The function returns 0 on purpose: a remembered default must still count as remembered and
    // not cause a second call.
    const auto once = Memoize(std::function<int()>([&] { return ++calls, 0; }));
    once();
    once();
    EXPECT_EQ(calls, 1);
    // Results are kept per argument, so 1 and 2 cost one call each on top of the earlier one, and
    // the repeated 1 costs none.
    const auto each = Memoize(std::function<int(int)>([&](int n) { return ++calls, n; }));
    EXPECT_EQ(each(1) + each(2) + each(1), 4);
    EXPECT_EQ(calls, 3);
}

TEST_F(ListTest, MovesItemsOfAnyKindAndComparesThemAsTold)
{
    List<std::string> words{"a", "b", "c"};
    MoveElementUp_NonGeneric({TypeOf<List<std::string>>(), &words}, 0);
    EXPECT_EQ(JoinString(words), "cba");
    EXPECT_THROW(Swap_NonGeneric({TypeOf<List<std::string>>(), &words}, 0, 3), GameError);
    EXPECT_THROW(Shift(ClearAndGet(words), true), GameError);

    const List<List<int>> lists{{1, 12, 22}, {2, 3}};
    const auto endAlike = [](int a, int b) { return a % 10 == b % 10; };
    // 22 and 2 both end like 12, which came first and stands for them. The intersection likewise
    // returns the first list's 12, not the 2 it matched.
    EXPECT_EQ(UnionAll(lists, endAlike), (List<int>{1, 12, 3}));
    EXPECT_EQ(IntersectAll(lists, endAlike), List<int>{12});
}

TEST_F(ListTest, AHandlerIsAMemberAndItsTarget)
{
    struct Counter {
        int Count = 0;
        void Add() { ++Count; }
    } a, b;
    CombinedAction callback;
    callback += Handler::Of<&Counter::Add>(a);
    callback();
    EXPECT_EQ(a.Count, 1);
    EXPECT_TRUE(HasHandler(callback, Handler::Of<&Counter::Add>(a)));
    // The same member on another object is a different handler, so removing or finding one needs
    // the same target.
    EXPECT_FALSE(HasHandler(callback, Handler::Of<&Counter::Add>(b)));
}
