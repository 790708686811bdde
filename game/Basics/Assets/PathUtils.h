#pragma once

#include <string>
#include <string_view>

namespace Varnok {

namespace PathUtils {

bool IsDirectorySeparator(char character);  // either kind
bool IsValidCharacter(char character);      // in the path of a file
// Of several separators at the end, the last one stays.
std::string FixTrailingDirectorySeparators(std::string_view path);
// A second path that begins with "/" stands for itself.
std::string CombineSlash(std::string_view path1, std::string_view path2);
// Whether a name fits a pattern with "*" for any characters and "?" for one, in any case.
bool FitsWildcard(std::string_view name, std::string_view pattern);
// Whether it names something below the folder that it is joined to, whoever wrote it.
bool StaysWithin(std::string_view relativePath);

}  // namespace PathUtils

// Small settings files:
//     [Global]
//     Channel=None
namespace IniUtils {

void WritePrivateProfileString(std::string_view section, std::string_view key, std::string_view value,
                               const std::string& path);
// Throws when there is no such file.
std::string GetPrivateProfileString(std::string_view section, std::string_view key, std::string_view defaultValue,
                                    const std::string& path);

}  // namespace IniUtils
}  // namespace Varnok
