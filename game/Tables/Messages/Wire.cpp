/*
 * Turns messages into protobuf bytes and back. Decode sets one cursor on the first byte, and
 * Decoder::Read walks the fields with it, going down into records with the same cursor but a
 * nearer end. A field that has no descriptor or comes with another wire type is skipped and kept
 * as raw bytes in the message. The other way, CalculateSize and WriteTo let the message encode
 * itself into an Encoder, whose buffer Grow enlarges.
 */
#include <bit>
#include <protozero/exception.hpp>
#include <protozero/types.hpp>
#include <protozero/varint.hpp>

#include "game/Tables/Messages/FieldAccess.h"

// The standard binary encoding: each value follows a tag, which is its field's number and the kind of its bytes.
namespace Msg {
namespace {

using Access = FieldAccess;
using Wire = protozero::pbf_wire_type;

// Legitimate messages stay far below both.
constexpr int MaxDepth = 100;
constexpr size_t MaxMemory = size_t{64} << 20;

constexpr uint32_t GroupStart = 3, GroupEnd = 4;  // an old form of records, which only unknown fields can have

constexpr uint32_t RecordWire = WireOf<std::string>;

class Decoder {
public:
    explicit Decoder(const char* bytes) : m_at(bytes) {}

    void Read(Message& message, const char* end, int depth) {
        if (depth > MaxDepth) throw DecodeError("records lie too deep");
        const std::span<const FieldDescriptor> fields = message.Descriptor().Fields;
        while (m_at != end) {
            const char* const start = m_at;
            const uint32_t tag = ReadTag(end), number = tag >> 3, wire = tag & 7;
            // Fields have to lie in the descriptor by number without gaps, number 1 at index 0;
            // ReadTag refuses number 0, so the index cannot wrap. A ReadField that returns false
            // has consumed nothing, so Skip starts right behind the tag.
            if (number <= fields.size() && ReadField(message, fields[number - 1], wire, end, depth)) continue;
            Skip(number, wire, end, depth);
            Access::AddUnknown(message, {start, m_at});
        }
    }

private:
    uint32_t ReadTag(const char* end) {
        const char* const start = m_at;
        const auto tag = static_cast<uint32_t>(protozero::decode_varint(&m_at, end));
        // A tag below 8 would mean field number 0, and 32 bits fit into five bytes of seven bits.
        // Tag 18, for example, is field 2 with wire type 2.
        if (tag < 8 || m_at - start > 5) throw DecodeError("invalid tag");
        return tag;
    }

    const char* EndOfLength(const char* end) {
        const char* const start = m_at;
        const uint64_t length = protozero::decode_varint(&m_at, end);
        // Compared with the bytes that are left before anything is added, so the returned pointer
        // stays inside the buffer.
        if (m_at - start > 5 || length > static_cast<uint64_t>(end - m_at)) throw DecodeError("invalid length");
        return m_at + length;
    }

    template <class T>
    T ReadValue(const char* end) {
        if constexpr (std::is_same_v<T, std::string>) {
            // EndOfLength runs first and moves m_at behind the length. The exchange then returns
            // that place and sets m_at to the end of the text.
            const char* const start = std::exchange(m_at, EndOfLength(end));
            return std::string(start, m_at);
        } else if constexpr (std::is_floating_point_v<T>) {
            if (end - m_at < static_cast<std::ptrdiff_t>(sizeof(T))) throw DecodeError("a value is cut off");
            T value;
            std::memcpy(&value, m_at, sizeof(T));
            m_at += sizeof(T);
            return value;
        } else {
            return static_cast<T>(protozero::decode_varint(&m_at, end));
        }
    }

