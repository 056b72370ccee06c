#pragma once
#include "Core/Ref.h"
#include "Types/TypeDesc.h"

// Base of nearly every plain object of the game: content definitions, saved records, the session's parts, actors, abilities,
// screens. Made with New<T>; others refer to it by Ref<T>, or by its plain number.
class ZintObject : public Object {
public:
    int InstanceId() const { return Id(); }
    std::string_view RuntimeTypeName() const { return Type().Name; }

    // The object of that number when there is one and it is a T.
    template <class T> static Ref<T> FindInstance(int id) { return FindObject<T>(id); }

    // Appends every living T in the order in which they were made.
    template <class T> static void FindInstancesOfType(List<Ref<T>>& found)
    {
        Objects::ForEach([&](Object& object) {
            if (T* match = dynamic_cast<T*>(&object))
                found.push_back(match);
        });
    }
};
