#pragma once
#include "Types/TypeDesc.h"

// A value of any described type, or nothing. It is one of three things:
// - an object, by its number. A Ref is read as the object behind it, and reads as nothing once that is gone;
// - a copy in a box of its own: numbers, texts, structs;
// - a list that stays in its place. It is found through its owner at each use: no address is kept, and nothing is kept alive.
class NOT_INSPECTED AnyValue {
public:
    AnyValue() = default;
    static AnyValue Of(const Object* object);
    template <class T>
        requires(!std::is_pointer_v<T>)
    static AnyValue Of(T value)
    {
        const AnyValue box = Box(TypeOf<T>());
        *static_cast<T*>(box.Data()) = std::move(value);
        return box.Unwrapped();
    }
    static AnyValue Box(const TypeDesc& type);                     // with its defaults; raises GameError if it cannot be made
    static AnyValue Read(const TypeDesc& type, const void* place); // a copy

    explicit operator bool() const { return Data() != nullptr; }
    const TypeDesc* Type() const; // for an object, its own class; nullptr for nothing
    void* Data() const;           // don't keep this address; nullptr for nothing
    Object* AsObject() const { return Objects::Find(objectId); }
    template <class T> T* As() const { return Type() == &TypeOf<T>() ? static_cast<T*>(Data()) : nullptr; }

    AnyValue Unwrapped() const; // the object of a Ref, the content of an optional; anything else as it is
    AnyValue Copy() const;      // of a list: a copy that no longer changes with it
    AnyValue Field(const FieldDesc& field) const;
    std::string Identity() const; // the same text for the same object or list

    // For lists and arrays. Beyond their end, Element returns nothing, and SetElement does nothing.
    bool IsSequence() const;
    size_t Count() const;
    AnyValue Element(size_t index) const;
    void SetElement(size_t index, const AnyValue& value) const;

    // Writes the value to a place of the given type. If it does not fit, this raises GameError, and the place stays as it is.
    // Writing nothing empties a text, list, optional or reference.
    void StoreIn(const TypeDesc& type, void* place) const;

    int64_t ToInteger() const;                    // of an integer or an enumeration
    std::string ToString() const;                 // "null" for nothing
    bool operator==(const AnyValue& other) const; // objects by identity, all else by content

private:
    AnyValue Part(const TypeDesc& type, size_t step, bool isElement) const;

    const TypeDesc* type = nullptr;
    int objectId = 0;
    std::shared_ptr<void> box;
    std::shared_ptr<const AnyValue> owner;
    size_t step = 0; // the place within the owner: an offset, or an index
    bool isElement = false;
};

namespace Types {

inline bool IsSequence(const TypeDesc& type)
{
    return type.Kind == TypeKind::List || type.Kind == TypeKind::Array;
}

// Returns X for Ref<X>, and any other type as it is.
inline const TypeDesc& Held(const TypeDesc& type)
{
    return type.Kind == TypeKind::Ref ? *type.Element : type;
}

bool IsAssignable(const TypeDesc& type, const TypeDesc& to); // `to` is the same type, a base or an interface
const TypeDesc& Void();                                      // the result type of a function that returns nothing

// Sets every described field to zero, empty or nothing. The fields of the engine's classes stay as they are, and so do opaque
// values.
void Zero(const TypeDesc& type, void* place);

}
