/*
 * Loads JSON tables by name and keeps the finished ones, so that later requests share them.
 * JsonAddressParser takes them from assets, at once or through callbacks that wait in ms_Awaits
 * until a load ends; the two Load functions at the end only find texts, and JsonFileParser makes
 * and stores the tables. Tables are handed out as shared pointers, so one that is removed here
 * lives on with whoever still holds it.
 */
#include "game/Basics/Text/JsonParsers.h"

#include "game/Basics/Assets/AddressManager.h"
#include "game/Basics/Assets/AssetTexts.h"
#include "game/Basics/Settings/SystemConfig.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using Engine::Ref;
using Engine::TextAsset;

JsonTableRef JsonAddressParser::GetSync(const std::string& key) {
    if (key.empty()) return nullptr;
    if (const auto found = ms_Elements.find(key); found != ms_Elements.end()) return found->second;
    const std::string name = key + ".json";
    Engine::AssetHandle<TextAsset> handle;
    const Ref<TextAsset> asset = AddressManager::LoadAssetSync<TextAsset>(name, handle);
    if (!asset) {
        LogManager::Error("JsonAddressParser sync load json file failed: " + name);
        return nullptr;
    }
    if (asset->Text.empty()) return nullptr;
    // The table is built before the map gets its entry, so a text that throws leaves no empty
    // entry behind.
    auto& table = ms_Elements[key] = std::make_shared<JsonTable>(key, asset->Text);
    LogManager::Debug("JsonAddressParser sync load json file succeeded: " + name);
    return table;
}

void JsonAddressParser::GetAsync(const std::string& key, LoadFunc loaded) {
    if (!loaded || key.empty()) return;
    // The callback gets its own reference, which keeps the table alive even if it removes this
    // key.
    if (const auto found = ms_Elements.find(key); found != ms_Elements.end())
        return loaded(JsonTableRef(found->second));
    // Queued before the load starts, so that the answer finds it. The first load of a key to end
    // serves all who wait by then.
    ms_Awaits[key].push_back(std::move(loaded));
    AddressManager::LoadAssetAsync<TextAsset>(
        key + ".json",
        AddressManager::AssetCall<TextAsset>([key](const Ref<TextAsset>& asset, const Engine::AssetHandle<TextAsset>&) {
            // Stays none for a missing asset, an empty text or a caught exception, and the waiting
            // callbacks are still told.
            JsonTableRef table;
            try {
                if (!asset)
                    LogManager::Error("JsonAddressParser async load json file failed: " + key + ".json");
                else if (!asset->Text.empty())
                    table = std::make_shared<JsonTable>(key, asset->Text);
            } catch (const std::exception& e) {
                LogManager::Except(e, "JsonAddressParser async load json file failed: " + key + ".json");
            }
            if (table) {
                // Stored before the callbacks run, so that they can already get it by key.
                ms_Elements[key] = table;
                LogManager::Debug("JsonAddressParser async load json file succeeded: " + key + ".json");
            }
            HandleAwait(key, table);
        }));
}

void JsonAddressParser::HandleAwait(const std::string& key, const JsonTableRef& json) {
    // The list is taken out of the map first: a callback may then ask for the same key again or
    // remove it without disturbing this loop.
    const auto waiting = ms_Awaits.extract(key);
    if (!waiting) return;
    for (const LoadFunc& loaded : waiting.mapped()) Engine::Guarded("JsonAddressParser " + key, [&] { loaded(json); });
}

// Callbacks that still wait are dropped without being called.
void JsonAddressParser::Remove(const std::string& key) {
    ms_Elements.erase(key);
    ms_Awaits.erase(key);
}

void JsonAddressParser::Clear() {
    ms_Awaits.clear();
    ms_Elements.clear();
}

// An empty text means none: the caller stores nothing, and the next Get tries again.
std::string JsonConfigParser::Load(const std::string& name, const std::string& base) {
    std::string text = FileUtils::LoadResourceText(SystemConfig::RESOURCES_DATA_FOLDER + base);
    if (!text.empty()) LogManager::FormatInfo("JsonConfigParser load file( {0} ) finish.", name);
    return text;
}

std::string JsonParser::Load(const std::string& name, const std::string& base) {
    // `base` has no extension, so "Data/Hero.json" is looked for as "Json/Hero" in the cache
    // folder. An empty file there counts as missing and leads on to the resources.
    const std::string cached = SystemConfig::CacheFolder() + "Json/" + base;
    std::string text = FileUtils::LoadFileText(cached);
    if (!text.empty()) {
        LogManager::FormatInfo("JsonParser load cache json file( {0} ) finish.", cached);
        return text;
    }
    text = FileUtils::LoadText(FileUtils::GetFilename(name));
    if (!text.empty()) LogManager::FormatDebug("JsonParser load resource json file( {0} ) finish.", name);
    return text;
}

}  // namespace Varnok
