/*
 * Converts between one-line texts and typed values, led by the Type of the target, and makes texts
 * of times and numbers for display. ParseValue sends vectors, quaternions and colours to ReadLanes
 * and other types to Read, whose exceptions it turns into a log line and false. Lists and maps are
 * cut into pieces that go through ParseValue again, so a bad piece is dealt with on its own.
 * PackValue goes the other way with the same separators. The display functions near the end don't
 * depend on that path.
 */
#include "game/Basics/Text/StringConverter.h"

#include <charconv>

#include "engine/Core/Numbers.h"
#include "engine/Core/Serial.h"
#include "engine/Core/Temporary.h"
#include "engine/Core/Unicode.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using namespace Engine;

namespace {

// Thrown by the readers below for a text that doesn't fit. ParseValue and ReadLanes catch it, so
// it doesn't reach their callers.
class Unreadable : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

bool IsDate(const Type& type) {
    return &type == &TypeOf<DateTime>();
}
bool IsColour(const Type& type) {
    return &type == &TypeOf<Colour>();
}
// Vectors have commas inside, so a list of them needs a separator of its own. Reading and writing
// both ask here; otherwise a written list wouldn't read back.
char SeparatorOf(const Type& list) {
    const Type& item = list.Element();
    const bool many = item.Kind == TypeKind::Vector || item.Kind == TypeKind::IntVector || IsDate(item);
    return many ? StringConverter::mc_ListMultiSeparator : StringConverter::mc_ListSingleSeparator;
}

// 1,234,567 without its commas; unchanged when they don't stand between groups of three.
std::string WithoutGroups(std::string_view text) {
    const size_t first = text.find(',');
    if (first == text.npos || first == 0) return std::string(text);
    // Groups are checked up to the fraction or exponent. In 1,234.5 the end is 5, the comma at 1
    // has its three digits before it, and the result is 1234.5. In 1,23 the group would reach
    // beyond the end, so the text stays.
    const size_t end = std::min(text.find_first_of(".eE"), text.size());
    for (size_t i = first; i < end; i += 4)
        if (text[i] != ',' || i + 4 > end || text.substr(i + 1, 3).find_first_not_of("0123456789") != text.npos)
            return std::string(text);
    return Replace(text, ",", "");
}

template <class T>
T ReadReal(std::string_view text) {
    const auto number = Parse<T>(WithoutGroups(text));
    if (!number) throw Unreadable("'" + std::string(text) + "' is no number");
    return *number;
}

// Also enumerations. Plain digits are exact; a fraction is rounded, halves to the even neighbour.
void ReadInteger(std::string_view text, const Type& type, void* to) {
    const auto refuse = [&] { throw Unreadable("'" + std::string(text) + "' is beyond the range of " + type.Name()); };
    int64_t number = 0;
    // Tried before the way over double, which has 53 bits of precision: 9007199254740993 would
    // come out as 9007199254740992.
    if (const auto exact = Parse<int64_t>(text)) {
        number = *exact;
    } else if (const auto large = Parse<uint64_t>(text); large && type.Kind == TypeKind::Unsigned && type.Size == 8) {
        // Numbers from 2^63 up are passed on as the same bits in an int64, which is negative. The
        // return skips the sign check below, which would refuse them.
        return type.SetInteger(to, static_cast<int64_t>(*large));
    } else {
        const double rounded = RoundEven(ReadReal<double>(text));
        // Must come before the cast, which is undefined for a double beyond int64. The negated
        // form refuses NaN too.
        if (!(std::abs(rounded) < 0x1p63)) refuse();
        number = static_cast<int64_t>(rounded);
    }
    // Whether it fits shows when it comes back unchanged.
    alignas(int64_t) std::byte narrow[sizeof(int64_t)];
    // The trial goes into a buffer, so a refused number leaves the target as it was. 300 can't
    // come back from an eight-bit type. An eight-byte unsigned would return -1 unchanged, hence
    // the separate test of the sign.
    type.SetInteger(narrow, number);
    if (type.GetInteger(narrow) != number || (type.Kind == TypeKind::Unsigned && number < 0)) refuse();
    type.SetInteger(to, number);
}

bool ReadBoolean(std::string_view text) {
    if (text == "yes" || text == "1") return true;
    if (text == "no" || text == "0") return false;
    const auto value = Parse<bool>(text);
    if (!value) throw Unreadable("'" + std::string(text) + "' is neither true nor false");
    return *value;
}

void ReadMap(std::string_view text, const Type& type, void* to) {
    type.Map->Clear(to);
    for (const auto& [key, value] : StringConverter::ParseMap(text)) {
        // Key and value are both read before the map is touched, so an entry with one bad half
        // leaves nothing behind.
        Temporary readKey(type.Key()), readValue(type.Element());
        if (!StringConverter::ParseValue(key, type.Key(), readKey.Get())
            || !StringConverter::ParseValue(value, type.Element(), readValue.Get()))
            continue;
        const size_t count = type.Map->Count(to);
        void* place = type.Map->Put(to, readKey.Get());
        // ParseMap has already dropped keys with equal texts. This finds keys that differ as text
        // but read the same, such as 1 and 1.0 for an integer; the exception gives up the whole
        // map.
        if (type.Map->Count(to) == count) throw Unreadable("the key '" + key + "' is there twice");
        type.Element().Assign(place, readValue.Get());
    }
}

void Read(std::string_view text, const Type& type, void* to) {
    switch (type.Kind) {
        case TypeKind::Text: *static_cast<std::string*>(to) = text; return;
        case TypeKind::Integer:
        case TypeKind::Unsigned: return ReadInteger(text, type, to);
        case TypeKind::Single: *static_cast<float*>(to) = ReadReal<float>(text); return;
        case TypeKind::Double: *static_cast<double*>(to) = ReadReal<double>(text); return;
        case TypeKind::Boolean: *static_cast<bool*>(to) = ReadBoolean(text); return;
        case TypeKind::Enumeration:
            // Data holds numbers; files that were written here hold names.
            if (const auto named = type.Names ? type.Names().Value(Trim(text)) : std::nullopt)
                return type.SetInteger(to, *named);
            return ReadInteger(text, type, to);
        case TypeKind::Map:
            if (type.Map) return ReadMap(text, type, to);
            break;
        case TypeKind::List:
            if (!type.List) break;
            // Add makes the place before the item is read, and the result of ParseValue isn't
            // looked at. An item that can't be read therefore still counts as an element, whereas
            // a map leaves such an entry out.
            type.List->Clear(to);
            for (const std::string& item : StringConverter::ParseList(text, SeparatorOf(type)))
                StringConverter::ParseValue(item, type.Element(), type.List->Add(to));
            return;
        default: break;
    }
    // Kinds without a case above end here, as do lists and maps whose type has no functions to
    // fill them.
    if (!ReadText(text, type, to)) throw Unreadable("no value of that type");
}

// What ParseColor and its kin read.
const char* NameOfLanes(const Type& type) {
    static const std::pair<const Type*, const char*> names[] = {
        {&TypeOf<Vector2>(), "Vector2"},       {&TypeOf<Vector3>(), "Vector3"},
        {&TypeOf<Vector2Int>(), "Vector2Int"}, {&TypeOf<Vector3Int>(), "Vector3Int"},
        {&TypeOf<Quaternion>(), "Quaternion"}, {&TypeOf<Colour>(), "Color"},
    };
    for (const auto& [known, name] : names)
        if (known == &type) return name;
    return nullptr;
}

}  // namespace

