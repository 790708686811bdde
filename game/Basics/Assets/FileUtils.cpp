/*
 * Wraps file and folder operations and takes paths apart as text. Failed saves and copies of files
 * are logged here, while reading, deleting and creating folders through FileUtils let exceptions
 * reach the caller. BinaryParser adds checks and logging around reading and writing whole files.
 * Most path functions turn backslashes into slashes first and share BeforeLast for cutting.
 */
#include "game/Basics/Assets/FileUtils.h"

#include <filesystem>

#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"
#include "engine/Files/Files.h"
#include "engine/Platform/Platform.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

namespace fs = std::filesystem;

std::string WithSlashes(std::string_view path) {
    return Engine::Replace(path, "\\", "/");
}

// Without the mark, rfind gives npos and substr keeps the whole path: "a/b.png" cut at the dot
// gives "a/b", but "b" stays "b".
std::string BeforeLast(std::string_view path, char mark) {
    return std::string(path.substr(0, path.rfind(mark)));
}

}  // namespace

std::string FileUtils::LoadFileText(const std::string& path) {
    return Engine::Files::ReadText(path);
}

std::optional<std::string> FileUtils::LoadFileBytes(const std::string& path) {
    return Engine::Files::Read(path);
}

void FileUtils::SaveText(const std::string& path, std::string_view text) {
    SaveBytes(path, text);
}

// A failure isn't passed on; the caller learns of it only from the log.
void FileUtils::SaveBytes(const std::string& path, std::string_view bytes) {
    try {
        Engine::Files::Save(path, bytes);
    } catch (const std::exception& error) {
        LogManager::Except(error, path);
    }
}

// The error code keeps this from throwing. Folders, missing files and paths that can't be examined
// all give false.
bool FileUtils::FileExists(const std::string& path) {
    std::error_code none;
    return fs::is_regular_file(path, none);
}

void FileUtils::DeleteFile(const std::string& path) {
    if (FileExists(path)) fs::remove(path);
}

void FileUtils::DeleteDirectory(const std::string& path) {
    if (fs::is_directory(path)) fs::remove_all(path);
}

void FileUtils::CreateDirectory(const std::string& path) {
    if (!path.empty()) fs::create_directories(path);
}

// Leaves an empty folder either way, unless clearing fails; what is in an existing one is lost.
void FileUtils::InitDirectory(const std::string& path) {
    if (fs::is_directory(path))
        ClearFileByDirectory(path);
    else
        CreateDirectory(path);
}

// The folder itself stays. The first entry that can't be removed ends the clearing, and the rest
// is left.
void FileUtils::ClearFileByDirectory(const std::string& path) {
    if (!fs::is_directory(path)) return;
    try {
        for (const auto& entry : fs::directory_iterator(path)) fs::remove_all(entry.path());
    } catch (const std::exception& error) {
        LogManager::Error(std::string("Clear Directory Exception: ") + error.what());
    }
}

// Without clear, files are merged into the destination and those of the same name are overwritten.
// CopyFile logs its own failures, so one bad file doesn't stop the others.
void FileUtils::CopyDirectory(const std::string& source, const std::string& destination, bool clear) {
    if (!fs::is_directory(source)) return;
    try {
        if (!fs::is_directory(destination))
            CreateDirectory(destination);
        else if (clear)
            DeleteDirectory(destination);
        for (const auto& entry : fs::directory_iterator(source)) {
            const std::string to = PathCombine(destination, entry.path().filename().string());
            // Never clears below the top, where the destination has already been dealt with.
            if (entry.is_directory())
                CopyDirectory(entry.path().string(), to, false);
            else
                CopyFile(entry.path().string(), to);
        }
    } catch (const std::exception& error) {
        LogManager::FormatError("Copy directory {0} to directory {1} exception: {2}", source, destination,
                                error.what());
    }
}

void FileUtils::CopyFile(const std::string& source, const std::string& destination) {
    try {
        // A bare file name has no parent path, and there is nothing to create.
        if (const fs::path folder = fs::path(destination).parent_path(); !folder.empty())
            fs::create_directories(folder);
        fs::copy_file(source, destination, fs::copy_options::overwrite_existing);
    } catch (const std::exception& error) {
        LogManager::FormatError("Copy file {0} to {1} exception: {2}", source, destination, error.what());
    }
}

void FileUtils::CopyFileToDirectory(const std::string& source, const std::string& directory) {
    try {
        CreateDirectory(directory);
        fs::copy_file(source, PathCombine(directory, GetFilename(source)), fs::copy_options::overwrite_existing);
    } catch (const std::exception& error) {
        LogManager::FormatError("Copy file {0} to directory {1} exception: {2}", source, directory, error.what());
    }
}

