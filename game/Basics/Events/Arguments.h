#pragma once

#include <array>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/Core/Record.h"
#include "engine/Core/Ref.h"
#include "engine/Core/Type.h"

// The types of what events and callbacks carry. A listener is called when each of its parameters has exactly the type
// of the argument or is a base class of it: an int doesn't reach a float, and no enumeration an int.
//
// Spellings of one thing count as one type. Any text is a std::string, so a literal reaches every listener that takes
// a text; an object is known by its class, whether it comes as a pointer or as a Ref.
namespace Varnok::Arguments {

template <class T>
concept ClassReference = requires {
    typename T::element_type;
    requires std::is_constructible_v<T, typename T::element_type*>;
    requires std::is_base_of_v<Engine::Counted,
                               typename T::element_type> || std::is_base_of_v<Engine::Record, typename T::element_type>;
};

template <class T>
constexpr auto FindKept() {
    using Plain = std::remove_cvref_t<T>;
    static_assert(!std::is_null_pointer_v<Plain>, "name the class: TriggerEvent<SceneObject*>(name, nullptr)");
    if constexpr (std::is_convertible_v<Plain, std::string_view>) {
        return std::type_identity<std::string>();
    } else if constexpr (std::is_pointer_v<Plain>) {
        using Class = std::remove_const_t<std::remove_pointer_t<Plain>>;
        static_assert(std::is_base_of_v<Engine::Counted, Class>,
                      "a plain pointer may outlive what it points to: use a std::shared_ptr, or derive from Counted");
        return std::type_identity<Engine::Ref<Class>>();
    } else if constexpr (std::is_same_v<Plain, long long>) {
        return std::type_identity<int64_t>();
    } else if constexpr (std::is_same_v<Plain, unsigned long long>) {
        return std::type_identity<uint64_t>();
    } else {
        return std::type_identity<Plain>();
    }
}

// How an argument is kept while it is under way.
template <class T>
using Kept = typename decltype(FindKept<T>())::type;

// How it is handed to a listener: an object as a pointer, which becomes a Ref by itself.
template <class T>
struct PassedAs {
    using Type = const T&;
};
template <class T>
struct PassedAs<Engine::Ref<T>> {
    using Type = T*;
};
template <class T>
using Passed = typename PassedAs<T>::Type;

template <class T>
const T& Pass(const T& kept) {
    return kept;
}
template <class T>
T* Pass(const Engine::Ref<T>& kept) {
    return kept.Get();
}

// One position of a list of arguments or parameters.
struct Type {
    const Engine::Type* Value;
    // Of classes only. Which class derives from which is the language's own knowledge: a pointer that one class throws
    // is caught by its bases.
    void (*Throw)() = nullptr;
    bool (*Catches)(void (*thrower)()) = nullptr;
};

template <class T>
constexpr Type Describe() {
    Type type{&Engine::TypeOf<T>()};
    if constexpr (ClassReference<T>) {
        using Class = std::remove_const_t<typename T::element_type>;
        type.Throw = [] { throw static_cast<Class*>(nullptr); };
        type.Catches = [](void (*thrower)()) {
            try {
                thrower();
            } catch (Class*) {
                return true;
            } catch (...) {
            }
            return false;
        };
    }
    return type;
}

template <class... T>
inline constexpr std::array<Type, sizeof...(T)> Types = {Describe<T>()...};

// The exact list of types.
struct Signature {
    std::span<const Type> All;

    bool operator==(const Signature& other) const {
        return All.data() == other.All.data() && All.size() == other.All.size();
    }
    // Whether listeners with these parameters take arguments of those types.
    bool Takes(const Signature& arguments) const;
    std::string Text() const;  // "(int, std::string)"
};

template <class... T>
constexpr Signature SignatureOf() {
    return {Types<T...>};
}

}  // namespace Varnok::Arguments
