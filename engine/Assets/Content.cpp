#include "engine/Assets/Content.h"

#include <fstream>
#include <shared_mutex>

namespace Engine {
namespace {

namespace fs = std::filesystem;

fs::path UsualFolder() {
    const char* chosen = std::getenv("TOVENKAR_CONTENT");
    return chosen ? chosen : "content";
}

struct Locations {
    std::shared_mutex Lock;
    fs::path Folder = UsualFolder();
    std::unordered_map<std::string, std::string> Aliases;
    std::function<fs::path(const std::string&)> Redirect;
};
Locations& TheLocations() {
    static Locations locations;
    return locations;
}

bool StaysInside(const fs::path& address) {
    return !address.empty() && address.is_relative() && !address.lexically_normal().native().starts_with("..");
}

std::optional<fs::path> FileAt(const fs::path& path) {
    std::error_code error;
    if (!fs::is_regular_file(path, error)) return std::nullopt;
    return path;
}

}  // namespace

void Content::SetFolder(fs::path folder) {
    std::unique_lock guard(TheLocations().Lock);
    TheLocations().Folder = folder.empty() ? UsualFolder() : std::move(folder);
}

fs::path Content::Folder() {
    std::shared_lock guard(TheLocations().Lock);
    return TheLocations().Folder;
}

void Content::AddAlias(std::string address, std::string file) {
    std::unique_lock guard(TheLocations().Lock);
    TheLocations().Aliases[std::move(address)] = std::move(file);
}

void Content::SetRedirect(std::function<fs::path(const std::string&)> redirect) {
    std::unique_lock guard(TheLocations().Lock);
    TheLocations().Redirect = std::move(redirect);
}

std::optional<fs::path> Content::Find(std::string_view address) {
    if (!StaysInside(address)) return std::nullopt;
    std::shared_lock guard(TheLocations().Lock);
    const Locations& locations = TheLocations();
    const std::string key(address);
    if (locations.Redirect)
        if (const fs::path elsewhere = locations.Redirect(key); !elsewhere.empty()) return FileAt(elsewhere);
    if (auto file = FileAt(locations.Folder / key)) return file;
    const auto alias = locations.Aliases.find(key);
    return alias == locations.Aliases.end() ? std::nullopt : FileAt(locations.Folder / alias->second);
}

std::optional<std::string> Content::Read(std::string_view address) {
    const auto path = Find(address);
    if (!path) return std::nullopt;
    std::ifstream file(*path, std::ios::binary);
    if (!file) return std::nullopt;
    std::string text{std::istreambuf_iterator<char>(file), {}};
    if (file.bad()) return std::nullopt;
    return text;
}

std::vector<std::string> Content::List(std::string_view folder, std::string_view extension) {
    std::vector<std::string> addresses;
    const fs::path root = Folder();
    std::error_code error;
    for (fs::recursive_directory_iterator at(root / folder, error), end; !error && at != end; at.increment(error))
        if (at->is_regular_file(error) && (extension.empty() || at->path().extension() == extension))
            addresses.push_back(at->path().lexically_relative(root).generic_string());
    std::sort(addresses.begin(), addresses.end());
    return addresses;
}

}  // namespace Engine
