#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Local files, and paths as texts. "/" separates; a text that isn't there is empty, and bytes are none. Any thread may
// call these.
namespace Varnok::FileUtils {

// A byte-order mark is understood and isn't part of the text. A file that can't be read throws.
std::string LoadFileText(const std::string& path);
std::optional<std::string> LoadFileBytes(const std::string& path);

// Missing folders are created. Either the old file or the new one is there at any moment, and a folder of that name
// stays. Failures are logged.
void SaveText(const std::string& path, std::string_view text);
void SaveBytes(const std::string& path, std::string_view bytes);

bool FileExists(const std::string& path);
void DeleteFile(const std::string& path);
void DeleteDirectory(const std::string& path);  // with all its contents
void CreateDirectory(const std::string& path);
void InitDirectory(const std::string& path);  // there, and empty
void ClearFileByDirectory(const std::string& path);
// With `clear`, what the destination holds goes first, and nothing of it is left when the source is empty.
void CopyDirectory(const std::string& source, const std::string& destination, bool clear);
void CopyFile(const std::string& source, const std::string& destination);
void CopyFileToDirectory(const std::string& source, const std::string& directory);
// All files below a folder whose extension, in lower case, is one of these: ".txt". None after a failure.
std::optional<std::vector<std::string>> FindFilenameByDirectory(const std::string& path,
                                                                const std::vector<std::string>& extensions);

// In the system's viewer.
void OpenFile(const std::string& path);
void OpenDirectory(const std::string& path);

// --- Paths. These take backslashes as separators:
std::string GetFilename(std::string_view path, std::string_view separator = "/");
std::string GetFilenameWithoutExtension(std::string_view path, std::string_view separator = "/");
std::string GetDirectoryName(std::string_view path);  // the path itself without a separator
std::string GetParentPath(std::string_view path);     // the same, whatever separators stand at the end
std::string PathCombine(const std::string& path1, const std::string& path2);
std::string PathNormalize(std::string_view path);  // in lower case
// These don't:
// Cuts at the last "." anywhere, also in the name of a folder: give it file names.
std::string GetFilePathWithoutExtension(std::string_view path);
std::string GetPathWithoutEnds(std::string_view path, std::string_view ends);
// What follows the folder `referPath` in `path`; all of it when that isn't there.
std::string GetRelativePath(std::string_view path, std::string_view referPath);
std::string GetResourcesFilename(std::string_view path);

}  // namespace Varnok::FileUtils

// Whole files as text, with a line in the log for every refusal.
namespace Varnok::BinaryParser {

std::optional<std::string> LoadFile(const std::string& filename);
void SaveFile(std::string_view content, const std::string& filename);

}  // namespace Varnok::BinaryParser
