#pragma once

#include <concepts>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

#include "engine/Core/ParseError.h"

namespace Engine {

class JsonObject;

// A JSON value. Members keep their order; whole numbers are exact up to 64 bits.
class Json {
public:
    using Array = std::vector<Json>;
    static constexpr int MaxDepth = 128;

    Json() = default;
    Json(std::nullptr_t) {}
    Json(bool value) : m_value(value) {}
    template <std::integral T>
    requires(!std::same_as<T, bool>) Json(T value) {
        // One kind for each number, so that equal numbers are equal values.
        if (std::in_range<int64_t>(value))
            m_value = static_cast<int64_t>(value);
        else
            m_value = static_cast<uint64_t>(value);
    }
    Json(double value) : m_value(value) {}
    Json(float value);  // keeps the short text: 0.1f is written as 0.1
    Json(const char* text) : m_value(std::string(text)) {}
    Json(std::string_view text) : m_value(std::string(text)) {}
    Json(std::string text) : m_value(std::move(text)) {}
    Json(Array elements) : m_value(std::move(elements)) {}
    Json(JsonObject members);
    Json(const Json& other);
    Json(Json&& other) noexcept = default;
    Json& operator=(Json other) noexcept {
        m_value.swap(other.m_value);
        return *this;
    }

    // Throws ParseError for anything but one JSON value, for a repeated key, and beyond MaxDepth levels.
    static Json Parse(std::string_view text);
    // On one line, or indented for readers. Numbers that JSON can't express (endless, not a number) become null.
    std::string Dump(bool indented = false) const;

    bool IsNull() const { return std::holds_alternative<std::monostate>(m_value); }
    bool IsNumber() const { return m_value.index() >= 2 && m_value.index() <= 4; }
    bool IsText() const { return std::holds_alternative<std::string>(m_value); }
    bool IsArray() const { return std::holds_alternative<Array>(m_value); }
    bool IsObject() const { return std::holds_alternative<Object>(m_value); }

    // The value as a T, if it is one and fits: As<int32_t>() of 3.0 is 3, of 3.5, "3" and 3000000000 nothing.
    // T is bool, a number or std::string.
    template <class T>
    std::optional<T> As() const;

    // Elements and members. These throw std::runtime_error when the value is of another kind, except that a null turns
    // into an array or an object when written to.
    Array& Elements();
    const Array& Elements() const;
    JsonObject& Members();
    const JsonObject& Members() const;

    // The member of that name; null when there is none, or when this isn't an object.
    const Json* Find(std::string_view key) const;
    // The member of that name, added when there is none.
    Json& operator[](std::string_view key);

    bool operator==(const Json& other) const;

private:
    struct Delete {
        void operator()(JsonObject* object) const;
    };
    using Object = std::unique_ptr<JsonObject, Delete>;
    // `indent` is the depth, or negative for a text on one line.
    void Write(std::string& text, int indent) const;
    std::variant<std::monostate, bool, int64_t, uint64_t, double, std::string, Array, Object> m_value;
};

// Members in the order in which they were added; overwriting keeps the place.
class JsonObject {
public:
    using Member = std::pair<std::string, Json>;

    size_t Size() const { return m_members.size(); }
    bool Contains(std::string_view key) const { return Find(key); }
    const Json* Find(std::string_view key) const;
    Json* Find(std::string_view key) { return const_cast<Json*>(std::as_const(*this).Find(key)); }
    Json& operator[](std::string_view key);
    // False, and nothing changes, when the key is there already.
    bool Add(std::string key, Json value);
    // The others keep their order.
    bool Erase(std::string_view key);

    auto begin() const { return m_members.begin(); }
    auto end() const { return m_members.end(); }

    // The order counts.
    bool operator==(const JsonObject& other) const { return m_members == other.m_members; }

private:
    static constexpr size_t SmallSize = 16;
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    size_t IndexOf(std::string_view key) const;
    void BuildIndex();
    std::vector<Member> m_members;
    std::unordered_map<std::string, size_t, Hash, std::equal_to<>> m_index;  // only for large objects
};

template <class T>
std::optional<T> Json::As() const {
    if constexpr (std::same_as<T, bool> || std::same_as<T, std::string>) {
        const T* value = std::get_if<T>(&m_value);
        return value ? std::optional<T>(*value) : std::nullopt;
    } else {
        static_assert(std::is_arithmetic_v<T>);
        const auto convert = [](auto number) -> std::optional<T> {
            if constexpr (std::is_floating_point_v<T>) {
                return static_cast<T>(number);
            } else if constexpr (std::is_floating_point_v<decltype(number)>) {
                // Compared with the powers of two around the range, which a double holds exactly.
                const double end = static_cast<double>(std::numeric_limits<T>::max() / 2 + 1) * 2;
                if (!(number >= static_cast<double>(std::numeric_limits<T>::min()) && number < end)) return {};
                const T whole = static_cast<T>(number);
                return static_cast<double>(whole) == number ? std::optional<T>(whole) : std::nullopt;
            } else {
                return std::in_range<T>(number) ? std::optional<T>(static_cast<T>(number)) : std::nullopt;
            }
        };
        if (const auto* number = std::get_if<int64_t>(&m_value)) return convert(*number);
        if (const auto* number = std::get_if<uint64_t>(&m_value)) return convert(*number);
        if (const auto* number = std::get_if<double>(&m_value)) return convert(*number);
        return std::nullopt;
    }
}

}  // namespace Engine
