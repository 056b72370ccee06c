#pragma once
#include "Frame/Diagnostics.h"
#include "Frame/ZintObject.h"

// Keeps objects that are needed often and for a short time: each is made once, and lent out again and again. A pool only grows.
template <class T> class ZintPool : public ZintObject {
public:
    List<Ref<T>> ActiveList; // lent out
    List<Ref<T>> FreeList;   // oldest first

    virtual int GetFreeIndex() { return 0; } // index of the free one to lend next; -1: a new one is made
    virtual void Clear()                     // forgets all items, but does not destroy them
    {
        ActiveList.clear();
        FreeList.clear();
    }

    void Fill(int count)
    {
        for (int i = 0; i < count; ++i) {
            const Ref<T> item = NewInstance();
            Deactivate(item);
            FreeList.push_back(item);
        }
    }

    Ref<T> GetItem()
    {
        const Ref<T> item = TakeFree();
        Activate(item);
        ActiveList.push_back(item);
        return item;
    }

    void RestoreItem(const Ref<T>& item)
    {
        if (!item)
            return;
        GameCode::Assert(!FreeList.Has(item), "Given back to its pool twice");
        Deactivate(item);
        FreeList.push_back(item);
        std::erase(ActiveList, item);
    }

protected:
    virtual void Activate(const Ref<T>& item) = 0;
    virtual void Deactivate(const Ref<T>& item) = 0;
    virtual Ref<T> NewInstance() = 0;
    virtual bool IsUsable(const Ref<T>& item) const { return bool(item); } // false: it was destroyed with its parent

private:
    Ref<T> TakeFree()
    {
        std::erase_if(FreeList, [this](const Ref<T>& item) { return !IsUsable(item); });
        const int index = FreeList.empty() ? -1 : GetFreeIndex();
        if (index < 0)
            return NewInstance();
        const Ref<T> item = FreeList[size_t(index)];
        FreeList.RemoveAt(size_t(index));
        return item;
    }
};