// None means bad arguments or a failed search; an empty list means that nothing matched. The
// extensions have to be given in lower case with their dot: "A.PNG" is found by ".png", but not by
// ".PNG" or "png".
std::optional<std::vector<std::string>> FileUtils::FindFilenameByDirectory(const std::string& path,
                                                                           const std::vector<std::string>& extensions) {
    if (path.empty() || extensions.empty()) return {};
    try {
        std::vector<std::string> found;
        for (const auto& entry : fs::recursive_directory_iterator(path))
            if (entry.is_regular_file()
                && std::ranges::count(extensions, Engine::ToLower(entry.path().extension().string())))
                found.push_back(entry.path().generic_string());
        // The iterator promises no order, so sorting makes the result repeatable.
        std::ranges::sort(found);
        return found;
    } catch (const std::exception& error) {
        LogManager::FormatError("Find filename by directory {0} exception: {1}", path, error.what());
        return {};
    }
}

void FileUtils::OpenFile(const std::string& path) {
    Engine::Platform::OpenAddress(path);
}
void FileUtils::OpenDirectory(const std::string& path) {
    Engine::Platform::OpenAddress(path);
}

// Backslashes are converted before the search, so a separator that contains one never matches.
// "a\b/c.txt" with "/" gives "c.txt", and "a/b/" gives an empty name. Without a match the whole
// path comes back.
std::string FileUtils::GetFilename(std::string_view path, std::string_view separator) {
    const std::string whole = WithSlashes(path);
    const size_t last = separator.empty() ? whole.npos : whole.rfind(separator);
    return last == whole.npos ? whole : whole.substr(last + separator.size());
}

// Only the last extension goes: "a/b.tar.gz" gives "a/b.tar".
std::string FileUtils::GetFilePathWithoutExtension(std::string_view path) {
    return BeforeLast(path, '.');
}

std::string FileUtils::GetFilenameWithoutExtension(std::string_view path, std::string_view separator) {
    return GetFilePathWithoutExtension(GetFilename(path, separator));
}

// A slash at the end counts as the last one, so "a/b/" gives "a/b", where GetParentPath gives "a".
std::string FileUtils::GetDirectoryName(std::string_view path) {
    return BeforeLast(WithSlashes(path), '/');
}

std::string FileUtils::GetPathWithoutEnds(std::string_view path, std::string_view ends) {
    while (!ends.empty() && path.ends_with(ends)) path.remove_suffix(1);
    return std::string(path);
}

std::string FileUtils::GetParentPath(std::string_view path) {
    return BeforeLast(GetPathWithoutEnds(WithSlashes(path), "/"), '/');
}

// An absolute path2 replaces path1 instead of being appended, as is the rule for the standard
// operator.
std::string FileUtils::PathCombine(const std::string& path1, const std::string& path2) {
    return WithSlashes((fs::path(path1) / path2).string());
}

std::string FileUtils::PathNormalize(std::string_view path) {
    return Engine::ToLower(WithSlashes(path));
}

// The folder may lie anywhere in the path, and its first occurrence counts: "x/Data/ui/a.png" with
// "Data" gives "ui/a.png". A path without it is returned unchanged. Backslashes aren't converted
// here.
std::string FileUtils::GetRelativePath(std::string_view path, std::string_view referPath) {
    std::string folder(referPath);
    if (!folder.ends_with('/')) folder += '/';
    const size_t place = path.find(folder);
    return std::string(place == path.npos ? path : path.substr(place + folder.size()));
}

// For example, "Bundle/Resources/ui/a.png" becomes "ui/a".
std::string FileUtils::GetResourcesFilename(std::string_view path) {
    return GetFilePathWithoutExtension(GetRelativePath(path, "Bundle/Resources/"));
}

std::optional<std::string> BinaryParser::LoadFile(const std::string& filename) {
    // Logs the reason and gives none, so every failure looks the same to the caller.
    const auto refuse = [](const std::string& reason) {
        LogManager::Error("BinaryParser load file " + reason);
        return std::nullopt;
    };
    if (filename.empty()) return refuse("name is null!");
    if (!FileUtils::FileExists(filename)) return refuse("does not exist: " + filename);
    try {
        return FileUtils::LoadFileText(filename);
    } catch (const std::exception& error) {
        return refuse("exception: " + filename + " " + error.what());
    }
}

void BinaryParser::SaveFile(std::string_view content, const std::string& filename) {
    // Empty content is refused before anything is written, so an existing file keeps what it has.
    if (content.empty()) return LogManager::Error("BinaryParser save file content is null!");
    if (filename.empty()) return LogManager::Error("BinaryParser save file name is null!");
    LogManager::FormatInfo("BinaryParser save file( {0} ) length={1}", filename, content.size());
    try {
        // FileUtils::SaveBytes would catch the exception itself, and the message below would never
        // be logged.
        Engine::Files::Save(filename, content);
    } catch (const std::exception& error) {
        LogManager::Error("BinaryParser save file exception: " + filename + " " + error.what());
    }
}

}  // namespace Varnok
