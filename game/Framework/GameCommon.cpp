/*
 * Builds the paths of game updates, starts framework events by name, downloads data, and turns
 * resources into scene objects, templates or byte buffers. The version texts in the header feed
 * the path helpers, which build on each other up to MakeUpdatePath. Object creation runs in
 * layers: LoadUIPrefabs calls the CreateObject with a parent, and that one calls the CreateObject
 * without. The class has no instance state, only a few public static settings that later calls
 * read afresh.
 */
#include "game/Framework/GameCommon.h"

#include <filesystem>

#include "engine/Assets/Assets.h"
#include "engine/Core/Codecs.h"
#include "engine/Core/Numbers.h"
#include "engine/Core/Time.h"
#include "engine/Files/Files.h"
#include "engine/Files/Folders.h"
#include "engine/Net/Http.h"
#include "engine/Platform/Platform.h"
#include "engine/Platform/Services.h"
#include "game/Framework/Actors/EventCenter.h"
#include "game/Framework/LOG.h"

using namespace Engine;
using Logic::EventCenter;

namespace {

// Empty content still gives a buffer; only missing content gives null, logged with the given text.
std::shared_ptr<DataBuffer> BufferOf(std::optional<std::string> bytes, const std::string& problem) {
    if (bytes) return std::make_shared<DataBuffer>(std::move(*bytes));
    LOG::logError(problem);
    return nullptr;
}

}  // namespace

std::string GameCommon::DownloadAddr() {
    return ResourcesAddress() + UpdatePath() + "/" + BigVersion() + "/" + UpdateVersion() + "/";
}
std::string GameCommon::MakeUpdateBigVersionPath() {
    return "../../" + UpdatePath() + "/" + BigVersion() + "/";
}

// The base path doesn't need the version file. Otherwise a make_version.txt holding 003 gives
// ../../Android/2.11/003/, and without a valid version the result is ../../Error/, not an empty
// text.
std::string GameCommon::MakeUpdatePath(bool bBasePath) {
    if (bBasePath) return "../../ResourceAnd/" + BigVersion() + "/";
    const std::string version = ReadMakeUpdateVersion();
    if (!version.empty()) return MakeUpdateBigVersionPath() + version + "/";
    LOG::logError("No exist update version file, Must create and set update version");
    return "../../Error/";
}

std::string GameCommon::ReadMakeUpdateVersion() {
    const std::string path = (Content::Folder() / MakeUpdateBigVersionPath() / "make_version.txt").string();
    const auto content = Files::Read(path);
    if (!content) {
        LOG::logError("Make version file no exsit : " + path + ", need create file and set make version, Examples 001");
        return {};
    }
    const std::string text(Trim(*content));
    // The text is returned, not the number, so 001 keeps its zeros in the folder name. What
    // doesn't parse counts as 0 and is refused.
    if (Parse<int32_t>(text).value_or(0) > 0) return text;
    LOG::logError("Make version file no exsit : " + path + ", " + text + " must > 0");
    return {};
}

// For 2.11.5 the first two parts join to 2.11, which equals BigAndVersion; the third part is not
// compared. A text of fewer than three parts, such as 2.11, is refused without a log line.
bool GameCommon::CheckBigVersion(std::string_view serverVersion) {
    const auto parts = Split(serverVersion, ".");
    if (parts.size() < 3) return false;
    const std::string version = std::string(parts[0]) + "." + std::string(parts[1]);
    if (version != BigAndVersion) LOG::log("Server ver " + version + "!= Now ver " + BigAndVersion);
    return version == BigAndVersion;
}

void GameCommon::CheckStartLogic(std::string logicName, Value param) {
    const size_t clone = logicName.find("(Clone)");
    // A name that begins with the mark stays as it is, so it can't become empty here.
    if (clone != std::string::npos && clone > 0) logicName = Replace(logicName, "(Clone)", "");
    if (!EventCenter::Instance || !EventCenter::Instance->ExistEventFactory(logicName))
        return LOG::logWarn("No exist logic : " + logicName);
    const auto logic = EventCenter::Start(logicName);
    if (!logic) return LOG::logError("Logic start is null : " + logicName);
    LOG::log("Logic start  : " + logicName);
    // PARAM has to be set before Do, so that the event finds it when it runs.
    logic->set("PARAM", std::move(param));
    logic->Do();
}

Task<std::optional<std::string>> GameCommon::HttpRequest(std::string url) {
    const Completion<> finished;
    const auto call = Http::Send({.Url = url, .OnFinished = [finished](const HttpCall&) { finished.Settle(); }});
    const Task<> wait = finished.Wait();
    co_await wait;
    const HttpResponse& response = call->Response();
    // A finished call can still carry a refusal: status 404 ends here, with 404 as the reason when
    // the call has no error text of its own.
    if (call->State() != HttpState::Finished || response.Status >= 400) {
        const std::string reason = call->Error().empty() ? std::to_string(response.Status) : call->Error();
        LOG::logError("Error = " + reason + " : " + url);
        co_return std::nullopt;
    }
    // An empty body changes only the log line: the caller gets an empty text, while nullopt stands
    // for a failed request.
    LOG::log(response.Body.empty() ? "Download fail , url : " + url : "Download ok : >>> url : " + url);
    co_return response.Body;
}

