#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

namespace Engine {

// The names of an enumeration's members, in the order of declaration.
class EnumNames {
public:
    struct Entry {
        std::string Name;
        int64_t Value;
    };

    EnumNames(std::string_view name, std::vector<Entry> entries);
    // `members` is the text between the braces: names, with values that are numbers, earlier names, or these joined
    // by |, + and <<.
    EnumNames(std::string_view name, std::string_view members);

    const std::string& TypeName() const { return m_name; }
    const std::vector<Entry>& Entries() const { return m_entries; }
    // Empty for a number without a name. Where several names share a number, the first counts.
    std::string_view Name(int64_t value) const;
    std::optional<int64_t> Value(std::string_view name) const;

private:
    void Index();
    std::string m_name;
    std::vector<Entry> m_entries;
    std::unordered_map<int64_t, size_t> m_byValue;
    std::unordered_map<std::string_view, size_t> m_byName;
};

// True for enumerations declared with ENGINE_ENUM, or that bring an EnumNamesOf of their own.
template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
    { EnumNamesOf(e) } -> std::same_as<const EnumNames&>;
};

}  // namespace Engine

// Declares an enumeration whose members can be found by name and printed:
//     ENGINE_ENUM(SceneType, int32_t, Logo = 0, Loading, Login, Lobby = 10)
#define ENGINE_ENUM(Type, Underlying, ...)                           \
    enum class Type : Underlying { __VA_ARGS__ };                    \
    inline const ::Engine::EnumNames& EnumNamesOf(Type) {            \
        static const ::Engine::EnumNames names(#Type, #__VA_ARGS__); \
        return names;                                                \
    }

// The same inside a class.
#define ENGINE_NESTED_ENUM(Type, Underlying, ...)                    \
    enum class Type : Underlying { __VA_ARGS__ };                    \
    friend const ::Engine::EnumNames& EnumNamesOf(Type) {            \
        static const ::Engine::EnumNames names(#Type, #__VA_ARGS__); \
        return names;                                                \
    }

// Gives an enumeration of bits the operators | & ^ ~ and their assignments.
#define ENGINE_FLAGS(Type)                                                              \
    constexpr Type operator|(Type a, Type b) {                                          \
        return Type(std::underlying_type_t<Type>(a) | std::underlying_type_t<Type>(b)); \
    }                                                                                   \
    constexpr Type operator&(Type a, Type b) {                                          \
        return Type(std::underlying_type_t<Type>(a) & std::underlying_type_t<Type>(b)); \
    }                                                                                   \
    constexpr Type operator^(Type a, Type b) {                                          \
        return Type(std::underlying_type_t<Type>(a) ^ std::underlying_type_t<Type>(b)); \
    }                                                                                   \
    constexpr Type operator~(Type a) {                                                  \
        return Type(~std::underlying_type_t<Type>(a));                                  \
    }                                                                                   \
    constexpr Type& operator|=(Type& a, Type b) {                                       \
        return a = a | b;                                                               \
    }                                                                                   \
    constexpr Type& operator&=(Type& a, Type b) {                                       \
        return a = a & b;                                                               \
    }
