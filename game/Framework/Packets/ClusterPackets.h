#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Core/Value.h"

namespace Logic {

// The kinds of fields: int32, int64, uint64, uint8, bool, float, text, byte buffer, nested record, list.
enum class PacketFieldKind : uint8_t { Int, Long, Id, Byte, Bool, Float, Text, Data, Nice, List };

struct PacketField {
    std::string Name;
    PacketFieldKind Kind;

    // What a new packet holds; none for buffers and records.
    Engine::Value Default() const;
};

// A message of the server cluster: its name, by whose number peers know it, and its fields in the order of their names.
struct PacketType {
    std::string Name;
    int32_t NameIndex = 0;
    bool IsRequest = false;  // has the field mRequestID
    std::vector<PacketField> Fields;

    const PacketField* Find(std::string_view field) const;

    // Null for an unknown name.
    static const PacketType* Of(std::string_view name);
    static const std::vector<PacketType>& All();
};

}  // namespace Logic
