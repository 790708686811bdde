#pragma once

#include <functional>
#include <map>
#include <memory>

#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Text/JsonTable.h"

// JSON tables by name. A table stays in memory until its name is removed; who has made rows of it does that. Main
// thread only. Where there is no table, the answer is none; a text that is no table throws, as JsonTable does.
namespace Varnok {

using JsonTableRef = std::shared_ptr<const JsonTable>;

// Assets: "Audio" is at the address "Audio.json".
class JsonAddressParser {
public:
    // None after a failure.
    using LoadFunc = std::function<void(const JsonTableRef& json)>;

    static JsonTableRef GetSync(const std::string& key);
    static bool TryGetSync(const std::string& key, JsonTableRef& json) { return (json = GetSync(key)) != nullptr; }
    // Within the call when the table is there already, else in a later frame.
    static void GetAsync(const std::string& key, LoadFunc loaded);
    // Forgets the table and who waits for it.
    static void Remove(const std::string& key);
    static void ClearAwait(const std::string& key) { ms_Awaits.erase(key); }
    static void ClearAwaits() { ms_Awaits.clear(); }
    static void Clear();
    static void Exit() { Clear(); }

private:
    static void HandleAwait(const std::string& key, const JsonTableRef& json);
    static inline std::map<std::string, std::vector<LoadFunc>> ms_Awaits;
    static inline std::map<std::string, JsonTableRef> ms_Elements;
};

// What the two parsers of files have in common: they differ in where Self::Load finds a text.
template <class Self>
class JsonFileParser {
public:
    static JsonTableRef Get(const std::string& name) {
        if (!ms_Elements.contains(name)) LoadJsonFile(name + ".json");
        const auto found = ms_Elements.find(name);
        return found == ms_Elements.end() ? nullptr : found->second;
    }
    static bool TryGet(const std::string& name, JsonTableRef& json) { return (json = Get(name)) != nullptr; }
    static void Remove(const std::string& name) { ms_Elements.erase(name); }
    // The table is kept under the plain name: "Data/Hero.json" as "Hero".
    static void LoadJsonFile(const std::string& name) {
        const std::string base = FileUtils::GetFilenameWithoutExtension(name);
        if (const std::string text = Self::Load(name, base); !text.empty())
            ms_Elements[base] = std::make_shared<JsonTable>(base, text);
    }

private:
    static inline std::map<std::string, JsonTableRef> ms_Elements;
};

// What comes with the game below "Data/".
class JsonConfigParser : public JsonFileParser<JsonConfigParser> {
    friend class JsonFileParser<JsonConfigParser>;
    static std::string Load(const std::string& name, const std::string& base);
};

// A downloaded table counts first, then the one among the loose resources.
class JsonParser : public JsonFileParser<JsonParser> {
    friend class JsonFileParser<JsonParser>;
    static std::string Load(const std::string& name, const std::string& base);
};

}  // namespace Varnok
