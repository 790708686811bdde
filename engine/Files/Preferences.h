#pragma once

#include <cstdint>
#include <filesystem>
#include <set>
#include <string>
#include <string_view>

#include "engine/Core/Json.h"

namespace Engine {

// The player's settings: numbers and texts by name, in one file. Changes live in memory until Flush. Games that run
// side by side share the file, and each writes only what it has changed itself. For the main thread.
class Preferences {
public:
    explicit Preferences(std::filesystem::path path);
    // The game's own, in its persistent folder. Don't keep the reference: the folder may change.
    static Preferences& Current();

    // What is missing or of another kind gives the default.
    int32_t GetInt(std::string_view key, int32_t otherwise = 0) const { return Get(key, otherwise); }
    float GetFloat(std::string_view key, float otherwise = 0) const { return Get(key, otherwise); }
    std::string GetText(std::string_view key, std::string otherwise = {}) const {
        return Get(key, std::move(otherwise));
    }
    void SetInt(std::string_view key, int32_t value) { Set(key, value); }
    void SetFloat(std::string_view key, float value) { Set(key, value); }
    void SetText(std::string_view key, std::string_view value);

    bool Has(std::string_view key) const { return m_values.Contains(key); }
    void Delete(std::string_view key);
    void DeleteAll();

    // Writes the file if anything has changed. A failure is logged, and the next call tries again.
    bool Flush();

private:
    template <class T>
    T Get(std::string_view key, T otherwise) const {
        const Json* value = m_values.Find(key);
        return value ? value->As<T>().value_or(std::move(otherwise)) : std::move(otherwise);
    }
    void Set(std::string_view key, Json value);

    const std::filesystem::path m_path;
    JsonObject m_values;
    std::set<std::string, std::less<>> m_changed;  // since the last Flush
    bool m_hasForgotten = false;                   // all that was there before these changes
};

}  // namespace Engine
