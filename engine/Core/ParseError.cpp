/*
 * Turns an offset into a line and a column by looking at the text before it, and puts the place in
 * front of the message. An offset beyond the text counts as its end.
 */
#include "engine/Core/ParseError.h"

#include <algorithm>

namespace Engine {
namespace {
std::string WithPlace(const std::string& message, int line, int column) {
    if (line == 0) return message;
    return "line " + std::to_string(line) + (column ? ", column " + std::to_string(column) : "") + ": " + message;
}

int LineAt(std::string_view text, size_t offset) {
    const auto end = text.begin() + static_cast<std::ptrdiff_t>(std::min(offset, text.size()));
    return 1 + static_cast<int>(std::count(text.begin(), end, '\n'));
}

int ColumnAt(std::string_view text, size_t offset) {
    // In "ab\ncd" offset 4 is the d: the line break lies at 2, so the column is 4 - 2 = 2.
    offset = std::min(offset, text.size());
    const size_t lineEnd = text.substr(0, offset).rfind('\n');
    return static_cast<int>(lineEnd == text.npos ? offset + 1 : offset - lineEnd);
}
}  // namespace

ParseError::ParseError(const std::string& message, int line, int column)
    : std::runtime_error(WithPlace(message, line, column)), Line(line), Column(column) {}

ParseError::ParseError(const std::string& message, std::string_view text, size_t offset)
    : ParseError(message, LineAt(text, offset), ColumnAt(text, offset)) {}

}  // namespace Engine
