/*
 * Encodes fields in the wire format of Protocol Buffers, filling a buffer from its end towards its
 * front. Whatever is put last is read first, so callers put the fields of a message in reverse.
 * Put hands values to PutBytes and PutVarints, which make room through Reserve and then move
 * m_start down.
 */
#pragma once

#include <bit>
#include <cstring>
#include <memory>
#include <protozero/types.hpp>
#include <protozero/varint.hpp>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "game/Tables/Messages/Message.h"

namespace Msg {

template <class T>
const T& NotNull(const T* record) {
    if (!record) throw std::logic_error("a list of records holds a null");
    return *record;
}

// Each value follows a tag: its field's number and the kind of its bytes.
template <class T>
constexpr uint32_t WireOf = static_cast<uint32_t>(std::is_same_v<T, float>    ? protozero::pbf_wire_type::fixed32
                                                  : std::is_same_v<T, double> ? protozero::pbf_wire_type::fixed64
                                                  : std::is_arithmetic_v<T>
                                                      ? protozero::pbf_wire_type::varint
                                                      : protozero::pbf_wire_type::length_delimited);

static_assert(std::endian::native == std::endian::little, "fractions travel as they lie in memory");

// Writes a message from its end to its beginning: so the length of a record is known when its turn comes.
class Encoder {
public:
    // Puts a field, with its tag, before what is there. Lists get a tag for each element.
    template <class T>
    void Put(uint32_t number, const T& value) {
        // The low three bits hold the kind: a text in field 1 has the tag 1 << 3 | 2 = 10.
        const uint32_t tag = number << 3 | WireOf<T>;
        if constexpr (std::is_same_v<T, std::string>) {
            PutBytes(value);
            // Put after the text, so a reader meets tag, length and text in that order.
            PutVarints(tag, value.size());
        } else if constexpr (std::is_floating_point_v<T>) {
            PutBytes({reinterpret_cast<const char*>(&value), sizeof(T)});
            PutVarint(tag);
        } else {
            // A negative int32_t is widened with its sign, so -1 takes ten bytes.
            PutVarints(tag, static_cast<uint64_t>(value));
        }
    }
    template <class T>
    void Put(uint32_t number, const std::vector<T>& list) {
        // The last element goes first, so that a reader gets the list in order. The cast turns the
        // proxies of std::vector<bool> into bool.
        for (size_t i = list.size(); i-- > 0;) Put(number, static_cast<const T&>(list[i]));
    }
    template <class T>
    void Put(uint32_t number, const std::shared_ptr<T>& record) {
        // With 20 bytes there before and 27 after Encode, the record's length is 7.
        const size_t behind = Size();
        NotNull(record.get()).Encode(*this);
        PutVarints(number << 3 | WireOf<T>, Size() - behind);
    }

    void PutBytes(std::string_view bytes) {
        if (bytes.empty()) return;
        Reserve(bytes.size());
        m_start -= bytes.size();
        std::memcpy(m_start, bytes.data(), bytes.size());
    }

    size_t Size() const { return static_cast<size_t>(m_end - m_start); }
    std::span<const uint8_t> Bytes() const { return {reinterpret_cast<const uint8_t*>(m_start), Size()}; }
    void Clear() { m_start = m_end; }

private:
    static char* Varint(char* end, uint64_t value) {
        if (value < 0x80) {
            *--end = static_cast<char>(value);
            return end;
        }
        // The varint is written forwards, so its length must be known first: 300 has 9 bits and
        // takes (9 + 6) / 7 = 2 bytes. For 0 this would give no byte at all, but the branch above
        // handles it.
        end -= (static_cast<size_t>(std::bit_width(value)) + 6) / 7;
        protozero::add_varint_to_buffer(end, value);
        return end;
    }
    void PutVarint(uint64_t value) {
        Reserve(protozero::max_varint_length);
        m_start = Varint(m_start, value);
    }
    void PutVarints(uint64_t first, uint64_t second) {
        Reserve(2 * protozero::max_varint_length);
        m_start = Varint(Varint(m_start, second), first);
    }

    // Makes room for that many bytes before the start.
    void Reserve(size_t size) {
        if (static_cast<size_t>(m_start - m_buffer.get()) < size) Grow(size);
    }
    void Grow(size_t size);

    // The written bytes lie from m_start to m_end, the free room from m_buffer to m_start. All
    // three begin as null, so the first Reserve calls Grow.
    std::unique_ptr<char[]> m_buffer;
    char *m_start = nullptr, *m_end = nullptr;
};

}  // namespace Msg