bool StringConverter::ParseValue(std::string_view val, const Type& type, void* to) {
    // The result of ReadLanes isn't passed on: whatever it left in the target, such as zeros for a
    // wrong number of pieces, counts as read.
    if (NameOfLanes(type)) {
        ReadLanes(val, type, to);
        return true;
    }
    try {
        Read(val, type, to);
        return true;
    } catch (const std::exception&) {
        // Read may have filled part of the target, for instance the entries of a map before a
        // repeated key. Building it anew removes them.
        if (type.Construct) {
            type.Destroy(to);
            type.Construct(to);
        }
        if (val.empty())
            LogManager::Error("解析数据失败: " + type.Name() + " > 空字符串");
        else
            LogManager::FormatError("解析数据失败: {0} > {1}, string length : {2}", type.Name(), val, Utf16Length(val));
        return false;
    }
}

// The number must take up the whole text: from_chars stops at the a of 12a, and stop differs from
// end. By then number already holds 12, so callers shouldn't use it after false.
template <class T>
bool StringConverter::ReadNumber(std::string_view text, T& number) {
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    return error == std::errc() && stop == end;
}
// The body of the template is in this file, so each type that other files use needs its line here;
// without it the program doesn't link.
template bool StringConverter::ReadNumber(std::string_view, signed char&);
template bool StringConverter::ReadNumber(std::string_view, unsigned char&);
template bool StringConverter::ReadNumber(std::string_view, short&);
template bool StringConverter::ReadNumber(std::string_view, unsigned short&);
template bool StringConverter::ReadNumber(std::string_view, int&);
template bool StringConverter::ReadNumber(std::string_view, unsigned&);
template bool StringConverter::ReadNumber(std::string_view, long&);
template bool StringConverter::ReadNumber(std::string_view, unsigned long&);
template bool StringConverter::ReadNumber(std::string_view, long long&);
template bool StringConverter::ReadNumber(std::string_view, unsigned long long&);
template bool StringConverter::ReadNumber(std::string_view, float&);
template bool StringConverter::ReadNumber(std::string_view, double&);

