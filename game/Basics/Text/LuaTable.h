#pragma once
// In reserve: for key-value messages with tables in tables (Net/KeyValue/NetObject.h).

#include <memory>

#include "engine/Core/OrderedMap.h"
#include "engine/Core/Value.h"

namespace Varnok {

class LuaTable;
using LuaTableRef = std::shared_ptr<LuaTable>;

// A table of values by text or number, in the order in which they came; tables may lie in tables. StringConverter reads
// and writes it as text. A number is kept as its digits.
class LuaTable : public Engine::Record {
public:
    struct Item {
        Engine::Value Value;
        bool IsString = true;  // how the key is written
    };

    int32_t Count() const { return static_cast<int32_t>(m_Table.size()); }
    std::vector<std::string> Keys() const { return m_Table.Keys(); }
    // Throws std::out_of_range for an unknown key.
    const Engine::Value& Get(const std::string& key) const { return m_Table.at(key).Value; }
    // Adds or replaces; a new key is a text.
    void Set(const std::string& key, Engine::Value value) { m_Table[key].Value = std::move(value); }
    // These throw std::invalid_argument when the key is there already.
    void Add(const std::string& key, bool isString, Engine::Value value);
    void Add(const std::string& key, Engine::Value value) { Add(key, true, std::move(value)); }
    void Add(int32_t key, Engine::Value value) { Add(Engine::ToText(key), false, std::move(value)); }
    // Rounded, halves to the even neighbour. Throws std::out_of_range beyond the range of int32.
    void Add(float key, Engine::Value value);
    bool Remove(const std::string& key) { return m_Table.Remove(key); }
    void Clear() { m_Table.clear(); }

    bool ContainsKey(const std::string& key) const { return m_Table.contains(key); }
    bool ContainsValue(const Engine::Value& value) const;
    bool IsKeyString(const std::string& key) const;
    // Null when there is no such key.
    const Engine::Value* TryGetValue(const std::string& key) const;
    // Null when there is no table under the key.
    LuaTableRef GetLuaTable(const std::string& key) const;
    bool IsLuaTable(const std::string& key) const { return GetLuaTable(key) != nullptr; }

    // Pairs of a key and an Item.
    auto begin() const { return m_Table.begin(); }
    auto end() const { return m_Table.end(); }
    std::string ToString() const;

private:
    Engine::OrderedMap<std::string, Item> m_Table;
};

// Tables by id.
class LuaDataTable : public Engine::OrderedMap<int32_t, LuaTableRef> {
public:
    // Null, after a line in the log for an unknown id.
    const Engine::Value* TryGetValue(int32_t id, const std::string& key) const;
};

}  // namespace Varnok
