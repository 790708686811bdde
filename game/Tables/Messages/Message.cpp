/*
 * Gives all message classes their copying, comparing, hashing, merging and printing, driven by the
 * descriptors instead of code for each class. The public methods go through the fields of the
 * descriptor and hand each to a helper, which treats records through RecordAccess and other types
 * through WithType. Records lead back into the public methods or into PrintMessage, and so the
 * work reaches any depth. Bytes of unknown fields are merged, compared and hashed too, but not
 * printed.
 */
#include "game/Tables/Messages/Message.h"

#include <bit>
#include <boost/json/serialize.hpp>
#include <charconv>

#include "game/Tables/Messages/FieldAccess.h"

namespace Msg {
namespace {

using Access = FieldAccess;

// The number that stands for a value when it is compared or hashed: 0 for 0, bit for bit for fractions.
template <class T>
uint64_t Bits(T value) {
    // By their bits, 0.0 and -0.0 differ, while a NaN equals another with the same bits.
    if constexpr (std::is_same_v<T, float>)
        return std::bit_cast<uint32_t>(value);
    else if constexpr (std::is_same_v<T, double>)
        return std::bit_cast<uint64_t>(value);
    else
        return static_cast<uint64_t>(value);
}

// Lists of different length are unequal. The element type is named outright because
// std::vector<bool> hands out proxies, for which Same would otherwise be chosen wrongly.
template <class T>
bool Same(const T& a, const T& b) {
    if constexpr (IsList<T>)
        return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                          [](const auto& x, const auto& y) { return Same<typename T::value_type>(x, y); });
    else if constexpr (std::is_same_v<T, std::string>)
        return a == b;
    else
        return Bits(a) == Bits(b);
}

// Marks of presence aren't compared, so a field set to 0 equals one that is absent and holds 0. A
// record is different: absent has a count of 0 and empty a count of 1, so these two are unequal.
bool SameField(const Message& a, const Message& b, const FieldDescriptor& field) {
    if (field.Type != FieldType::Record)
        return Access::WithType(field,
                                [&]<class T> { return Same(Access::Value<T>(a, field), Access::Value<T>(b, field)); });
    const void *mine = &Access::Value<char>(a, field), *other = &Access::Value<char>(b, field);
    const size_t count = field.Access->Count(mine);
    if (count != field.Access->Count(other)) return false;
    for (size_t i = 0; i < count; ++i)
        if (!field.Access->At(mine, i).Equals(field.Access->At(other, i))) return false;
    return true;
}

// 0 for 0 and for an empty text, so that these hash like an absent value, which they equal.
template <class T>
size_t Hash(const T& value) {
    if constexpr (IsList<T>) {
        size_t hash = value.size();
        for (const auto& element : value) hash = hash * 31 + Hash<typename T::value_type>(element);
        return hash;
    } else if constexpr (std::is_same_v<T, std::string>) {
        // std::hash promises no particular number for an empty text, so 0 is given here.
        return value.empty() ? 0 : std::hash<std::string>()(value);
    } else {
        return std::hash<uint64_t>()(Bits(value));
    }
}

size_t HashField(const Message& message, const FieldDescriptor& field) {
    if (field.Type != FieldType::Record)
        return Access::WithType(field, [&]<class T> { return Hash(Access::Value<T>(message, field)); });
    const void* slot = &Access::Value<char>(message, field);
    size_t hash = 0;
    for (size_t i = 0; i < field.Access->Count(slot); ++i) hash = hash * 31 + field.Access->At(slot, i).GetHashCode();
    return hash;
}

// Copies, so that the two messages share no records. A single record is merged into the one
// already there, or into a new one; the elements of a list are appended as new records.
void MergeField(Message& to, const Message& from, const FieldDescriptor& field) {
    if (field.Type == FieldType::Record) {
        void* slot = &Access::Value<char>(to, field);
        const void* other = &Access::Value<char>(from, field);
        // The count is taken before the first Add: if a message is merged with itself, the list
        // grows during the loop, which would otherwise never end.
        for (size_t i = 0, count = field.Access->Count(other); i < count; ++i)
            field.Access->Add(slot).MergeFrom(field.Access->At(other, i));
        return;
    }
    Access::WithType(field, [&]<class T> {
        T& value = Access::Value<T>(to, field);
        const T& other = Access::Value<T>(from, field);
        if constexpr (IsList<T>) {
            value.reserve(value.size() + other.size());  // the list may be merged with itself
            std::copy_n(other.begin(), other.size(), std::back_inserter(value));
        } else {
            value = other;
            Access::Mark(to, field);
        }
    });
}

// False when both hold something, which has to be merged.
bool MoveField(Message& to, Message& from, const FieldDescriptor& field) {
    if (field.Type == FieldType::Record)
        return field.Access->Take(&Access::Value<char>(to, field), &Access::Value<char>(from, field));
    return Access::WithType(field, [&]<class T> {
        T& value = Access::Value<T>(to, field);
        if constexpr (IsList<T>) {
            // Nothing has been changed at this point, so the caller can still append with
            // MergeField.
            if (!value.empty()) return false;
        } else {
            Access::Mark(to, field);
        }
        value = std::move(Access::Value<T>(from, field));
        return true;
    });
}

template <class T>
void Print(std::string& text, const T& value) {
    if constexpr (IsList<T>) {
        text += '[';
        for (const auto& element : value) {
            Print<typename T::value_type>(text, element);
            text += ',';
        }
        // Turns the last comma into the bracket: "[1,2," becomes "[1,2]". An empty list would lose
        // its opening bracket here, so callers must leave it out, as PrintMessage does.
        text.back() = ']';
    } else if constexpr (std::is_same_v<T, std::string>) {
        text += boost::json::serialize(boost::json::string_view(value));
    } else if constexpr (std::is_same_v<T, bool>) {
        // Has to come before the branch for whole numbers, which would print 1 or 0.
        text += value ? "true" : "false";
    } else if constexpr (std::is_floating_point_v<T>) {
        char digits[32];
        // JSON has no numbers for these, so they are written as texts. to_chars writes the
        // shortest digits that read back as the same value, which fit into 32 characters even for
        // a double, and adds no terminating zero.
        if (std::isnan(value))
            text += "\"NaN\"";
        else if (std::isinf(value))
            text += value < 0 ? "\"-Infinity\"" : "\"Infinity\"";
        else
            text.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
    } else {
        // Readers of JSON lose digits of 64-bit numbers, so these stand in quotes.
        const char* quote = sizeof(T) == 8 ? "\"" : "";
        text.append(quote).append(std::to_string(value)).append(quote);
    }
}

// Lists have no mark, and Present is true for them even when empty, so they are asked directly.
// Any other plain field goes by its presence: one that is marked is printed even if it holds 0.
bool IsEmpty(const Message& message, const FieldDescriptor& field) {
    if (field.Type == FieldType::Record) return field.Access->Count(&Access::Value<char>(message, field)) == 0;
    return Access::WithType(field, [&]<class T> {
        if constexpr (IsList<T>)
            return Access::Value<T>(message, field).empty();
        else
            return !Access::Present(message, field);
    });
}

void PrintMessage(std::string& text, const Message& message, std::initializer_list<std::string_view> leftOut) {
    text += '{';
    for (const FieldDescriptor& field : message.Descriptor().Fields) {
        // The names left out apply at every depth, since the same list is passed on to the records
        // within.
        if (IsEmpty(message, field) || std::find(leftOut.begin(), leftOut.end(), field.Name) != leftOut.end()) continue;
        text.append("\"").append(field.Name).append("\":");
        if (field.Type == FieldType::Record) {
            const void* slot = &Access::Value<char>(message, field);
            // Brackets depend on the schema and not on the count: a list with one empty record
            // gives [{}], a single empty record {}.
            if (field.Repeated) text += '[';
            for (size_t i = 0; i < field.Access->Count(slot); ++i) {
                if (i) text += ',';
                PrintMessage(text, field.Access->At(slot, i), leftOut);
            }
            if (field.Repeated) text += ']';
        } else {
            Access::WithType(field, [&]<class T> { Print(text, Access::Value<T>(message, field)); });
        }
        text += ',';
    }
    // Each printed field leaves a comma behind. Without any, the text ends in the opening brace,
    // and the result is {}.
    if (text.back() == ',') text.pop_back();
    text += '}';
}

}  // namespace

