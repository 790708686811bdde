#include "game/Basics/Assets/PathUtils.h"

#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"
#include "game/Basics/Assets/FileUtils.h"

namespace Varnok {
namespace {

// Both in lower case.
bool Fits(std::string_view name, std::string_view pattern) {
    if (pattern.empty()) return name.empty();
    if (pattern[0] == '*') return Fits(name, pattern.substr(1)) || (!name.empty() && Fits(name.substr(1), pattern));
    return !name.empty() && (pattern[0] == '?' || pattern[0] == name[0]) && Fits(name.substr(1), pattern.substr(1));
}

// Where the value of a key stands in a text, or, without one, where the key belongs.
struct IniPlace {
    size_t Start, Length = 0;
    bool HasSection = false, HasKey = false;
};

IniPlace Find(std::string_view text, std::string_view section, std::string_view key) {
    IniPlace place{0};
    bool isIn = false;
    for (size_t start = 0; start < text.size();) {
        const size_t end = std::min(text.find_first_of("\r\n", start), text.size());
        const std::string_view line = text.substr(start, end - start);
        const size_t next = std::min(text.find_first_not_of("\r\n", end), text.size());
        if (line.starts_with('[')) {
            isIn = line == "[" + std::string(section) + "]";
            if (isIn && !place.HasSection) place = {.Start = next, .HasSection = true};
        } else if (isIn && line.size() > key.size() && line.starts_with(key) && line[key.size()] == '=') {
            const size_t value = start + key.size() + 1;
            return {.Start = value, .Length = end - value, .HasSection = true, .HasKey = true};
        }
        start = next;
    }
    return place;
}

}  // namespace

bool PathUtils::IsDirectorySeparator(char character) {
    return character == '/' || character == '\\';
}

bool PathUtils::IsValidCharacter(char character) {
    return static_cast<unsigned char>(character) >= 32
           && std::string_view("\"*:<>?|").find(character) == std::string_view::npos;
}

std::string PathUtils::FixTrailingDirectorySeparators(std::string_view path) {
    size_t end = path.size();
    while (end > 0 && IsDirectorySeparator(path[end - 1])) --end;
    if (path.size() - end < 2) return std::string(path);
    return std::string(path.substr(0, end)) + path.back();
}

std::string PathUtils::CombineSlash(std::string_view path1, std::string_view path2) {
    if (path2.empty()) return std::string(path1);
    if (path1.empty() || path2.starts_with('/')) return std::string(path2);
    return std::string(path1) + (IsDirectorySeparator(path1.back()) ? "" : "/") + std::string(path2);
}

bool PathUtils::FitsWildcard(std::string_view name, std::string_view pattern) {
    return Fits(Engine::ToLower(name), Engine::ToLower(pattern));
}

bool PathUtils::StaysWithin(std::string_view relativePath) {
    if (relativePath.find('\\') != relativePath.npos || !std::ranges::all_of(relativePath, IsValidCharacter))
        return false;
    return std::ranges::none_of(Engine::Split(relativePath, "/"),
                                [](auto part) { return part.empty() || part == "." || part == ".."; });
}

void IniUtils::WritePrivateProfileString(std::string_view section, std::string_view key, std::string_view value,
                                         const std::string& path) {
    std::string text = FileUtils::FileExists(path) ? FileUtils::LoadFileText(path) : std::string();
    const IniPlace place = Find(text, section, key);
    std::string written(value);
    if (!place.HasKey) written = std::string(key) + "=" + written + "\r\n";
    if (!place.HasSection) written.insert(0, "[" + std::string(section) + "]\r\n");
    if (place.Start && !place.HasKey && text[place.Start - 1] != '\n') written.insert(0, "\r\n");
    FileUtils::SaveText(path, text.replace(place.Start, place.Length, written));
}

std::string IniUtils::GetPrivateProfileString(std::string_view section, std::string_view key,
                                              std::string_view defaultValue, const std::string& path) {
    const std::string text = FileUtils::LoadFileText(path);
    const IniPlace place = Find(text, section, key);
    return place.HasKey ? text.substr(place.Start, place.Length) : std::string(defaultValue);
}

}  // namespace Varnok