// The time is looked at only after a failed check, so the wait can outlast the limit. With 100 and
// 250, checks fall at about 0, 100, 200 and 300 ms, and false comes back at 300. A limit of 0
// still allows one check.
Task<bool> GameCommon::LoopCheck(int32_t onceMilSec, int32_t overMilSec, LoopCheckFun loopFun) {
    const int64_t start = Time::RealMilliseconds();
    while (!loopFun()) {
        if (Time::RealMilliseconds() - start >= overMilSec) co_return false;
        const Task<> pause = Tasks::Delay(onceMilSec);
        co_await pause;
    }
    co_return true;
}

Ref<SceneObject> GameCommon::FindObject(const Ref<SceneObject>& parentObject, std::string_view targetObjName) {
    if (!parentObject || parentObject->Name() == targetObjName) return parentObject;
    return parentObject->FindAnywhere(targetObjName);
}

Ref<SceneObject> GameCommon::LoadUIPrefabs(const std::string& name, const Ref<SceneObject>& parent) {
    const auto object = CreateObject(msUIPrefabPath + name, parent);
    if (object)
        object->SetName(name);
    else
        EventCenter::Log(LOG_LEVEL::WARN, "this prefab is not exist>" + name);
    return object;
}

Ref<SceneObject> GameCommon::CreateObject(const std::string& name, const Ref<SceneObject>& parent) {
    if (!parent) {
        EventCenter::Log(LOG_LEVEL::ERROR, "No exist gameobject parentObj when create " + name);
        return {};
    }
    const auto object = CreateObject(name);
    if (!object) return {};
    object->SetParent(parent.Get(), false);
    // Set after SetParent, because local values are relative to the parent. The rotation isn't
    // reset here.
    object->SetLocalPosition({0, 0, 0});
    object->SetLocalScale({1, 1, 1});
    return object;
}

Ref<SceneObject> GameCommon::CreateObject(const std::string& name) {
    try {
        return Assets::InstantiateNow(name + std::string(Assets::TemplateExtension));
    } catch (const std::exception& error) {
        // The exception becomes a null reference, so callers need to test for null only.
        LOG::logError("Load prefab fail >" + name + ", " + error.what());
        return {};
    }
}

Ref<Template> GameCommon::LoadFromBundle(const std::string& bundlePath, const std::string& bundleName,
                                         const std::string& resName) {
    const std::string bundle = bundlePath + "/" + bundleName;
    // Tells a bundle that is missing or empty from one that merely lacks the template, which is
    // reported further down.
    if (Content::List(bundle).empty()) {
        const std::string problem = "XXX: ab 1 load fail : " + bundleName;
        LOG::DebugUI(problem, true);
        LOG::logError(problem);
        return {};
    }
    const auto found =
        Assets::LoadNow<Template>(bundle + "/" + resName + std::string(Assets::TemplateExtension)).Result();
    if (!found) LOG::logError("No exist : " + resName + " in bunlde " + bundle);
    return found;
}

std::shared_ptr<DataBuffer> GameCommon::LoadData(const std::string& resName) {
    return BufferOf(Content::Read(resName), "No exist resource " + resName);
}

std::shared_ptr<DataBuffer> GameCommon::LoadLuaData(const std::string& resName) {
    const std::string path = MakeGamePathFileName("LuaCode/" + resName + ".lua");
    const auto buffer = BufferOf(Files::Read(path), "No exist resource : " + path);
    // Moves the position to the end of the script, which LoadData doesn't do; code that depends on
    // the position can't treat the two buffers alike.
    if (buffer) buffer->seek(buffer->size());
    return buffer;
}

std::string GameCommon::MakeGamePathFileName(const std::string& strFileName) {
    return (RunOnWindow ? Content::Folder() : Files::PersistentFolder()).string() + "/" + strFileName;
}
std::string GameCommon::MakePathFileNameForWWW(const std::string& strFileName) {
    return "file://" + MakeGamePathFileName(strFileName);
}

void GameCommon::CreateDirctory(std::string path) {
    // Outside Windows a backslash is an ordinary character of a name, so a\b would become one
    // folder instead of two nested ones.
    std::replace(path.begin(), path.end(), '\\', '/');
    std::error_code error;
    std::filesystem::create_directories(path, error);
    if (error) LOG::logError("The folder " + path + " can't be created: " + error.message());
}

std::string GameCommon::MakeMD5(std::string_view scrData) {
    return Md5(scrData);
}
std::string GameCommon::MakeMD5(std::istream& stream) {
    // Takes the whole rest into memory before hashing, and leaves the stream at its end.
    return Md5(std::string(std::istreambuf_iterator<char>(stream), {}));
}

void GameCommon::RestartApplication() {
    Services::Call({Service::Device, "RestartApplication"});
    Platform::Quit();
}
