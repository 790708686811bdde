#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "game/Tables/Messages/Message.h"

namespace Msg {

struct RecordAccess;

enum class FieldType : uint8_t { UInt32, UInt64, Int32, Int64, Bool, Float, Double, Text, Record };

struct FieldDescriptor {
    std::string_view Name;  // as the schema spells it
    FieldType Type;
    bool Repeated;
    bool Implicit;               // has no presence of its own: present when it isn't 0 or empty
    uint16_t Offset;             // of the value in the message's class
    uint32_t Mark;               // its bit of presence; 0 for lists and records
    const RecordAccess* Access;  // for records
};

struct MessageDescriptor {
    std::string_view Name;
    int Id;                                   // its number in the frames; -1 for what travels inside messages
    size_t Size;                              // of the class, in bytes
    std::span<const FieldDescriptor> Fields;  // element i has the number i + 1
    Message* (*New)();

    std::shared_ptr<Message> Create() const { return std::shared_ptr<Message>(New()); }
};

// A schema file.
class FileDescriptor {
public:
    using Describe = const MessageDescriptor& (*)();
    FileDescriptor(std::string_view name, std::string_view serialized, std::span<const Describe> messages);

    const std::string_view Name;
    const std::string_view Serialized;  // in the standard descriptor format
    // In the order of the file.
    const std::vector<const MessageDescriptor*>& Messages() const { return m_messages; }
    // Null for an unknown name. Find("S2CLogin")->Create() makes an empty message.
    const MessageDescriptor* Find(std::string_view message) const;

private:
    std::vector<const MessageDescriptor*> m_messages;
    std::unordered_map<std::string_view, const MessageDescriptor*> m_byName;
};

}  // namespace Msg
