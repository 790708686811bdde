#pragma once

#include "engine/Core/OrderedMap.h"
#include "game/Basics/Text/JsonExtension.h"

namespace Varnok {

// The rows of a JSON text by number, in the order of the text.
class JsonRows {
public:
    JsonRows(const JsonRows&) = delete;

    const std::string& Name() const { return m_Name; }
    int32_t Count() const { return static_cast<int32_t>(m_Data.size()); }
    bool Exist(int32_t key) const { return m_Data.contains(key); }
    // Null when there is no such row.
    const Engine::Json* Get(int32_t key) const {
        const auto* row = m_Data.Find(key);
        return row ? *row : nullptr;
    }
    // A member of a row; the default when one of them is missing or the value isn't a T.
    template <class T>
    T GetValue(int32_t key, std::string_view paramKey) const {
        T value{};
        TryGetValue(key, paramKey, value);
        return value;
    }
    template <class T>
    bool TryGetValue(int32_t key, std::string_view paramKey, T& paramValue) const {
        paramValue = T{};
        return ReadValue(key, paramKey, Engine::TypeOf<T>(), &paramValue);
    }
    // Calls func(int32_t key, const Engine::Json& row).
    template <class F>
    void ForEach(F&& func) const {
        for (const auto& [key, row] : m_Data) func(key, *row);
    }
    // All of it on one line.
    std::string ToString() const { return m_Root.Dump(); }

protected:
    JsonRows(std::string name, std::string_view json) : m_Root(Engine::Json::Parse(json)), m_Name(std::move(name)) {}
    bool ReadValue(int32_t key, std::string_view paramKey, const Engine::Type& type, void* to) const;

    const Engine::Json m_Root;
    const std::string m_Name;
    Engine::OrderedMap<int32_t, const Engine::Json*> m_Data;
};

// An array of objects; the first member of each is its id, whatever its name. Throws std::runtime_error for another
// text. Of rows with the same id, the first counts.
class JsonTable : public JsonRows {
public:
    JsonTable(std::string name, std::string_view json);
    // Of an empty table, the limits of int32.
    int32_t MinKey() const { return m_MinKey; }
    int32_t MaxKey() const { return m_MaxKey; }

private:
    int32_t m_MinKey = std::numeric_limits<int32_t>::max();
    int32_t m_MaxKey = std::numeric_limits<int32_t>::min();
};

// An object whose first member holds the rows, numbered from 0. Throws std::runtime_error for another text.
class LineTable : public JsonRows {
public:
    LineTable(std::string name, std::string_view json);
    const Engine::Json& GetRoot() const { return m_Root; }
    const Engine::Json& GetFirst() const { return m_Root.Members().begin()->second; }
};

}  // namespace Varnok
