#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Core/Date.h"
#include "engine/Core/OrderedMap.h"
#include "engine/Core/Text.h"
#include "engine/Core/Type.h"

namespace Varnok {

class LuaTable;

// The syntax in which the game's data writes a value on one line: 12, 1.5, True, (1,2,3), 2024-01-02 03:04:05, lists as
// 1,2,3 or (1,2);(3,4), maps as 1:5,2:7. The parentheses may be missing. Colours count from 0 to 255.
//
// Texts that can't be read are logged and answered with defaults; only ParseTime throws. Any thread may call.
class StringConverter {
public:
    static constexpr char mc_ListSingleSeparator = ',';
    static constexpr char mc_ListMultiSeparator = ';';  // between vectors, colours and dates
    static constexpr char mc_MapSeparator = ',';
    static constexpr char mc_KeyValueSeparator = ':';

    // --- Reading

    // Any described type. None for what can't be read.
    template <class T>
    static std::optional<T> ParseValue(std::string_view val) {
        T value{};
        if constexpr (IsNumber<T>)
            if (ReadNumber(val, value)) return value;
        return ParseValue(val, Engine::TypeOf<T>(), &value) ? std::optional<T>(std::move(value)) : std::nullopt;
    }
    // The same for a type known at run time. What can't be read becomes the type's default.
    static bool ParseValue(std::string_view val, const Engine::Type& type, void* to);

    static Engine::DateTime ParseTime(std::string_view time);

    // False when the text doesn't fit; the result holds what was read before the fault, or zero.
    static bool ParseVector2(std::string_view val, Engine::Vector2& result) { return ReadLanes(val, result); }
    static bool ParseVector3(std::string_view val, Engine::Vector3& result) { return ReadLanes(val, result); }
    static bool ParseVector2Int(std::string_view val, Engine::Vector2Int& result) { return ReadLanes(val, result); }
    static bool ParseVector3Int(std::string_view val, Engine::Vector3Int& result) { return ReadLanes(val, result); }
    static bool ParseQuaternion(std::string_view val, Engine::Quaternion& result) { return ReadLanes(val, result); }
    static bool ParseColor(std::string_view val, Engine::Colour& result) { return ReadLanes(val, result); }

    // By its exact name; the zero value for anything else.
    template <Engine::NamedEnum T>
    static T ParseEnum(std::string_view val) {
        return static_cast<T>(EnumNamesOf(T()).Value(val).value_or(0));
    }

    // Keys and values aren't trimmed. The first of several equal keys counts.
    template <class K, class V>
    using Map = Engine::OrderedMap<K, V>;
    static Map<std::string, std::string> ParseMap(std::string_view val, char keyValueSeparator = mc_KeyValueSeparator,
                                                  char mapSeparator = mc_MapSeparator);
    // Entries that can't be read are left out.
    static Map<int32_t, int32_t> ParseMapIntInt(std::string_view val, char keyValueSeparator = mc_KeyValueSeparator,
                                                char mapSeparator = mc_MapSeparator);
    static Map<int32_t, float> ParseMapIntFloat(std::string_view val, char keyValueSeparator = mc_KeyValueSeparator,
                                                char mapSeparator = mc_MapSeparator);
    static Map<int32_t, std::string> ParseMapIntString(std::string_view val,
                                                       char keyValueSeparator = mc_KeyValueSeparator,
                                                       char mapSeparator = mc_MapSeparator);
    static Map<std::string, int32_t> ParseMapStringInt(std::string_view val,
                                                       char keyValueSeparator = mc_KeyValueSeparator,
                                                       char mapSeparator = mc_MapSeparator);
    static Map<std::string, float> ParseMapStringFloat(std::string_view val,
                                                       char keyValueSeparator = mc_KeyValueSeparator,
                                                       char mapSeparator = mc_MapSeparator);
    template <class T, class U>
    static Map<T, U> ParseMapAny(std::string_view val, char keyValueSeparator = mc_KeyValueSeparator,
                                 char mapSeparator = mc_MapSeparator) {
        Map<T, U> map;
        for (const auto& [key, value] : ParseMap(val, keyValueSeparator, mapSeparator)) {
            const auto k = ParseValue<T>(key);
            const auto v = ParseValue<U>(value);
            if (!k || !v || !map.Add(*k, *v)) WarnOfEntry(key, value);
        }
        return map;
    }