// Merging into an empty message copies records at all depths, so changing the copy leaves this
// message alone.
std::shared_ptr<Message> Message::Clone() const {
    std::shared_ptr<Message> copy = Descriptor().Create();
    copy->MergeFrom(*this);
    return copy;
}

bool Message::Equals(const Message& other) const {
    if (this == &other) return true;
    const MessageDescriptor& type = Descriptor();
    // Classes are told apart by the address of their descriptor, so a class must always return the
    // same one. Unknown fields are compared as raw bytes: the same fields in another order make
    // the messages unequal.
    return &type == &other.Descriptor()
           && std::all_of(type.Fields.begin(), type.Fields.end(),
                          [&](const FieldDescriptor& field) { return SameField(*this, other, field); })
           && Access::Unknown(*this) == Access::Unknown(other);
}

size_t Message::GetHashCode() const {
    size_t hash = 1;
    // Turning each hash by the field's offset keeps equal values in two fields from simply
    // cancelling out under the exclusive or. Messages that are Equal get the same hash, because
    // presence plays no part here either.
    for (const FieldDescriptor& field : Descriptor().Fields)
        hash ^= std::rotl(HashField(*this, field), static_cast<int>(field.Offset));
    const std::string_view unknown = Access::Unknown(*this);
    return unknown.empty() ? hash : hash ^ std::hash<std::string_view>()(unknown);
}

