/*
 * Tests a hash table that keeps its buckets, chains, hashes and keys in separate lists, which can
 * be stored and restored as they are. One part compares its behavior with a std::map and pins its
 * growth, order, versions and error texts. The other breaks the lists on purpose and expects
 * OnAfterRestore to bring the contents back, first called directly, then through JSON, the save
 * format and a copy. Filled and ErrorOf supply the known tables and the texts of errors.
 */
#include "Save/Stream/SerializableDictionary.h"
#include "Save/Stream/ZintSerializer.h"
#include "Types/Json.h"

namespace {

using Dictionary = SerializableDictionary<int, std::string>;

// Filled(3) holds 0: "0", 7: "1" and 14: "2", in this order.
Dictionary Filled(int count)
{
    Dictionary dictionary;
    for (int i = 0; i < count; ++i)
        dictionary.Add(i * 7, std::to_string(i));
    return dictionary;
}

// An empty text means that nothing was thrown. Exceptions other than GameError pass through and
// fail the test.
template <class F> std::string ErrorOf(F&& call)
{
    try {
        call();
    } catch (const GameError& error) {
        return error.what();
    }
    return {};
}

}

TEST(SerializableDictionaryTest, GrowsThroughItsSizes)
{
    // _Keys has the length of the table, not of its contents. The fourth entry no longer fits into
    // 3, and the next prime from twice that, 6, is 7; the eighth leads from 7 over 14 to 17.
    for (const auto& [count, capacity] : {std::pair(0, 3), {3, 3}, {4, 7}, {8, 17}})
        EXPECT_EQ(Filled(count)._Keys.Count(), capacity);
    EXPECT_EQ(PrimeHelper::GetPrime(7199370), 7199371);
    // Twice 1'500'000'000 does not fit into an int, so growth stops at this largest size instead
    // of overflowing.
    EXPECT_EQ(PrimeHelper::ExpandPrime(1'500'000'000), 2146435069);
    EXPECT_EQ(ErrorOf([] { PrimeHelper::GetPrime(-1); }), "min < 0");
}

TEST(SerializableDictionaryTest, FindsWhatIsThereThroughAllChanges)
{
    Dictionary dictionary;
    std::map<int, std::string> expected;
    // The fixed seed repeats the same steps on every run, so a failure can be traced.
    RandomSource random(1);
    for (int i = 0; i < 5000; ++i) {
        // With 5000 steps on about 300 keys, keys return often: values are overwritten, removals
        // hit and miss, and freed places are used again.
        const int key = random.Range(0, 300);
        if (random.Value() < 0.4f) {
            EXPECT_EQ(dictionary.Remove(key), expected.erase(key) == 1);
        } else {
            dictionary.Set(key, std::to_string(i));
            expected[key] = std::to_string(i);
        }
    }
    EXPECT_EQ(dictionary.AsDictionary(), expected);
    EXPECT_EQ(dictionary.Count(), int(expected.size()));
    for (int key = 0; key < 300; ++key)
        EXPECT_EQ(dictionary.Get(key, "none"), expected.contains(key) ? expected[key] : "none");
    EXPECT_EQ(Dictionary(expected).AsDictionary(), expected);
}

TEST(SerializableDictionaryTest, ANewKeyTakesAFreedPlace)
{
    Dictionary dictionary = Filled(3);
    // Remove looks only at the key of the pair, while Contains compares the value too.
    EXPECT_TRUE(dictionary.Remove({7, "another value"}));
    EXPECT_FALSE(dictionary.Contains({14, "another value"}));
    dictionary.Add(99, "x");
    // 99 sits where 7 was, so the order is that of the places and not that of adding. Code that
    // relies on insertion order breaks after the first removal.
    EXPECT_EQ(dictionary.Keys(), (List<int>{0, 99, 14}));
    EXPECT_EQ(dictionary.Values(), (List<std::string>{"0", "x", "2"}));

    dictionary.Clear();
    const int version = dictionary._Version;
    // Clearing an empty table is no change, so the version stays.
    dictionary.Clear();
    EXPECT_EQ(dictionary._Version, version);
    EXPECT_FALSE(dictionary.ContainsKey(99));
}

TEST(SerializableDictionaryTest, ChangesEndAWalk)
{
    Dictionary dictionary = Filled(2);
    Dictionary::Enumerator walk = dictionary.GetEnumerator();
    EXPECT_TRUE(walk.MoveNext());
    EXPECT_EQ(walk.Current().second, "0");
    // Overwriting a value counts as a change even though no key is added: two additions made
    // version 2, this makes it 3, and the walk still holds 2.
    dictionary.Set(0, "new");
    EXPECT_EQ(ErrorOf([&] { walk.MoveNext(); }), "Enumerator version 2 != Dictionary version 3");
}

TEST(SerializableDictionaryTest, SaysWhatIsWrong)
{
    Dictionary dictionary = Filled(2);
    List<Dictionary::Pair> pairs(2);
    EXPECT_EQ(ErrorOf([&] { dictionary.Add(7, ""); }), "Key already exists: 7");
    EXPECT_EQ(ErrorOf([&] { dictionary[5]; }), "5");
    // Index 3 lies outside the 2 places. Index 1 below is inside, but leaves room for one pair
    // where two are needed.
    EXPECT_EQ(ErrorOf([&] { dictionary.CopyTo(pairs, 3); }), "index = 3 array.Length = 2");
    EXPECT_EQ(ErrorOf([&] { dictionary.CopyTo(pairs, 1); }),
        "The number of elements in the dictionary (2) is greater than the available space from index to the end of the "
        "destination array 2.");
    EXPECT_THROW(Dictionary(-1), GameError);
}

TEST(SerializableDictionaryTest, ARestoredTableThatDoesNotHoldTogetherIsMadeAnew)
{
    const auto expected = Filled(5).AsDictionary();
    // The sound case shows that the check does not harm a good table. The circle relies on bucket
    // 0 being in use, since its entry serves as an index into _Next; keep that in mind when
    // changing the keys of Filled.
    const std::pair<const char*, std::function<void(Dictionary&)>> cases[] = {
        {"sound", [](Dictionary&) {}},
        {"a chain in a circle", [](Dictionary& d) { d._Next[d._Buckets[0]] = d._Buckets[0]; }},
        {"a chain that leaves the table", [](Dictionary& d) { d._Buckets[0] = 4711; }},
        {"lists of several lengths", [](Dictionary& d) { d._Next.clear(); }},
        {"no buckets", [](Dictionary& d) { d._Buckets.clear(); }},
        {"foreign hashes", [](Dictionary& d) { d._HashCodes[0] = 3; }},
        {"a free list that is none", [](Dictionary& d) { d._FreeCount = 3; }},
        {"too large a count",
            [](Dictionary& d) {
                d._Count = 5;
                d._Next.resize(5);
            }},
    };
    for (const auto& [name, damage] : cases) {
        Dictionary dictionary = Filled(5);
        damage(dictionary);
        dictionary.OnAfterRestore();
        EXPECT_EQ(dictionary.AsDictionary(), expected) << name;
        // Reading alone would not show whether the free places and buckets are usable again, so a
        // new key is added too.
        dictionary.Add(1000, "x");
        EXPECT_EQ(dictionary[1000], "x") << name;
    }
}

TEST(SerializableDictionaryStoring, WhoeverRestoresOneHasItChecked)
{
    using Table = SerializableDictionary<int, std::string>;
    Table stored(std::map<int, std::string>{{1, "a"}, {2, "b"}, {4, "c"}});
    stored.Remove(2);
    // The table has 3 places, so the length is right and only following the chains reveals the
    // damage: entry 0 now points to itself.
    stored._Next.assign(3, 0); // chains in a circle

    Table fromText, fromSave;
    Json::ReadText(Json::WriteText(stored), fromText);
    ZintSerializer::ConvertFromData(fromSave, ZintSerializer::ConvertToData(stored));
    for (const Table& restored : {fromText, fromSave, Table(fromText, {})}) {
        // Looking for a missing key follows a chain to its end, and a circle has none, so without
        // the repair this could hang.
        EXPECT_FALSE(restored.ContainsKey(7));
        std::string seen;
        for (const auto& [key, value] : restored)
            seen += std::to_string(key) + value;
        // The freed place of key 2 must not show up as an entry.
        EXPECT_EQ(seen, "1a4c");
    }
}
