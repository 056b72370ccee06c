#pragma once
#include "Core/Errors.h"

#include <algorithm>
#include <array>
#include <vector>

// A growing list with checked access: an index outside raises GameError.
template <class T> class List : public std::vector<T> {
    using Base = std::vector<T>;

public:
    using Base::Base;

    decltype(auto) operator[](size_t index) { return Base::operator[](Checked(index)); }
    decltype(auto) operator[](size_t index) const { return Base::operator[](Checked(index)); }
    decltype(auto) front() { return (*this)[0]; }
    decltype(auto) front() const { return (*this)[0]; }
    decltype(auto) back() { return (*this)[Base::size() - 1]; }
    decltype(auto) back() const { return (*this)[Base::size() - 1]; }

    int Count() const { return int(Base::size()); }
    bool Has(const T& value) const { return std::find(Base::begin(), Base::end(), value) != Base::end(); }
    int IndexOf(const T& value) const // -1 when absent
    {
        const auto found = std::find(Base::begin(), Base::end(), value);
        return found == Base::end() ? -1 : int(found - Base::begin());
    }
    void RemoveAt(size_t index) { Base::erase(Base::begin() + Checked(index)); }

    // Saved games distinguish an absent list from an empty one.
    bool IsAbsent() const { return isAbsent && Base::empty(); }
    void SetAbsent()
    {
        Base::clear();
        isAbsent = true;
    }

private:
    size_t Checked(size_t index) const
    {
        if (index >= Base::size()) [[unlikely]]
            RaiseOutside((long long)index, Base::size());
        return index;
    }

    bool isAbsent = false;
};

// An array that gets its length when it is made or read, and may be absent.
template <class T> class SizedArray : public List<T> {
public:
    using List<T>::List;
};

// One value for each member of an enumeration that ends with Count. Access is checked, since a file can hold any number.
template <class E, class T, size_t Size = size_t(E::Count)> class EnumArray {
public:
    T& operator[](E key) { return values[Checked(key)]; }
    const T& operator[](E key) const { return values[Checked(key)]; }
    T& At(int index) { return (*this)[E(index)]; }
    const T& At(int index) const { return (*this)[E(index)]; }

    static constexpr size_t size() { return Size; }
    auto begin() { return values.begin(); }
    auto begin() const { return values.begin(); }
    auto end() { return values.end(); }
    auto end() const { return values.end(); }
    T* data() { return values.data(); }
    const T* data() const { return values.data(); }

private:
    static size_t Checked(E key)
    {
        const auto index = (long long)key;
        if (index < 0 || size_t(index) >= Size) [[unlikely]]
            RaiseOutside(index, Size);
        return size_t(index);
    }

    std::array<T, Size> values{};
};

// Checked access to any other array.
template <class C> decltype(auto) At(C&& container, size_t index)
{
    if (index >= std::size(container)) [[unlikely]]
        RaiseOutside((long long)index, std::size(container));
    return container[index];
}
