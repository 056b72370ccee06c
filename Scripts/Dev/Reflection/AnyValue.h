#pragma once
#include "Types/TypeDesc.h"

// A value of any described type, or nothing. It is one of three things:
// - an object, by its number. A Ref is read as the object behind it, and reads as nothing once that is gone;
// - a copy in a box of its own: numbers, texts, structs;
// - a list where it lies, by its owner and the way to it. No address is kept, and nothing is kept alive.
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
    static AnyValue Box(const TypeDesc& type);                     // with its defaults; raises GameError for what cannot be made
    static AnyValue Read(const TypeDesc& type, const void* place); // a copy

    explicit operator bool() const { return Data() != nullptr; }
    const TypeDesc* Type() const; // what it really is; nullptr for nothing
    void* Data() const;           // for use at once; nullptr for nothing
    Object* AsObject() const { return Objects::Find(objectId); }
    template <class T> T* As() const { return Type() == &TypeOf<T>() ? static_cast<T*>(Data()) : nullptr; }

    AnyValue Unwrapped() const; // the object of a Ref, the content of an optional; anything else as it is
    AnyValue Copy() const;      // of a list: one that no longer follows it
    AnyValue Field(const FieldDesc& field) const;
    std::string Identity() const; // the same text for the same object or list

    // Lists and arrays. Outside of them there is nothing, and nothing is set.
    bool IsSequence() const;
    size_t Count() const;
    AnyValue Element(size_t index) const;
    void SetElement(size_t index, const AnyValue& value) const;

    // Raises GameError, and leaves the place as it is, when the value does not fit the type. Nothing empties what can be empty.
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
    size_t step = 0; // from the owner: an offset, or an index
    bool isElement = false;
};

namespace Types {

inline bool IsSequence(const TypeDesc& type)
{
    return type.Kind == TypeKind::List || type.Kind == TypeKind::Array;
}

// What a member of that type holds: the X of Ref<X>.
inline const TypeDesc& Held(const TypeDesc& type)
{
    return type.Kind == TypeKind::Ref ? *type.Element : type;
}

bool IsAssignable(const TypeDesc& type, const TypeDesc& to); // the same, a base or an interface
const TypeDesc& Void();                                      // the result of a function without one

// Zero, empty or nothing, in every described field. What the engine keeps of an object stays, and so do opaque values.
void Zero(const TypeDesc& type, void* place);

}
