/*
 * Builds the folder paths and holds the settings, the servers and the client version, all in
 * variables of this namespace. Initialize forgets servers and version and reads the settings at
 * once; the other two are read when first asked for. Settings go from Config.xml into s_setting
 * and on to the volume player, and saving runs the other way. Server lines fill two maps by
 * number, from which GetServerIP and GetServerPort answer.
 */
#include "game/Basics/Settings/SystemConfig.h"

#include <map>

#include "engine/Assets/Content.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Serial.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Assets/ResourceManager.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Basics/Text/XmlAddressParser.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

std::optional<LocalSetting> s_setting;
std::map<int32_t, std::string> s_addresses;
std::map<int32_t, int32_t> s_ports;
bool s_serversPending = true;
bool s_useHttp = false;
std::string s_version;

// The slash is added here, so an empty piece still gives a folder that ends with "/"; Data does
// the same.
std::string Persistent(const std::string& below) {
    return Engine::Files::PersistentFolder().string() + "/" + below;
}
std::string Data(const std::string& below) {
    return Engine::Content::Folder().string() + "/" + below;
}

// Starts from the defaults, so an element that is missing or can't be read leaves its field as it
// was. Elements without a field of that name are passed over.
LocalSetting ReadSetting(const std::string& text) {
    LocalSetting setting;
    for (const Engine::Xml& element : Engine::Xml::Parse(text).Children) {
        const Engine::Field* field = LocalSetting::Fields().Find(element.Name);
        if (field && !Engine::ReadText(Engine::Trim(element.Text), field->ValueType(), field->In(&setting)))
            LogManager::Warning("Config.xml: \"" + element.Text + "\" is no " + element.Name + "; the default counts");
    }
    return setting;
}

// Lines such as "IP1:10.0.0.5" and "Port1:8001".
void ReadServer(std::string_view line) {
    // "Port1:8001" loses its head, and "1:8001" splits into number 1 and value 8001, which lands
    // in s_ports[1]. A later line with the same number replaces the earlier one.
    const bool isPort = line.starts_with(SystemConfig::SERVER_PORT);
    const std::string_view head = isPort ? SystemConfig::SERVER_PORT : SystemConfig::SERVER_IP;
    if (!line.starts_with(head)) return;
    const auto parts = Engine::Split(line.substr(head.size()), SystemConfig::SERVER_SEPARATOR);
    // Exactly one separator may follow the head; a value with a colon of its own makes the line
    // drop out without a warning.
    if (parts.size() != 2) return;
    const auto number = Engine::Parse<int32_t>(parts[0]);
    const std::string value(Engine::Trim(parts[1]));
    // For an address this is an optional that holds 0, so the test below, which asks whether there
    // is a value, fails only for a port that isn't a number.
    const auto port = isPort ? Engine::Parse<int32_t>(value) : 0;
    if (!number || !port)
        return LogManager::Warning("SystemConfig ignores the server line: " + std::string(Engine::Trim(line)));
    if (isPort)
        s_ports[*number] = *port;
    else
        s_addresses[*number] = value;
    LogManager::FormatInfo(isPort ? "SystemConfig load server port: {0}->{1}" : "SystemConfig load server ip: {0}->{1}",
                           *number, value);
}

template <class T>
T FindServer(const std::map<int32_t, T>& all, const char* what, int32_t number) {
    // The map came in by reference, so what this call loads is visible to the search below. A
    // number that isn't found gives an empty text or 0.
    SystemConfig::LoadServerInfo();
    const auto found = all.find(number);
    if (found != all.end()) return found->second;
    LogManager::FormatError("SystemConfig in the file( {0} ) is not found the server {1}: key={2}",
                            SystemConfig::ServerFile(), what, number);
    return {};
}

}  // namespace

bool FromText(std::string_view text, PositiveNumber& number) {
    const auto value = Engine::Parse<int32_t>(text);
    // True says that the text was a number, not that it was taken: "0" for a FrameRate of 60 gives
    // true and leaves 60.
    if (value) number = *value;
    return value.has_value();
}