    // Drops empty pieces, but keeps a piece of blanks as an empty text.
    static std::vector<std::string> ParseList(std::string_view val, char listSeparator = mc_ListSingleSeparator);
    // An item that can't be read is the default, so that the others keep their places.
    template <class T>
    static std::vector<T> ParseListAny(std::string_view val, char listSeparator = mc_ListSingleSeparator) {
        std::vector<T> list;
        ForEachPiece(val, listSeparator, [&](std::string_view piece) {
            if (piece.empty()) return;
            if constexpr (IsNumber<T>) {
                T number{};
                if (ReadNumber(piece, number)) return list.push_back(number);
            }
            list.push_back(ParseValue<T>(Engine::Trim(piece)).value_or(T()));
        });
        return list;
    }
    // Each item is read by func(std::string_view); blank ones are dropped.
    template <class T, class F>
    static std::vector<T> ParseList(std::string_view val, F&& func, char separator) {
        return ParseContainer<T, std::vector<T>>(val, func, separator);
    }
    // The form that PackList writes with a text as the separator: every item ends with it, and what follows the last
    // separator isn't read.
    template <class T, class F>
    static std::vector<T> ParseList(std::string_view val, F&& func, std::string_view separator) {
        std::vector<T> list;
        auto pieces = Engine::Split(Engine::Trim(val), separator);
        pieces.pop_back();
        for (const std::string_view piece : pieces)
            if (!piece.empty()) list.push_back(func(Engine::Trim(piece)));
        return list;
    }
    template <class T, class F, class Separator>
    static std::vector<T> ParseArray(std::string_view val, F&& func, Separator separator) {
        return ParseList<T>(val, func, separator);
    }
    // Into any container of T.
    template <class T, class Container, class F>
    static Container ParseContainer(std::string_view val, F&& func, char separator) {
        Container container;
        ForEachPiece(val, separator, [&](std::string_view piece) {
            piece = Engine::Trim(piece);
            if (piece.empty()) return;
            if constexpr (requires { container.push_back(func(piece)); })
                container.push_back(func(piece));
            else if constexpr (requires { container.Add(func(piece)); })
                container.Add(func(piece));
            else
                container.insert(func(piece));
        });
        return container;
    }
    // Lists of lists: 1,2;3,4.
    template <class T, class Container, class F>
    static std::vector<Container> ParseListContainer(std::string_view val, F&& func, char detialSeparator,
                                                     char separator) {
        std::vector<Container> list;
        ForEachPiece(val, separator, [&](std::string_view piece) {
            if (!piece.empty()) list.push_back(ParseContainer<T, Container>(piece, func, detialSeparator));
        });
        return list;
    }
    template <class T, class Container, class F>
    static std::vector<Container> ParseArrayContainer(std::string_view val, F&& func, char detialSeparator,
                                                      char separator) {
        return ParseListContainer<T, Container>(val, func, detialSeparator, separator);
    }

    // Numbers, texts and truth values.
    static bool IsBaseType(const Engine::Type& type);

    // --- Writing: everything reads back

    static std::string PackValue(const Engine::Type& type, const void* from);
    template <class T>
    static std::string PackValue(const T& value) {
        return PackValue(Engine::TypeOf<T>(), &value);
    }
    template <class T>
    static std::string PackList(const std::vector<T>& val, char listSeparator = mc_ListSingleSeparator) {
        return PackList(
            val, [](const T& item) { return PackValue(item); }, listSeparator);
    }
    template <class T, class F>
    static std::string PackList(const std::vector<T>& val, F&& func, char separator) {
        std::string text = PackList(val, func, std::string_view(&separator, 1));
        if (!text.empty()) text.pop_back();
        return text;
    }
    // Every item ends with the separator.
    template <class T, class F>
    static std::string PackList(const std::vector<T>& val, F&& func, std::string_view separator) {
        std::string text;
        for (const T& item : val) (text += func(item)) += separator;
        return text;
    }
    template <class T>
    static std::string PackArray(const std::vector<T>& val, char listSeparator = mc_ListSingleSeparator) {
        return PackList(val, listSeparator);
    }
    template <class T, class F, class Separator>
    static std::string PackArray(const std::vector<T>& val, F&& func, Separator separator) {
        return PackList(val, func, separator);
    }
    // Anything that is walked in pairs of key and value.
    template <class Pairs>
    static std::string PackMap(const Pairs& val, char keyValueSeparator = mc_KeyValueSeparator,
                               char mapSeparator = mc_MapSeparator) {
        std::string text;
        for (const auto& [key, value] : val) {
            if (!text.empty()) text += mapSeparator;
            ((text += PackValue(key)) += keyValueSeparator) += PackValue(value);
        }
        return text;
    }
    static std::string PackTime(Engine::DateTime datetime) { return datetime.Text(); }
    // From the serialised form: ticks since year 1, with the kind of time in the upper two bits.
    static std::string PackTime(int64_t datetime);
    static std::string PackListTime(const std::vector<Engine::DateTime>& val,
                                    char listSeparator = mc_ListMultiSeparator) {
        return PackList(val, listSeparator);
    }
    static std::string PackArrayTime(const std::vector<Engine::DateTime>& val,
                                     char listSeparator = mc_ListMultiSeparator) {
        return PackList(val, listSeparator);
    }

