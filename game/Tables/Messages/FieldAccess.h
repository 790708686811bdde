#pragma once

#include "game/Tables/Messages/Descriptor.h"
#include "game/Tables/Messages/Encoder.h"
#include "game/Tables/Messages/Message.h"

// How the shared code of all messages reaches their fields. Only that code and the generated sources include this.
namespace Msg {

// Most lists are short: room for four saves the steps over one and two.
template <class T>
void Append(std::vector<T>& list, T value) {
    if (list.empty()) list.reserve(4);
    list.push_back(std::move(value));
}

// A field that holds one record or a list of them, whatever their class.
struct RecordAccess {
    size_t (*Count)(const void* field);
    const Message& (*At)(const void* field, size_t index);
    Message& (*Add)(void* field);            // the one record, created when absent, or a new element
    bool (*Take)(void* field, void* other);  // moves everything over if this field is empty; else false
    void (*Remove)(void* field, size_t index);
    bool IsRequired = false;  // by the schema
};

template <class T, bool IsRequired>
inline constexpr RecordAccess OneRecord = {
    [](const void* field) -> size_t { return *static_cast<const std::shared_ptr<T>*>(field) ? 1 : 0; },
    [](const void* field, size_t) -> const Message& { return **static_cast<const std::shared_ptr<T>*>(field); },
    [](void* field) -> Message& {
        auto& record = *static_cast<std::shared_ptr<T>*>(field);
        if (!record) record = std::make_shared<T>();
        return *record;
    },
    [](void* field, void* other) {
        auto& record = *static_cast<std::shared_ptr<T>*>(field);
        if (record) return false;
        record = std::move(*static_cast<std::shared_ptr<T>*>(other));
        return true;
    },
    [](void* field, size_t) { static_cast<std::shared_ptr<T>*>(field)->reset(); },
    IsRequired};

template <class T>
inline constexpr RecordAccess RecordList = {
    [](const void* field) { return static_cast<const std::vector<std::shared_ptr<T>>*>(field)->size(); },
    [](const void* field, size_t index) -> const Message& {
        return NotNull((*static_cast<const std::vector<std::shared_ptr<T>>*>(field))[index].get());
    },
    [](void* field) -> Message& {
        auto& list = *static_cast<std::vector<std::shared_ptr<T>>*>(field);
        Append(list, std::make_shared<T>());
        return *list.back();
    },
    [](void* field, void* other) {
        auto& list = *static_cast<std::vector<std::shared_ptr<T>>*>(field);
        if (!list.empty()) return false;
        list = std::move(*static_cast<std::vector<std::shared_ptr<T>>*>(other));
        return true;
    },
    [](void* field, size_t index) {
        auto& list = *static_cast<std::vector<std::shared_ptr<T>>*>(field);
        list.erase(list.begin() + static_cast<ptrdiff_t>(index));
    }};

template <class T>
Message* New() {
    return new T();
}

// The fields of any message, found by their description.
struct FieldAccess {
    template <class T>
    static const T& Value(const Message& message, const FieldDescriptor& field) {
        return *reinterpret_cast<const T*>(reinterpret_cast<const char*>(&message) + field.Offset);
    }
    template <class T>
    static T& Value(Message& message, const FieldDescriptor& field) {
        return *reinterpret_cast<T*>(reinterpret_cast<char*>(&message) + field.Offset);
    }
    // Lists and records count as present; they say themselves what they hold.
    static bool Present(const Message& message, const FieldDescriptor& field) {
        return field.Mark == 0 || message.IsMarked(field.Mark);
    }
    static void Mark(Message& message, const FieldDescriptor& field, bool present = true) {
        message.Mark(field.Mark, present);
    }
    static std::string_view Unknown(const Message& message) { return message.Unknown(); }
    static void AddUnknown(Message& message, std::string_view bytes) {
        if (bytes.empty()) return;
        if (!message.m_unknown) message.m_unknown = std::make_unique<std::string>();
        message.m_unknown->append(bytes);
    }

    // Calls visit.operator()<T>() with the type of a field that holds no records: uint32_t, std::string,
    // std::vector<uint32_t> ...
    template <class Visit>
    static auto WithType(const FieldDescriptor& field, Visit&& visit) {
        switch (static_cast<int>(field.Type) << 1 | static_cast<int>(field.Repeated)) {
            case One(FieldType::UInt32): return visit.template operator()<uint32_t>();
            case List(FieldType::UInt32): return visit.template operator()<std::vector<uint32_t>>();
            case One(FieldType::UInt64): return visit.template operator()<uint64_t>();
            case List(FieldType::UInt64): return visit.template operator()<std::vector<uint64_t>>();
            case One(FieldType::Int32): return visit.template operator()<int32_t>();
            case List(FieldType::Int32): return visit.template operator()<std::vector<int32_t>>();
            case One(FieldType::Int64): return visit.template operator()<int64_t>();
            case List(FieldType::Int64): return visit.template operator()<std::vector<int64_t>>();
            case One(FieldType::Bool): return visit.template operator()<bool>();
            case List(FieldType::Bool): return visit.template operator()<std::vector<bool>>();
            case One(FieldType::Float): return visit.template operator()<float>();
            case List(FieldType::Float): return visit.template operator()<std::vector<float>>();
            case One(FieldType::Double): return visit.template operator()<double>();
            case List(FieldType::Double): return visit.template operator()<std::vector<double>>();
            case One(FieldType::Text): return visit.template operator()<std::string>();
            case List(FieldType::Text): return visit.template operator()<std::vector<std::string>>();
        }
        throw std::logic_error("a record has no plain type");
    }

private:
    static constexpr int One(FieldType type) { return static_cast<int>(type) << 1; }
    static constexpr int List(FieldType type) { return One(type) | 1; }
};

template <class T>
inline constexpr bool IsList = false;
template <class T>
inline constexpr bool IsList<std::vector<T>> = true;

// Reads into an empty message. After a DecodeError it is half filled.
void Decode(Message& message, std::span<const uint8_t> bytes);

}  // namespace Msg
