#pragma once

#include <memory>
#include <optional>

#include "game/Basics/Text/XmlRows.h"

namespace Varnok {

ENGINE_ENUM(BehaviorTagType, int32_t, Root = 0, Service, Selector, Sequence, Parallel, BlackboardCondition, Condition,
            Action, StateAction, WaitUntilEnded, WaitForCondition, Wait, Observer, Succeeder, Failer, DebugAction)

// A node of a behaviour tree, as its file describes it.
struct BehaviorParseNode {
    BehaviorTagType Tag = BehaviorTagType::Root;
    std::string ActionData;  // of actions and waits
    std::vector<std::shared_ptr<BehaviorParseNode>> Children;
    XmlFields Parameters;

    bool IsEmptyOfParameters() const { return Parameters.empty(); }
    bool IsEmptyOfChildren() const { return Children.empty(); }
};

// The older reader of XML: tables by text or number, whose fields may carry a type suffix, tables of records, and
// behaviour trees:
//     <trees><row><id>3</id><tree><selector><condition
//     key="near"/><action>Attack</action></selector></tree></row></trees>
// Threads other than the main one pass false for mainThread; they see the loose resources only.
class XmlParser {
public:
    using BehaviorMap = Engine::OrderedMap<int32_t, std::shared_ptr<BehaviorParseNode>>;

    // Empty, or none, after a line in the log.
    static std::string LoadText(const std::string& filename, bool mainThread);
    static std::optional<Engine::Xml> Load(const std::string& filename, bool mainThread);
    static std::optional<Engine::Xml> LoadXmlBySecurity(std::string_view xml);

    // Rows with an empty key, or with the key 0, are left out.
    static XmlMap<std::string> LoadStringMap(const Engine::Xml& xml);
    static bool LoadStringMap(const std::string& filename, XmlMap<std::string>& map, bool mainThread);

    // These two throw std::runtime_error for a key that isn't a number; `src` names the source in messages.
    static XmlMap<int32_t> LoadIntMap(const Engine::Xml& xml, const std::string& src);
    static BehaviorMap LoadBehaviorMap(const Engine::Xml& xml, const std::string& src);
    // These log it and answer false.
    static bool LoadIntMap(const std::string& filename, XmlMap<int32_t>& map, bool mainThread);
    static bool LoadBehaviorMap(const std::string& filename, BehaviorMap& map, bool mainThread);

    static void LoadBehaviorChild(const Engine::Xml& xml, BehaviorParseNode& node);

    // Adds the records of a file to the map; those that are there stay. The field "key" gets the key.
    template <class T>
    static bool LoadFileMap(const std::string& filename, Engine::OrderedMap<std::string, T>& map) {
        const auto rows = LoadFileRows(filename);
        if (!rows) return false;
        for (const auto& [key, row] : *rows) {
            if (map.contains(key))
                WarnOfRecord(filename, key);
            else
                FillXmlRecord(row, "key", key, T::Fields().All(), &map[key]);
        }
        return true;
    }

private:
    static std::optional<XmlMap<std::string>> LoadFileRows(const std::string& filename);
    static void WarnOfRecord(const std::string& filename, const std::string& key);
};

}  // namespace Varnok
