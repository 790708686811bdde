#pragma once

#include <span>

#include "engine/Core/OrderedMap.h"
#include "engine/Core/Xml.h"

// Tables as XML: one element for each row. The text of its first child is the key of the row, and every other child a
// field; the names of the rows and of the first child don't matter.
namespace Varnok {

using XmlFields = Engine::OrderedMap<std::string, std::string>;
template <class K>
using XmlMap = Engine::OrderedMap<K, XmlFields>;

// In what the readers differ.
struct XmlRowRules {
    std::string Source = {};        // for the messages; the XML itself when empty
    bool RepeatsAreErrors = false;  // else they are warnings; the first one counts either way
    bool TypeSuffixes = false;      // the field Cost_i is called Cost
    bool TellsEmptyRows = true;
};

namespace Detail {
void WarnOfEmptyRow(int number, const Engine::Xml& table, const XmlRowRules& rules);
void ReportRow(const std::string& key, const Engine::Xml& table, const XmlRowRules& rules);
}  // namespace Detail

XmlFields ReadXmlRow(const Engine::Xml& row, const XmlRowRules& rules);

// Adds the rows to the map. readKey(const std::string& text) gives an optional key; a row without one is left out.
template <class K, class F>
void ReadXmlRows(const Engine::Xml& table, const XmlRowRules& rules, XmlMap<K>& map, F&& readKey) {
    int number = 0;
    for (const Engine::Xml& row : table.Children) {
        ++number;
        if (row.Children.empty()) {
            if (rules.TellsEmptyRows) Detail::WarnOfEmptyRow(number, table, rules);
            continue;
        }
        const std::string& text = row.Children.front().Text;
        const std::optional<K> key = readKey(text);
        if (!key) continue;
        if (map.contains(*key))
            Detail::ReportRow(text, table, rules);
        else
            map.Add(*key, ReadXmlRow(row, rules));
    }
}

// Sets the fields of a record that the row names, and its key field, whose name counts in any case. A field that can't
// be read becomes its type's default.
void FillXmlRecord(const XmlFields& row, std::string_view keyField, const std::string& key,
                   std::span<const Engine::Field> fields, void* record);
// Reads one field; an empty text is 0 for a whole number.
bool ReadXmlValue(const std::string& text, const Engine::Type& type, void* to);

}  // namespace Varnok
