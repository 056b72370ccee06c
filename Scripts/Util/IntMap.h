/*
 * Maps keys to values through two structures: a list holds the entries in the order of their
 * arrival, and a hash table holds the list index of each key. Look-ups go through the table, walks
 * go through the list. The two must change together, since a wrong index would return another
 * key's value.
 */
#pragma once
#include "Core/List.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>

// How keys are compared and hashed.
struct IntComparer {
    static bool Equals(int a, int b) { return a == b; }
    static int GetHashCode(int value) { return value; }
    size_t operator()(int value) const { return size_t(uint32_t(value)); }
};
// Only the low 32 bits are hashed, so 1 and 4294967297 collide; the comparison of the whole keys
// still tells them apart.
struct LongComparer {
    static bool Equals(int64_t a, int64_t b) { return a == b; }
    static int GetHashCode(int64_t value) { return int(value); }
    size_t operator()(int64_t value) const { return size_t(uint32_t(value)); }
};
struct StringComparer {
    using is_transparent = void; // a look-up with a string_view makes no copy of the text
    static bool Equals(std::string_view a, std::string_view b) { return a == b; }
    static int GetHashCode(std::string_view value) { return int(std::hash<std::string_view>()(value)); }
    size_t operator()(std::string_view value) const { return std::hash<std::string_view>()(value); }
};

// A hash map that is walked in the order in which its entries were added.
template <class Key, class T, class Comparer> class KeyedMap {
public:
    using Entry = std::pair<Key, T>;

    // Use the reference at once: it points into the list, which adding and removing entries
    // change.
    T& operator[](const Key& key) // adds a new key with the default value
    {
        // The size before the push is the index that the new entry will get. For a known key,
        // try_emplace leaves the stored index alone.
        const auto [place, isNew] = places.try_emplace(key, entries.size());
        if (isNew)
            entries.push_back({key, T{}});
        return entries[place->second].second;
    }
    template <class K> T* Find(const K& key)
    {
        const auto place = places.find(key);
        return place == places.end() ? nullptr : &entries[place->second].second;
    }
    // Find changes nothing itself, so casting const away only shares its code.
    template <class K> const T* Find(const K& key) const { return const_cast<KeyedMap*>(this)->Find(key); }
    template <class K> bool Has(const K& key) const { return Find(key); }
    template <class K> bool Remove(const K& key)
    {
        const auto place = places.find(key);
        if (place == places.end())
            return false;
        // Copied first, because erasing ends the life of the iterator.
        const size_t index = place->second;
        places.erase(place);
        entries.RemoveAt(index);
        // Entries behind the gap move up by one: after removing index 1, index 2 becomes 1. The
        // comparison counts as 1 or 0. This visits the whole table, so removal costs more as the
        // map grows.
        for (auto& [other, position] : places)
            position -= position > index;
        return true;
    }
    void Clear()
    {
        entries.clear();
        places.clear();
    }
    int Count() const { return entries.Count(); }
    auto begin() { return entries.begin(); }
    auto begin() const { return entries.begin(); }
    auto end() { return entries.end(); }
    auto end() const { return entries.end(); }

private:
    List<Entry> entries;
    std::unordered_map<Key, size_t, Comparer, std::equal_to<>> places;
};

template <class T> using IntMap = KeyedMap<int, T, IntComparer>;
template <class T> using LongMap = KeyedMap<int64_t, T, LongComparer>;
template <class T> using StringMap = KeyedMap<std::string, T, StringComparer>;
