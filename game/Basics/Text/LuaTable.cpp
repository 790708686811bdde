/*
 * Keeps values under text keys, writes such tables as a compact text, reads them back, and builds
 * them out of C++ values described by a Type. Number keys are stored as their digits, so the
 * number 5 and the text "5" are the same key; the flag beside the value decides how the key is
 * written. Packing walks the tables recursively, while the Reader moves one position through the
 * text and calls itself for an inner table.
 */
#include "game/Basics/Text/LuaTable.h"

#include "engine/Core/Numbers.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using namespace Engine;

void LuaTable::Add(const std::string& key, bool isString, Value value) {
    if (!m_Table.Add(key, {std::move(value), isString}))
        throw std::invalid_argument("the key '" + key + "' is there already");
}

void LuaTable::Add(float key, Value value) {
    const float whole = RoundEven(key);
    // Put as a negated range so that NaN is refused too. 2^31 itself is excluded because the cast
    // below couldn't hold it.
    if (!(whole >= -0x1p31f && whole < 0x1p31f)) throw std::out_of_range("no int32 key: " + ToText(key));
    Add(static_cast<int32_t>(whole), std::move(value));
}

bool LuaTable::ContainsValue(const Value& value) const {
    for (const auto& [key, item] : m_Table)
        if (item.Value == value) return true;
    return false;
}

bool LuaTable::IsKeyString(const std::string& key) const {
    const Item* item = m_Table.Find(key);
    return !item || item->IsString;
}

const Value* LuaTable::TryGetValue(const std::string& key) const {
    const Item* item = m_Table.Find(key);
    return item ? &item->Value : nullptr;
}

LuaTableRef LuaTable::GetLuaTable(const std::string& key) const {
    const Value* value = TryGetValue(key);
    return value ? value->AsOr<LuaTableRef>(nullptr) : nullptr;
}

std::string LuaTable::ToString() const {
    return StringConverter::PackLuaTable(this);
}

const Value* LuaDataTable::TryGetValue(int32_t id, const std::string& key) const {
    // An id with an empty reference is logged like an unknown one. A key missing from a table that
    // is there gives null without a log line.
    if (const LuaTableRef* table = Find(id); table && *table) return (*table)->TryGetValue(key);
    LogManager::FormatWarning("Lua id={0} key={1} get value failed!", id, key);
    return nullptr;
}

// --- As text: {s004name=s003abc,1=5}. A text stands behind "s" and its length in three digits, so nothing is escaped.

namespace {

constexpr size_t MostBytes = 999;

std::string Encode(std::string_view value) {
    if (value.size() > MostBytes) {
        LogManager::Warning("LuaTable encode overflow: " + std::string(value));
        // value[end] is the first byte to be cut off. If a three-byte character starts at 998,
        // byte 999 is a continuation, end moves back to 998 and the whole character is dropped.
        size_t end = MostBytes;
        while ((value[end] & 0xC0) == 0x80) --end;  // between two characters
        value = value.substr(0, end);
    }
    return Engine::Format("s{0:D3}", value.size()) + std::string(value);
}

// Its texts come from the network: everything is checked.
class Reader {
public:
    // The text is viewed, not copied, so it must outlive the reader.
    explicit Reader(std::string_view text) : m_text(text) {}

    // Reads one table from m_at on. For {s004name=s003abc,1=5} the position goes from 1 to 9 over
    // the first key, to 17 over its value, and to 21 once the bare pair is read. A bad length, a
    // key that is there twice or too deep a nesting throws, which gives up the outer tables as
    // well.
    LuaTableRef ReadTable(int depth = 0) {
        if (depth > 64) throw std::runtime_error("tables are nested too deeply");
        auto table = std::make_shared<LuaTable>();
        Skip('{');
        if (Skip('}')) return table;
        // A pair that can't be read ends the table; those before it stay.
        do {
            std::string key;
            const bool isString = At('s');
            if (isString) {
                key = ReadText();
            } else {
                const size_t end = m_text.find('=', m_at);
                if (end == m_text.npos || end == m_at) return Complain("Key"), table;
                key = m_text.substr(m_at, end - m_at);
                m_at = end;
            }
            Skip('=');
            if (At('{')) {
                table->Add(key, isString, ReadTable(depth + 1));
            } else if (At('s')) {
                table->Add(key, isString, ReadText());
            } else {
                const size_t end = m_text.find_first_of(",}", m_at + 1);
                if (end == m_text.npos) return Complain("Value"), table;
                table->Add(key, isString, m_text.substr(m_at, end - m_at));
                m_at = end;
            }
        } while (Skip(','));
        Skip('}');
        return table;
    }

private:
    bool At(char c) const { return m_at < m_text.size() && m_text[m_at] == c; }
    bool Skip(char c) {
        const bool there = At(c);
        m_at += there;
        return there;
    }
    std::string ReadText() {
        // m_at stands on the 's', so the start of substr is at most the end of the text. Fewer
        // than three characters left show in the size.
        const std::string_view digits = m_text.substr(m_at + 1, 3);
        if (digits.size() < 3 || digits.find_first_not_of("0123456789") != digits.npos)
            throw std::runtime_error("'" + std::string(digits) + "' is no length");
        const size_t length = *Parse<size_t>(digits);
        m_at += 4;
        // The length is compared with what is left. The three digits were there, so m_at is within
        // the text and the subtraction can't wrap.
        if (length > m_text.size() - m_at) throw std::runtime_error("a text reaches beyond the end");
        return std::string(m_text.substr(std::exchange(m_at, m_at + length), length));
    }
    void Complain(const char* what) const {
        LogManager::Error(Engine::Format("Parse Lua Table {0} Error: {1} {2}", what, m_at, m_text));
    }