void LocalSetting::SyncLoad() const {
    if (SystemConfig::Volumes) SystemConfig::Volumes->SetVolumes(MusicVolume, SoundVolume);
}

void LocalSetting::SyncSave() {
    if (!SystemConfig::Volumes) return;
    MusicVolume = SystemConfig::Volumes->MusicVolume();
    SoundVolume = SystemConfig::Volumes->SoundVolume();
}

std::string SystemConfig::ApplicationFolder() {
    return Persistent(APPLICATION_FOLDER);
}
std::string SystemConfig::StreamFolder() {
    return Data("");
}
std::string SystemConfig::BundleResFolder() {
    return Persistent("Assets/") + RES_BUNDLE_FOLDER;
}
std::string SystemConfig::NoBundleResFolder() {
    return Persistent("Assets/") + RES_NOBUNDLE_FOLDER;
}
std::string SystemConfig::ModeResFolder() {
    return SystemSwitch::ReleaseMode() ? BundleResFolder() : std::string();
}
std::string SystemConfig::InfoFolder() {
    return Data("");
}
std::string SystemConfig::EditConfigFolder() {
    return Data("NoBundle/Config/");
}
std::string SystemConfig::EditAddressDataFolder() {
    return Data(ADDRESS_DATA_FOLDER);
}

bool SystemConfig::Initialize() {
    s_addresses.clear();
    s_ports.clear();
    s_serversPending = true;
    s_version.clear();
    // When loading throws, s_setting may be left empty; Setting then makes the defaults on demand.
    try {
        LoadConfig();
        return true;
    } catch (const std::exception& error) {
        LogManager::Except(error);
        return false;
    }
}

LocalSetting& SystemConfig::Setting() {
    if (!s_setting) s_setting.emplace();
    return *s_setting;
}

void SystemConfig::LoadConfig() {
    // Dropped before the file is read, so that InitConfig, when loading fails, writes defaults and
    // not the values from before.
    s_setting.reset();
    // A damaged file is kept aside, and a fresh one takes its place.
    if (Engine::Files::Load(ConfigFile(), [](const std::string& text) { s_setting = ReadSetting(text); }))
        Setting().SyncLoad();
    else
        InitConfig();
}

void SystemConfig::SaveConfig() {
    LocalSetting& setting = Setting();
    // Volumes changed while playing are known to the player only, and must be fetched before the
    // file is written.
    setting.SyncSave();
    XmlAddressParser::SaveXml(ConfigFile(), setting, "root");
}

void SystemConfig::InitConfig() {
    FileUtils::DeleteFile(ConfigFile());
    // Writes whatever Setting holds; these are the defaults only if s_setting was empty, as it is
    // after the reset in LoadConfig. A player that is already there still supplies its volumes.
    SaveConfig();
}

std::string SystemConfig::GetServerIP(int32_t number) {
    return FindServer(s_addresses, "ip", number);
}
int32_t SystemConfig::GetServerPort(int32_t number) {
    return FindServer(s_ports, "port", number);
}
bool SystemConfig::UseHttp() {
    return s_useHttp;
}

void SystemConfig::LoadServerInfo() {
    // The flag falls before the file is read, so a missing file is reported once and not at every
    // question for a server.
    if (!std::exchange(s_serversPending, false)) return;
    const std::string text = FileUtils::LoadFileText(ServerFile());
    for (const std::string_view line : Engine::Split(text, "\n")) ReadServer(line);
    if (!FileUtils::FileExists(ServerFile()))
        LogManager::Error("SystemConfig load server info file not found: " + ServerFile());
    else if (s_addresses.empty())
        LogManager::Warning(ServerFile() + " is damaged: it names no server");
    s_useHttp = true;
    LogManager::Info("=======> 全部使用 使用 Http登陆");
}

// Kept until the next Initialize; an empty text isn't, and is looked up again at the next call.
std::string SystemConfig::GetClientVersion() {
    // The text goes into headers, where a line end would do harm.
    if (s_version.empty())
        s_version = Engine::Trim(ResourceManager::FindCacheOrResourcesConfigFile("ClientVersion.txt"));
    return s_version;
}

}  // namespace Varnok
