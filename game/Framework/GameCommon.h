#pragma once

#include <istream>
#include <memory>
#include <optional>

#include "engine/Core/Task.h"
#include "engine/Scene/Template.h"
#include "game/Framework/Data/DataBuffer.h"

// Helpers of the framework. Failures are logged and answered with none, false or an empty text.
class GameCommon {
public:
    using LoopCheckFun = std::function<bool()>;

    static constexpr const char* BigAndVersion = "2.11";
    static inline std::string UpdateAndroidVersion = "001";
    static inline std::string msUIPrefabPath = "UI/Prefab/";
    static inline std::string AgeTipsUrl = "https://tovenkar.example/age-rating";
    static inline bool RunOnWindow = false;  // files lie in the content folder instead of the persistent one

    static std::string BigVersion() { return BigAndVersion; }
    static std::string UpdateVersion() { return UpdateAndroidVersion; }
    static std::string UpdatePath() { return "Android"; }
    static std::string Version() { return BigVersion() + "." + UpdateAndroidVersion; }
    static std::string ResourcesAddress() { return {}; }
    static std::string DownloadAddr();
    static std::string MakeUpdateBigVersionPath();
    static std::string MakeUpdatePath(bool bBasePath);
    // What stands in the file "make_version.txt"; a number above 0.
    static std::string ReadMakeUpdateVersion();
    // Whether the first two of three parts are those of this program.
    static bool CheckBigVersion(std::string_view serverVersion);

    // Does a framework event by name; "(Clone)" behind a name is ignored.
    static void CheckStartLogic(std::string logicName, Engine::Value param);
    static Engine::Task<std::optional<std::string>> HttpRequest(std::string url);
    // Calls the function, at least once, until it answers true or the time is over.
    static Engine::Task<bool> LoopCheck(int32_t onceMilSec, int32_t overMilSec, LoopCheckFun loopFun);

    // The parent itself, or the first one below it.
    static Engine::Ref<Engine::SceneObject> FindObject(const Engine::Ref<Engine::SceneObject>& parentObject,
                                                       std::string_view targetObjName);
    static Engine::Ref<Engine::SceneObject> LoadUIPrefabs(const std::string& name,
                                                          const Engine::Ref<Engine::SceneObject>& parent);
    static Engine::Ref<Engine::SceneObject> CreateObject(const std::string& name,
                                                         const Engine::Ref<Engine::SceneObject>& parent);
    static Engine::Ref<Engine::SceneObject> CreateObject(const std::string& name);
    // A bundle is a folder of templates.
    static Engine::Ref<Engine::Template> LoadFromBundle(const std::string& bundlePath, const std::string& bundleName,
                                                        const std::string& resName);
    static std::shared_ptr<DataBuffer> LoadData(const std::string& resName);
    static std::shared_ptr<DataBuffer> LoadLuaData(const std::string& resName);

    static std::string MakeGamePathFileName(const std::string& strFileName);
    static std::string MakePathFileNameForWWW(const std::string& strFileName);
    static void CreateDirctory(std::string path);

    static bool CompareBytes(std::string_view left, std::string_view right) { return left == right; }
    static std::string MakeMD5(std::string_view scrData);
    static std::string MakeMD5(std::istream& stream);  // of what is left of it

    // Ends the program after this frame; the device starts it again.
    static void RestartApplication();
};
