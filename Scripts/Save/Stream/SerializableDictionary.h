#pragma once
#include "Core/List.h"
#include "Util/ZintStringExtensions.h"
#include "Util/ZintUtils.h"

// Prime numbers, as sizes of hash tables.
struct PrimeHelper {
    static bool IsPrime(int candidate);
    static int GetPrime(int min); // returns the smallest size that is at least min
    static int ExpandPrime(int oldSize);
};

// Hashes and compares keys. Hashes are stored, so they must be the same in every run of the program.
template <class Key> struct KeyComparer {
    int GetHashCode(const Key& key) const { return ZintUtils::HashOf(key); }
    bool Equals(const Key& a, const Key& b) const { return a == b; }
};

// A hash map that keeps all its data in plain lists and numbers. So it can be stored with an asset, and is ready for use once it
// is loaded. Entries keep their places; a new one takes the place of one that was removed.
template <class Key, class Value, class Comparer = KeyComparer<Key>> class SerializableDictionary {
public:
    using Pair = std::pair<Key, Value>;
    class Enumerator;

    explicit SerializableDictionary(int capacity = 0, Comparer comparer = {})
        : _Comparer(std::move(comparer))
    {
        if (capacity < 0)
            throw GameError("Out of range: capacity");
        Initialize(capacity);
    }
    template <class Source>
        requires requires(const Source& source) { source.begin()->second; }
    explicit SerializableDictionary(const Source& source, Comparer comparer = {})
        : SerializableDictionary(int(source.size()), std::move(comparer))
    {
        for (const auto& [key, value] : source)
            Add(key, value);
    }

    const Value& operator[](const Key& key) const // a missing key is an error
    {
        const int slot = FindIndex(key);
        if (slot < 0)
            throw GameError(TextArg(key).Text());
        return _Values[slot];
    }
    Value Get(const Key& key, const Value& defaultValue) const
    {
        Value value;
        return TryGetValue(key, value) ? value : defaultValue;
    }
    bool TryGetValue(const Key& key, Value& value) const
    {
        const int slot = FindIndex(key);
        const bool isThere = slot >= 0 && slot < _Values.Count();
        if (slot >= 0 && !isThere)
            Log::Error(fmt::format("Index bigger??? {}/{}", slot, _Values.Count()));
        value = isThere ? _Values[slot] : Value();
        return isThere;
    }
    bool ContainsKey(const Key& key) const { return FindIndex(key) >= 0; }
    bool ContainsValue(const Value& value) const
    {
        bool isThere = false;
        ForEachLive([&](int slot) { isThere |= _Values[slot] == value; });
        return isThere;
    }
    bool Contains(const Pair& pair) const
    {
        const int slot = FindIndex(pair.first);
        return slot >= 0 && _Values[slot] == pair.second;
    }

    void Set(const Key& key, Value value) { Insert(key, std::move(value), false); }
    void Add(const Key& key, Value value) { Insert(key, std::move(value), true); } // a key that exists already is an error
    void Add(const Pair& pair) { Add(pair.first, pair.second); }
    bool Remove(const Key& key)
    {
        const int found = FindIndex(key);
        if (found < 0)
            return false;
        int* link = &BucketOf(_HashCodes[found]);
        while (*link != found)
            link = &_Next[*link];
        *link = _Next[found];
        _HashCodes[found] = -1;
        _Next[found] = std::exchange(_FreeList, found);
        _Keys[found] = Key();
        _Values[found] = Value();
        ++_FreeCount;
        ++_Version;
        return true;
    }
    bool Remove(const Pair& pair) { return Remove(pair.first); } // also if the key has another value
    void Clear()
    {
        if (_Count == 0)
            return;
        Initialize(_Keys.Count());
        _Count = _FreeCount = 0;
        ++_Version;
    }

    int Count() const { return _Count - _FreeCount; }
    size_t size() const { return size_t(Count()); }
    bool IsReadOnly() const { return false; }
    List<Key> Keys() const
    {
        List<Key> keys;
        ForEachLive([&](int slot) { keys.push_back(_Keys[slot]); });
        return keys;
    }
    List<Value> Values() const
    {
        List<Value> values;
        ForEachLive([&](int slot) { values.push_back(_Values[slot]); });
        return values;
    }
    void CopyTo(List<Pair>& array, int index) const
    {
        if (index < 0 || index > array.Count())
            throw GameError(fmt::format("index = {0} array.Length = {1}", index, array.Count()));
        if (array.Count() - index < Count())
            throw GameError(fmt::format(
                "The number of elements in the dictionary ({0}) is greater than the available space from index to the "
                "end of the destination array {1}.",
                Count(), array.Count()));
        ForEachLive([&](int slot) { array[index++] = {_Keys[slot], _Values[slot]}; });
    }
    std::map<Key, Value> AsDictionary() const
    {
        std::map<Key, Value> dictionary;
        ForEachLive([&](int slot) { dictionary.emplace(_Keys[slot], _Values[slot]); });
        return dictionary;
    }
    Enumerator GetEnumerator() const { return Enumerator(*this); }
    Enumerator begin() const { return ++GetEnumerator(); }
    std::default_sentinel_t end() const { return {}; }

    // For the type tables, with which assets and saved games are written and read.
    static std::span<const FieldDesc> StoredFields()
    {
        static const SerializableDictionary sample;
        const auto field = []<class T>(std::string_view name, const T& member) {
            const auto offset = reinterpret_cast<const char*>(&member) - reinterpret_cast<const char*>(&sample);
            return FieldDesc{name, &TypeOf<T>(), uint32_t(offset), NotInspected};
        };
        static const FieldDesc fields[]
            = {field("_Buckets", sample._Buckets), field("_HashCodes", sample._HashCodes), field("_Next", sample._Next),
                field("_Count", sample._Count), field("_Version", sample._Version), field("_FreeList", sample._FreeList),
                field("_FreeCount", sample._FreeCount), field("_Keys", sample._Keys), field("_Values", sample._Values)};
        return fields;
    }

    // Called after the stored lists were read. If they contradict each other, the table is built anew from its keys and values.
    void OnAfterRestore()
    {
        if (HoldsTogether())
            return;
        const List<Key> keys = std::move(_Keys);
        const List<Value> values = std::move(_Values);
        const List<int> hashCodes = std::move(_HashCodes);
        const int count = std::clamp(_Count, 0, std::min(keys.Count(), values.Count()));
        _Count = _FreeCount = 0;
        Initialize(count);
        for (int slot = 0; slot < count; ++slot)
            if (slot >= hashCodes.Count() || hashCodes[slot] >= 0)
                Set(keys[slot], values[slot]);
    }

    // The stored data. All lists but _Buckets are indexed by slot.
    List<int> _Buckets;   // the first slot of each chain; -1: none
    List<int> _HashCodes; // without the sign bit; -1: the slot was freed
    List<int> _Next;      // the next slot of the same chain, or the next freed slot; -1: none
    int _Count = 0;       // slots in use, and freed ones
    int _Version = 0;     // grows with every change
    int _FreeList = -1;
    int _FreeCount = 0;
    List<Key> _Keys;
    List<Value> _Values;

private:
    void Initialize(int capacity)
    {
        const size_t size = size_t(PrimeHelper::GetPrime(capacity));
        _Buckets.assign(size, -1);
        _HashCodes.assign(size, 0);
        _Next.assign(size, 0);
        _Keys.assign(size, Key());
        _Values.assign(size, Value());
        _FreeList = -1;
    }
    void Insert(const Key& key, Value value, bool add)
    {
        const int hash = HashOf(key);
        if (_Buckets.empty())
            Initialize(0);
        if (const int slot = FindIndex(key); slot >= 0) {
            if (add)
                throw GameError("Key already exists: " + TextArg(key).Text());
            _Values[slot] = std::move(value);
            ++_Version;
            return;
        }

        int slot = _FreeList;
        if (_FreeCount > 0) {
            _FreeList = _Next[slot];
            --_FreeCount;
        } else {
            if (_Count == _Keys.Count())
                Resize(PrimeHelper::ExpandPrime(_Count));
            slot = _Count++;
        }
        _HashCodes[slot] = hash;
        _Keys[slot] = key;
        _Values[slot] = std::move(value);
        _Next[slot] = std::exchange(BucketOf(hash), slot);
        ++_Version;
    }
    void Resize(int newSize, bool forceNewHashCodes = false)
    {
        _Buckets.assign(size_t(newSize), -1);
        _HashCodes.resize(size_t(newSize));
        _Next.resize(size_t(newSize));
        _Keys.resize(size_t(newSize));
        _Values.resize(size_t(newSize));
        ForEachLive([&](int slot) {
            if (forceNewHashCodes)
                _HashCodes[slot] = HashOf(_Keys[slot]);
            _Next[slot] = std::exchange(BucketOf(_HashCodes[slot]), slot);
        });
    }
    int FindIndex(const Key& key) const
    {
        const int hash = HashOf(key);
        if (_Buckets.empty())
            return -1;
        for (int slot = _Buckets[size_t(hash) % _Buckets.size()]; slot >= 0; slot = _Next[slot])
            if (_HashCodes[slot] == hash && _Comparer.Equals(_Keys[slot], key))
                return slot;
        return -1;
    }
    int& BucketOf(int hash) { return _Buckets[size_t(hash) % _Buckets.size()]; }
    // Returns whether the lists fit together: every slot must belong to exactly one chain, its bucket's or that of the freed
    // slots.
    bool HoldsTogether() const
    {
        const size_t size = _Buckets.size();
        for (const size_t other : {_HashCodes.size(), _Next.size(), _Keys.size(), _Values.size()})
            if (size == 0 || other != size)
                return false;
        if (_Count < 0 || size_t(_Count) > size || _FreeCount < 0 || _FreeCount > _Count)
            return false;

        std::vector<char> isSeen(size_t(_Count), false); // by slot
        const auto follow = [&](int slot, auto&& belongs) {
            int length = 0;
            for (; slot != -1; slot = _Next[slot], ++length)
                if (slot < 0 || slot >= _Count || std::exchange(isSeen[size_t(slot)], char(true)) || !belongs(slot))
                    return -1;
            return length;
        };
        int live = 0;
        for (size_t bucket = 0; bucket < size; ++bucket) {
            const int length = follow(_Buckets[bucket],
                [&](int slot) { return _HashCodes[slot] == HashOf(_Keys[slot]) && size_t(_HashCodes[slot]) % size == bucket; });
            if (length < 0)
                return false;
            live += length;
        }
        const int freed = _FreeCount ? follow(_FreeList, [&](int slot) { return _HashCodes[slot] == -1; }) : 0;
        return freed == _FreeCount && live + freed == _Count;
    }

    int HashOf(const Key& key) const
    {
        if (!ZintUtils::IsPresent(key))
            throw GameError("Missing: key");
        return _Comparer.GetHashCode(key) & std::numeric_limits<int>::max();
    }
    template <class F> void ForEachLive(F&& call) const
    {
        for (int slot = 0; slot < _Count; ++slot)
            if (_HashCodes[slot] >= 0)
                call(slot);
    }

    Comparer _Comparer;
};