    // --- Nested tables, as LuaTable holds them: {s004name=s003abc,1=5}

    // A text of more than 999 bytes is cut, with a warning.
    static std::string PackLuaTable(const LuaTable* luaTable);
    // From text, also of the network. False for what is no table; a damaged one keeps the pairs before the damage.
    static bool ParseLuaTable(std::string_view val, std::shared_ptr<LuaTable>& result);
    // From a list, a map or a record, whose fields are numbered from 1. False for any other value.
    template <class T>
    requires(!std::is_convertible_v<const T&, std::string_view>) static bool ParseLuaTable(
        const T& val, std::shared_ptr<LuaTable>& result) {
        return ParseLuaTable(Engine::TypeOf<T>(), &val, result);
    }
    static bool ParseLuaTable(const Engine::Type& type, const void* val, std::shared_ptr<LuaTable>& result);

    // --- Texts to show

    // With four decimals. A colour shows its components from 0 to 1, which doesn't read back.
    static std::string Format(float f);
    static std::string Format(Engine::Vector2 v2);
    static std::string Format(Engine::Vector3 v3);
    static std::string Format(Engine::Quaternion q);
    static std::string Format(const Engine::Colour& color);

    static std::string PackTimeByMinute(float secondTime);  // 00:00 to 99:00
    static std::string PackTimeBySecond(float secondTime);  // 00 to 99
    static std::string PackTimeByUnit(float secondTime);    // 0 to 9
    // With unit words: "1时 2分 5秒". Either the two highest units, or all down to the first that is zero.
    static std::string PackUITime(int32_t time, bool showTwo);
    // Six digits at most, cut and not rounded: "123.456万".
    static std::string PackUINumber(int64_t number);

    // --- Small helpers

    // Nothing for an empty text.
    static std::vector<std::string> Split(std::string_view val, std::string_view separator);
    static std::string ClearEndRN(std::string_view s) { return std::string(Engine::Trim(s)); }
    template <class T>
    static void ArrayPush(std::vector<T>& array, T val) {
        array.push_back(std::move(val));
    }
    // Adds one element when there is none at the index; never replaces one.
    static void ArrayPushByIndex(int32_t index, std::vector<std::string>& array, std::string val) {
        if (index >= static_cast<int32_t>(array.size())) array.push_back(std::move(val));
    }

private:
    template <class T>
    static constexpr bool IsNumber = std::is_arithmetic_v<T> && !std::is_same_v<T, bool>;
    // The quick way for plain numbers; false for everything that has to be looked at more closely.
    template <class T>
    static bool ReadNumber(std::string_view text, T& number);
    template <class V>
    static bool ReadLanes(std::string_view val, V& result) {
        return ReadLanes(val, Engine::TypeOf<V>(), &result);
    }
    static bool ReadLanes(std::string_view val, const Engine::Type& type, void* result);
    static std::string ConvertLengthString(std::string value, int32_t length);
    static void WarnOfEntry(const std::string& key, const std::string& value);

    // Splits the trimmed text; nothing for a blank one.
    template <class F>
    static void ForEachPiece(std::string_view val, char separator, F&& call) {
        val = Engine::Trim(val);
        if (val.empty()) return;
        for (size_t at; (at = val.find(separator)) != val.npos; val.remove_prefix(at + 1)) call(val.substr(0, at));
        call(val);
    }
};

}  // namespace Varnok
