#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/Core/Json.h"
#include "engine/Core/Type.h"

namespace Varnok {

// How the game's JSON becomes values. Vectors, lists and maps may also stand in texts, as StringConverter reads them;
// a number counts as a truth value when it is above 0, and members that a record doesn't have are ignored.
class JsonExtension {
public:
    // Throws std::runtime_error when it isn't a T. Null is the default.
    template <class T>
    static T To(const Engine::Json& json) {
        T value{};
        Read(json, Engine::TypeOf<T>(), &value);
        return value;
    }
    // A member of a row. Throws for a missing one too.
    template <class T>
    static T Get(const Engine::Json& row, std::string_view key) {
        return To<T>(Member(row, key));
    }
    static void Read(const Engine::Json& json, const Engine::Type& type, void* to);
    // Members that aren't called like their fields: {"buffType", "type"}.
    using Keys = std::initializer_list<std::pair<std::string_view, std::string_view>>;
    // A record out of a row, which must have all its fields. The first one is the row's id.
    static void ReadRow(int32_t id, const Engine::Json& row, const Engine::FieldTable& fields, void* record,
                        Keys keys = {});

private:
    static const Engine::Json& Member(const Engine::Json& row, std::string_view key);
};

// Whole records as JSON texts and files. Every failure is logged and answered with nothing.
class JsonUtils {
public:
    template <class T>
    static std::string PackJson(const T& data) {
        return Pack("pack json", Engine::TypeOf<T>(), &data);
    }
    // As UTF-8.
    template <class T>
    static std::string PackJsonByte(const T& data) {
        return Pack("pack json byte", Engine::TypeOf<T>(), &data);
    }
    template <class T>
    static std::optional<T> ParseJson(std::string_view json) {
        T value{};
        return Parse(json, Engine::TypeOf<T>(), &value) ? std::optional<T>(std::move(value)) : std::nullopt;
    }
    template <class T>
    static std::optional<T> LoadJson(const std::string& filename) {
        T value{};
        return Load(filename, Engine::TypeOf<T>(), &value) ? std::optional<T>(std::move(value)) : std::nullopt;
    }
    // Into a folder that exists.
    template <class T>
    static void SaveJson(const std::string& filename, const T& data) {
        Save(filename, Engine::TypeOf<T>(), &data);
    }

private:
    static std::string Pack(const std::string& operation, const Engine::Type& type, const void* data);
    static bool Parse(std::string_view json, const Engine::Type& type, void* to);
    static bool Load(const std::string& filename, const Engine::Type& type, void* to);
    static void Save(const std::string& filename, const Engine::Type& type, const void* data);
};

}  // namespace Varnok
