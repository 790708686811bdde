#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Whole files at once; std::filesystem does the rest. Errors are thrown as std::runtime_error.
namespace Engine::Files {

// Nothing when there is no such file.
std::optional<std::string> Read(const std::filesystem::path& path);
// Without its byte-order mark; empty when there is no such file.
std::string ReadText(const std::filesystem::path& path);

enum class Access { Everybody, Owner };
// Writes beside the old file and then takes its place, so that a crash leaves one of the two whole. Missing folders are
// created; a folder that stands in the way stays, and is an error.
void Save(const std::filesystem::path& path, std::string_view content, Access access = Access::Everybody);

// Removes what saves that were interrupted, by a crash for instance, have left in a folder and those below it.
void ClearUnfinished(const std::filesystem::path& folder);

// Reads a small file that the game has written itself. When `parse` throws, the file is reported and kept aside as
// "NAME.damaged", so that the game can go on with its defaults. False then, and when there is no file. A file that
// can't be read is none that is damaged: that is thrown.
bool Load(const std::filesystem::path& path, const std::function<void(const std::string& content)>& parse);

// The files below a folder, in the order of their paths, which are relative to it. Empty when there is no such folder.
std::vector<std::string> List(const std::filesystem::path& folder, bool withSubfolders = true);

}  // namespace Engine::Files
