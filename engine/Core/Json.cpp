/*
 * Reads JSON text into a tree of Json values, writes such a tree back, and gives access to its
 * arrays and objects. Parse feeds the text to a Boost parser, whose calls TreeBuilder turns into
 * nested values; Dump goes the other way by letting Write recurse through the tree. JsonObject
 * keeps its members in a list in the order of adding and, once there are more than SmallSize, an
 * index from key to position that has to follow each change of the list.
 */
#include "engine/Core/Json.h"

#include <boost/json/basic_parser_impl.hpp>
#include <boost/json/serialize.hpp>

#include "engine/Core/Numbers.h"
#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"

namespace Engine {
namespace {

// Builds the tree out of the parser's calls.
class TreeBuilder {
public:
    using Text = boost::json::string_view;
    using Error = boost::json::error_code;
    // The parser requires these limits of its handler; -1 becomes the greatest size_t, so they
    // don't restrict anything in practice.
    static constexpr size_t max_object_size = -1, max_array_size = -1, max_key_size = -1, max_string_size = -1;

    Json Root;
    std::string RepeatedKey;

    bool on_document_begin(Error&) { return true; }
    bool on_document_end(Error&) { return true; }
    bool on_object_begin(Error&) { return Open(JsonObject()); }
    bool on_object_end(size_t, Error&) { return Close(); }
    bool on_array_begin(Error&) { return Open(Json::Array()); }
    bool on_array_end(size_t, Error&) { return Close(); }
    bool on_key_part(Text part, size_t, Error&) { return AddPart(part); }
    // Refuses a repeated key before its value is read. Returning false with an error set stops the
    // parser, and Parse makes its message from RepeatedKey.
    bool on_key(Text part, size_t, Error& error) {
        AddPart(part);
        m_open.back().Key = std::exchange(m_text, {});
        if (!m_open.back().Value.Members().Contains(m_open.back().Key)) return true;
        RepeatedKey = m_open.back().Key;
        error = boost::json::error::syntax;
        return false;
    }
    bool on_string_part(Text part, size_t, Error&) { return AddPart(part); }
    bool on_string(Text part, size_t, Error&) {
        AddPart(part);
        return Add(std::exchange(m_text, {}));
    }
    bool on_number_part(Text, Error&) { return true; }
    bool on_int64(int64_t value, Text, Error&) { return Add(value); }
    bool on_uint64(uint64_t value, Text, Error&) { return Add(value); }
    // The parser's own value may be off in the last digit.
    bool on_double(double value, Text text, Error&) {
        // Reads the digits again with the engine's own parser and keeps the Boost value if that
        // fails.
        return Add(Engine::Parse<double>({text.data(), text.size()}).value_or(value));
    }
    bool on_bool(bool value, Error&) { return Add(value); }
    bool on_null(Error&) { return Add(nullptr); }
    bool on_comment_part(Text, Error&) { return true; }
    bool on_comment(Text, Error&) { return true; }

private:
    // An array or object whose end hasn't come yet. The last one in m_open is the innermost.
    struct Level {
        Json Value;
        std::string Key;  // of the member that comes next
    };

    // Keys and strings can come in several pieces and share m_text. Whoever takes the finished
    // text leaves m_text empty for the next one.
    bool AddPart(Text part) {
        m_text.append(part.data(), part.size());
        return true;
    }
    bool Open(Json container) {
        m_open.push_back({std::move(container), {}});
        return true;
    }
    // The container must leave m_open before it is added, or it would be added to itself. For
    // {"a":[1]} the array closes first and goes into the object under "a"; then the object closes,
    // nothing is open any more, and it becomes Root.
    bool Close() {
        Json value = std::move(m_open.back().Value);
        m_open.pop_back();
        return Add(std::move(value));
    }
    bool Add(Json value) {
        if (m_open.empty())
            Root = std::move(value);
        else if (Level& level = m_open.back(); level.Value.IsArray())
            level.Value.Elements().push_back(std::move(value));
        else
            level.Value.Members().Add(std::move(level.Key), std::move(value));
        return true;
    }

