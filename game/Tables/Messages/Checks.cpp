/*
 * Checks messages by walking their descriptors and reaching the values through FieldAccess, so it
 * works for any message class. All three checks go down into records by calling themselves.
 * DropIncomplete relies on MissingRecord to judge an entry, after it has cleaned what lies within
 * that entry.
 */
#include "game/Tables/Messages/Checks.h"

#include "engine/Core/Unicode.h"
#include "game/Tables/Messages/FieldAccess.h"

namespace Msg {
namespace {

using Access = FieldAccess;

template <class T>
bool IsSoundValue(const T& value, size_t longestList) {
    // The limit of 0 for elements has no effect, since an element is never a list itself.
    if constexpr (IsList<T>)
        return value.size() <= longestList
               && std::ranges::all_of(value, [&](const typename T::value_type& one) { return IsSoundValue(one, 0); });
    else if constexpr (std::is_same_v<T, std::string>)
        return Engine::FromUtf16(Engine::ToUtf16(value)) == value;  // a bad byte reads as another character
    else
        return true;
}

}  // namespace

std::string MissingRecord(const Message& message) {
    for (const FieldDescriptor& field : message.Descriptor().Fields) {
        if (field.Type != FieldType::Record) continue;
        const void* slot = &Access::Value<char>(message, field);
        const size_t count = field.Access->Count(slot);
        // RecordList leaves IsRequired false, so an empty list is never reported.
        if (!count && field.Access->IsRequired)
            return std::string(message.Descriptor().Name) + "." + std::string(field.Name);
        for (size_t i = 0; i < count; ++i)
            if (std::string missing = MissingRecord(field.Access->At(slot, i)); !missing.empty()) return missing;
    }
    return {};
}

std::string DropIncomplete(Message& message) {
    std::string dropped;
    for (const FieldDescriptor& field : message.Descriptor().Fields) {
        if (field.Type != FieldType::Record) continue;
        void* slot = &Access::Value<char>(message, field);
        // From the back, because Remove shifts the later entries down and would upset the indices
        // still to come.
        for (size_t i = field.Access->Count(slot); i-- > 0;) {
            // Those within it first: a list may well be shorter.
            auto& record = const_cast<Message&>(field.Access->At(slot, i));
            if (std::string inner = DropIncomplete(record); !inner.empty()) dropped = std::move(inner);
            // A single record stays even if it lacks something; MissingRecord then finds that when
            // it judges the list entry around it.
            if (!field.Repeated) continue;
            std::string missing = MissingRecord(record);
            if (missing.empty()) continue;
            dropped = std::move(missing);
            field.Access->Remove(slot, i);
        }
    }
    return dropped;
}

// The limit holds for each list by itself, at any depth. A single record counts as 1, so a limit
// of 0 rejects it.
bool IsSound(const Message& message, size_t longestList) {
    return std::ranges::all_of(message.Descriptor().Fields, [&](const FieldDescriptor& field) {
        if (field.Type != FieldType::Record)
            return Access::WithType(
                field, [&]<class T> { return IsSoundValue<T>(Access::Value<T>(message, field), longestList); });
        const void* slot = &Access::Value<char>(message, field);
        const size_t count = field.Access->Count(slot);
        if (count > longestList) return false;
        for (size_t i = 0; i < count; ++i)
            if (!IsSound(field.Access->At(slot, i), longestList)) return false;
        return true;
    });
}

}  // namespace Msg