// Walks the entries in the order of their slots. A change of the dictionary ends the walk with an error.
template <class Key, class Value, class Comparer> class SerializableDictionary<Key, Value, Comparer>::Enumerator {
public:
    explicit Enumerator(const SerializableDictionary& dictionary)
        : _Dictionary(&dictionary)
        , _Version(dictionary._Version)
    {
    }

    const Pair& Current() const { return _Current; }
    void Dispose() { }
    bool MoveNext()
    {
        CheckVersion();
        while (_Index < _Dictionary->_Count) {
            const int slot = _Index++;
            if (_Dictionary->_HashCodes[slot] < 0)
                continue;
            _Current = {_Dictionary->_Keys[slot], _Dictionary->_Values[slot]};
            return true;
        }
        _Index = _Dictionary->_Count + 1;
        _Current = {};
        return false;
    }
    void Reset()
    {
        CheckVersion();
        _Index = 0;
        _Current = {};
    }

    // For range-based for loops.
    const Pair& operator*() const { return _Current; }
    const Pair* operator->() const { return &_Current; }
    Enumerator& operator++()
    {
        MoveNext();
        return *this;
    }
    bool operator==(std::default_sentinel_t) const { return _Index > _Dictionary->_Count; }

private:
    void CheckVersion() const
    {
        if (_Version != _Dictionary->_Version)
            throw GameError(fmt::format("Enumerator version {0} != Dictionary version {1}", _Version, _Dictionary->_Version));
    }

    const SerializableDictionary* _Dictionary;
    int _Version;
    int _Index = 0;
    Pair _Current;
};
