/*
 * Turns messages into the protobuf wire format and back, guided by their field descriptors instead
 * of code for each message. A field's number is its place in the descriptor list, counted from 1.
 * Writing takes two passes of one Encoder: Measure notes the size of each nested record in the
 * order of visiting, and Write uses the sizes up in that same order. Reading is one pass of a
 * Decoder, whose position is shared by the nested reads. Fields it can't place are kept as raw
 * bytes and written out again after the known ones.
 */
#include <bit>
#include <protozero/exception.hpp>
#include <protozero/types.hpp>
#include <protozero/varint.hpp>

#include "game/DuveDez/Msg/FieldAccess.h"

// The standard binary encoding: each value follows a tag, which is its field's number and the kind of its bytes.
namespace Msg {
namespace {

using Access = FieldAccess;
using Wire = protozero::pbf_wire_type;

// Legitimate messages stay far below both.
constexpr int MaxDepth = 100;
// The limit is 64 MiB of record objects for one Decode: with records of 400 bytes, 167772 fit and
// the next one throws.
constexpr size_t MaxMemory = size_t{64} << 20;

constexpr uint32_t GroupStart = 3, GroupEnd = 4;  // an old form of records, which only unknown fields can have

template <class T>
constexpr uint32_t WireOf = static_cast<uint32_t>(std::is_same_v<T, std::string> ? Wire::length_delimited
                                                  : std::is_same_v<T, float>     ? Wire::fixed32
                                                  : std::is_same_v<T, double>    ? Wire::fixed64
                                                                                 : Wire::varint);
constexpr uint32_t RecordWire = static_cast<uint32_t>(Wire::length_delimited);

// Seven bits go into a byte, and bits * 9 / 64 stands in for the division by 7. 127 has 7 bits and
// gives 127 / 64 = 1, 128 has 8 bits and gives 136 / 64 = 2, and a full 64 bits give 10. The "| 1"
// makes zero take one byte.
size_t VarintSize(uint64_t value) { return (static_cast<size_t>(std::bit_width(value | 1)) * 9 + 64) / 64; }

// The size without the tag. It must agree with WriteValue byte for byte: both widen integers to 64
// bits, so a negative int32_t takes ten bytes.
template <class T>
size_t ValueSize(const T& value) {
    if constexpr (std::is_same_v<T, std::string>)
        return VarintSize(value.size()) + value.size();
    else if constexpr (std::is_floating_point_v<T>)
        return sizeof(T);
    else
        return VarintSize(static_cast<uint64_t>(value));
}

// Encodes in two passes over the same values: the first measures, and notes the size of each record for the second.
class Encoder {
public:
    size_t Measure(const Message& message) {
        size_t size = Access::Unknown(message).size();
        uint32_t number = 0;
        for (const FieldDescriptor& field : message.Descriptor().Fields) {
            // The number must rise for absent fields too, so this stands before the check. The
            // kind fills only the three low bits and can't change the size: field 15 gives 120 and
            // one byte, field 16 gives 128 and two.
            const size_t tag = VarintSize(++number << 3);
            if (!Access::Present(message, field)) continue;
            if (field.Type == FieldType::Record) {
                ForEachRecord(message, field, [&](const Message& record) {
                    // The place is taken before going inside, because Write needs the outer size
                    // first. It is an index, not a reference, since the nested calls can make the
                    // vector move its contents.
                    const size_t place = m_sizes.size();
                    m_sizes.push_back(0);
                    const size_t inside = Measure(record);
                    m_sizes[place] = inside;
                    size += tag + VarintSize(inside) + inside;
                });
            } else {
                Access::WithType(field, [&]<class T> {
                    if constexpr (IsList<T>) {
                        for (const auto& value : Access::Value<T>(message, field))
                            size += tag + ValueSize<typename T::value_type>(value);
                    } else {
                        size += tag + ValueSize(Access::Value<T>(message, field));
                    }
                });
            }
        }
        return size;
    }

    // Returns the end of what was written.
    char* Write(const Message& message, char* to) {
        // Needs an earlier Measure of the same, unchanged message by this Encoder, and room for
        // the size that it returned.
        uint32_t number = 0;
        for (const FieldDescriptor& field : message.Descriptor().Fields) {
            ++number;
            if (!Access::Present(message, field)) continue;
            if (field.Type == FieldType::Record) {
                ForEachRecord(message, field, [&](const Message& record) {
                    to = WriteVarint(number << 3 | RecordWire, to);
                    // The size is taken before the nested Write, which goes on with the sizes of
                    // the records inside.
                    to = WriteVarint(m_sizes[m_next++], to);
                    to = Write(record, to);
                });
            } else {
                Access::WithType(field, [&]<class T> {
                    if constexpr (IsList<T>) {
                        for (const auto& value : Access::Value<T>(message, field))
                            to = WriteValue<typename T::value_type>(number, value, to);
                    } else {
                        to = WriteValue(number, Access::Value<T>(message, field), to);
                    }
                });
            }
        }
        // These bytes still hold their own tags, so they are copied as they are.
        const std::string_view unknown = Access::Unknown(message);
        return std::copy(unknown.begin(), unknown.end(), to);
    }

private:
    template <class Visit>
    static void ForEachRecord(const Message& message, const FieldDescriptor& field, Visit&& visit) {
        // The char type serves only to get the field's address; the field's own Access knows what
        // lies there.
        const void* slot = &Access::Value<char>(message, field);
        for (size_t i = 0, count = field.Access->Count(slot); i < count; ++i) visit(field.Access->At(slot, i));
    }

