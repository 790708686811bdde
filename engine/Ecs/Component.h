#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// A component is a plain struct; what kind it is shows in its declaration:
//     struct SpeedComponent { float currentMove; };                                    a record
//     struct RemoveTag {};                                                             a tag
//     struct HitBuffer { static constexpr int BufferRoom = 8; Entity Target; };        an element of a buffer
//     struct RowComponent { static constexpr const char* ShaderProperty = "_Row"; float Value; };
// BufferRoom is the number of elements that the first allocation holds; a buffer grows beyond it.
// `static constexpr bool IsCopied = false;` keeps a component out of copies of its entity.
// A value that many entities share is a record that holds a counted reference, or simply a copy each.
namespace Engine {

inline constexpr int MaxComponentTypes = 2048;

struct ComponentInfo {
    uint16_t Id = 0;
    bool IsPlain = true;                       // copied byte by byte
    bool IsCopied = true;                      // goes along when the entity is copied
    uint32_t Size = 0;                         // of what an entity holds; 0 for a tag
    uint32_t ElementSize = 0, BufferRoom = 0;  // of a buffer
    const char* ShaderProperty = nullptr;
    const char* Function = "";  // the compiler's name of one that has the type as its parameter T
    void (*Construct)(void* at) = nullptr;
    void (*Copy)(void* at, const void* from) = nullptr;  // these two only where it isn't plain
    void (*Destroy)(void* at) = nullptr;

    bool IsTag() const { return Size == 0; }
    bool IsBuffer() const { return ElementSize != 0; }
    std::string Name() const;
};

template <class T>
concept BufferElement = requires {
    T::BufferRoom;
};

namespace Detail {

std::string TypeName(std::string_view function);

struct BufferData {
    void* Elements = nullptr;
    int32_t Size = 0, Capacity = 0;
};

extern ComponentInfo s_components[MaxComponentTypes];
uint16_t Register(const ComponentInfo& info);

// Vectors have copy constructors of their own, which do no more than copy the bytes; what owns something needs a
// destructor.
template <class T>
inline constexpr bool IsPlainRecord = std::is_trivially_destructible_v<T>;

template <class T>
ComponentInfo DescribeComponent() {
    static_assert(std::is_same_v<T, std::remove_cvref_t<T>> && std::is_class_v<T>);
    static_assert(alignof(T) <= 16);
    ComponentInfo info;
    info.Function = __PRETTY_FUNCTION__;
    if constexpr (requires { T::ShaderProperty; }) info.ShaderProperty = T::ShaderProperty;
    if constexpr (requires { T::IsCopied; }) info.IsCopied = T::IsCopied;
    if constexpr (BufferElement<T>) {
        static_assert(IsPlainRecord<T>, "buffers hold plain records");
        info.IsPlain = false;
        info.Size = sizeof(BufferData);
        info.ElementSize = sizeof(T);
        info.BufferRoom = T::BufferRoom;
    } else if constexpr (!std::is_empty_v<T>) {
        info.Size = sizeof(T);
        info.Construct = [](void* at) { new (at) T{}; };
        if constexpr (!IsPlainRecord<T>) {
            info.IsPlain = false;
            info.Copy = [](void* at, const void* from) { new (at) T(*static_cast<const T*>(from)); };
            info.Destroy = [](void* at) { static_cast<T*>(at)->~T(); };
        }
    }
    return info;
}

template <class T>
uint16_t IdOf() {
    static const uint16_t id = Register(DescribeComponent<T>());
    return id;
}

template <class T>
const ComponentInfo& InfoOf() {
    return s_components[IdOf<T>()];
}

}  // namespace Detail

// A component type as a value.
class ComponentType {
public:
    template <class T>
    static ComponentType Of() {
        return ComponentType(Detail::IdOf<T>());
    }
    explicit ComponentType(uint16_t id) : m_id(id) {}

    uint16_t Id() const { return m_id; }
    const ComponentInfo& Info() const { return Detail::s_components[m_id]; }
    auto operator<=>(const ComponentType&) const = default;

    // Every type that the program has used so far.
    static std::vector<ComponentType> Known();

private:
    uint16_t m_id;
};

using ComponentTypes = std::vector<ComponentType>;

template <class... T>
ComponentTypes TypesOf() {
    return {ComponentType::Of<T>()...};
}

// Entities with one of these are found by no query, unless it asks for the tag itself.
struct Disabled {};
struct Prototype {  // the pattern for copies, not a thing in the battle
    static constexpr bool IsCopied = false;
};

}  // namespace Engine
