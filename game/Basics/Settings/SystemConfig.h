#pragma once

#include <optional>
#include <string>

#include "engine/Core/Type.h"

namespace Varnok {

// Keeps its value when it is given 0 or less.
class PositiveNumber {
public:
    PositiveNumber(int32_t value) : m_value(value) {}
    PositiveNumber& operator=(int32_t value) {
        if (value > 0) m_value = value;
        return *this;
    }
    operator int32_t() const { return m_value; }
    friend std::string ToText(PositiveNumber number) { return Engine::ToText(number.m_value); }
    friend bool FromText(std::string_view text, PositiveNumber& number);

private:
    int32_t m_value;
};

// The settings of this machine, as Config.xml keeps them.
struct LocalSetting {
    int32_t id = 0;
    PositiveNumber FrameRate = 60;
    PositiveNumber MaxEventCount = 1000;
    int32_t ResolutionWidth = 1920;
    int32_t ResolutionHeight = 1080;
    float MusicVolume = 0.5f;
    float SoundVolume = 1;
    ENGINE_RECORD(LocalSetting, id, FrameRate, MaxEventCount, ResolutionWidth, ResolutionHeight, MusicVolume,
                  SoundVolume)

    // Hand the volumes to whoever plays, and take them back.
    void SyncLoad() const;
    void SyncSave();
};

// Whoever plays music and sounds. Until he is there, the settings keep the volumes as they are.
class IVolumes {
public:
    virtual ~IVolumes() = default;
    virtual float MusicVolume() const = 0;
    virtual float SoundVolume() const = 0;
    virtual void SetVolumes(float music, float sound) = 0;
};

// Where the client keeps its files, its settings, and the servers it knows. Main thread only.
class SystemConfig {
public:
    // --- Folders, which end with "/". The game writes below the application folder only; the others are content.
    static std::string ApplicationFolder();
    static std::string CacheFolder() { return ApplicationFolder(); }
    static std::string ProjectFolder() { return {}; }  // only where the game is made
    static std::string StreamFolder();
    static std::string BundleResFolder();
    static std::string NoBundleResFolder();
    static std::string ModeResFolder();  // of bundles in release mode, else none
    static std::string InfoFolder();     // for what build tools write
    static std::string EditConfigFolder();
    static std::string EditAddressDataFolder();
    static std::string LocalBundlePath() { return StreamFolder() + BUNDLE_SUB_FOLDER; }
    static std::string ConfigFile() { return CacheFolder() + "Config.xml"; }
    static std::string ServerFile() { return CacheFolder() + "Server.txt"; }

    // --- Settings
    // Reads the settings anew; the servers follow with the first question for one.
    static bool Initialize();
    static void Exit() { SaveConfig(); }
    static LocalSetting& Setting();
    static void LoadConfig();
    static void SaveConfig();
    static void InitConfig();  // a fresh file
    static inline IVolumes* Volumes = nullptr;

    // --- Servers, numbered from 1
    static std::string GetServerIP(int32_t number);  // empty when it isn't known
    static int32_t GetServerPort(int32_t number);    // 0 when it isn't known
    static void LoadServerInfo();                    // once, until the next Initialize
    static bool UseHttp();                           // for the platform server; true once the servers are loaded

    static std::string GetClientVersion();

    // --- Names and pieces of paths
    static constexpr const char* EMPTY = "";
    static constexpr const char* PRIVACY_AGREEMENT = "PrivacyAgreement";  // in the preferences
    static constexpr const char* PASSPORT = "UserPassport";               // in the protected storage
    static constexpr const char* PASSWORD = "UserPassword";
    static constexpr const char* DEFAULT_SCENE = "Logo";
    static constexpr const char* NAMESPACE = "Varnok";
    static constexpr const char* NAMESPACE_DATA = "Varnok.Data";
    static constexpr const char* APPLICATION_FOLDER = "Varnok/";
    static constexpr const char* ADDRESS_DATA_FOLDER = "AddressData/";
    static constexpr const char* MANIFEST_FILENAME = "abManifest";
    static constexpr const char* SERVER_IP = "IP";
    static constexpr const char* SERVER_PORT = "Port";
    static constexpr const char* SERVER_SEPARATOR = ":";
    static constexpr const char* BUNDLE_HEAD = "file://";
    static constexpr const char* BUNDLE_EXTENSION = "";
    static constexpr const char* BUNDLE_DETAIL_EXTENSION = ".manifest";
    static constexpr const char* BUNDLE_TEMP_FOLDER = "Assets/TempBundle/";
    static constexpr const char* BUNDLE_SUB_FOLDER = "bundles/";
    static constexpr const char* RES_BUNDLE_FOLDER = "Bundle/Resources/";
    static constexpr const char* RES_NOBUNDLE_FOLDER = "NoBundle/Resources/";
    static constexpr const char* EDITOR_LUA_FOLDER = "LuaScripts/";
    static constexpr const char* BUILD_LUA_FOLDER = "AddressData/Lua/";
    static constexpr const char* EDITOR_LUA_EXTENSION = ".lua";
    static constexpr const char* BUILD_LUA_EXTENSION = ".bytes";
    static constexpr const char* RESOURCES_UI_FOLDER = "UI/";
    static constexpr const char* RESOURCES_CONFIG_FOLDER = "Config/";
    static constexpr const char* RESOURCES_DATA_FOLDER = "Data/";
    static constexpr const char* DATA_XML_FOLDER = "Data/Xml/";
    static constexpr const char* DATA_BEHAVIOR_FOLDER = "Data/Behavior/";
    static constexpr const char* DATA_ENTITYCONFIG_FOLDER = "EntityConfig/";
    static constexpr const char* DATA_BINARY_EXTENSION = ".bytes";
    static constexpr const char* DATA_TEXT_EXTENSION = ".txt";
    static constexpr const char* DATA_XML_EXTENSION = ".xml";
    static constexpr const char* DATA_JSON_EXTENSION = ".json";
    static constexpr const char* DATA_SO_EXTENSION = ".asset";
    static constexpr const char* DATA_TEX_TRANSPARENT_EXTENSION = ".png";
    static constexpr const char* DATA_TEX_OPAQUE_EXTENSION = ".jpg";
    // Scenes and object templates are XML files.
    static constexpr const char* SCENE_EXTENSION = ".xml";
    static constexpr const char* TEMPLATE_EXTENSION = ".xml";
};

}  // namespace Varnok