DateTime StringConverter::ParseTime(std::string_view time) {
    DateTime date;
    // An empty text isn't an error: it gives a default DateTime.
    if (!time.empty() && !FromText(time, date)) throw std::invalid_argument("'" + std::string(time) + "' is no date");
    return date;
}

bool StringConverter::ReadLanes(std::string_view val, const Type& type, void* result) {
    // Zeros come first, so that the early returns below leave a defined value.
    std::memset(result, 0, type.Size);
    while (val.ends_with(')')) val.remove_suffix(1);
    while (val.starts_with('(')) val.remove_prefix(1);
    val = Trim(val);
    const size_t count = type.Size / 4;
    // A lane takes four bytes, so 12 bytes make three lanes. These need at least a character each
    // and two commas, five in all; four or fewer are turned down here without a log line.
    if (val.size() <= 2 * (count - 1)) return false;
    const auto pieces = Engine::Split(val, ",");
    if (pieces.size() != count) return false;

    std::array<float, 4> reals{};
    std::array<int32_t, 4> integers{};
    bool whole = true;
    try {
        for (size_t i = 0; i < count; ++i) {
            if (type.Kind == TypeKind::Vector)
                reals[i] = ReadReal<float>(pieces[i]);
            else
                ReadInteger(pieces[i], TypeOf<int32_t>(), &integers[i]);
        }
    } catch (const std::exception& e) {
        LogManager::Error("Parse " + std::string(NameOfLanes(type)) + " error: " + std::string(val) + " " + e.what());
        // The lanes before the bad one keep their numbers and are still copied below: 1,x,3 gives
        // 1,0,0 along with false. A colour returns earlier and stays all zeros.
        whole = false;
    }
    if (IsColour(type)) {
        if (!whole) return false;
        // Texts hold colours from 0 to 255, the value from 0 to 1: 51 becomes 0.2. PackValue
        // multiplies by 255 again.
        for (float& real : reals) real /= 255;
    }
    if (type.Kind == TypeKind::Vector)
        std::memcpy(result, reals.data(), type.Size);
    else
        std::memcpy(result, integers.data(), type.Size);
    return whole;
}

// --- Maps and lists

StringConverter::Map<std::string, std::string> StringConverter::ParseMap(std::string_view val, char keyValueSeparator,
                                                                         char mapSeparator) {
    Map<std::string, std::string> map;
    if (val.empty()) return map;
    const auto pieces = Engine::Split(val, std::string_view(&mapSeparator, 1));
    for (size_t i = 0; i < pieces.size(); ++i) {
        const std::string_view piece = pieces[i];
        if (piece.empty()) continue;
        const size_t middle = piece.find(keyValueSeparator);
        // A piece needs exactly one separator between key and value. Others are logged and left
        // out, and of equal keys the first stays. Spaces around keys and values are kept.
        if (middle == piece.npos || piece.find(keyValueSeparator, middle + 1) != piece.npos)
            LogManager::FormatWarning("KeyValuePair are not match: {0}, index {1} of {2}.", piece, i, val);
        else if (!map.Add(std::string(piece.substr(0, middle)), std::string(piece.substr(middle + 1))))
            LogManager::FormatWarning("Key {0} already exist, index {1} of {2}.", piece.substr(0, middle), i, val);
    }
    return map;
}

namespace {

// Gives an empty optional instead of throwing. Only floats have their group commas removed here;
// integers go to Parse as they stand.
template <class T>
std::optional<T> Try(const std::string& text) {
    if constexpr (std::is_same_v<T, std::string>)
        return text;
    else if constexpr (std::is_same_v<T, float>)
        return Parse<float>(WithoutGroups(text));
    else
        return Parse<T>(text);
}

template <class K, class V>
OrderedMap<K, V> ReadEntries(const OrderedMap<std::string, std::string>& texts) {
    OrderedMap<K, V> map;
    for (const auto& [key, value] : texts) {
        const auto k = Try<K>(key);
        const auto v = Try<V>(value);
        if (k && v && map.Add(*k, *v)) continue;
        // A text can always be taken as it is, so the warning names the side that can fail. An
        // entry also ends up here when its key reads the same as an earlier one.
        if constexpr (std::is_same_v<K, std::string>)
            LogManager::FormatWarning("Parse failure: {0}", value);
        else if constexpr (std::is_same_v<V, std::string>)
            LogManager::FormatWarning("Parse failure: {0}", key);
        else
            LogManager::FormatWarning("Parse failure: {0}, {1}", key, value);
    }
    return map;
}

}  // namespace

