#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// An absolute address, taken apart.
struct Url {
    std::string Scheme;  // lower case
    std::string Host;    // an IPv6 address stands without its brackets
    uint16_t Port = 0;
    std::string Target;  // path and query as they travel: blanks, control and non-ASCII characters as %XX

    // Knows http, https, ws and wss with their ports. Nothing for any other text.
    static std::optional<Url> Parse(std::string_view text);
    // Where a link found at this address leads; it may leave out what stays the same.
    std::optional<Url> Follow(std::string_view link) const;

    // Host and port as the Host header wants them.
    std::string Authority() const;
    std::string Text() const { return Scheme + "://" + Authority() + Target; }

    // A value as part of a query: everything but letters, digits and the characters to keep as %XX.
    static std::string Escape(std::string_view value, std::string_view kept = "-._~");
};

}  // namespace Engine
