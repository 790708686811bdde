/*
 * Builds the switches in memory from two texts of "Key: Value" lines: first the one packaged with
 * the game, then the cached copy, whose values win. All is the way to the shared state and reads
 * the files on first use. Changes stay in memory until Save writes the copy.
 */
#include "game/Basics/Settings/SystemSwitch.h"

#include <array>

#include "engine/Core/Unicode.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Assets/ResourceManager.h"
#include "game/Basics/Settings/SystemConfig.h"

namespace Varnok {
namespace {

bool s_read = false;

std::string Packaged() {
    return ResourceManager::FindResourcesConfigFile("SystemSwitch");
}

// "Key: Value" lines, in lower case and trimmed.
template <class F>
void EachLine(std::string_view text, F&& read) {
    for (const std::string_view line : Engine::Split(text, "\n")) {
        const std::string low = Engine::ToLower(Engine::Trim(line));
        const size_t colon = low.find(':');
        if (colon == low.npos) continue;
        // Both views point into low, which lasts for one line only, so the callback must not keep
        // them. "UpgradeMode: Online" arrives as "upgrademode" and "online"; a second colon stays
        // in the value.
        read(std::string_view(low).substr(0, colon), Engine::Trim(std::string_view(low).substr(colon + 1)));
    }
}

}  // namespace

std::string ConvertUpgradeMode(UpgradeMode mode) {
    const std::string word = Engine::ToLower(Engine::ToText(mode));
    return word == "program" || word == "data" || word == "middle" || word == "online" ? word : "test";
}

UpgradeMode ConvertUpgradeMode(std::string_view mode) {
    const std::string word = Engine::ToLower(Engine::Trim(mode));
    // Comparing with the text that the other overload makes keeps both directions in step: " Data
    // " gives Data, while an empty or unknown word falls through to Test.
    for (const UpgradeMode known : {UpgradeMode::Program, UpgradeMode::Data, UpgradeMode::Middle, UpgradeMode::Online})
        if (word == ConvertUpgradeMode(known)) return known;
    return UpgradeMode::Test;
}

SystemSwitch::State& SystemSwitch::All() {
    static State state;
    if (!s_read) Initialize();
    return state;
}

void SystemSwitch::Initialize() {
    // Set before All is called: All calls Initialize while this is off, and the two would call
    // each other without end.
    s_read = true;
    State& all = All();
    // Back to the defaults, so a key that neither text has doesn't keep its value from an earlier
    // read.
    all = {};
    all.FirstGame = Load();
    if (all.FirstGame) Save();
}

bool SystemSwitch::Load() {
    LogManager::Debug("-----SystemSwitch load switch file-----");
    const std::string file = GetCacheSwitchFilename();
    const bool cached = FileUtils::FileExists(file);
    // Applied first, so a key that the copy lacks keeps its packaged value.
    Apply(Packaged());
    if (cached && !Apply(FileUtils::LoadFileText(file)))
        LogManager::Warning(file + " is damaged: the switches that the game came with count");
    else if (cached)
        LogManager::FormatInfo("SystemSwitch load cache switch file( {0} )", file);
    else
        LogManager::Info("SystemSwitch load resources switch file.");
    return !cached;
}

bool SystemSwitch::Apply(std::string_view text) {
    State& all = All();
    bool any = false;
    EachLine(text, [&](std::string_view key, std::string_view value) {
        if (key == "releasemode")
            all.ReleaseMode = ConvertSwitch(value);
        else if (key == "localmode")
            all.LocalMode = ConvertSwitch(value);
        else if (key == "autoupgradepack")
            all.AutoUpgradePack = ConvertSwitch(value);
        else if (key == "logmode")
            all.LogMode = LogManager::ConvertHideMode(value);
        else if (key == "upgrademode")
            all.Upgrade = ConvertUpgradeMode(value);
        else
            return;
        // Reached only for a known key, whatever its value: one such line is enough for the text
        // to count.
        any = true;
    });
    return any;
}

void SystemSwitch::Save() {
    const std::string file = GetCacheSwitchFilename();
    // The accessors read the files first if that hasn't happened yet, so an early Save doesn't
    // write bare defaults. FirstGame is left out: it follows from whether the copy exists.
    FileUtils::SaveText(file, "ReleaseMode:" + ConvertSwitch(ReleaseMode()) + "\nLocalMode:"
                                  + ConvertSwitch(LocalMode()) + "\nAutoUpgradePack:" + ConvertSwitch(AutoUpgradePack())
                                  + "\nLogMode:" + LogManager::ConvertHideMode(LogHideMode())
                                  + "\nUpgradeMode:" + ConvertUpgradeMode(UpgradeMode()));
    LogManager::Info("SystemSwitch save switch file( " + file + " )");
}

void SystemSwitch::ShowAllLog() {
    ShowDebugLog();
    Save();
}

void SystemSwitch::HideNoErrorLog() {
    All().LogMode = LogHideMode::Warning;
    Save();
}

UpgradeMode SystemSwitch::GetOriginalUpgradeMode() {
    std::optional<Varnok::UpgradeMode> first;
    EachLine(Packaged(), [&](std::string_view key, std::string_view value) {
        // Only the first such line counts; an unknown word gives Test, and a text without the line
        // gives Middle. The switches in memory aren't touched.
        if (key == "upgrademode" && !first) first = ConvertUpgradeMode(value);
    });
    return first.value_or(UpgradeMode::Middle);
}

std::string SystemSwitch::GetCacheSwitchFilename() {
    return SystemConfig::CacheFolder() + GetSwitchFilename();
}

bool SystemSwitch::ConvertSwitch(std::string_view text) {
    const std::string word = Engine::ToLower(Engine::Trim(text));
    return word == "true" || word == "yes" || word == "1";
}

void SystemSwitch::Log() {
    LogManager::FormatInfo(
        "SystemSwitch: FirstGame={0} ReleaseMode={1} LocalMode={2} AutoPack={3} LogMode={4} UpgradeMode={5}",
        FirstGame(), ReleaseMode(), LocalMode(), AutoUpgradePack(), LogManager::ConvertHideMode(LogHideMode()),
        ConvertUpgradeMode(UpgradeMode()));
}

}  // namespace Varnok
