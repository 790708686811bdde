/*
 * Turns XML text into tables of rows or single records, and records back into XML. Loading fetches
 * a text, parses it, then fills a map or the fields of an object. Exceptions from parsing, and
 * those from filling a map through Fill, are logged here and become none or false; FillMap called
 * directly lets them through.
 */
#include "game/Basics/Text/XmlAddressParser.h"

#include "game/Basics/Assets/AssetTexts.h"
#include "game/Basics/Assets/FileUtils.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using Engine::Xml;

std::optional<Xml> XmlAddressParser::LoadSecurity(std::string_view xml) {
    try {
        return Xml::Parse(xml);
    } catch (const std::exception& e) {
        LogManager::Except(e);
        return {};
    }
}

std::optional<Xml> XmlAddressParser::LoadModeText(const std::string& filename) {
    // An empty text is answered before the parser sees it, so it puts no parse error in the log;
    // Fill then reports the source as missing.
    const std::string text = FileUtils::LoadModeText(filename);
    return text.empty() ? std::nullopt : LoadSecurity(text);
}

std::optional<Xml> XmlAddressParser::LoadAddressText(const std::string& key) {
    const std::string text = FileUtils::LoadAddressText(key);
    return text.empty() ? std::nullopt : LoadSecurity(text);
}

template <class K>
void XmlAddressParser::FillMap(const Xml& xml, XmlMap<K>& map) {
    map.clear();
    ReadXmlRows(xml, {.RepeatsAreErrors = true}, map, [](const std::string& text) {
        K key{};
        if (!ReadXmlValue(text, Engine::TypeOf<K>(), &key)) throw std::runtime_error("'" + text + "' is no key");
        return std::optional<K>(key);
    });
}

template <class K>
bool XmlAddressParser::Fill(const std::optional<Xml>& xml, const std::string& missing, XmlMap<K>& map) {
    if (!xml) {
        // Text that isn't XML was logged by LoadSecurity already; with an empty message, as
        // LoadXmlList passes, no second line follows.
        if (!missing.empty()) LogManager::Error(missing);
        return false;
    }
    try {
        // A bad key ends the filling, and the map keeps the rows read before it although the
        // answer is false.
        FillMap(*xml, map);
        return true;
    } catch (const std::exception& e) {
        LogManager::Except(e);
        return false;
    }
}

// The header's templates call these from other source files, where the definitions can't be seen,
// so a further key type needs its own lines here to link.
template void XmlAddressParser::FillMap(const Xml&, XmlMap<int32_t>&);
template void XmlAddressParser::FillMap(const Xml&, XmlMap<std::string>&);
template bool XmlAddressParser::Fill(const std::optional<Xml>&, const std::string&, XmlMap<int32_t>&);
template bool XmlAddressParser::Fill(const std::optional<Xml>&, const std::string&, XmlMap<std::string>&);

void XmlAddressParser::Read(std::string_view content, const Engine::FieldTable& fields, void* obj) {
    if (content.empty()) return;
    const auto xml = LoadSecurity(content);
    if (!xml) return;
    for (const Xml& child : xml->Children)
        if (const Engine::Field* field = fields.Find(child.Name))
            ReadXmlValue(child.Text, field->ValueType(), field->In(obj));
}

void XmlAddressParser::AddXmlChild(Xml& parent, const Engine::FieldTable& props, const void* classObj) {
    const auto add = [&](std::span<const Engine::Field> fields) {
        for (const Engine::Field& field : fields)
            parent.Children.push_back({std::string(field.Name),
                                       {},
                                       StringConverter::PackValue(field.ValueType(), field.In(classObj)),
                                       {},
                                       0});
    };
    add(props.Own());
    // All() lists the inherited fields first: of five fields with two own ones, the own two are
    // written, then the first three.
    add(std::span(props.All()).first(props.All().size() - props.Own().size()));
}

std::string XmlAddressParser::FileText(const std::string& filename) {
    return FileUtils::LoadFileText(filename);
}
std::string XmlAddressParser::AssetText(const std::string& key) {
    return FileUtils::LoadAddressText(key);
}
void XmlAddressParser::Save(const std::string& filename, const Xml& root) {
    if (!filename.empty()) FileUtils::SaveText(filename, root.Dump());
}

}  // namespace Varnok
