#pragma once

#include <string>

#include "game/Framework/Log/LogManager.h"

namespace Varnok {

// Which servers the client talks to.
ENGINE_ENUM(UpgradeMode, int32_t, Program = 0, Test = 1, Data = 5, Middle = 10, Online = 15)
// As files name them, in any case; what they don't know is Test.
std::string ConvertUpgradeMode(UpgradeMode mode);
UpgradeMode ConvertUpgradeMode(std::string_view mode);

// How the client runs. The switches come with the game, in "Config/SystemSwitch.txt"; the first run copies them to the
// cache folder, and that copy counts from then on. Read when they are first asked for. Main thread only.
class SystemSwitch {
public:
    // Reads the switches anew. In the first run, FirstGame is on and the copy is written.
    static void Initialize();
    static void Exit() { Save(); }
    static bool Load();  // whether there was no copy yet
    static void Save();
    static void SaveSwitch() { Save(); }

    static bool FirstGame() { return All().FirstGame; }
    static bool ReleaseMode() { return All().ReleaseMode; }
    static bool LocalMode() { return All().LocalMode; }
    static bool AutoUpgradePack() { return All().AutoUpgradePack; }
    static Varnok::LogHideMode LogHideMode() { return All().LogMode; }
    static Varnok::UpgradeMode UpgradeMode() { return All().Upgrade; }
    static constexpr bool ShowResInfo = false;
    static constexpr bool BundleOrResourceMode = false;

    // These change the switches in memory; Save keeps them.
    static void FirstOn() { All().FirstGame = true; }
    static void FirstOff() { All().FirstGame = false; }
    static void ReleaseOn() { All().ReleaseMode = true; }
    static void ReleaseOff() { All().ReleaseMode = false; }
    static void LocalOn() { All().LocalMode = true; }
    static void LocalOff() { All().LocalMode = false; }
    static void AutoPackOn() { All().AutoUpgradePack = true; }
    static void AutoPackOff() { All().AutoUpgradePack = false; }
    static void SwitchUpgradeMode(Varnok::UpgradeMode mode) { All().Upgrade = mode; }
    static void SwitchOnline() { SwitchUpgradeMode(UpgradeMode::Online); }
    static void SwitchMiddle() { SwitchUpgradeMode(UpgradeMode::Middle); }
    static void SwitchData() { SwitchUpgradeMode(UpgradeMode::Data); }
    static void SwitchTest() { SwitchUpgradeMode(UpgradeMode::Test); }
    static void SwitchProgram() { SwitchUpgradeMode(UpgradeMode::Program); }
    static void ShowDebugLog() { All().LogMode = LogHideMode::None; }
    // These two save.
    static void ShowAllLog();
    static void HideNoErrorLog();

    static bool IsOnlineMode() { return UpgradeMode() == UpgradeMode::Online; }
    static bool IsMiddleMode() { return UpgradeMode() == UpgradeMode::Middle; }
    static bool IsDataMode() { return UpgradeMode() == UpgradeMode::Data; }
    static bool IsTestMode() { return UpgradeMode() == UpgradeMode::Test; }
    static bool IsProgramMode() { return UpgradeMode() == UpgradeMode::Program; }
    // The one that the game came with; Middle when it says nothing.
    static Varnok::UpgradeMode GetOriginalUpgradeMode();

    static std::string GetSwitchFilename() { return "SystemSwitch.txt"; }
    static std::string GetCacheSwitchFilename();
    static bool ConvertSwitch(std::string_view text);  // true, yes or 1, in any case
    static std::string ConvertSwitch(bool flag) { return flag ? "true" : "false"; }
    static void Log();

private:
    struct State {
        bool FirstGame = false;
        bool ReleaseMode = true;
        bool LocalMode = false;
        bool AutoUpgradePack = false;
        Varnok::LogHideMode LogMode = LogHideMode::Info;
        Varnok::UpgradeMode Upgrade = UpgradeMode::Test;
    };
    static State& All();
    static bool Apply(std::string_view text);  // false when it isn't about switches
};

}  // namespace Varnok
