#pragma once
#include "Core/List.h"
#include "Core/Recycling.h"

#include <deque>

template <class T> struct ListPoolInternal {
    inline static std::deque<List<T>, Recycling::Allocator<List<T>>> Pool; // returned lists, oldest first
};

// A list for the length of one operation. Its destructor gives the memory back to the pool.
template <class T> class PooledList : public List<T> {
public:
    explicit PooledList(List<T>&& list)
        : List<T>(std::move(list))
    {
    }
    PooledList(const PooledList&) = delete;
    PooledList& operator=(const PooledList&) = delete;
    ~PooledList()
    {
        this->clear();
        ListPoolInternal<T>::Pool.push_back(std::move(static_cast<List<T>&>(*this)));
    }
};

namespace ListPool {

template <class T> PooledList<T> Get(int capacity = 0)
{
    auto& pool = ListPoolInternal<T>::Pool;
    List<T> list;
    if (!pool.empty()) {
        list = std::move(pool.front());
        pool.pop_front();
    }
    list.reserve(size_t(capacity));
    return PooledList<T>(std::move(list));
}

}

// An empty list, shared by all functions that have nothing to return.
template <class T> struct EmptyList {
    inline static const List<T> Value;
};
template <class T> using EmptyArray = EmptyList<T>;
