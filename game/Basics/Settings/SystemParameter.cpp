/*
 * Holds numbered on/off switches in memory and a text that identifies the device, which is kept in
 * a file. Switches arrive one by one or as one text, and are read back with a default for numbers
 * that were not set. The identification is read or created when it is first asked for. Exit clears
 * the switches but leaves the identification.
 */
#include "game/Basics/Settings/SystemParameter.h"

#include <filesystem>
#include <map>

#include "engine/Core/Date.h"
#include "engine/Files/Files.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

std::map<int32_t, bool> s_parameters;
std::string s_identification;

std::string UniqueFile() {
    return SystemConfig::CacheFolder() + "SystemID";
}

}  // namespace

void SystemParameter::Exit() {
    s_parameters.clear();
}

void SystemParameter::SetParameter(std::string_view parameters) {
    // The text "101" turns 0 on, 1 off and 2 on; higher numbers keep what they had, since nothing
    // is cleared first.
    for (size_t i = 0; i < parameters.size(); ++i) SetParameter(static_cast<int32_t>(i), ConvertBool(parameters[i]));
}

void SystemParameter::SetParameter(int32_t number, bool on) {
    s_parameters[number] = on;
    LogManager::FormatInfo("Set system parameter: {0}={1}", number, on);
}

bool SystemParameter::GetParameter(int32_t number, bool defaultValue) {
    const auto found = s_parameters.find(number);
    return found == s_parameters.end() ? defaultValue : found->second;
}

std::string SystemParameter::Identification() {
    if (s_identification.empty()) Load();
    if (s_identification.empty()) LogManager::Error("SystemParameter identification is null!");
    return s_identification;
}

void SystemParameter::Load() {
    // A file that exists is read and not replaced, even when it is empty or can't be read; the
    // identification is then empty.
    if (FileUtils::FileExists(UniqueFile()))
        s_identification = BinaryParser::LoadFile(UniqueFile()).value_or("");
    else
        Save(UniqueFile());
}

void SystemParameter::Save(const std::string& path) {
    // Set before the file is written, so the identification holds for this run even if writing
    // fails.
    s_identification = GetDeviceID() + Engine::DateTime::LocalNow().Text("yyyyMMddHHmm");
    BinaryParser::SaveFile(s_identification, path);
}

std::string SystemParameter::GetDeviceID() {
    const std::string id = Engine::Platform::DeviceId();
    LogManager::Info("Find device identifier: " + id);
    return id;
}

std::string SystemParameter::GetNetworkPhysicalAddress() {
    // Type 1 is Ethernet, which wireless networks claim as well.
    const std::filesystem::path folder = "/sys/class/net";
    std::error_code none;
    // With the error code, a folder that can't be opened gives no entries and so an empty address.
    for (const auto& entry : std::filesystem::directory_iterator(folder, none)) {
        const std::string type(Engine::Trim(Engine::Files::ReadText(entry.path() / "type")));
        const std::string address(Engine::Trim(Engine::Files::ReadText(entry.path() / "address")));
        const bool wired = type == "1" && !std::filesystem::exists(entry.path() / "wireless", none);
        LogManager::FormatInfo("NI( {0} = {1} )", wired ? "Ethernet" : "type " + type, address);
        if (wired) return address;
    }
    return {};
}

void SystemParameter::Log() {
    LogManager::Debug("-----SystemParameter Log-----");
    // Asking for the identification may load or create its file.
    LogManager::Debug("--Identification: " + Identification());
    if (!s_parameters.empty()) LogManager::FormatDebug("--parameter count: {0}", s_parameters.size());
    for (const auto& [number, on] : s_parameters) LogManager::FormatDebug("----( {0} = {1} )", number, on);
}

}  // namespace Varnok
