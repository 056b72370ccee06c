#pragma once
#include "Frame/ZintObject.h"

// A table whose rows are found by their Id. If two rows have the same Id, GetById returns the first one.
template <class T> struct GameDataRecord : ZintObject {
    List<Ref<T>> Items;

    Ref<T> GetById(int id)
    {
        if (const auto found = LookupById.find(id); found != LookupById.end())
            return found->second;
        for (const Ref<T>& item : Items)
            if (item->Id == id)
                return LookupById[id] = item;
        return nullptr;
    }
    bool IsValid(int id) { return bool(GetById(id)); }

private:
    std::unordered_map<int, Ref<T>> LookupById; // the rows that GetById has found so far
};
