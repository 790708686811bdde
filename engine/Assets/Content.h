#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Where the data of the game lies. An address is a path below the content folder, with extension; case counts. Any
// thread may ask.
namespace Engine::Content {

// The one that the environment variable TOVENKAR_CONTENT names, else "content" below the working directory. An empty
// path goes back to that.
void SetFolder(std::filesystem::path folder);
std::filesystem::path Folder();

// Mends an address that matches no file.
void AddAlias(std::string address, std::string file);

// Rewrites the location of every address before it is used, such as to a packaged copy or a downloaded one. What it
// answers may lie anywhere; an empty path keeps the usual place.
void SetRedirect(std::function<std::filesystem::path(const std::string& address)> redirect);

// The file behind an address. None when there is none, and for an address that leads out of the content folder.
std::optional<std::filesystem::path> Find(std::string_view address);
std::optional<std::string> Read(std::string_view address);
// Addresses of the files below a folder, sorted.
std::vector<std::string> List(std::string_view folder, std::string_view extension = {});

}  // namespace Engine::Content
