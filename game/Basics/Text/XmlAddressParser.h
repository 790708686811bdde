#pragma once

#include <optional>

#include "game/Basics/Text/XmlRows.h"

namespace Varnok {

// Tables, records and lists of records as XML files. Values are written as StringConverter does. A source that isn't
// there, or isn't XML, is logged and answered with none.
//
//     <root><Width>12</Width><Points>(1,2);(3,4)</Points></root>         a record
//     <root><row><id>1</id><Name>a</Name></row>...</root>                a table, or a list of records
class XmlAddressParser {
public:
    // --- The root element of a text, of a data file of the game, and of an asset
    static std::optional<Engine::Xml> LoadSecurity(std::string_view xml);
    static std::optional<Engine::Xml> LoadModeText(const std::string& filename);
    static std::optional<Engine::Xml> LoadAddressText(const std::string& key);

    // --- Tables. K is int32_t or std::string.
    // Throws std::runtime_error for a key that isn't a K; the rows before it are in the map.
    template <class K>
    static void FillMap(const Engine::Xml& xml, XmlMap<K>& map);
    template <class K>
    static bool FillAddressMap(const std::string& key, XmlMap<K>& map) {
        return !key.empty() && Fill(LoadAddressText(key), "Address asset not exist: " + key, map);
    }
    template <class K>
    static bool FillModeMap(const std::string& filename, XmlMap<K>& map) {
        return !filename.empty() && Fill(LoadModeText(filename), "File asset not exist: " + filename, map);
    }

    // --- Records
    // Sets the fields that the text names.
    template <class T>
    static void LoadXml(std::string_view content, T& obj) {
        Read(content, T::Fields(), &obj);
    }
    template <class T>
    static std::optional<T> LoadFileXml(const std::string& filename) {
        return Load<T>(FileText(filename));
    }
    template <class T>
    static std::optional<T> LoadAddressXml(const std::string& key) {
        return Load<T>(AssetText(key));
    }
    template <class T>
    static void SaveXml(const std::string& filename, const T& obj, const std::string& rootName) {
        Engine::Xml root{rootName, {}, {}, {}, 0};
        AddXmlChild(root, T::Fields(), &obj);
        Save(filename, root);
    }

    // --- Lists of records, which have a whole number as their first field. Inherited fields are written, not read.
    template <class T>
    static void LoadXmlList(std::string_view content, std::vector<T>& list) {
        if (content.empty()) return;
        list.clear();
        XmlMap<int32_t> rows;
        if (!Fill(LoadSecurity(content), {}, rows)) return;
        for (const auto& [id, row] : rows)
            FillXmlRecord(row, "id", Engine::ToText(id), T::Fields().Own(), &list.emplace_back());
    }
    template <class T>
    static std::optional<std::vector<T>> LoadFileXmlList(const std::string& filename) {
        return LoadList<T>(FileText(filename));
    }
    template <class T>
    static std::optional<std::vector<T>> LoadAddressXmlList(const std::string& key) {
        return LoadList<T>(AssetText(key));
    }
    template <class T>
    static void SaveXmlList(const std::string& filename, const std::vector<T>& list, const std::string& rootName,
                            const std::string& attrName) {
        Engine::Xml root{rootName, {}, {}, {}, 0};
        for (const T& obj : list)
            AddXmlChild(root.Children.emplace_back(Engine::Xml{attrName, {}, {}, {}, 0}), T::Fields(), &obj);
        if (!list.empty()) Save(filename, root);
    }
    // One element for each field, those of the class itself before the inherited ones.
    static void AddXmlChild(Engine::Xml& parent, const Engine::FieldTable& props, const void* classObj);

private:
    static std::string FileText(const std::string& filename);
    static std::string AssetText(const std::string& key);
    static void Read(std::string_view content, const Engine::FieldTable& fields, void* obj);
    static void Save(const std::string& filename, const Engine::Xml& root);
    template <class K>
    static bool Fill(const std::optional<Engine::Xml>& xml, const std::string& missing, XmlMap<K>& map);

    template <class T>
    static std::optional<T> Load(const std::string& content) {
        if (content.empty()) return {};
        T obj;
        LoadXml(content, obj);
        return obj;
    }
    template <class T>
    static std::optional<std::vector<T>> LoadList(const std::string& content) {
        if (content.empty()) return {};
        std::vector<T> list;
        LoadXmlList(content, list);
        return list;
    }
};

}  // namespace Varnok
