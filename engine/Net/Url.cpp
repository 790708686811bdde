/*
 * Splits addresses into scheme, host, port and target, and puts them together again. Follow turns
 * a link into a full address and sends it through Parse, so links meet the same checks as typed
 * addresses.
 */
#include "engine/Net/Url.h"

#include <charconv>

namespace Engine {
namespace {

struct KnownScheme {
    std::string_view Name;
    uint16_t Port;
};
constexpr KnownScheme KnownSchemes[] = {{"http", 80}, {"https", 443}, {"ws", 80}, {"wss", 443}};

const KnownScheme* FindScheme(std::string_view name) {
    const auto* found = std::ranges::find(KnownSchemes, name, &KnownScheme::Name);
    return found == std::end(KnownSchemes) ? nullptr : found;
}

template <class F>
std::string EscapeUnless(std::string_view text, F&& isKept) {
    constexpr char Digits[] = "0123456789ABCDEF";
    std::string escaped;
    // Unsigned, because a negative char would give a negative index below. The byte 0xC3 becomes
    // "%C3".
    for (const unsigned char c : text) {
        if (isKept(c))
            escaped += static_cast<char>(c);
        else
            escaped += {'%', Digits[c >> 4], Digits[c & 15]};
    }
    return escaped;
}

}  // namespace

std::optional<Url> Url::Parse(std::string_view text) {
    Url url;
    const size_t schemeEnd = text.find("://");
    if (schemeEnd == std::string_view::npos) return {};
    for (const char c : text.substr(0, schemeEnd)) url.Scheme += c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
    const KnownScheme* scheme = FindScheme(url.Scheme);
    if (!scheme) return {};

    text.remove_prefix(schemeEnd + 3);
    const size_t authorityEnd = std::min(text.find_first_of("/?#"), text.size());
    std::string_view host = text.substr(0, authorityEnd);
    std::string_view target = text.substr(authorityEnd);

    url.Port = scheme->Port;
    const size_t bracket = host.rfind(']');
    const size_t colon = host.rfind(':');
    // A colon inside brackets belongs to an IPv6 address. "[::1]:8080" has its last colon behind
    // the bracket and yields port 8080; "[::1]" keeps the scheme's port.
    if (colon != std::string_view::npos && (bracket == std::string_view::npos || colon > bracket)) {
        const std::string_view digits = host.substr(colon + 1);
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), url.Port);
        // Refuses an empty port, "80x", 0 and numbers above 65535.
        if (error != std::errc() || end != digits.data() + digits.size() || url.Port == 0) return {};
        host = host.substr(0, colon);
    }
    if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
    if (host.empty() || !std::ranges::all_of(host, [](unsigned char c) { return c > ' ' && c < 0x7F && c != '@'; }))
        return {};
    url.Host = host;

    // The fragment is cut off, and '%' is kept so that escapes aren't escaped twice: "/a b%20c#d"
    // becomes "/a%20b%20c".
    url.Target = EscapeUnless(target.substr(0, target.find('#')), [](unsigned char c) { return c > ' ' && c < 0x7F; });
    if (!url.Target.starts_with('/')) url.Target.insert(0, "/");
    return url;
}

std::optional<Url> Url::Follow(std::string_view link) const {
    if (link.find("://") < link.find_first_of("/?#")) return Parse(link);
    if (link.starts_with("//")) return Parse(Scheme + ":" + std::string(link));
    std::string base = Scheme + "://" + Authority();
    if (!link.starts_with('/')) {
        // From "/a/b?x=1", the link "?y=2" leads to "/a/b?y=2" and "c" to "/a/c".
        const std::string path = Target.substr(0, Target.find('?'));
        base += link.starts_with('?') ? path : path.substr(0, path.rfind('/') + 1);
    }
    return Parse(base + std::string(link));
}

std::string Url::Authority() const {
    std::string text = Host.find(':') == std::string::npos ? Host : "[" + Host + "]";
    // Relies on a scheme that Parse has accepted; FindScheme would give null for others. For
    // https, 443 is left out and 8443 is written.
    if (Port != FindScheme(Scheme)->Port) text += ":" + std::to_string(Port);
    return text;
}

std::string Url::Escape(std::string_view value, std::string_view kept) {
    return EscapeUnless(value, [&](unsigned char c) {
        return std::isalnum(c) || kept.find(static_cast<char>(c)) != std::string_view::npos;
    });
}

}  // namespace Engine
