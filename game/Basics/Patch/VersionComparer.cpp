/*
 * Reads the text of a version file into data and works out what the cache lacks. Create offers
 * every line to the table of prefixes that both kinds of file share and then to the table of its
 * own kind; lines that neither knows are passed over. A reader that throws makes the whole text
 * count as damaged, and the caller gets null instead of half a version. CompareData then needs a
 * fully listed cache and fills the lists of files to fetch and to delete.
 */
#include "game/Basics/Patch/VersionComparer.h"

#include "engine/Core/Codecs.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Text.h"
#include "engine/Core/Unicode.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Assets/PathUtils.h"
#include "game/Basics/Settings/LocalCacheManager.h"

namespace Varnok {
namespace {

using Fields = std::vector<std::string_view>;

// Sizes and versions can't be negative, so "-5" is refused just like "abc". The exception ends in
// Create.
template <class T>
T Number(std::string_view text) {
    const auto number = Engine::Parse<T>(text);
    if (!number || *number < 0) throw std::runtime_error("not a number: " + std::string(text));
    return *number;
}

// The fields are views into the given text and last only as long as it does; readers copy what
// they keep.
Fields FieldsOf(std::string_view value) {
    Fields fields = Engine::Split(value, ",");
    for (std::string_view& field : fields) field = Engine::Trim(field);
    return fields;
}

std::string AsFolder(std::string_view url) {
    return std::string(url) + (url.ends_with('/') ? "" : "/");
}

// It becomes a part of file names.
std::string ClientVersion(std::string_view text) {
    // An empty version is let through, and CompareApplicationVersion then answers false.
    if (!text.empty() && (!PathUtils::StaysWithin(text) || text.find('/') != text.npos))
        throw std::runtime_error("not a version: " + std::string(text));
    return std::string(text);
}

// Below the cache folder, which has folders for other things, too.
std::string FileName(std::string_view text) {
    // Only the first folder counts, in any case of letters: "Log/a.txt" is refused, "ui/log/a.txt"
    // isn't. Without a slash the whole name is compared.
    const std::string folder = Engine::ToLower(text.substr(0, text.find('/')));
    if (!PathUtils::StaysWithin(text) || std::ranges::count(std::array{"log", "patch", "json", "line", "pack"}, folder))
        throw std::runtime_error("no place for " + std::string(text));
    return std::string(text);
}

std::string PlatformOf(const std::string& path) {
    // Cuts at the last underscore: "Android_12" gives "Android". Without an underscore the whole
    // path stays.
    return path.substr(0, path.rfind('_'));
}

// What a line sets, by its beginning.
template <class Data>
using Reader = std::pair<std::string_view, void (*)(Data& data, std::string_view value)>;

// The colon belongs to the prefix, so "-pack:" doesn't take the lines of "-packdigest:".
constexpr Reader<VersionHead> Head[] = {
    {"-upgradeswitch:", [](auto& data, auto value) { data.upgradeSwitch = SystemSwitch::ConvertSwitch(value); }},
    {"-upgrademode:", [](auto& data, auto value) { data.upgradeMode = ConvertUpgradeMode(value); }},
    {"-clientversion:", [](auto& data, auto value) { data.clientVersion = ClientVersion(value); }},
    {"-serverip:", [](auto& data, auto value) { data.serverIPs.emplace_back(value); }},
    {"-serverport:", [](auto& data, auto value) { data.serverPorts.emplace_back(value); }},
    {"-pack:",
     [](auto& data, auto value) {
         // Repeated lines for one identifier collect its addresses. A line with another number of
         // fields is passed over without an error.
         if (const Fields fields = FieldsOf(value); fields.size() == 2)
             data.packMap[std::string(fields[0])].urls.emplace_back(fields[1]);
     }},
    {"-packdigest:",
     [](auto& data, auto value) {
         const Fields fields = FieldsOf(value);
         if (fields.size() != 3) return;
         // Creates the entry if needed, so digest and address lines may come in either order.
         auto& pack = data.packMap[std::string(fields[0])];
         pack.digest = fields[1];
         pack.size = Number<int64_t>(fields[2]);
     }},
};

// Takes name, hash and size, for a bundle also the size of its manifest and, if present, a digest
// as fifth field. Too few fields throw and so void the whole version file.
void AddFile(VersionComparer::VersionData& data, std::string_view value, bool isBundle) {
    const Fields fields = FieldsOf(value);
    if (fields.size() < (isBundle ? 4 : 3)) throw std::runtime_error("too short: " + std::string(value));
    VersionComparer::FileData file{.isBundle = isBundle,
                                   .name = FileName(fields[0]),
                                   .hash = std::string(fields[1]),
                                   .configSize = Number<int32_t>(fields[2])};
    if (isBundle) file.manifestSize = Number<int32_t>(fields[3]);
    // For a plain file the hash is the digest of the download as well. A bundle's hash isn't used
    // that way, so with only four fields its digest stays empty.
    file.digest = !isBundle ? file.hash : fields.size() > 4 ? std::string(fields[4]) : "";
    // When a name is listed twice, the later line wins.
    data.fileMap[file.name] = file;
}

constexpr Reader<VersionComparer::VersionData> Resources[] = {
    {"-resourceversion:", [](auto& data, auto value) { data.resourceVersion = Number<int32_t>(value); }},
    {"-resourcepath:",
     [](auto& data, auto value) {
         data.resourcePath = value;
         data.platform = PlatformOf(data.resourcePath);
     }},
    {"-resourceurl:", [](auto& data, auto value) { data.resourceUrls.push_back(AsFolder(value)); }},
    {"-file:", [](auto& data, auto value) { AddFile(data, value, false); }},
    {"-assetbundle:", [](auto& data, auto value) { AddFile(data, value, true); }},
};

constexpr Reader<VersionAddressComparer::VersionData> Addresses[] = {
    {"-addresspath:",
     [](auto& data, auto value) {
         data.addressPath = value;
         data.platform = PlatformOf(data.addressPath);
     }},
    {"-addressurl:", [](auto& data, auto value) { data.addressUrls.push_back(AsFolder(value)); }},
};

template <class Data, class Readers>
bool Read(Data& data, std::string_view line, const Readers& readers) {
    // The first prefix that fits ends the search. The line counts as known even if its reader
    // passes over the value.
    for (const auto& [prefix, read] : readers)
        if (line.starts_with(prefix)) {
            read(data, Engine::Trim(line.substr(prefix.size())));
            return true;
        }
    return false;
}

template <class Data, class Readers>
std::shared_ptr<Data> Create(std::string_view content, const Readers& readers) {
    auto data = std::make_shared<Data>();
    try {
        bool isAny = false;
        // A line that the shared table knows isn't offered to the second one, while |= makes sure
        // that every line is read even after one was known.
        for (const std::string_view line : Engine::Split(content, "\n"))
            isAny |= Read<VersionHead>(*data, line, Head) || Read(*data, line, readers);
        // A text without a single known line, such as an error page from a server, gives null,
        // too.
        if (isAny) return data;
    } catch (const std::exception& error) {
        LogManager::Except(error, "The version file is damaged");
    }
    return nullptr;
}

const std::string& AddressOf(const std::vector<std::string>& urls, size_t index) {
    // An index past the end falls back to the first address. The list must not be empty, which
    // both callers check.
    return urls[index < urls.size() ? index : 0];
}

}  // namespace

const VersionHead::PackData* VersionHead::FindPack(const std::string& identifier) const {
    const auto found = packMap.find(identifier);
    // A package with a digest but no address counts as missing, so callers may use the first
    // address of any result. The pointer goes into packMap and lasts as long as the entry.
    return found == packMap.end() || found->second.urls.empty() ? nullptr : &found->second;
}

std::shared_ptr<VersionComparer::VersionData> VersionComparer::CreateVersionData(std::string_view versionContent) {
    return Create<VersionData>(versionContent, Resources);
}

std::shared_ptr<VersionAddressComparer::VersionData> VersionAddressComparer::CreateVersionData(
    std::string_view versionContent) {
    return Create<VersionData>(versionContent, Addresses);
}

std::string VersionComparer::VersionData::ConcatDownloadUrl(size_t urlIndex, const std::string& name) const {
    // With the path "Android_12" and the name "ui/a", the result is the chosen address followed by
    // "Android_12/ui/a". An empty string tells the caller that there is none.
    if (!name.empty() && !resourceUrls.empty()) return AddressOf(resourceUrls, urlIndex) + resourcePath + "/" + name;
    LogManager::FormatError("No address for {0}, of {1} servers", name, resourceUrls.size());
    return {};
}

std::string VersionAddressComparer::VersionData::ConcatDownloadUrl(size_t urlIndex) const {
    if (!addressUrls.empty()) return AddressOf(addressUrls, urlIndex) + addressPath + "/";
    LogManager::Error("VersionData concat download url failure, address count is zero!");
    return {};
}

// True means that a new package is needed. An application whose own version has no dot always
// takes the server's, while a server version without a dot never replaces one that has it.
bool VersionComparer::CompareApplicationVersion(const std::string& version) {
    const std::string& own = Engine::Platform::Program().Version;
    if (version.empty() || own.empty()) return false;
    LogManager::FormatInfo("VersionComparer compare application version: app( {0} ) <=> server( {1} )", own, version);
    if (own.find('.') == own.npos) return true;
    return version.find('.') != version.npos && IsNewer(version, own);
}

// Compares the first two parts as numbers: 1.10 is newer than 1.9, but 1.2.9 isn't newer than
// 1.2.1, since the third part doesn't count. A part that is missing on either side ends the
// comparison.
bool VersionComparer::IsNewer(std::string_view version, std::string_view other) {
    const auto parts = Engine::Split(version, "."), others = Engine::Split(other, ".");
    for (size_t i = 0; i < std::min({parts.size(), others.size(), size_t(2)}); ++i) {
        const auto number = Engine::ParseOr0<int32_t>(parts[i]), than = Engine::ParseOr0<int32_t>(others[i]);
        if (number != than) return number > than;
    }
    return false;
}

// The verify text holds the MD5 and the length in bytes of the version text, separated by a comma.
// Both are compared as strings, and further fields are ignored.
bool VersionComparer::IsFingerprintOf(std::string_view verify, std::string_view versionContent) {
    const auto fields = Engine::Split(verify, ",");
    return fields.size() >= 2 && fields[0] == Engine::Md5(versionContent)
           && fields[1] == std::to_string(versionContent.size());
}

bool VersionComparer::CompareData(VersionData& data) {
    // Returning here leaves both lists as they were, so callers have to wait for the listing
    // first.
    if (!LocalCacheManager::IsFilled()) {
        LogManager::Error("VersionComparer compare data: the cache is still being listed");
        return false;
    }
    data.updateList.clear();
    for (const auto& [name, file] : data.fileMap) {
        const auto cached = LocalCacheManager::FindCacheFile(name);
        // A file is fetched when it isn't cached or when its size or hash differs; one that agrees
        // in both is left alone.
        if (!cached || cached->size != file.configSize || cached->hash != file.hash) data.updateList.push_back(file);
    }
    data.deleteList =
        LocalCacheManager::FindDeleteFiles([&](const std::string& name) { return data.fileMap.contains(name); });
    return true;
}

std::string VersionComparer::GetVersionIgnoreLast(const std::string& version) {
    // "1.2.3" gives "1.2"; a version without a dot comes back whole.
    return version.substr(0, version.rfind('.'));
}

}  // namespace Varnok