StringConverter::Map<int32_t, int32_t> StringConverter::ParseMapIntInt(std::string_view val, char keyValueSeparator,
                                                                       char mapSeparator) {
    return ReadEntries<int32_t, int32_t>(ParseMap(val, keyValueSeparator, mapSeparator));
}
StringConverter::Map<int32_t, float> StringConverter::ParseMapIntFloat(std::string_view val, char keyValueSeparator,
                                                                       char mapSeparator) {
    return ReadEntries<int32_t, float>(ParseMap(val, keyValueSeparator, mapSeparator));
}
StringConverter::Map<int32_t, std::string> StringConverter::ParseMapIntString(std::string_view val,
                                                                              char keyValueSeparator,
                                                                              char mapSeparator) {
    return ReadEntries<int32_t, std::string>(ParseMap(val, keyValueSeparator, mapSeparator));
}
StringConverter::Map<std::string, int32_t> StringConverter::ParseMapStringInt(std::string_view val,
                                                                              char keyValueSeparator,
                                                                              char mapSeparator) {
    return ReadEntries<std::string, int32_t>(ParseMap(val, keyValueSeparator, mapSeparator));
}
StringConverter::Map<std::string, float> StringConverter::ParseMapStringFloat(std::string_view val,
                                                                              char keyValueSeparator,
                                                                              char mapSeparator) {
    return ReadEntries<std::string, float>(ParseMap(val, keyValueSeparator, mapSeparator));
}

void StringConverter::WarnOfEntry(const std::string& key, const std::string& value) {
    LogManager::FormatWarning("Parse failure: {0}, {1}", key, value);
}

std::vector<std::string> StringConverter::ParseList(std::string_view val, char listSeparator) {
    std::vector<std::string> list;
    ForEachPiece(val, listSeparator, [&](std::string_view piece) {
        // The test comes before the trim: an empty piece is dropped, but one of spaces stays in
        // the list as an empty text.
        if (!piece.empty()) list.emplace_back(Trim(piece));
    });
    return list;
}

bool StringConverter::IsBaseType(const Type& type) {
    // Rests on the order of TypeKind: the kinds up to Text are single values, which LuaTable boxes
    // directly. A new kind has to be placed with that in mind.
    return type.Kind <= TypeKind::Text;
}

// --- Writing

std::string StringConverter::PackValue(const Type& type, const void* from) {
    // Has to come first, or a colour would reach WriteText unscaled and ReadLanes would divide it
    // by 255 once more.
    if (IsColour(type)) {
        const auto& [r, g, b, a] = *static_cast<const Colour*>(from);
        return ToText(Vector4(r, g, b, a) * 255.0f);
    }
    std::string text;
    if (type.Kind == TypeKind::List && type.List) {
        for (size_t i = 0; i < type.List->Count(from); ++i) {
            if (i > 0) text += SeparatorOf(type);
            text += PackValue(type.Element(), type.List->At(const_cast<void*>(from), i));
        }
    } else if (type.Kind == TypeKind::Map && type.Map) {
        struct State {
            const Type& Map;
            std::string& Text;
        } state{type, text};
        type.Map->Each(from, &state, [](void* to, const void* key, const void* value) {
            auto& [map, packed] = *static_cast<State*>(to);
            // Each entry adds at least its key-value separator, so the text is empty just before
            // the first one, even if that has an empty key and value.
            if (!packed.empty()) packed += mc_MapSeparator;
            ((packed += PackValue(map.Key(), key)) += mc_KeyValueSeparator) += PackValue(map.Element(), value);
        });
    } else {
        text = WriteText(type, from);
    }
    return text;
}

std::string StringConverter::PackTime(int64_t datetime) {
    // The low 62 bits are taken as ticks. The two bits above them are cleared, so they don't
    // change the time.
    return PackTime(DateTime::FromTicks(datetime & ((int64_t(1) << 62) - 1)));
}

// --- Texts to show