    std::string_view m_text;
    size_t m_at = 0;
};

}  // namespace

// A null table gives {}, as an empty one does. Texts and empty values get the length in front;
// other values stand bare, so the number 7 under the number key 5 gives {5=7}.
std::string StringConverter::PackLuaTable(const LuaTable* luaTable) {
    std::string text = "{";
    if (luaTable) {
        for (const auto& [key, item] : *luaTable) {
            (text += item.IsString ? Encode(key) : key) += '=';
            if (item.Value.Is<LuaTableRef>())
                text += PackLuaTable(item.Value.As<LuaTableRef>().get());
            else
                text +=
                    item.Value.IsNone() || item.Value.Is<std::string>() ? Encode(item.Value.Text()) : item.Value.Text();
            text += ',';
        }
        // Each pair ends with a comma and the last one goes. Without the test an empty table would
        // lose its brace.
        if (text.size() > 1) text.pop_back();
    }
    return text + "}";
}

bool StringConverter::ParseLuaTable(std::string_view val, LuaTableRef& result) {
    result = nullptr;
    val = Trim(val);
    if (!val.starts_with('{') || !val.ends_with('}')) return false;
    try {
        // The assignment comes after the whole text is read, so result stays null when the reader
        // throws.
        result = Reader(val).ReadTable();
        return true;
    } catch (const std::exception& e) {
        LogManager::Error("LuaTable Decode Error: " + std::string(val) + " " + e.what());
        return false;
    }
}

// --- Out of other values

namespace {

// With numbersForTruth a boolean becomes 1 or 0. Elements of lists and maps are boxed that way,
// while fields of records stay true or false.
Value Box(const Type& type, const void* value, bool numbersForTruth) {
    switch (type.Kind) {
        case TypeKind::Text: return *static_cast<const std::string*>(value);
        case TypeKind::Single: return *static_cast<const float*>(value);
        case TypeKind::Double: return *static_cast<const double*>(value);
        case TypeKind::Unsigned: return static_cast<uint64_t>(type.GetInteger(value));
        case TypeKind::Boolean:
            if (!numbersForTruth) return *static_cast<const bool*>(value);
            [[fallthrough]];
        default: return type.GetInteger(value);
    }
}

// Adds what can be a value; anything else is left out.
void AddValue(LuaTable& table, const std::string& key, bool isString, const Type& type, const void* value,
              bool numbersForTruth) {
    LuaTableRef inner;
    if (StringConverter::IsBaseType(type))
        table.Add(key, isString, Box(type, value, numbersForTruth));
    else if (StringConverter::ParseLuaTable(type, value, inner))
        table.Add(key, isString, inner);
}

}  // namespace

bool StringConverter::ParseLuaTable(const Type& type, const void* val, LuaTableRef& result) {
    result = nullptr;
    if (&type == &TypeOf<LuaTableRef>()) {
        // This shares the table rather than copying it: later changes show in both places.
        result = *static_cast<const LuaTableRef*>(val);
        return result != nullptr;
    }
    if (type.Kind == TypeKind::Pointer) {
        const void* pointee = type.Pointee(val);
        return pointee && ParseLuaTable(type.Element(), pointee, result);
    }
    auto table = std::make_shared<LuaTable>();
    if (type.Kind == TypeKind::Record) {
        // The number goes up for a field that AddValue leaves out as well, so keys are positions:
        // when the second of three fields can't be a value, the keys are 1 and 3.
        int32_t number = 0;
        for (const Field& field : type.Fields().Own())
            AddValue(*table, ToText(++number), false, field.ValueType(), field.In(val), false);
    } else if (type.Kind == TypeKind::List && type.List) {
        for (size_t i = 0; i < type.List->Count(val); ++i)
            AddValue(*table, ToText(i + 1), false, type.Element(), type.List->At(const_cast<void*>(val), i), true);
    } else if (type.Kind == TypeKind::Map && type.Map) {
        struct State {
            LuaTable& Table;
            const Type& Map;
        } state{*table, type};
        type.Map->Each(val, &state, [](void* to, const void* key, const void* value) {
            auto& [into, map] = *static_cast<State*>(to);
            // Keys of int32 are written bare; those of another type, other integers included, are
            // marked as texts.
            const bool isNumber = &map.Key() == &TypeOf<int32_t>();
            AddValue(into, PackValue(map.Key(), key), !isNumber, map.Element(), value, true);
        });
    } else {
        return false;
    }
    result = std::move(table);
    return true;
}

}  // namespace Varnok
