#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Core/Record.h"

namespace Msg {

class Encoder;
struct MessageDescriptor;

// Thrown for bytes that are no valid encoding.
class DecodeError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Base of the messages and of the records inside them. Their classes are generated from msg.proto:
//     auto login = std::make_shared<Msg::C2SLogin>();
//     login->SetUserName("anna");                          // also HasUserName(), ClearUserName()
//     for (const auto& role : reply->RoleList()) ...       // a list of shared pointers, changed in place
//     if (reply->Info()) reply->Info()->Number();          // a record is null when absent
// A value that was set travels, even 0 or an empty text; an absent one reads as 0 or empty. Whether the schema calls a
// field required makes no difference. A message is used by one thread at a time.
class Message : public Engine::Record {
public:
    Message& operator=(const Message&) = delete;

    const MessageDescriptor& Descriptor() const { return m_descriptor; }

    // Deep, like the copy constructors of the messages.
    std::shared_ptr<Message> Clone() const;
    // Compares what the fields read: an absent number equals a 0 that was set, and NaN equals itself.
    bool Equals(const Message& other) const;
    // The same for equal messages.
    size_t GetHashCode() const;
    // One line of JSON for logs. Fields named in `leftOut` are left out at every level: passwords and session values.
    std::string ToString(std::initializer_list<std::string_view> leftOut = {}) const;

    size_t CalculateSize() const;
    // Appends the encoding.
    void WriteTo(std::vector<uint8_t>& bytes) const;

    // What the other message holds replaces single values, is merged into records and is appended to lists.
    // The other message has to be of the same class.
    void MergeFrom(const Message& other);
    // The same with an encoded message. Unknown fields are kept and written again. Throws DecodeError for damaged
    // bytes, and then nothing has changed.
    void MergeFrom(std::span<const uint8_t> bytes);

    // For the encoder.
    virtual void Encode(Encoder& to) const = 0;

protected:
    explicit Message(const MessageDescriptor& descriptor) : m_descriptor(descriptor) {}
    Message(const Message&) = delete;

    void Mark(uint32_t field, bool present = true) { m_present = present ? m_present | field : m_present & ~field; }
    bool IsMarked(uint32_t field) const { return m_present & field; }
    std::string_view Unknown() const { return m_unknown ? std::string_view(*m_unknown) : std::string_view(); }

private:
    friend struct FieldAccess;

    const MessageDescriptor& m_descriptor;
    uint32_t m_present = 0;  // one bit for each single number and text
    std::unique_ptr<std::string> m_unknown;
};

}  // namespace Msg
