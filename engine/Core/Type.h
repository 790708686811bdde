#pragma once

#include <concepts>
#include <cstdint>
#include <map>
#include <memory>
#include <new>
#include <string>
#include <string_view>
#include <typeinfo>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/Core/Enum.h"
#include "engine/Core/ForEach.h"
#include "engine/Core/Math.h"
#include "engine/Core/Ref.h"
#include "engine/Core/Text.h"

// Descriptions of types at run time: one layer drives JSON, XML, table rows, templates, copies and access by name.
namespace Engine {

class Record;

enum class TypeKind : uint8_t {
    Boolean,
    Integer,  // signed, 1 to 8 bytes
    Unsigned,
    Single,
    Double,
    Text,
    Enumeration,
    Vector,     // 2 to 4 floats in a row: vectors, rotations, colours, rectangles
    IntVector,  // 2 or 3 int32 in a row
    List,
    Map,
    Pair,
    Record,   // a struct that names its fields
    Pointer,  // std::shared_ptr to a record
    Object,   // Ref to an object
    Other,
};

struct Type;
class FieldTable;

struct ListAccess {
    size_t (*Count)(const void* list);
    void* (*At)(void* list, size_t index);
    void (*Clear)(void* list);
    void* (*Add)(void* list);  // a new default element at the end
};

struct MapAccess {
    size_t (*Count)(const void* map);
    void (*Clear)(void* map);
    // The value under a key, added when missing.
    void* (*Put)(void* map, const void* key);
    // In the map's own order.
    void (*Each)(const void* map, void* state, void (*call)(void* state, const void* key, const void* value));
};

struct Type {
    TypeKind Kind = TypeKind::Other;
    bool Plain = false;  // copied as bytes
    uint32_t Size = 0;
    uint32_t Alignment = 1;
    const std::type_info* Info = nullptr;

    // Null where the type can't do it.
    void (*Construct)(void* place) = nullptr;
    void (*CopyConstruct)(void* place, const void* from) = nullptr;
    void (*MoveConstruct)(void* place, void* from) = nullptr;
    void (*Assign)(void* to, const void* from) = nullptr;
    void (*Destroy)(void* object) = nullptr;
    bool (*Equal)(const void* a, const void* b) = nullptr;
    std::string (*Text)(const void* object) = nullptr;
    bool (*ReadText)(std::string_view text, void* object) = nullptr;  // types with a FromText of their own

    const EnumNames& (*Names)() = nullptr;  // enumerations declared with their names
    const Type& (*Element)() = nullptr;     // of a list; the value of a map; what a pointer points to; second of a pair
    const Type& (*Key)() = nullptr;         // of a map; first of a pair
    const ListAccess* List = nullptr;
    const MapAccess* Map = nullptr;
    const FieldTable& (*Fields)() = nullptr;  // of a record

    // Numbers and enumerations, by value.
    int64_t (*GetInteger)(const void* number) = nullptr;
    void (*SetInteger)(void* number, int64_t value) = nullptr;
    double (*GetReal)(const void* number) = nullptr;
    void (*SetReal)(void* number, double value) = nullptr;

    // Object references: false when the object is of another class. Empty references are always accepted.
    bool (*SetObject)(void* reference, Counted* object) = nullptr;
    Counted* (*GetObject)(const void* reference) = nullptr;
    // Shared pointers to records.
    void* (*Pointee)(const void* pointer) = nullptr;
    void* (*MakePointee)(void* pointer) = nullptr;

    std::string Name() const;  // "Varnok::Grid"
    bool IsNumber() const { return Kind >= TypeKind::Integer && Kind <= TypeKind::Double; }
};

// The name of a class without its namespace: "Grid".
std::string ShortName(const std::type_info& type);

namespace Detail {
template <class T>
constexpr Type Describe();
template <class T>
inline constexpr Type Description = Describe<T>();
}  // namespace Detail

// One description per type; its address identifies the type.
template <class T>
constexpr const Type& TypeOf() {
    return Detail::Description<std::remove_cvref_t<T>>;
}

// A member of a record.
struct Field {
    std::string_view Name;
    const Type& (*TypeOf)() = nullptr;
    void* (*Member)(void* owner) = nullptr;
    std::ptrdiff_t Offset = 0;  // of the class that declares the member within the record

    const Type& ValueType() const { return TypeOf(); }
    void* In(void* record) const { return Member(static_cast<char*>(record) + Offset); }
    const void* In(const void* record) const { return In(const_cast<void*>(record)); }
};

// The fields of a class in the order of their declaration, those of its base class first.
class FieldTable {
public:
    FieldTable(std::vector<Field> own, const FieldTable* base = nullptr, std::ptrdiff_t baseOffset = 0);

    const std::vector<Field>& All() const { return m_all; }
    std::span<const Field> Own() const { return {m_all.data() + m_inherited, m_all.size() - m_inherited}; }
    const Field* Find(std::string_view name) const;

private:
    std::vector<Field> m_all;
    size_t m_inherited;
    std::unordered_map<std::string_view, size_t> m_byName;
};

template <class T>
concept HasFields = requires {
    { T::Fields() } -> std::same_as<const FieldTable&>;
};

// Containers of the project describe themselves as maps by specialising this (see OrderedMap).
template <class T>
inline constexpr bool IsMap = false;
template <class K, class V, class... R>
inline constexpr bool IsMap<std::map<K, V, R...>> = true;
template <class K, class V, class... R>
inline constexpr bool IsMap<std::unordered_map<K, V, R...>> = true;

}  // namespace Engine

// Inside a struct: names its fields once, for every use.
//     struct Reward { int32_t Id = 0; std::string Name; ENGINE_RECORD(Reward, Id, Name) };
#define ENGINE_RECORD(Self, ...)                                                                     \
    static const ::Engine::FieldTable& Fields() {                                                    \
        static const ::Engine::FieldTable table({ENGINE_FOR_EACH(ENGINE_FIELD, Self, __VA_ARGS__)}); \
        return table;                                                                                \
    }
// The same for a struct whose base class names fields too.
#define ENGINE_RECORD_OF(Self, Base, ...)                                                                            \
    static const ::Engine::FieldTable& Fields() {                                                                    \
        static const ::Engine::FieldTable table({ENGINE_FOR_EACH(ENGINE_FIELD, Self, __VA_ARGS__)}, &Base::Fields(), \
                                                ::Engine::Detail::BaseOffset<Self, Base>());                         \
        return table;                                                                                                \
    }
#define ENGINE_FIELD(Self, name) ::Engine::Detail::MakeField<Self, &Self::name>(#name),

#include "engine/Core/TypeDetail.h"
