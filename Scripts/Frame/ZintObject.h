#pragma once
#include "Core/Ref.h"
#include "Types/TypeDesc.h"

// Base of nearly every plain object of the game: content definitions, saved records, the session's parts, actors, abilities,
// screens. Made with New<T>; others refer to it by Ref<T>, or by its plain number.
class ZintObject : public Object {
public:
    // The names by which tools find the two properties below.
    static constexpr std::string_view ID_FIELDNAME = "InstanceId";
    static constexpr std::string_view RTT_FIELDNAME = "RuntimeTypeName";

    NOT_INSPECTED PROPERTY int InstanceId() const { return Id(); }
    NOT_INSPECTED PROPERTY std::string_view RuntimeTypeName() const { return Type().Name; }

    // The registry is the engine's. To choose an object's number, see Objects::ExpectId.
    static int InstanceCounter() { return Objects::LastId(); }
    static Ref<ZintObject> InstanceLookup(int id) { return FindObject<ZintObject>(id); }

    // Returns the object with this number, if there is one and it is a T.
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
