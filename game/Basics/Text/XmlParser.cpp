/*
 * Loads XML files into maps of rows keyed by text or number, and into behaviour trees. The
 * overloads that take a file name go through LoadMap, which fetches and parses the text, runs the
 * matching overload for a parsed element and turns its exceptions into a log line and false.
 * Callers of the overloads for parsed elements have to handle those exceptions themselves.
 * LoadFileRows goes its own way, with its own messages.
 */
#include "game/Basics/Text/XmlParser.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Unicode.h"
#include "game/Basics/Assets/AssetTexts.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Settings/SystemSwitch.h"
#include "game/Basics/Text/XmlAddressParser.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using Engine::Xml;

namespace {

// Throws rather than skipping, so a single bad key or id makes LoadMap give up the whole file.
int32_t ReadNumber(const std::string& text) {
    const auto number = Engine::Parse<int32_t>(text);
    if (!number) throw std::runtime_error("'" + text + "' is no number");
    return *number;
}

// Loads a file, reads it, and reports for the caller.
template <class Map, class Read>
bool LoadMap(const std::string& filename, bool mainThread, const char* failure, Map& map, Read&& read) {
    // Cleared before anything can fail, so that no failure leaves the caller with the rows of an
    // earlier load.
    map.clear();
    const auto xml = XmlParser::Load(filename, mainThread);
    if (!xml) {
        // Also reached when the file is there but is empty or isn't XML, since Load answers none
        // for these too.
        LogManager::Error("File not exist: " + filename);
        return false;
    }
    try {
        // The reader builds a map of its own, and only a finished one is assigned; after an
        // exception the caller's map is still empty.
        map = read(*xml);
        return true;
    } catch (const std::exception& e) {
        LogManager::FormatExcept(e, failure, filename);
        return false;
    }
}

}  // namespace

std::string XmlParser::LoadText(const std::string& filename, bool mainThread) {
    try {
        // Off the main thread the release switch isn't consulted. On it, the switch chooses
        // between the data file and a resource, which is asked for without the file's extension.
        // An exception ends as an empty text, which Load takes for a missing file.
        if (!mainThread) return FileUtils::LoadText(filename);
        return SystemSwitch::ReleaseMode()
                   ? FileUtils::LoadModeText(filename)
                   : FileUtils::LoadResourceText(FileUtils::GetFilePathWithoutExtension(filename));
    } catch (const std::exception& e) {
        LogManager::Except(e);
        return {};
    }
}

std::optional<Xml> XmlParser::Load(const std::string& filename, bool mainThread) {
    const std::string text = LoadText(filename, mainThread);
    return text.empty() ? std::nullopt : LoadXmlBySecurity(text);
}

std::optional<Xml> XmlParser::LoadXmlBySecurity(std::string_view xml) {
    return XmlAddressParser::LoadSecurity(xml);
}

XmlMap<std::string> XmlParser::LoadStringMap(const Xml& xml) {
    XmlMap<std::string> map;
    ReadXmlRows(xml, {.TellsEmptyRows = false}, map, [](const std::string& text) {
        const std::string key(Engine::Trim(text));
        // A blank key or "0" is answered with no key. LoadIntMap differs: there 0 is passed on as
        // a key, and a blank one throws.
        return key.empty() || key == "0" ? std::nullopt : std::optional(key);
    });
    return map;
}

bool XmlParser::LoadStringMap(const std::string& filename, XmlMap<std::string>& map, bool mainThread) {
    return LoadMap(filename, mainThread, "Load String Map File( {0} ) Exception!", map,
                   [](const Xml& xml) { return LoadStringMap(xml); });
}

XmlMap<int32_t> XmlParser::LoadIntMap(const Xml& xml, const std::string& src) {
    XmlMap<int32_t> map;
    ReadXmlRows(xml, {.Source = src, .TypeSuffixes = true}, map,
                [](const std::string& text) { return std::optional(ReadNumber(text)); });
    return map;
}

bool XmlParser::LoadIntMap(const std::string& filename, XmlMap<int32_t>& map, bool mainThread) {
    return LoadMap(filename, mainThread, "Load Int Map File( {0} ) Exception!", map,
                   [&](const Xml& xml) { return LoadIntMap(xml, filename); });
}

// --- Behaviour trees

