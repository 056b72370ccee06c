// Helpers for the tables that TypeGen writes. Only those include this file.

namespace Types {

// The description of a type that is about to get its fields.
template <class T> TypeDesc& Described(std::string_view name, std::string_view module, uint32_t layout)
{
    TypeOf<T>();
    TypeDesc& type = Storage<T>::Desc;
    type.Name = name;
    type.Module = module;
    type.Layout = layout;
    if (type.Kind == TypeKind::Opaque)
        type.Kind = TypeKind::Struct;
    if constexpr (std::is_base_of_v<Object, T>) {
        if constexpr (std::is_default_constructible_v<T>)
            type.MakeAt = [](void* memory) -> Object* {
                Objects::ExpectType(TypeOf<T>());
                return ::new (memory) T();
            };
    } else {
        type.IsAbstract = std::is_abstract_v<T>;
    }
    return type;
}

// Describes a type whose contents the tables do not know. Its values can be swapped; a std::function can also be made anew.
template <class T> const TypeDesc& Carried()
{
    static constinit TypeDesc type{.Name = PlainName<T>(), .Size = sizeof(T)};
    if constexpr (requires(T& value) { value.swap(value); }) // also works when what it owns is not defined here
        type.Swap = [](void* a, void* b) { static_cast<T*>(a)->swap(*static_cast<T*>(b)); };
    else if constexpr (std::is_swappable_v<T>)
        type.Swap = [](void* a, void* b) { std::swap(*static_cast<T*>(a), *static_cast<T*>(b)); };
    if constexpr (PlainName<T>().find("function<") != std::string_view::npos && std::is_class_v<T>) {
        if constexpr (std::is_default_constructible_v<T>) {
            type.Construct = [](void* memory) { ::new (memory) T(); };
            type.Destroy = [](void* value) { static_cast<T*>(value)->~T(); };
        }
    }
    return type;
}
template <class T, class Owner> const TypeDesc& CarriedBy(T Owner::*)
{
    return Carried<std::remove_cv_t<T>>();
}
template <class T> const TypeDesc& CarriedBy(T*)
{
    return Carried<T>();
}

template <class T> AttributeDesc Attribute(const T& value)
{
    return {&TypeOf<T>(), new T(value)}; // lives as long as the table
}

}

// The language checks no access in an explicit instantiation. After `template struct MemberReach<1, &Class::member>;`,
// Reached(MemberKey<1>()) is that pointer, also for a private member.
#pragma clang diagnostic ignored "-Wunused-function"
namespace {

template <int Number> struct MemberKey {
    friend constexpr auto Reached(MemberKey);
};
template <int Number, auto Member> struct MemberReach {
    friend constexpr auto Reached(MemberKey<Number>) { return Member; }
};

}
