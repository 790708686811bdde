#pragma once

#include <string>
#include <vector>

#include "engine/Core/Enum.h"
#include "engine/Core/OrderedMap.h"
#include "engine/Core/Record.h"
#include "game/Basics/Assets/Bundles/BundleManifest.h"

namespace Varnok {

// For the scripts that build the game: their settings, the places of what they make, and the files that patch servers
// hand out. Everything lies below the project's folder. Files that have to be there and aren't are thrown as errors.
class UpgradeExportUtils {
public:
    ENGINE_NESTED_ENUM(Platform, int32_t, Unknown = 0, Windows = 1, Android = 2, IOS = 3)

    // One shop that the game is built for. The passwords of its key store come from the environment of the build.
    struct ChannelData {
        std::string key, identifier, companyName, productName, icon, splash, pluginFolder, keystoreName, keyaliasName;
        ENGINE_RECORD(ChannelData, key, identifier, companyName, productName, icon, splash, pluginFolder, keystoreName,
                      keyaliasName)
        bool ExistIcon() const { return Exists(icon); }
        bool ExistSplash() const { return Exists(splash); }
        bool ExistKeystore() const { return Exists(keystoreName); }
        std::string KeystoreFile() const { return ms_ProjectPath + keystoreName; }
        static std::string KeystorePass();  // TOVENKAR_KEYSTORE_PASS
        static std::string KeyaliasPass();  // TOVENKAR_KEYALIAS_PASS
    };

    static inline std::string ms_ProjectPath;  // ends with "/"

    // --- Settings of the project. The first question for one writes its default.
    static void SetProjectParameter(const std::string& name, bool value);
    static bool GetProjectParameter(const std::string& name, bool defaultValue = false);
    static bool GetAuditMode() { return GetProjectParameter("AuditMode"); }  // clients don't take this version
    static void SetChannel(const std::string& channel);
    static std::string GetChannel();
    static void SetPlatform(Platform platform);
    static Platform GetPlatform();
    static bool IsAutoPack();
    // Switches that the game comes with, in lower case.
    static void SetSwitchParameter(const std::string& name, const std::string& value);
    static std::string GetSwitchParameter(const std::string& name, const std::string& defaultValue);
    static std::string GetUpgradeMode() { return GetSwitchParameter("UpgradeMode", "program"); }

    // --- Channels
    static std::string ConvertSuffix(const std::string& channel);              // "_mi"
    static std::string GetChannelDefineSymbol(const std::string& channel);     // "CHANNEL_MI"
    static std::string GetNoChannelDefineSymbols(const std::string& symbols);  // of a list like "A;CHANNEL_MI;B"
    static std::vector<std::string> GetChannelAliasNames();
    static Engine::OrderedMap<std::string, ChannelData> LoadChannels();

    // --- Places
    static std::string GetPlatformName(Platform platform);
    static std::string GetBundlesOutputPath(Platform platform) { return Output("BundlesOutput/", platform) + "/"; }
    static std::string GetPatchOutputPath(Platform platform) { return Output("PatchOutput/", platform) + "/"; }
    static std::string GetVerifyOutputPath(Platform platform) { return Output("VerifyOutput/", platform) + "/"; }
    static std::string GetVersionBundlesOutputPath();  // with the number of the resources
    static std::string GetBuildOutputPath() { return Output("BuildResult/", GetPlatform()); }
    static std::string GetBuildOutputName();
    static std::string GetAddressRemoteBuildOutput();  // empty when the build has none
    static std::vector<std::string> GetBundleMajorFiles();
    static bool IsIgnoreBundleFile(std::string_view filename);

    // --- Versions
    static std::string GetClientVersion();
    static std::string GetResourceVersion();
    static void IncreaseResourceVersion();

    // A new version, of all that lies in the project's folder "Update/": docs/updates.md.
    static bool Publish();

    // --- Bundles
    // One for each file below "Update/", which lies there as content does.
    static void BuildBundles();
    // From the listing that lies beside the bundles, a line for each fact:
    //     bundle:assets/ui/button.xml,1f2e
    //     needs:assets/ui/theme.xml
    //     asset:UI/Button.xml
    // With deepDepend, what a bundle needs needs again counts, too. None without a listing.
    static std::shared_ptr<BundleManifest> LoadEngineManifest(Platform platform, bool deepDepend);
    static void WriteManifestFile(const BundleManifest* manifest, Platform platform);
    static void ClearBuildOutput();
    static void ClearAddressRemoteBuildOutput();
    static void CopyBundlesToVersionFolder();

    // --- What the patch server hands out; VersionComparer.h and UpgradeConfigUtils.h read it. False, with a line in
    // the log and nothing written, when a file or a setting is missing.
    static void CreateControlFile();
    static bool CreateAddressVersionFile();
    static bool CreateMajorVersionFile();
    static void CreateVersionVerifyFile();

private:
    static bool Exists(const std::string& file);
    static std::string Output(const char* folder, Platform platform) {
        return ms_ProjectPath + folder + GetPlatformName(platform);
    }
};

}  // namespace Varnok