    // False when these bytes are of another kind than the field's.
    bool ReadField(Message& message, const FieldDescriptor& field, uint32_t wire, const char* end, int depth) {
        if (field.Type == FieldType::Record) {
            if (wire != RecordWire) return false;
            const char* const recordEnd = EndOfLength(end);
            Message& record = field.Access->Add(&Access::Value<char>(message, field));
            // Two bytes can ask for a new record of hundreds, so their sum is limited.
            m_memory += record.Descriptor().Size;
            if (m_memory > MaxMemory) throw DecodeError("too many records");
            Read(record, recordEnd, depth + 1);
            return true;
        }
        return Access::WithType(field, [&]<class T> {
            T& value = Access::Value<T>(message, field);
            if constexpr (IsList<T>) {
                using Element = typename T::value_type;
                if (wire == WireOf<Element>) {
                    Append(value, ReadValue<Element>(end));
                } else if (wire == RecordWire) {  // many numbers behind one tag
                    // Values are read up to listEnd, so one that runs over the list's edge throws.
                    // Length 3 with the bytes 01 96 01 appends 1 and 150; length 0 appends
                    // nothing.
                    const char* const listEnd = EndOfLength(end);
                    while (m_at != listEnd) Append(value, ReadValue<Element>(listEnd));
                } else {
                    return false;
                }
            } else {
                if (wire != WireOf<T>) return false;
                value = ReadValue<T>(end);
                // A field with Implicit counts as present only when its value is not zero or
                // empty; others are marked even for a 0 that was sent.
                Access::Mark(message, field, !field.Implicit || value != T());
            }
            return true;
        });
    }

    void Skip(uint32_t number, uint32_t wire, const char* end, int depth) {
        switch (wire) {
            case static_cast<uint32_t>(Wire::varint): protozero::skip_varint(&m_at, end); return;
            case static_cast<uint32_t>(Wire::fixed64): ReadValue<double>(end); return;
            case static_cast<uint32_t>(Wire::fixed32): ReadValue<float>(end); return;
            case static_cast<uint32_t>(Wire::length_delimited): m_at = EndOfLength(end); return;
            case GroupStart: break;
            default: throw DecodeError("invalid tag");
        }
        if (depth >= MaxDepth) throw DecodeError("records lie too deep");
        for (;;) {
            const uint32_t tag = ReadTag(end);
            // Only the end tag with the group's own number closes it: field 5 opens with 43 and
            // closes with 44. Another end tag goes to Skip and throws there, as does running out
            // of bytes in ReadTag.
            if (tag == (number << 3 | GroupEnd)) return;
            Skip(tag >> 3, tag & 7, end, depth + 1);
        }
    }

    const char* m_at;
    size_t m_memory = 0;
};

}  // namespace

// Writes straight into the message, so after a throw the fields read before the damage stay in it.
// Empty input changes nothing.
void Decode(Message& message, std::span<const uint8_t> bytes) {
    const char* const start = reinterpret_cast<const char*>(bytes.data());
    try {
        Decoder(start).Read(message, start + bytes.size(), 0);
    } catch (const protozero::exception& error) {
        throw DecodeError(error.what());
    }
}

void Encoder::Grow(size_t size) {
    // The written bytes move to the end of the new buffer and the free room lies in front of them.
    // With 1000 bytes written and 24 wanted, the capacity is 2304 and 1304 bytes are free.
    const size_t capacity = 2 * (Size() + size) + 256;
    std::unique_ptr<char[]> buffer(new char[capacity]);
    char* const end = buffer.get() + capacity;
    m_start = std::copy_backward(m_start, m_end, end);
    m_end = end;
    m_buffer = std::move(buffer);
}

size_t Message::CalculateSize() const {
    Encoder encoder;
    Encode(encoder);
    return encoder.Size();
}

void Message::WriteTo(std::vector<uint8_t>& bytes) const {
    thread_local Encoder encoder;  // keeps its memory, which would cost more to get than the encoding itself
    // The encoder still holds the thread's previous message. For the same reason Encode must not
    // call WriteTo, which would clear a half-written encoding.
    encoder.Clear();
    Encode(encoder);
    const std::span<const uint8_t> written = encoder.Bytes();
    bytes.insert(bytes.end(), written.begin(), written.end());
}

}  // namespace Msg
