/*
 * Builds the content bundles of an update and writes the files that a patch server hands out for
 * them. Settings are read from text files in the project on each call, so a change made by one
 * step is seen by the next. Publish runs the whole chain: raise the resource version, build the
 * bundles, copy them to a folder of that version, list them in a version file, and write the
 * fingerprint of that file. The names and line formats have to agree with what the client asks for
 * and reads in UpgradeConfigUtils and VersionComparer.
 */
#include "game/Basics/Patch/UpgradeExportUtils.h"

#include <filesystem>
#include <fstream>

#include "engine/Core/Codecs.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Unicode.h"
#include "engine/Files/Files.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Assets/PathUtils.h"
#include "game/Basics/Patch/VersionComparer.h"
#include "game/Basics/Settings/ChannelConfig.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Basics/Text/XmlParser.h"

namespace Varnok {
namespace {

using Export = UpgradeExportUtils;
using Lines = std::vector<std::string>;

constexpr const char *ProductCode = "kestrum", *Global = "Global";

std::string Setting(const char* file) {
    return Export::ms_ProjectPath + "ProjectSettings/" + file;
}
std::string Packaged(const char* file) {
    return Export::ms_ProjectPath + "content/Config/" + file;
}

// For files that the work can't do without: a missing one ends the whole step with an exception
// that names it.
std::string TextOf(const std::string& file) {
    if (auto text = Engine::Files::Read(file)) return *text;
    throw std::runtime_error("There is no file " + file);
}

// Without notes.
Lines LinesOf(const std::string& file) {
    Lines lines;
    const std::string content = TextOf(file);
    for (const std::string_view line : Engine::Split(content, "\n"))
        if (const auto text = Engine::Trim(line); !text.empty() && !text.starts_with("//")) lines.emplace_back(text);
    return lines;
}

// What follows a beginning, in any case, in the lines that have it.
Lines ValuesOf(const Lines& lines, const std::string& prefix) {
    Lines values;
    // A line shorter than the prefix yields a shorter piece, which can't be equal. A line that
    // ends right after the prefix counts too and gives an empty value, so callers that need a text
    // have to check for it.
    for (const std::string& line : lines)
        if (Engine::EqualsIgnoringCase(std::string_view(line).substr(0, prefix.size()), prefix))
            values.push_back(line.substr(prefix.size()));
    return values;
}

std::string ProjectText(const char* name, const char* defaultValue) {
    const std::string file = Setting("VarnokConfig.txt");
    // Only a missing file is created, with this one entry. If the file exists but lacks the entry,
    // the default is returned and nothing is written.
    if (!FileUtils::FileExists(file)) IniUtils::WritePrivateProfileString(Global, name, defaultValue, file);
    return IniUtils::GetPrivateProfileString(Global, name, defaultValue, file);
}
void SetProjectText(const char* name, std::string_view value) {
    IniUtils::WritePrivateProfileString(Global, name, value, Setting("VarnokConfig.txt"));
}

// These channels have a name suffix and a define symbol of their own, and are left out of
// automatic packing.
bool HasShop(const std::string& channel) {
    return channel == ChannelConfig::HUAWEI || channel == ChannelConfig::MI || channel == ChannelConfig::VIVO;
}

std::string BuildName() {
    return std::string(ProductCode) + "_" + VersionComparer::GetVersionIgnoreLast(Export::GetClientVersion())
           + Export::ConvertSuffix(Export::GetChannel());
}

// Inside the members of UpgradeExportUtils the plain name Platform means the enum of that class,
// which is why they call this as ::Varnok::Platform().
std::string Platform() {
    return Export::GetPlatformName(Export::GetPlatform());
}

// The lists that name the servers of all groups; the group of the online servers has no word in them.
std::string GroupOf(const std::string& mode) {
    // Any other mode, not just the online one, ends up with the empty group.
    return mode == "program" || mode == "test" || mode == "data" || mode == "middle" ? mode : "";
}

// The packages of this platform, each "IDENTIFIER,ADDRESS"; those of Windows and iOS say so. These lines count in one
// letter case only: "-TestPack:", and for the online servers "-Pack:".
Lines Packages(const std::string& mode) {
    std::string group = GroupOf(mode);
    // An empty text has no first letter to change, hence the check.
    if (!group.empty()) group[0] = static_cast<char>(std::toupper(group[0]));
    const std::string prefix = "-" + group + "Pack:";
    Lines packages;
    for (std::string line : LinesOf(Setting("PackDownloadUrl.txt"))) {
        if (!line.starts_with(prefix)) continue;
        line.erase(0, prefix.size());
        // The platform is told by how the identifier begins. Whatever starts with neither word
        // counts as Android.
        const std::string of = line.starts_with("windows") ? "Windows" : line.starts_with("ios") ? "IOS" : "Android";
        // The line serves as a format: a {0} in it is replaced by the shortened client version, so
        // the list needn't change with each release.
        if (of == Platform())
            packages.push_back(Engine::Format(line, VersionComparer::GetVersionIgnoreLast(Export::GetClientVersion())));
    }
    return packages;
}

void Append(std::string& text, const char* prefix, const Lines& values) {
    // The line break goes in front, so the text doesn't end with one, and an empty list adds
    // nothing at all.
    for (const std::string& value : values) text += std::string("\n") + prefix + value;
}

// The beginning that both kinds of version files share; nothing when no server is set.
std::optional<std::string> HeadOf(const std::string& path, const char* urlPrefix) {
    const Lines servers = LinesOf(Packaged("LoginServer.txt"));
    const Lines ips = ValuesOf(servers, "-" + Platform() + "ip:"),
                ports = ValuesOf(servers, "-" + Platform() + "port:");
    if (ips.empty() || ports.empty()) {
        LogManager::Error("Login server ip or port not configured!!!");
        return {};
    }
    const std::string mode = Export::GetUpgradeMode();
    // For Android the group "test" looks for "-testAndroidurl:", the online servers for
    // "-Androidurl:". Letter case doesn't matter here, unlike in Packages.
    const Lines urls = ValuesOf(LinesOf(Setting("ResourceDownloadUrl.txt")), "-" + GroupOf(mode) + Platform() + "url:");
    if (urls.empty()) {
        LogManager::Error("Resource download url not configured!!!");
        return {};
    }
    std::string text = "Version:2023";
    // In audit mode the file tells clients not to upgrade.
    Append(text, "-upgradeswitch:", {Export::GetAuditMode() ? "false" : "true"});
    Append(text, "-upgrademode:", {mode});
    Append(text, "-clientversion:", {Export::GetClientVersion()});
    // The caller passes this with its own line break in front, since it may hold more than one
    // line.
    text += path;
    Append(text, "-serverip:", ips);
    Append(text, "-serverport:", ports);
    Append(text, urlPrefix, urls);
    const Lines packages = Packages(mode);
    Append(text, "-pack:", packages);
    // With the package itself at hand, the server can say how it must look.
    if (const std::string built = Export::GetBuildOutputName(); FileUtils::FileExists(built))
        for (const std::string& package : packages) {
            // Opened anew for each package, because the digest reads the stream to its end. The
            // identifier is what stands before the first comma; digest and size are those of the
            // one built file.
            std::ifstream stream(built, std::ios::binary);
            Append(text, "-packdigest:",
                   {Engine::Format("{0},{1},{2}", package.substr(0, package.find(',')), Engine::Md5(stream),
                                   std::filesystem::file_size(built))});
        }
    return text;
}

// Depends on the resource version through its folder, so it names another file once
// IncreaseResourceVersion has run.
std::string VersionFile() {
    return Export::GetVersionBundlesOutputPath() + Platform() + "_Version.txt";
}

}  // namespace

bool UpgradeExportUtils::Exists(const std::string& file) {
    // The name is relative to the project. An empty one would otherwise ask about the project
    // folder itself.
    return !file.empty() && FileUtils::FileExists(ms_ProjectPath + file);
}

std::string UpgradeExportUtils::ChannelData::KeystorePass() {
    // An unset variable gives null, from which no std::string may be made, so it becomes an empty
    // text. KeyaliasPass does the same.
    const char* word = std::getenv("TOVENKAR_KEYSTORE_PASS");
    return word ? word : "";
}
std::string UpgradeExportUtils::ChannelData::KeyaliasPass() {
    const char* word = std::getenv("TOVENKAR_KEYALIAS_PASS");
    return word ? word : "";
}

// --- Settings

void UpgradeExportUtils::SetProjectParameter(const std::string& name, bool value) {
    SetProjectText(name.c_str(), SystemSwitch::ConvertSwitch(value));
}
bool UpgradeExportUtils::GetProjectParameter(const std::string& name, bool defaultValue) {
    return SystemSwitch::ConvertSwitch(ProjectText(name.c_str(), defaultValue ? "true" : "false"));
}

void UpgradeExportUtils::SetChannel(const std::string& channel) {
    // Written to the project file for later runs, and set in ChannelConfig for the running one.
    SetProjectText("Channel", channel);
    ChannelConfig::SetCurrentChannel(channel);
}
std::string UpgradeExportUtils::GetChannel() {
    return ProjectText("Channel", ChannelConfig::NONE);
}

void UpgradeExportUtils::SetPlatform(Platform platform) {
    SetProjectText("Platform", Engine::ToText(platform));
}
UpgradeExportUtils::Platform UpgradeExportUtils::GetPlatform() {
    const std::string name = ProjectText("Platform", "Windows");
    // The name must match in letter case too. Anything else in the file gives Unknown, which
    // GetPlatformName turns into "Other".
    for (const Platform platform : {Platform::Windows, Platform::Android, Platform::IOS})
        if (name == Engine::ToText(platform)) return platform;
    return Platform::Unknown;
}

bool UpgradeExportUtils::IsAutoPack() {
    return GetPlatform() == Platform::Android && !HasShop(GetChannel());
}

std::string UpgradeExportUtils::GetSwitchParameter(const std::string& name, const std::string& defaultValue) {
    // The first line with this name wins, whatever its letter case. The value comes back in lower
    // case, but the default is returned just as it was passed.
    const Lines values = ValuesOf(LinesOf(Packaged("SystemSwitch.txt")), name + ":");
    return values.empty() ? defaultValue : Engine::ToLower(Engine::Trim(values.front()));
}

void UpgradeExportUtils::SetSwitchParameter(const std::string& name, const std::string& value) {
    const std::string file = Packaged("SystemSwitch.txt");
    // The split lines are views into content, and the changed one is a view of line, so both texts
    // have to live until the lines are joined.
    const std::string content = TextOf(file), line = name + ":" + Engine::ToLower(value);
    auto lines = Engine::Split(content, "\n");  // the notes among them stay
    // Trimmed and compared as in GetSwitchParameter, so the line replaced is the one that would be
    // read. A switch inside a note starts with "//" and doesn't match.
    const auto old = std::ranges::find_if(
        lines, [&](std::string_view one) { return !ValuesOf({std::string(Engine::Trim(one))}, name + ":").empty(); });
    if (old == lines.end())
        lines.push_back(line);
    else
        *old = line;
    FileUtils::SaveText(file, Engine::Join(lines, "\n"));
}

// --- Channels

std::string UpgradeExportUtils::ConvertSuffix(const std::string& channel) {
    return HasShop(channel) ? "_" + Engine::ToLower(channel) : "";
}

std::string UpgradeExportUtils::GetChannelDefineSymbol(const std::string& channel) {
    // Unlike the suffix, the symbol also exists for the channel NONE. For other channels it is
    // empty.
    return HasShop(channel) || channel == ChannelConfig::NONE ? "CHANNEL_" + Engine::ToUpper(channel) : "";
}

std::string UpgradeExportUtils::GetNoChannelDefineSymbols(const std::string& symbols) {
    std::string others;
    // "A;CHANNEL_X;B" becomes "A;B;". The semicolon at the end lets a new channel symbol be added
    // directly.
    for (const std::string_view symbol : Engine::Split(symbols, ";"))
        if (!symbol.empty() && !symbol.starts_with("CHANNEL_")) others += std::string(symbol) + ";";
    return others;
}

std::vector<std::string> UpgradeExportUtils::GetChannelAliasNames() {
    const std::string file = Setting("ChannelAlias.txt");
    // This list is optional: without the file there are no aliases, where LinesOf alone would
    // throw.
    return FileUtils::FileExists(file) ? LinesOf(file) : Lines();
}

Engine::OrderedMap<std::string, UpgradeExportUtils::ChannelData> UpgradeExportUtils::LoadChannels() {
    Engine::OrderedMap<std::string, ChannelData> channels;
    XmlParser::LoadFileMap(Setting("ChannelInfo.xml"), channels);
    return channels;
}

// --- Places

std::string UpgradeExportUtils::GetPlatformName(Platform platform) {
    return platform == Platform::Windows || platform == Platform::Android || platform == Platform::IOS
               ? Engine::ToText(platform)
               : "Other";
}

std::string UpgradeExportUtils::GetVersionBundlesOutputPath() {
    // Version 12 ends the path with "_12/", and without a version only the slash follows. Each
    // raised version thus gets a folder of its own.
    const std::string version = GetResourceVersion();
    return Output("BundlesOutput/", GetPlatform()) + (version.empty() ? "" : "_" + version) + "/";
}

std::string UpgradeExportUtils::GetBuildOutputName() {
    const std::string name = BuildName();
    // On Windows the program lies in a folder of the same name, on Android the package is a single
    // file, and for iOS the output folder itself is the result. An unknown platform has no name.
    switch (GetPlatform()) {
        case Platform::Windows: return GetBuildOutputPath() + "/" + name + "/" + name + ".exe";
        case Platform::Android: return GetBuildOutputPath() + "/" + name + ".apk";
        case Platform::IOS: return GetBuildOutputPath();
        default: return {};
    }
}

std::string UpgradeExportUtils::GetAddressRemoteBuildOutput() {
    const Lines folders = ValuesOf(LinesOf(Setting("AddressPath.txt")), "-" + ::Varnok::Platform() + ":");
    // A line without a folder counts as none. Otherwise the project folder alone would come back,
    // and ClearAddressRemoteBuildOutput would clear it.
    return folders.empty() || folders.front().empty() ? std::string() : ms_ProjectPath + folders.front();
}

std::vector<std::string> UpgradeExportUtils::GetBundleMajorFiles() {
    const std::string manifest = SystemConfig::MANIFEST_FILENAME, platform = ::Varnok::Platform();
    // CreateMajorVersionFile insists on every one of these. BuildBundles makes them: the .xml and
    // .bytes files through WriteManifestFile, the others through its write helper.
    return {manifest, manifest + ".manifest", manifest + ".xml", manifest + ".bytes", platform, platform + ".manifest"};
}

bool UpgradeExportUtils::IsIgnoreBundleFile(std::string_view filename) {
    // Compared in lower case, so the spelling of ".DS_Store" or ".META" makes no difference.
    const std::string path = Engine::ToLower(filename), name = FileUtils::GetFilename(path);
    return path.ends_with(".meta") || path.ends_with("__") || name.starts_with("__") || name.starts_with(".ds_store");
}

// --- Versions

std::string UpgradeExportUtils::GetClientVersion() {
    return std::string(Engine::Trim(TextOf(Packaged("ClientVersion.txt"))));
}
std::string UpgradeExportUtils::GetResourceVersion() {
    return std::string(Engine::Trim(TextOf(Packaged("ResourceVersion.txt"))));
}
void UpgradeExportUtils::IncreaseResourceVersion() {
    const std::string text = GetResourceVersion();
    // An empty file counts as 0, so the first version is 1. Any other text that isn't a number
    // throws before something is written.
    const auto number = Engine::Parse<int32_t>(text.empty() ? "0" : text);
    if (!number) throw std::runtime_error("The resource version isn't a number: " + text);
    FileUtils::SaveText(Packaged("ResourceVersion.txt"), std::to_string(*number + 1));
}

// --- Bundles

std::shared_ptr<BundleManifest> UpgradeExportUtils::LoadEngineManifest(Platform platform, bool deepDepend) {
    // The listing has lines of the form "bundle:NAME,HASH", each followed by the "needs:" and
    // "asset:" lines that belong to it. BuildBundles writes it under the name of the platform.
    const std::string file = GetBundlesOutputPath(platform) + GetPlatformName(platform);
    if (!FileUtils::FileExists(file)) {
        LogManager::Error("The listing of the bundles is missing: " + file);
        return nullptr;
    }
    struct Bundle {
        std::string Hash;
        Lines Needs, Assets;
    };
    Engine::OrderedMap<std::string, Bundle> bundles;
    Bundle* current = nullptr;
    for (const std::string& line : LinesOf(file)) {
        const size_t colon = line.find(':');
        if (colon == line.npos) continue;
        const std::string kind = line.substr(0, colon), value = line.substr(colon + 1);
        if (kind == "bundle") {
            const size_t comma = value.find(',');
            // Set again at each "bundle:" line, the one place where the map can grow, so the
            // pointer isn't used after an insertion has moved the entries. A name that comes twice
            // continues its first entry.
            current = &bundles[value.substr(0, comma)];
            if (comma != value.npos) current->Hash = value.substr(comma + 1);
        } else if (current && (kind == "needs" || kind == "asset")) {
            (kind == "needs" ? current->Needs : current->Assets).push_back(value);
        }
    }
    const auto manifest = std::make_shared<BundleManifest>();
    for (const auto& [name, bundle] : bundles) {
        // If A needs B and B needs C, the deep listing gives A both B and C. The list grows while
        // the loop runs over it, so it goes by index. Names already listed and the bundle itself
        // are left out, which ends the loop even when bundles need each other in a circle. The
        // work is done on a copy, so later bundles still start from the direct needs.
        Lines needs = bundle.Needs;
        for (size_t i = 0; deepDepend && i < needs.size(); ++i)
            if (const Bundle* needed = bundles.Find(needs[i]))
                for (const std::string& next : needed->Needs)
                    if (next != name && !std::ranges::count(needs, next)) needs.push_back(next);
        manifest->AddBundle(name, bundle.Hash, needs, bundle.Assets);
    }
    return manifest;
}

void UpgradeExportUtils::BuildBundles() {
    const std::string changes = ms_ProjectPath + "Update/", output = GetBundlesOutputPath(GetPlatform());
    // Saves a file together with its small ".manifest", which holds the digest, and returns that
    // digest for the listing.
    const auto write = [&](const std::string& name, const std::string& content) {
        const std::string hash = Engine::Md5(content);
        Engine::Files::Save(output + name, content);
        Engine::Files::Save(output + name + ".manifest", "Hash: " + hash + "\n");
        return hash;
    };
    FileUtils::InitDirectory(output);
    std::string listing;
    for (const std::string& address : Engine::Files::List(changes)) {
        if (IsIgnoreBundleFile(address)) continue;
        // "UI/Theme.xml" below Update becomes the bundle "assets/ui/theme.xml" with the asset
        // "UI/Theme.xml". The client takes "assets/" off again to find the content that the file
        // replaces.
        const std::string name = Engine::ToLower("assets/" + address), hash = write(name, TextOf(changes + address));
        listing += "bundle:" + name + "," + hash + "\nasset:" + address + "\n";
    }
    // The order matters: LoadEngineManifest reads this listing back from disk, and the last step
    // reads abManifest.bytes from the same folder. If that can't be read, an empty file is written
    // in its place.
    write(::Varnok::Platform(), listing);
    WriteManifestFile(LoadEngineManifest(GetPlatform(), true).get(), GetPlatform());
    write(SystemConfig::MANIFEST_FILENAME, FileUtils::LoadFileBytes(output + "abManifest.bytes").value_or(""));
}

bool UpgradeExportUtils::Publish() {
    // The number comes first, because the folder name and the version file both carry it. The
    // fingerprint comes last, because it is taken from the finished version file.
    IncreaseResourceVersion();
    BuildBundles();
    CopyBundlesToVersionFolder();
    // False when a server setting or one of the major files is missing. The raised number and the
    // copied folder stay.
    if (!CreateMajorVersionFile()) return false;
    CreateVersionVerifyFile();
    return true;
}

void UpgradeExportUtils::WriteManifestFile(const BundleManifest* manifest, Platform platform) {
    // LoadEngineManifest gives null when there is no listing, and BuildBundles passes that
    // straight on.
    if (!manifest) return;
    const std::string path = GetBundlesOutputPath(platform) + SystemConfig::MANIFEST_FILENAME;
    ManifestUtils::SaveManifest(manifest, path + ".xml");
    BinaryParser::SaveManifest(manifest, path + ".bytes");
}

void UpgradeExportUtils::ClearBuildOutput() {
    FileUtils::InitDirectory(GetBuildOutputPath());
}

void UpgradeExportUtils::ClearAddressRemoteBuildOutput() {
    if (const std::string folder = GetAddressRemoteBuildOutput(); !folder.empty())
        FileUtils::ClearFileByDirectory(folder);
}

void UpgradeExportUtils::CopyBundlesToVersionFolder() {
    FileUtils::CopyDirectory(GetBundlesOutputPath(GetPlatform()), GetVersionBundlesOutputPath(), false);
}

// --- What the patch server hands out

void UpgradeExportUtils::CreateControlFile() {
    // The mode is both part of the name and the whole content. The name follows the same pattern
    // as GetControlFilename on the client.
    const std::string mode = GetUpgradeMode();
    FileUtils::SaveText(GetVerifyOutputPath(GetPlatform()) + ::Varnok::Platform() + "_"
                            + ChannelConfig::ConvertControlTag(GetChannel()) + mode
                            + VersionComparer::GetVersionIgnoreLast(GetClientVersion()),
                        mode);
}

bool UpgradeExportUtils::CreateAddressVersionFile() {
    // The short kind of version file: the shared head with an address path, but no resource
    // version and no list of files. It goes to the verify folder, not to that of a version.
    const auto text = HeadOf("\n-addresspath:" + ::Varnok::Platform(), "-addressurl:");
    if (!text) return false;
    FileUtils::SaveText(GetVerifyOutputPath(GetPlatform()) + ::Varnok::Platform() + "_Version.txt", *text);
    CreateControlFile();
    return true;
}

bool UpgradeExportUtils::CreateMajorVersionFile() {
    const std::string version = GetResourceVersion(), folder = GetBundlesOutputPath(GetPlatform());
    auto text = HeadOf("\n-resourceversion:" + version + "\n-resourcepath:" + ::Varnok::Platform() + "_" + version,
                       "-resourceurl:");
    if (!text) return false;
    // Digest and size are taken from the files in the output folder. A file that isn't there makes
    // file_size throw.
    const auto facts = [&](const std::string& name) {
        std::ifstream stream(folder + name, std::ios::binary);
        return std::pair(Engine::Md5(stream), std::to_string(std::filesystem::file_size(folder + name)));
    };
    for (const std::string& name : GetBundleMajorFiles()) {
        // Checked before measuring, so a missing major file is reported in the log and ends the
        // work before the version file is saved.
        if (!FileUtils::FileExists(folder + name)) {
            LogManager::Error("Bundle major file does not exist: " + folder + name);
            return false;
        }
        const auto [digest, size] = facts(name);
        Append(*text, "-file:", {name + "," + digest + "," + size});
    }
    if (const auto manifest = ManifestUtils::LoadManifest(folder + SystemConfig::MANIFEST_FILENAME + ".xml"))
        for (const auto& [bundle, info] : manifest->GetBundles()) {
            // The version file uses forward slashes, as the client puts the names behind its cache
            // folder.
            const std::string name = Engine::Replace(bundle, "\\", "/");
            const auto [digest, size] = facts(name);
            // The fields are name, hash from the manifest, size, size of the ".manifest" beside
            // it, and digest of the file itself. Their order is part of the format.
            Append(*text, "-assetbundle:",
                   {name + "," + info.Hash + "," + size + "," + facts(name + ".manifest").second + "," + digest});
        }
    // Saved only when the text is complete, so a run that stops earlier leaves no half a listing
    // behind.
    FileUtils::SaveText(VersionFile(), *text);
    CreateControlFile();
    return true;
}

void UpgradeExportUtils::CreateVersionVerifyFile() {
    // Read back from disk, so that digest and length fit the bytes that are handed out. The client
    // compares the two files before it uses a version, so any later change to the version file
    // needs a new fingerprint.
    const auto version = Engine::Files::Read(VersionFile());
    if (!version) return;
    FileUtils::SaveText(GetVersionBundlesOutputPath() + ::Varnok::Platform() + "_Verify.bytes",
                        Engine::Md5(*version) + "," + std::to_string(version->size()));
}

}  // namespace Varnok
