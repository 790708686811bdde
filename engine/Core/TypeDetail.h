/*
 * Builds the constant Type record for a C++ type. KindOf sorts the type into a kind, and Describe
 * fills in the size and the operations the type supports, as lambdas without captures that become
 * plain function pointers working on void*. Operations a type lacks stay null, so callers test the
 * pointer first. MakeField and BaseOffset supply what a FieldTable needs to reach members,
 * including those of a base class.
 */
#pragma once
// How Type.h derives a description from a type. Included by Type.h only.

namespace Engine::Detail {

template <class T>
struct IsListOf : std::false_type {};
template <class E, class A>
struct IsListOf<std::vector<E, A>> : std::true_type {};
template <class T>
struct IsPairOf : std::false_type {};
template <class A, class B>
struct IsPairOf<std::pair<A, B>> : std::true_type {};
template <class T>
struct IsSharedPointer : std::false_type {};
template <class T>
struct IsSharedPointer<std::shared_ptr<T>> : std::true_type {};
template <class T>
struct IsReference : std::false_type {};
template <class T>
struct IsReference<Ref<T>> : std::true_type {};

template <class T>
inline constexpr bool IsVector =
    std::is_same_v<
        T,
        Vector2> || std::is_same_v<T, Vector3> || std::is_same_v<T, Vector4> || std::is_same_v<T, Quaternion> || std::is_same_v<T, Colour> || std::is_same_v<T, Rect>;
template <class T>
inline constexpr bool IsIntVector = std::is_same_v<T, Vector2Int> || std::is_same_v<T, Vector3Int>;

// Containers report == for elements that have none, so the elements are asked.
template <class T>
constexpr bool IsComparable() {
    // The question goes down through nested containers: a vector of pair<int, X> is comparable
    // only if X is, since the list asks the pair and the pair asks int and X.
    if constexpr (IsListOf<T>::value)
        return IsComparable<typename T::value_type>();
    else if constexpr (IsPairOf<T>::value)
        return IsComparable<typename T::first_type>() && IsComparable<typename T::second_type>();
    else if constexpr (IsMap<T>)
        return IsComparable<typename T::mapped_type>() && std::equality_comparable<T>;
    else
        return std::equality_comparable<T>;
}

// At does no range check, so index must be below Count. Add may move the list's storage, which
// ends the pointers that At and Add gave out before.
template <class T>
inline constexpr ListAccess ListAccessOf = {
    [](const void* list) { return static_cast<const T*>(list)->size(); },
    [](void* list, size_t index) -> void* { return &(*static_cast<T*>(list))[index]; },
    [](void* list) { static_cast<T*>(list)->clear(); },
    [](void* list) -> void* { return &static_cast<T*>(list)->emplace_back(); },
};

template <class T>
inline constexpr MapAccess MapAccessOf = {
    [](const void* map) -> size_t { return static_cast<const T*>(map)->size(); },
    [](void* map) { static_cast<T*>(map)->clear(); },
    [](void* map, const void* key) -> void* {
        // An existing key keeps its value and the caller gets a pointer to it; a new key gets a
        // default value first.
        return &(*static_cast<T*>(map))[*static_cast<const typename T::key_type*>(key)];
    },
    [](const void* map, void* state, void (*call)(void*, const void*, const void*)) {
        // The pointers handed to call refer into the map itself, so call must not add or remove
        // entries during the walk.
        for (const auto& [key, value] : *static_cast<const T*>(map)) call(state, &key, &value);
    },
};

template <class T>
constexpr TypeKind KindOf() {
    // bool is tested first because it counts as integral too, and HasFields last, so that a type
    // already known as a vector or container keeps that kind even if it names fields.
    if constexpr (std::is_same_v<T, bool>)
        return TypeKind::Boolean;
    else if constexpr (std::is_integral_v<T>)
        return std::is_signed_v<T> ? TypeKind::Integer : TypeKind::Unsigned;
    else if constexpr (std::is_same_v<T, float>)
        return TypeKind::Single;
    else if constexpr (std::is_same_v<T, double>)
        return TypeKind::Double;
    else if constexpr (std::is_same_v<T, std::string>)
        return TypeKind::Text;
    else if constexpr (std::is_enum_v<T>)
        return TypeKind::Enumeration;
    else if constexpr (IsVector<T>)
        return TypeKind::Vector;
    else if constexpr (IsIntVector<T>)
        return TypeKind::IntVector;
    else if constexpr (IsListOf<T>::value)
        return TypeKind::List;
    else if constexpr (IsMap<T>)
        return TypeKind::Map;
    else if constexpr (IsPairOf<T>::value)
        return TypeKind::Pair;
    else if constexpr (IsReference<T>::value)
        return TypeKind::Object;
    else if constexpr (IsSharedPointer<T>::value)
        return TypeKind::Pointer;
    else if constexpr (HasFields<T>)
        return TypeKind::Record;
    else
        return TypeKind::Other;
}

template <class T>
constexpr Type Describe() {
    Type type;
    type.Kind = KindOf<T>();
    type.Plain = std::is_trivially_copyable_v<T>;
    type.Size = sizeof(T);
    type.Alignment = alignof(T);
    type.Info = &typeid(T);
    // The parentheses value-initialise: an int becomes 0 instead of keeping what lay at the place,
    // which must be raw memory of Size bytes at the right Alignment.
    if constexpr (std::is_default_constructible_v<T>) type.Construct = [](void* place) { new (place) T(); };
    // Containers claim to be copyable whatever they hold; the record types of this project are, or say so themselves.
    if constexpr (std::is_copy_constructible_v<T>)
        type.CopyConstruct = [](void* place, const void* from) { new (place) T(*static_cast<const T*>(from)); };
    if constexpr (std::is_move_constructible_v<T>)
        type.MoveConstruct = [](void* place, void* from) { new (place) T(std::move(*static_cast<T*>(from))); };
    if constexpr (std::is_copy_assignable_v<T>)
        type.Assign = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    // Ends the object but doesn't free its memory, which belongs to whoever provided the place.
    type.Destroy = [](void* object) { static_cast<T*>(object)->~T(); };
    if constexpr (IsComparable<T>())
        type.Equal = [](const void* a, const void* b) {
            return *static_cast<const T*>(a) == *static_cast<const T*>(b);
        };
    if constexpr (requires(const T& value) {
                      { ToText(value) } -> std::convertible_to<std::string>;
                  })
        type.Text = [](const void* object) -> std::string { return ToText(*static_cast<const T*>(object)); };

    if constexpr (requires(T & value) {
                      { FromText(std::string_view(), value) } -> std::same_as<bool>;
                  })
        type.ReadText = [](std::string_view text, void* object) { return FromText(text, *static_cast<T*>(object)); };

    if constexpr (std::is_arithmetic_v<T> || std::is_enum_v<T>) {
        // Fractions are cut off, so 2.9 reads as 2, and a uint64_t above the int64_t range turns
        // negative: its highest value reads as -1.
        type.GetInteger = [](const void* number) { return static_cast<int64_t>(*static_cast<const T*>(number)); };
        type.SetInteger = [](void* number, int64_t value) { *static_cast<T*>(number) = static_cast<T>(value); };
    }
    if constexpr (std::is_arithmetic_v<T>) {
        type.GetReal = [](const void* number) { return static_cast<double>(*static_cast<const T*>(number)); };
        type.SetReal = [](void* number, double value) { *static_cast<T*>(number) = static_cast<T>(value); };
    }
    if constexpr (NamedEnum<T>) type.Names = []() -> const EnumNames& { return EnumNamesOf(T()); };

    if constexpr (IsListOf<T>::value) {
        static_assert(!std::is_same_v<T, std::vector<bool>>, "use std::vector<uint8_t>: a packed list has no elements");
        // A function instead of a reference delays the lookup, so a record can hold a list of
        // itself without its description needing itself.
        type.Element = []() -> const Type& { return TypeOf<typename T::value_type>(); };
        // Add creates default elements, so without a default constructor the whole List stays
        // null, though Kind still says List.
        if constexpr (std::is_default_constructible_v<typename T::value_type>) type.List = &ListAccessOf<T>;
    } else if constexpr (IsMap<T>) {
        type.Key = []() -> const Type& { return TypeOf<typename T::key_type>(); };
        type.Element = []() -> const Type& { return TypeOf<typename T::mapped_type>(); };
        if constexpr (std::is_default_constructible_v<typename T::mapped_type>) type.Map = &MapAccessOf<T>;
    } else if constexpr (IsPairOf<T>::value) {
        type.Key = []() -> const Type& { return TypeOf<typename T::first_type>(); };
        type.Element = []() -> const Type& { return TypeOf<typename T::second_type>(); };
    } else if constexpr (IsSharedPointer<T>::value) {
        using Pointed = std::remove_const_t<typename T::element_type>;
        type.Element = []() -> const Type& { return TypeOf<Pointed>(); };
        // Constness is cast away so that records behind a shared_ptr to const can be reached too;
        // an empty pointer gives null.
        type.Pointee = [](const void* pointer) -> void* {
            return const_cast<Pointed*>(static_cast<const T*>(pointer)->get());
        };
        if constexpr (std::is_default_constructible_v<Pointed>)
            type.MakePointee = [](void* pointer) -> void* {
                auto made = std::make_shared<Pointed>();
                *static_cast<T*>(pointer) = made;
                // The raw pointer stays valid after made is gone, because the shared pointer just
                // assigned holds the record.
                return made.get();
            };
    } else if constexpr (IsReference<T>::value) {
        using Class = typename T::element_type;
        type.SetObject = [](void* reference, Counted* object) {
            auto* fitting = dynamic_cast<Class*>(object);
            // A null object passes and clears the reference; only a real object of the wrong class
            // is refused, and the reference then keeps its old value.
            if (object && !fitting) return false;
            *static_cast<T*>(reference) = T(fitting);
            return true;
        };
        type.GetObject = [](const void* reference) -> Counted* { return static_cast<const T*>(reference)->Get(); };
    } else if constexpr (HasFields<T>) {
        type.Fields = &T::Fields;
    }
    return type;
}

// The member pointer is a template argument, so the lambdas capture nothing and fit the function
// pointers in Field. Offset stays 0 until the FieldTable of a derived class takes the field over.
template <class Self, auto Member>
constexpr Field MakeField(std::string_view name) {
    using T = std::remove_reference_t<decltype(std::declval<Self&>().*Member)>;
    return {name, []() -> const Type& { return TypeOf<T>(); },
            [](void* owner) -> void* { return &(static_cast<Self*>(owner)->*Member); }};
}

template <class Self, class Base>
std::ptrdiff_t BaseOffset() {
    // No object is read: the compiler only adds a constant.
    alignas(Self) static char place[sizeof(Self)];
    // The result is 16 if Base begins 16 bytes into Self. This holds for ordinary bases only:
    // finding a virtual base would need a constructed object.
    auto* self = reinterpret_cast<Self*>(place);
    return reinterpret_cast<char*>(static_cast<Base*>(self)) - place;
}

}  // namespace Engine::Detail
