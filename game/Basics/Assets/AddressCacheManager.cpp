/*
 * Keeps one instance of each numbered template and answers requests with it or with a clone. A
 * request for a missing number starts one load, and later requests for that number join its queue
 * until the load ends and answers them all. LoadSync and Preload fill the same store without
 * answering anyone. Clear empties store and queues and makes loads under way outdated.
 */
#include "game/Basics/Assets/AddressCacheManager.h"

#include "engine/Core/Numbers.h"
#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

using Engine::Ref;
using Engine::SceneObject;

struct Waiting {
    AddressCacheManager::Call Call;
    bool Origin;
};
std::string s_prefix = "Cache", s_postfix = SystemConfig::TEMPLATE_EXTENSION;
std::map<int32_t, Ref<SceneObject>> s_templates;
// A number has an entry exactly while a load from Request is under way for it, so the entry also
// serves as the mark of that load.
std::map<int32_t, std::vector<Waiting>> s_waiting;  // of loads under way
// Goes up with each Clear; a load remembers the value from its start to see whether it is
// outdated.
int32_t s_clearings = 0;

void Answer(const Waiting& waiting, const Ref<SceneObject>& found) {
    Engine::Guarded("AddressCacheManager",
                    [&] { waiting.Call(!found || waiting.Origin ? found : Engine::Clone(*found)); });
}

bool Keep(int32_t id, const Ref<Engine::Template>& source) {
    // Only the first root is kept. A template without roots counts as a failed load.
    if (source && !source->Roots().empty()) s_templates[id] = source->Instantiate().front();
    return s_templates.contains(id);
}

Engine::Routine LoadAll(std::vector<int32_t> ids, Engine::Delegate<void()> finished,
                        Engine::Delegate<void(int32_t, int32_t)> progress) {
    // With this wait no callback comes before Preload has returned.
    co_yield Engine::Wait::Frame();
    for (size_t i = 0; i < ids.size(); ++i) {
        AddressCacheManager::LoadSync(ids[i]);
        // Counts numbers passed, not templates loaded: three ids give 1 of 3, 2 of 3 and 3 of 3
        // even if one of them fails.
        if (progress) progress(static_cast<int32_t>(i + 1), static_cast<int32_t>(ids.size()));
        co_yield Engine::Wait::Frame();
    }
    if (finished) finished();
}

}  // namespace

void AddressCacheManager::Initialize() {
    if (const GlobalData* global = GlobalDataManager::Instance().GetCommonData())
        SetCacheParameters(global->addressCachePrefix, global->addressCachePostfix);
}

void AddressCacheManager::SetCacheParameters(std::string prefix, std::string postfix) {
    s_prefix = std::move(prefix);
    s_postfix = std::move(postfix);
}

std::string AddressCacheManager::ConvertName(int32_t id) {
    return s_prefix + std::to_string(id) + s_postfix;
}

int32_t AddressCacheManager::ConvertID(const std::string& name) {
    return ConvertID(name, s_prefix);
}

int32_t AddressCacheManager::ConvertID(const std::string& name, std::string_view prefix) {
    // "Cache12.xml" becomes "Cache12", then "12", then 12. Anything left besides the number, such
    // as a different prefix, makes the parse fail.
    const std::string number = Engine::Replace(FileUtils::GetFilenameWithoutExtension(name), prefix, "");
    const auto id = Engine::Parse<int32_t>(number);
    if (!id) throw std::invalid_argument(name + " has no number");
    return *id;
}

void AddressCacheManager::Request(int32_t id, Call call, bool origin) {
    // Such a request is dropped silently: no log and no answer.
    if (id <= 0 || !call) return;
    if (const auto found = s_templates.find(id); found != s_templates.end())
        return Answer({std::move(call), origin}, found->second);
    // Has to be asked before the next line, which creates the entry.
    const bool loading = s_waiting.contains(id);
    s_waiting[id].push_back({std::move(call), origin});
    if (loading) return;
    const std::string address = ConvertName(id);
    AddressManager::LoadAssetAsync<Engine::Template>(
        address, [id, address, clearings = s_clearings](const Ref<Engine::Template>& source, const auto&) {
            // After a Clear the same number may have been requested again. Without this test the
            // old load would answer the queue that belongs to the new one.
            if (clearings != s_clearings) return;
            if (Keep(id, source))
                LogManager::Debug("AddressCacheManager load asset( " + address + " ) succeeded.");
            else
                LogManager::Error("AddressCacheManager load asset( " + address + " ) failed.");
            // The queue is taken out before anyone is answered, so a callback that requests the
            // same number again doesn't add to the list being walked.
            const auto waiting = s_waiting.extract(id);
            const auto found = s_templates.find(id);
            for (const Waiting& one : waiting.mapped())
                Answer(one, found == s_templates.end() ? Ref<SceneObject>() : found->second);
        });
}

void AddressCacheManager::LoadSync(int32_t id) {
    // A number that Request is loading is left to that load, so its template may still be missing
    // on return.
    if (id < 1 || s_templates.contains(id) || s_waiting.contains(id)) return;
    const std::string address = ConvertName(id);
    Engine::AssetHandle<Engine::Template> handle;
    if (Keep(id, AddressManager::LoadAssetSync<Engine::Template>(address, handle)))
        LogManager::Debug("AddressCacheManager sync cache( " + address + " ) succeeded.");
}

void AddressCacheManager::Preload(const Ref<Engine::Component>& host, const std::vector<int32_t>& ids,
                                  Engine::Delegate<void()> finished,
                                  Engine::Delegate<void(int32_t, int32_t)> progress) {
    if (host && !ids.empty()) {
        host->StartRoutine(LoadAll(ids, std::move(finished), std::move(progress)));
        return;
    }
    // Without a host or ids nothing is loaded, and both callbacks come within the call as if all
    // were done.
    if (progress) progress(1, 1);
    if (finished) finished();
}

void AddressCacheManager::RemoveCache(int32_t id) {
    // A load under way isn't stopped and stores the template again when it ends.
    s_templates.erase(id);
}

void AddressCacheManager::Clear() {
    ++s_clearings;
    s_waiting.clear();
    s_templates.clear();
}

}  // namespace Varnok
