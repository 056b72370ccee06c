// Fills in what the compiler itself knows of a type. Fields, functions and names come from the generated tables.

namespace Types {

template <class T> constexpr std::string_view PlainName()
{
    constexpr std::string_view text = __PRETTY_FUNCTION__; // "... [T = NAME]"
    constexpr size_t start = text.find("T = ") + 4;
    return text.substr(start, text.size() - start - 1);
}

template <class T> struct IsRef : std::false_type { };
template <class T> struct IsRef<Ref<T>> : std::true_type {
    using Element = T;
};
template <class T> struct IsList : std::false_type { };
template <class T> struct IsList<List<T>> : std::true_type {
    using Element = T;
};
template <class T> struct IsList<SizedArray<T>> : IsList<List<T>> { };
template <class T> struct IsArray : std::false_type { };
template <class T, size_t N> struct IsArray<std::array<T, N>> : std::true_type {
    using Element = T;
};
template <class T, size_t N> struct IsArray<T[N]> : std::true_type {
    using Element = T;
};
template <class E, class T, size_t N> struct IsArray<EnumArray<E, T, N>> : std::true_type {
    using Element = T;
};
template <class T> struct IsOptional : std::false_type { };
template <class T> struct IsOptional<std::optional<T>> : std::true_type {
    using Element = T;
};

template <class T> void DescribeValue(TypeDesc& type)
{
    type.Size = sizeof(T);
    if (type.Name.empty())
        type.Name = PlainName<T>();

    if constexpr (std::is_base_of_v<Object, T>) {
        type.Kind = TypeKind::Object;
        type.IsAbstract = std::is_abstract_v<T>;
        type.FromObject = [](Object* object) -> void* { return static_cast<T*>(object); };
        if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
            type.Make = []() -> Object* {
                Objects::ExpectType(TypeOf<T>());
                return new T();
            };
        return;
    } else {
        if constexpr (std::is_default_constructible_v<T> && !std::is_array_v<T>)
            type.Construct = [](void* memory) { ::new (memory) T(); };
        if constexpr (std::is_destructible_v<T> && !std::is_array_v<T>)
            type.Destroy = [](void* value) { std::destroy_at(static_cast<T*>(value)); };
        if constexpr (std::is_copy_assignable_v<T>)
            type.Copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
        else if constexpr (std::is_array_v<T>)
            type.Copy = [](void* to, const void* from) {
                std::copy(std::begin(*static_cast<const T*>(from)), std::end(*static_cast<const T*>(from)),
                    std::begin(*static_cast<T*>(to)));
            };

        if constexpr (std::is_same_v<T, bool>) {
            type.Kind = TypeKind::Bool;
        } else if constexpr (std::is_enum_v<T>) {
            type.Kind = TypeKind::Enum;
            type.IsSigned = std::is_signed_v<std::underlying_type_t<T>>;
        } else if constexpr (std::is_integral_v<T>) {
            type.Kind = TypeKind::Integer;
            type.IsSigned = std::is_signed_v<T>;
        } else if constexpr (std::is_same_v<T, float>) {
            type.Kind = TypeKind::Float;
        } else if constexpr (std::is_same_v<T, double>) {
            type.Kind = TypeKind::Double;
        } else if constexpr (std::is_same_v<T, std::string>) {
            type.Kind = TypeKind::Text;
        } else if constexpr (IsRef<T>::value) {
            type.Kind = TypeKind::Ref;
            type.Element = &Storage<typename IsRef<T>::Element>::Desc; // may still be incomplete here
        } else if constexpr (IsList<T>::value) {
            using Element = typename IsList<T>::Element;
            type.Kind = std::is_same_v<T, List<Element>> ? TypeKind::List : TypeKind::Array;
            type.Element = &TypeOf<Element>();
            type.Count = [](const void* list) { return static_cast<const T*>(list)->size(); };
            type.IsAbsent = [](const void* list) { return static_cast<const T*>(list)->IsAbsent(); };
            type.SetAbsent = [](void* list) { static_cast<T*>(list)->SetAbsent(); };
            if constexpr (!std::is_same_v<Element, bool>)
                type.At = [](void* list, size_t index) -> void* { return &(*static_cast<T*>(list))[index]; };
            if constexpr (std::is_default_constructible_v<Element>)
                type.Resize = [](void* list, size_t count) { static_cast<T*>(list)->resize(count); };
        } else if constexpr (IsArray<T>::value) {
            using Element = typename IsArray<T>::Element;
            type.Kind = TypeKind::Array;
            type.Element = &TypeOf<Element>();
            type.Count = [](const void*) { return sizeof(T) / sizeof(Element); };
            type.At = [](void* list, size_t index) -> void* {
                if (index >= sizeof(T) / sizeof(Element))
                    RaiseOutside((long long)index, sizeof(T) / sizeof(Element));
                return static_cast<Element*>(list) + index;
            };
        } else if constexpr (requires { T::StoredFields(); }) { // a template, of which TypeGen knows nothing
            type.Kind = TypeKind::Struct;
            type.Fields = T::StoredFields();
            type.AfterRestore = [](void* value) { static_cast<T*>(value)->OnAfterRestore(); };
        } else if constexpr (IsOptional<T>::value) {
            type.Kind = TypeKind::Optional;
            type.Element = &TypeOf<typename IsOptional<T>::Element>();
            type.Count = [](const void* value) { return size_t(static_cast<const T*>(value)->has_value()); };
            type.At = [](void* value, size_t) -> void* { return &static_cast<T*>(value)->value(); };
            type.Resize = [](void* value, size_t count) {
                if (count)
                    static_cast<T*>(value)->emplace();
                else
                    static_cast<T*>(value)->reset();
            };
        }
    }
}

}