std::string Message::ToString(std::initializer_list<std::string_view> leftOut) const {
    std::string text;
    PrintMessage(text, *this, leftOut);
    return text;
}

// Fields absent in the other message keep their value here; a present one replaces it, even with
// 0. A different class throws before anything is changed.
void Message::MergeFrom(const Message& other) {
    const MessageDescriptor& type = Descriptor();
    if (&type != &other.Descriptor()) throw std::invalid_argument("messages of different classes can't be merged");
    for (const FieldDescriptor& field : type.Fields)
        if (Access::Present(other, field)) MergeField(*this, other, field);
    Access::AddUnknown(*this, Access::Unknown(other));
}

void Message::MergeFrom(std::span<const uint8_t> bytes) {
    // Read aside, so that damaged bytes leave nothing behind.
    const std::shared_ptr<Message> read = Descriptor().Create();
    Decode(*read, bytes);
    // Moving saves a copy where it can. A list or record that already holds something makes
    // MoveField return false and is merged: [1,2] here and [3] in the bytes give [1,2,3].
    for (const FieldDescriptor& field : Descriptor().Fields)
        if (Access::Present(*read, field) && !MoveField(*this, *read, field)) MergeField(*this, *read, field);
    Access::AddUnknown(*this, Access::Unknown(*read));
}

// Keeps the addresses of the descriptors and views of their names, so the descriptors must live as
// long as this object. If a name came twice, Find would give the first, while Messages lists both.
FileDescriptor::FileDescriptor(std::string_view name, std::string_view serialized, std::span<const Describe> messages)
    : Name(name), Serialized(serialized) {
    for (const Describe describe : messages) {
        m_messages.push_back(&describe());
        m_byName.emplace(m_messages.back()->Name, m_messages.back());
    }
}

const MessageDescriptor* FileDescriptor::Find(std::string_view message) const {
    const auto found = m_byName.find(message);
    return found == m_byName.end() ? nullptr : found->second;
}

}  // namespace Msg
