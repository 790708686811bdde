#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

namespace Engine {

// Thrown for a text that doesn't follow its format; lines and columns count from 1, columns in bytes. 0 when the place
// isn't known. what() names the place too.
class ParseError : public std::runtime_error {
public:
    ParseError(const std::string& message, int line, int column);
    // The place is given as an offset into `text`.
    ParseError(const std::string& message, std::string_view text, size_t offset);

    const int Line;
    const int Column;
};

}  // namespace Engine