std::string StringConverter::Format(float f) {
    return Engine::Format("{0:F4}", f);
}
std::string StringConverter::Format(Vector2 v2) {
    return Engine::Format("({0:F4},{1:F4})", v2.x, v2.y);
}
std::string StringConverter::Format(Vector3 v3) {
    return Engine::Format("({0:F4},{1:F4},{2:F4})", v3.x, v3.y, v3.z);
}
std::string StringConverter::Format(Quaternion q) {
    return Engine::Format("({0:F4},{1:F4},{2:F4},{3:F4})", q.x, q.y, q.z, q.w);
}
std::string StringConverter::Format(const Colour& color) {
    return Engine::Format("({0:F4},{1:F4},{2:F4},{3:F4})", color.r, color.g, color.b, color.a);
}

namespace {
// An endless time counts as none.
int32_t WholeSeconds(float time) {
    return time == std::numeric_limits<float>::infinity() ? 0 : Truncate(time);
}
}  // namespace

std::string StringConverter::PackTimeByMinute(float secondTime) {
    const int32_t seconds = WholeSeconds(secondTime);
    if (seconds < 1) return "00:00";
    // Keeps the minutes at two digits: 99 * 60 is 5940 seconds, and more than that still shows
    // 99:00. 75 seconds give 01:15.
    if (seconds > 99 * 60) return "99:00";
    return Engine::Format("{0:D2}:{1:D2}", seconds / 60, seconds % 60);
}

std::string StringConverter::PackTimeBySecond(float secondTime) {
    // The limits keep the text at two digits: 5 gives 05, 120 gives 99, and a negative or endless
    // time 00.
    return Engine::Format("{0:D2}", std::clamp(WholeSeconds(secondTime), 0, 99));
}

std::string StringConverter::PackTimeByUnit(float secondTime) {
    return ToText(std::clamp(WholeSeconds(secondTime), 0, 9));
}

namespace {
// Rows of the language table.
enum UnitWord { Second = 11, Minute = 12, Hour = 13, Day = 14, TenThousand = 24, HundredMillion = 28 };
}  // namespace

std::string StringConverter::PackUITime(int32_t time, bool showTwo) {
    const std::pair<int32_t, UnitWord> units[] = {
        {time / 86400, Day}, {time / 3600 % 24, Hour}, {time / 60 % 60, Minute}, {time % 60, Second}};
    std::string text;
    int shown = 0;
    for (const auto& [count, word] : units) {
        if (count < 1 || (showTwo && shown == 2)) {
            // Units of zero in front are passed over, but one behind a shown unit ends the text:
            // 3605 seconds are an hour, no minutes and five seconds, and only the hour is shown.
            // With showTwo a third unit ends it as well. A time below one second gives an empty
            // text.
            if (shown > 0) break;
            continue;
        }
        if (shown++ > 0) text += ' ';
        text += ToText(count) + LanguageDataManager::Word(word);
    }
    return text;
}

std::string StringConverter::PackUINumber(int64_t number) {
    constexpr int64_t tenThousand = 10'000, hundredMillion = 100'000'000;
    if (number < 1) return "0";
    if (number < 100 * tenThousand) return ToText(number);
    // From 10^12 on, the count of hundred millions would have five digits before the point, so the
    // text stops at this limit.
    if (number >= tenThousand * hundredMillion) return "9999.99" + LanguageDataManager::Word(HundredMillion);
    const bool large = number >= hundredMillion;
    // Numbers below a million were returned in full above. 1234567 becomes 123.4567 ten thousands,
    // and six digits of that leave 123.456 before the unit word.
    const double count = static_cast<double>(number) / static_cast<double>(large ? hundredMillion : tenThousand);
    return ConvertLengthString(ToText(count), 6) + LanguageDataManager::Word(large ? HundredMillion : TenThousand);
}

std::string StringConverter::ConvertLengthString(std::string value, int32_t length) {
    const size_t most = length + (value.find('.') != value.npos);
    // Cuts without rounding, and the point doesn't count towards the length. The search for the
    // point is repeated on each turn: 100.00 loses its zeros, then the point, and the zeros of 100
    // stay.
    while (value.size() > most || value.ends_with('.') || (value.ends_with('0') && value.find('.') != value.npos))
        value.pop_back();
    return value;
}

std::vector<std::string> StringConverter::Split(std::string_view val, std::string_view separator) {
    if (val.empty()) return {};
    const auto pieces = Engine::Split(val, separator);
    return {pieces.begin(), pieces.end()};
}

}  // namespace Varnok