    static char* WriteVarint(uint64_t value, char* to) { return to + protozero::add_varint_to_buffer(to, value); }

    template <class T>
    static char* WriteValue(uint32_t number, const T& value, char* to) {
        to = WriteVarint(number << 3 | WireOf<T>, to);
        if constexpr (std::is_same_v<T, std::string>) {
            to = WriteVarint(value.size(), to);
            return std::copy(value.begin(), value.end(), to);
        } else if constexpr (std::is_floating_point_v<T>) {
            // Copies the bytes in the machine's order, which the format's little-endian numbers
            // rely on; ReadValue does the same.
            std::memcpy(to, &value, sizeof(T));
            return to + sizeof(T);
        } else {
            return WriteVarint(static_cast<uint64_t>(value), to);
        }
    }

    std::vector<size_t> m_sizes;
    size_t m_next = 0;
};

class Decoder {
public:
    explicit Decoder(const char* bytes) : m_at(bytes) {}

    // Reads fields until the position is exactly at the end. Values are added to what the message
    // already holds. The outermost message has depth 0, so 100 levels of records inside it pass,
    // and the limit keeps the recursion from using up the stack.
    void Read(Message& message, const char* end, int depth) {
        if (depth > MaxDepth) throw DecodeError("records lie too deep");
        const std::span<const FieldDescriptor> fields = message.Descriptor().Fields;
        while (m_at != end) {
            const char* const start = m_at;
            const uint32_t tag = ReadTag(end), number = tag >> 3, wire = tag & 7;
            // ReadTag lets no number 0 through, so the index can't wrap. When ReadField returns
            // false it has not moved the position, and Skip can start right behind the tag.
            if (number <= fields.size() && ReadField(message, fields[number - 1], wire, end, depth)) continue;
            Skip(number, wire, end, depth);
            Access::AddUnknown(message, {start, m_at});
        }
    }

private:
    uint32_t ReadTag(const char* end) {
        const char* const start = m_at;
        const auto tag = static_cast<uint32_t>(protozero::decode_varint(&m_at, end));
        // A tag below 8 would mean field number 0, which the format doesn't have, and 32 bits
        // never need more than five bytes.
        if (tag < 8 || m_at - start > 5) throw DecodeError("invalid tag");
        return tag;
    }

    const char* EndOfLength(const char* end) {
        const uint64_t length = protozero::decode_varint(&m_at, end);
        // Compares with what is left instead of adding first, as a huge length would carry the
        // pointer out of the buffer.
        if (length > static_cast<uint64_t>(end - m_at)) throw DecodeError("a length goes beyond the end");
        return m_at + length;
    }

    template <class T>
    T ReadValue(const char* end) {
        if constexpr (std::is_same_v<T, std::string>) {
            // EndOfLength runs before the exchange and moves the position past the length, so the
            // old value returned is the start of the text, and the position is then at its end.
            const char* const start = std::exchange(m_at, EndOfLength(end));
            return std::string(start, m_at);
        } else if constexpr (std::is_floating_point_v<T>) {
            if (end - m_at < static_cast<std::ptrdiff_t>(sizeof(T))) throw DecodeError("a value is cut off");
            T value;
            std::memcpy(&value, m_at, sizeof(T));
            m_at += sizeof(T);
            return value;
        } else {
            // The cast undoes the widening of the Encoder: -1 arrives as 64 set bits and becomes
            // -1 again in an int32_t.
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
                // Lists of strings always end here, since their kind equals RecordWire; the next
                // branch is thus left to numbers. Both forms of number lists are read, while the
                // Encoder writes a tag for each element.
                if (wire == WireOf<Element>) {
                    value.push_back(ReadValue<Element>(end));
                } else if (wire == RecordWire) {  // many numbers behind one tag
                    const char* const listEnd = EndOfLength(end);
                    while (m_at != listEnd) value.push_back(ReadValue<Element>(listEnd));
                } else {
                    return false;
                }
            } else {
                if (wire != WireOf<T>) return false;
                value = ReadValue<T>(end);
                // An implicit field counts as present only when it differs from its default, while
                // others are present even with a zero. When a field comes twice, the last value
                // decides.
                Access::Mark(message, field, !field.Implicit || value != T());
            }
            return true;
        });
    }

    // Moves past a value without keeping it; the fixed sizes go through ReadValue for its check of
    // the end. A group runs until the end tag with its own number: for field 5 it starts with tag
    // 43 and ends with 44. An end tag met anywhere else falls to the default and throws.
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
            if (tag == (number << 3 | GroupEnd)) return;
            Skip(tag >> 3, tag & 7, end, depth + 1);
        }
    }

    const char* m_at;
    size_t m_memory = 0;
};

}  // namespace

// Doesn't clear the message first, and after an error it keeps what was read until then. Errors of
// protozero are turned into DecodeError, so callers have one type to catch.
void Decode(Message& message, std::span<const uint8_t> bytes) {
    const char* const start = reinterpret_cast<const char*>(bytes.data());
    try {
        Decoder(start).Read(message, start + bytes.size(), 0);
    } catch (const protozero::exception& error) {
        throw DecodeError(error.what());
    }
}

size_t Message::CalculateSize() const { return Encoder().Measure(*this); }

// Appends behind what the vector already holds. Both passes must use the same encoder, since the
// sizes live in it.
void Message::WriteTo(std::vector<uint8_t>& bytes) const {
    Encoder encoder;
    const size_t start = bytes.size();
    bytes.resize(start + encoder.Measure(*this));
    encoder.Write(*this, reinterpret_cast<char*>(bytes.data() + start));
}

}  // namespace Msg
