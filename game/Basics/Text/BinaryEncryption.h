#pragma once
// In reserve: for texts of older updates that are hidden from a glance.

#include <cstdint>
#include <vector>

namespace Varnok {

// Shifts bytes by the elements of a key in turn. It hides texts from a glance, and nothing more. Whoever decodes starts
// with a fresh one and takes the bytes in the same order.
class BinaryEncryption {
public:
    explicit BinaryEncryption(std::vector<int16_t> key) : m_EncryptKey(std::move(key)) {}
    void Reset() { m_OffsetKey = 0; }
    uint8_t Encode(uint8_t inputByte) { return static_cast<uint8_t>(inputByte + Next()); }
    uint8_t Decode(uint8_t inputByte) { return static_cast<uint8_t>(inputByte - Next()); }

private:
    int Next() { return m_EncryptKey.empty() ? 0 : m_EncryptKey[m_OffsetKey++ % m_EncryptKey.size()]; }
    const std::vector<int16_t> m_EncryptKey;
    size_t m_OffsetKey = 0;
};

}  // namespace Varnok
