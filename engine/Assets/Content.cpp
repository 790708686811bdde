/*
 * Turns addresses into files on disk, from one set of places that all threads share. Find asks the
 * redirect first, then the downloaded updates, then the content folder, and tries an alias last;
 * Read opens what Find answers. List walks the folder and adds updates, but asks neither redirect
 * nor aliases. Lookups share the lock, while the setters hold it alone.
 */
#include "engine/Assets/Content.h"

#include <fstream>
#include <shared_mutex>

#include "engine/Assets/Updates.h"
#include "engine/Core/Codecs.h"
#include "engine/Core/Log.h"
#include "engine/Core/Unicode.h"

namespace Engine {
namespace {

namespace fs = std::filesystem;

fs::path UsualFolder() {
    const char* chosen = std::getenv("TOVENKAR_CONTENT");
    return chosen ? chosen : "content";
}

std::optional<fs::path> FileAt(const fs::path& path) {
    std::error_code error;
    if (!fs::is_regular_file(path, error)) return std::nullopt;
    return path;
}

// The check waits for the first Find and runs once, even when several threads that share the lock
// ask together. Its verdict stands until SetUpdates builds new entries.
class UpdatedFile {
public:
    explicit UpdatedFile(Content::Update update) : m_update(std::move(update)) {}

    std::optional<fs::path> Find() const {
        std::call_once(m_checked, [this] { Check(); });
        return m_isGood ? FileAt(m_update.File) : std::nullopt;
    }

private:
    void Check() const {
        std::error_code missing;
        const auto size = fs::file_size(m_update.File, missing);
        // A missing file is no damage: nothing is logged or deleted, and m_isGood stays false.
        if (missing) return;
        // A negative size was never stated, so it fits. The hash is read only when the size fits,
        // which spares reading a truncated file.
        m_isGood = m_update.Size < 0 || size == static_cast<uintmax_t>(m_update.Size);
        if (m_isGood && !m_update.Md5.empty()) {
            std::ifstream file(m_update.File, std::ios::binary);
            m_isGood = Md5(file) == m_update.Md5;
        }
        if (m_isGood) return;
        Log::Warning(m_update.File.string() + " is damaged; the game goes on with what it came with");
        fs::remove(m_update.File, missing);
    }

    const Content::Update m_update;
    mutable std::once_flag m_checked;
    mutable bool m_isGood = false;
};

struct Locations {
    std::shared_mutex Lock;
    fs::path Folder = UsualFolder();
    std::unordered_map<std::string, UpdatedFile> Updates;  // by address in lower case
    std::atomic<uint32_t> UpdateNumber = 0;
    std::unordered_map<std::string, std::string> Aliases;
    std::function<fs::path(const std::string&)> Redirect;

    // The caller holds the lock. An update that is missing or damaged falls through to the file in
    // the folder.
    std::optional<fs::path> Find(const std::string& address) const {
        if (!Updates.empty())
            if (const auto updated = Updates.find(ToLower(address)); updated != Updates.end())
                if (auto file = updated->second.Find()) return file;
        return FileAt(Folder / address);
    }
};
Locations& TheLocations() {
    static Locations locations;
    return locations;
}

// Judges the text alone, after folding: "a/../b.xml" becomes "b.xml" and passes, "a/../../b.xml"
// becomes "../b.xml" and doesn't.
bool StaysInside(const fs::path& address) {
    return !address.empty() && address.is_relative() && !address.lexically_normal().native().starts_with("..");
}

// Those that the game didn't come with.
void AddUpdates(std::string_view folder, std::string_view extension, std::vector<std::string>& addresses) {
    const auto& updates = TheLocations().Updates;
    if (updates.empty()) return;
    std::unordered_set<std::string> known;
    for (const std::string& address : addresses) known.insert(ToLower(address));
    std::string start(folder);
    // Without the slash, "Scenes" would also match "scenes2/x.xml".
    if (!start.empty() && !start.ends_with('/')) start += '/';
    const std::string key = ToLower(start);
    // Keys are in lower case, so for the folder "Scenes" the key "scenes/lobby.xml" is listed as
    // "Scenes/lobby.xml". Find comes last because it may hash the whole file.
    for (const auto& [address, file] : updates)
        if (address.starts_with(key) && address.ends_with(ToLower(extension)) && !known.contains(address)
            && file.Find())
            addresses.push_back(start + address.substr(key.size()));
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

void Content::SetUpdates(const std::map<std::string, Update>& updates) {
    std::unique_lock guard(TheLocations().Lock);
    TheLocations().Updates.clear();
    // Built in place, since a once_flag can't be moved. Of addresses that differ only in case, the
    // first in the map's order stays.
    for (const auto& [address, update] : updates) TheLocations().Updates.try_emplace(ToLower(address), update);
    // Raised while the lock is held, so whoever sees the new number and then calls Find gets the
    // new updates.
    ++TheLocations().UpdateNumber;
}

uint32_t Content::UpdateNumber() {
    return TheLocations().UpdateNumber;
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
    // Runs under the shared lock, so the redirect must not call back into Content. A path it gives
    // is final: if no file is there, the answer is none.
    if (locations.Redirect)
        if (const fs::path elsewhere = locations.Redirect(key); !elsewhere.empty()) return FileAt(elsewhere);
    if (auto file = locations.Find(key)) return file;
    // Coming last, an alias can't hide an existing file. Its target is looked up without aliases,
    // so they don't chain.
    const auto alias = locations.Aliases.find(key);
    return alias == locations.Aliases.end() ? std::nullopt : locations.Find(alias->second);
}

std::optional<std::string> Content::Read(std::string_view address) {
    const auto path = Find(address);
    if (!path) return std::nullopt;
    std::ifstream file(*path, std::ios::binary);
    // The lock is free again by now, so the file may have gone since Find. An empty file gives an
    // empty text, not none.
    if (!file) return std::nullopt;
    std::string text{std::istreambuf_iterator<char>(file), {}};
    if (file.bad()) return std::nullopt;
    return text;
}

std::vector<std::string> Content::List(std::string_view folder, std::string_view extension) {
    std::vector<std::string> addresses;
    std::shared_lock guard(TheLocations().Lock);
    const fs::path root = TheLocations().Folder;
    std::error_code error;
    // With an error code, a folder that doesn't exist gives no entries instead of throwing.
    for (fs::recursive_directory_iterator at(root / folder, error), end; !error && at != end; at.increment(error))
        if (at->is_regular_file(error) && (extension.empty() || at->path().extension() == extension))
            addresses.push_back(at->path().lexically_relative(root).generic_string());
    AddUpdates(folder, extension, addresses);
    std::sort(addresses.begin(), addresses.end());
    return addresses;
}

}  // namespace Engine