XmlParser::BehaviorMap XmlParser::LoadBehaviorMap(const Xml& xml, const std::string& src) {
    BehaviorMap map;
    int number = 0;
    for (const Xml& row : xml.Children) {
        // Counted from 1 and before the check, so rows that are passed over count as well.
        const std::string place = " in row NO." + std::to_string(++number) + " of " + src;
        if (row.Children.size() != 2) {
            LogManager::Warning((row.Children.empty() ? "Behavior empty row" : "Behavior row is not equal 2") + place);
            continue;
        }
        // The id is taken by its place as the first element, whatever its name.
        const int32_t id = ReadNumber(row.Children[0].Text);
        const Xml& tree = row.Children[1];
        // The first tree under an id stays. A row whose tree was refused never entered the map, so
        // a later row may still use its id.
        if (map.contains(id)) {
            LogManager::FormatWarning("Behavior Key {0} already exist, in {1}.", id, src);
        } else if (tree.Name != "tree" || tree.Children.empty()) {
            LogManager::FormatWarning("Behavior Key {0} Tag {1} is not tree, in {2}.", id, tree.Name, src);
        } else {
            // The root is an empty wrapper with one child, which is filled from the first element
            // inside the tree. Further elements beside that one aren't read.
            auto root = std::make_shared<BehaviorParseNode>();
            root->Children.push_back(std::make_shared<BehaviorParseNode>());
            LoadBehaviorChild(tree.Children.front(), *root->Children.front());
            map.Add(id, std::move(root));
        }
    }
    return map;
}

bool XmlParser::LoadBehaviorMap(const std::string& filename, BehaviorMap& map, bool mainThread) {
    return LoadMap(filename, mainThread, "Load Behavior Map File( {0} ) Exception!", map,
                   [&](const Xml& xml) { return LoadBehaviorMap(xml, filename); });
}

void XmlParser::LoadBehaviorChild(const Xml& xml, BehaviorParseNode& node) {
    for (const auto& [name, value] : xml.Attributes)
        node.Parameters[std::string(Engine::Trim(name))] = Engine::Trim(value);

    const auto& tags = EnumNamesOf(BehaviorTagType()).Entries();
    // The search starts at the second entry, so an element named like the first one counts as
    // unknown. The enumeration needs at least one entry for this to be valid.
    const auto tag = std::find_if(tags.begin() + 1, tags.end(),
                                  [&](const auto& entry) { return Engine::EqualsIgnoringCase(entry.Name, xml.Name); });
    if (tag == tags.end()) {
        // An unknown element keeps its node, with the default tag, its parameters and its
        // children, so the tree's shape is preserved.
        LogManager::FormatWarning("The Unknown Node <{0}>", xml.Name);
    } else {
        node.Tag = static_cast<BehaviorTagType>(tag->Value);
        switch (node.Tag) {
            // Only these tags take the element's text; for the others it is dropped.
            case BehaviorTagType::Action:
            case BehaviorTagType::StateAction:
            case BehaviorTagType::Wait:
            case BehaviorTagType::DebugAction: node.ActionData = Engine::Trim(xml.Text); break;
            default: break;
        }
    }
    // Each child is appended empty and then filled, which keeps the order of the file. The
    // recursion goes as deep as the elements are nested.
    for (const Xml& child : xml.Children)
        LoadBehaviorChild(child, *node.Children.emplace_back(std::make_shared<BehaviorParseNode>()));
}

// --- Records

std::optional<XmlMap<std::string>> XmlParser::LoadFileRows(const std::string& filename) {
    if (filename.empty()) {
        LogManager::Error("XmlParser load data map failure, filename is null!");
        return {};
    }
    try {
        const std::string text = FileUtils::LoadFileText(filename);
        if (text.empty()) {
            LogManager::FormatError("XmlParser load data map failure, file( {0} ) content is null!", filename);
            return {};
        }
        // Parsed directly and not through LoadXmlBySecurity, so a syntax error arrives in the
        // handler below and is logged with the file name. A file without rows gives an empty map,
        // which differs from the none of a failure.
        return LoadStringMap(Xml::Parse(text));
    } catch (const std::exception& e) {
        LogManager::FormatExcept(e, "XmlParser load file( {0} ) exception!", filename);
        return {};
    }
}

void XmlParser::WarnOfRecord(const std::string& filename, const std::string& key) {
    LogManager::FormatWarning("XmlParser load file( {0} ) repeat to add map data: {1}", filename, key);
}

}  // namespace Varnok