    std::vector<Level> m_open;
    std::string m_text;
};

// Broken UTF-8 couldn't be read again.
void WriteText(std::string& out, std::string_view text) {
    std::string whole;
    // Text that is plain ASCII skips the detour through UTF-16. `whole` owns the converted text
    // that `text` then points to, so it has to outlive the next line.
    if (!std::ranges::all_of(text, [](char byte) { return byte >= 0; })) text = whole = FromUtf16(ToUtf16(text));
    out += boost::json::serialize(boost::json::string_view(text.data(), text.size()));
}

[[noreturn]] void WrongKind(const char* wanted) {
    throw std::runtime_error(std::string("JSON value is no ") + wanted);
}

}  // namespace

void Json::Delete::operator()(JsonObject* object) const {
    delete object;
}

// Widening alone would turn 0.1f into 0.10000000149011612. Going through the printed digits gives
// the double 0.1 instead; the widened value stays if the digits can't be parsed.
Json::Json(float value) : m_value(static_cast<double>(value)) {
    if (const auto shortened = Engine::Parse<double>(ToText(value))) m_value = *shortened;
}

Json::Json(JsonObject members) : m_value(Object(new JsonObject(std::move(members)))) {}

// Objects are held by an owning pointer, so the copy gets a JsonObject of its own, and with it
// copies of everything below. The other kinds are copied by the variant.
Json::Json(const Json& other) {
    std::visit(
        [this](const auto& value) {
            if constexpr (std::same_as<decltype(value), const Object&>)
                m_value = Object(new JsonObject(*value));
            else
                m_value = value;
        },
        other.m_value);
}

Json Json::Parse(std::string_view text) {
    boost::json::parse_options options;
    options.max_depth = MaxDepth;
    boost::json::basic_parser<TreeBuilder> parser(options);
    boost::json::error_code error;
    // The false says that no more text follows, so a document that breaks off is an error here.
    const size_t read = parser.write_some(false, text.data(), text.size(), error);
    // Comes before the general check, because the error set by on_key would only read as a syntax
    // error.
    if (!parser.handler().RepeatedKey.empty())
        throw ParseError("the key \"" + parser.handler().RepeatedKey + "\" is there twice", text, read);
    // The parser stops at the end of the first value. White space may follow it, but `{} x` is
    // refused.
    if (!error && text.find_first_not_of(" \t\r\n", read) != text.npos) error = boost::json::error::extra_data;
    if (error) throw ParseError("not JSON: " + error.message(), text, read);
    return std::move(parser.handler().Root);
}

std::string Json::Dump(bool indented) const {
    std::string text;
    Write(text, indented ? 0 : -1);
    return text;
}

// A negative indent means a single line without spaces; otherwise it is the depth of this value,
// with two spaces for each level.
void Json::Write(std::string& text, int indent) const {
    const auto list = [&](char open, char close, const auto& elements, auto&& write) {
        text += open;
        // A negative indent is passed on unchanged, so the whole subtree stays on one line.
        const int inner = indent < 0 ? indent : indent + 1;
        const auto newLine = [&](int depth) {
            if (depth >= 0) text.append(1, '\n').append(depth * 2, ' ');
        };
        bool first = true;
        for (const auto& element : elements) {
            if (!std::exchange(first, false)) text += ',';
            newLine(inner);
            write(element, inner);
        }
        // An empty list gets no line break and is written as [] or {}.
        if (!first) newLine(indent);
        text += close;
    };
    if (const auto* array = std::get_if<Array>(&m_value)) {
        list('[', ']', *array, [&](const Json& element, int inner) { element.Write(text, inner); });
    } else if (const auto* object = std::get_if<Object>(&m_value)) {
        list('{', '}', **object, [&](const JsonObject::Member& member, int inner) {
            WriteText(text, member.first);
            text += inner < 0 ? ":" : ": ";
            member.second.Write(text, inner);
        });
    } else if (const auto* string = std::get_if<std::string>(&m_value)) {
        WriteText(text, *string);
    } else if (const auto* truth = std::get_if<bool>(&m_value)) {
        text += *truth ? "true" : "false";
    } else if (const auto* number = std::get_if<double>(&m_value); number && std::isfinite(*number)) {
        const std::string digits = ToText(*number);
        text += digits;
        // So that it reads back as the same kind of number.
        if (digits.find_first_of(".E") == digits.npos) text += ".0";
    } else if (const auto* whole = std::get_if<int64_t>(&m_value)) {
        text += ToText(*whole);
    } else if (const auto* large = std::get_if<uint64_t>(&m_value)) {
        text += ToText(*large);
    } else {
        text += "null";
    }
}

// A null value turns into an empty array, so that elements can be added to a fresh Json. The const
// version leaves null alone and throws, as both do for other kinds.
Json::Array& Json::Elements() {
    if (IsNull()) m_value = Array();
    if (!IsArray()) WrongKind("array");
    return std::get<Array>(m_value);
}

const Json::Array& Json::Elements() const {
    if (!IsArray()) WrongKind("array");
    return std::get<Array>(m_value);
}

// Null turns into an empty object here, which is also what lets operator[] build nested objects
// out of nothing.
JsonObject& Json::Members() {
    if (IsNull()) m_value = Object(new JsonObject);
    if (!IsObject()) WrongKind("object");
    return *std::get<Object>(m_value);
}

const JsonObject& Json::Members() const {
    if (!IsObject()) WrongKind("object");
    return *std::get<Object>(m_value);
}

// Gives a null pointer both for a missing key and for a value that is no object, where Members
// would throw.
const Json* Json::Find(std::string_view key) const {
    return IsObject() ? Members().Find(key) : nullptr;
}

Json& Json::operator[](std::string_view key) {
    return Members()[key];
}

bool Json::operator==(const Json& other) const {
    // The variant would compare the pointers of two objects, not their members. Values of
    // different kinds are unequal, so the whole number 1 differs from 1.0.
    if (IsObject() && other.IsObject()) return Members() == other.Members();
    return m_value == other.m_value;
}

// Returns the number of members when the key isn't there, which callers test for. An empty index
// means that the list is short enough to be searched directly.
size_t JsonObject::IndexOf(std::string_view key) const {
    if (!m_index.empty()) {
        const auto found = m_index.find(key);
        return found == m_index.end() ? m_members.size() : found->second;
    }
    return std::find_if(m_members.begin(), m_members.end(), [&](const Member& member) { return member.first == key; })
           - m_members.begin();
}

const Json* JsonObject::Find(std::string_view key) const {
    const size_t index = IndexOf(key);
    return index < m_members.size() ? &m_members[index].second : nullptr;
}

// A missing key is added with a null value, so even a lookup through this operator can change the
// object.
Json& JsonObject::operator[](std::string_view key) {
    if (Json* value = Find(key)) return *value;
    Add(std::string(key), nullptr);
    return m_members.back().second;
}

// Keeps the old value and returns false if the key exists. The index is first built when the count
// passes SmallSize and extended from then on.
bool JsonObject::Add(std::string key, Json value) {
    if (Contains(key)) return false;
    m_members.emplace_back(std::move(key), std::move(value));
    // `key` has been moved from, so the name is taken from the stored member.
    if (!m_index.empty())
        m_index.emplace(m_members.back().first, m_members.size() - 1);
    else if (m_members.size() > SmallSize)
        BuildIndex();
    return true;
}

bool JsonObject::Erase(std::string_view key) {
    const size_t index = IndexOf(key);
    if (index >= m_members.size()) return false;
    m_members.erase(m_members.begin() + static_cast<std::ptrdiff_t>(index));
    // Members behind the erased one have moved up by one, so their indexed positions are wrong.
    // The index is built anew, or left empty if a direct search is enough again.
    m_index.clear();
    if (m_members.size() > SmallSize) BuildIndex();
    return true;
}

// Expects an empty m_index, as emplace wouldn't replace positions that are already there.
void JsonObject::BuildIndex() {
    for (size_t i = 0; i < m_members.size(); ++i) m_index.emplace(m_members[i].first, i);
}

}  // namespace Engine
