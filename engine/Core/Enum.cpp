/*
 * Turns the text of an enumeration's member list into pairs of name and number, and looks them up
 * in both directions. The constructor that takes text runs MemberReader over it, which walks the
 * text once from left to right and throws std::logic_error where it can't go on. Index then fills
 * the two maps that Name and Value search, so it has to run once m_entries is complete.
 */
#include "engine/Core/Enum.h"

#include <cctype>
#include <charconv>
#include <stdexcept>

namespace Engine {
namespace {

// Reads the member list of a declaration, which the compiler has already accepted.
class MemberReader {
public:
    explicit MemberReader(std::string_view text) : m_text(text) {}

    // `next` is the number for a member without `=`: `A, B = 5, C` yields 0, 5 and 6. A comma
    // after the last member is accepted, since the loop then finds the end of the text.
    std::vector<EnumNames::Entry> Read() {
        std::vector<EnumNames::Entry> entries;
        int64_t next = 0;
        while (Skip(), m_at < m_text.size()) {
            std::string name(Word());
            Skip();
            if (Take('=')) next = Sum(entries);
            entries.push_back({std::move(name), next++});
            Skip();
            if (!Take(',') && m_at < m_text.size()) Fail();
        }
        return entries;
    }

private:
    void Skip() {
        while (m_at < m_text.size() && std::isspace(static_cast<unsigned char>(m_text[m_at]))) ++m_at;
    }
    bool Take(char c) {
        Skip();
        if (m_at >= m_text.size() || m_text[m_at] != c) return false;
        ++m_at;
        return true;
    }
    // Doesn't skip spaces itself, so the caller must have done so. The result points into the text
    // being read.
    std::string_view Word() {
        const size_t start = m_at;
        while (m_at < m_text.size() && (std::isalnum(static_cast<unsigned char>(m_text[m_at])) || m_text[m_at] == '_'))
            ++m_at;
        if (start == m_at) Fail();
        return m_text.substr(start, m_at - start);
    }
    int64_t Operand(const std::vector<EnumNames::Entry>& entries) {
        Skip();
        // The minus takes just the one operand after it: `-1 + 3` is 2.
        if (Take('-')) return -Operand(entries);
        if (Take('(')) {
            const int64_t value = Sum(entries);
            if (!Take(')')) Fail();
            return value;
        }
        std::string_view word = Word();
        if (std::isdigit(static_cast<unsigned char>(word[0]))) {
            const bool hex = word.starts_with("0x") || word.starts_with("0X");
            if (hex) word.remove_prefix(2);
            uint64_t number = 0;
            // Stops at the first character that is no digit, so a suffix as in `1u` is ignored.
            std::from_chars(word.data(), word.data() + word.size(), number, hex ? 16 : 10);
            return static_cast<int64_t>(number);
        }
        // The member being read isn't in the list yet, so a name can refer only to an earlier one.
        for (const auto& entry : entries)
            if (entry.Name == word) return entry.Value;
        Fail();
    }
    // Works from left to right on a running value: `1 << 2 | 1` goes from 1 to 4 to 5.
    int64_t Sum(const std::vector<EnumNames::Entry>& entries) {
        int64_t value = Operand(entries);
        for (;;) {
            if (Take('|')) {
                value |= Operand(entries);
            } else if (Take('+')) {
                value += Operand(entries);
            } else if (Take('<')) {
                if (!Take('<')) Fail();
                value <<= Operand(entries);
            } else {
                return value;
            }
        }
    }
    [[noreturn]] void Fail() const {
        throw std::logic_error("enumeration members can't be read at: " + std::string(m_text.substr(m_at, 40)));
    }

    std::string_view m_text;
    size_t m_at = 0;
};

}  // namespace

EnumNames::EnumNames(std::string_view name, std::vector<Entry> entries) : m_name(name), m_entries(std::move(entries)) {
    Index();
}

EnumNames::EnumNames(std::string_view name, std::string_view members) : EnumNames(name, MemberReader(members).Read()) {}

void EnumNames::Index() {
    for (size_t i = 0; i < m_entries.size(); ++i) {
        // try_emplace leaves an existing key alone, which is what makes the first of several equal
        // numbers count. The keys of m_byName point into the strings of m_entries, so the entries
        // must not change afterwards.
        m_byValue.try_emplace(m_entries[i].Value, i);
        m_byName.try_emplace(m_entries[i].Name, i);
    }
}

std::string_view EnumNames::Name(int64_t value) const {
    const auto found = m_byValue.find(value);
    return found == m_byValue.end() ? std::string_view() : m_entries[found->second].Name;
}

std::optional<int64_t> EnumNames::Value(std::string_view name) const {
    const auto found = m_byName.find(name);
    if (found == m_byName.end()) return std::nullopt;
    return m_entries[found->second].Value;
}

}  // namespace Engine
