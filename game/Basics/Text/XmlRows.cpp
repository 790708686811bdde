/*
 * Turns the rows of an XML table into maps of texts, and those maps into typed records.
 * ReadXmlRows takes the key from the first child of a row and has ReadXmlRow collect the rest;
 * FillXmlRecord later matches the collected texts with the fields of a record. The rules set how a
 * repeat is reported, but the first value stays in either case.
 */
#include "game/Basics/Text/XmlRows.h"

#include "engine/Core/Unicode.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

void Report(const std::string& message, const XmlRowRules& rules) {
    if (rules.RepeatsAreErrors)
        LogManager::Error(message);
    else
        LogManager::Warning(message);
}
std::string SourceOf(const Engine::Xml& table, const XmlRowRules& rules) {
    return rules.Source.empty() ? table.Dump() : rules.Source;
}

// Takes off one suffix at most: Cost_i gives Cost, and A_s_i gives A_s. The size check keeps a
// name such as _i from becoming empty.
std::string WithoutSuffix(const std::string& name) {
    for (const char* suffix : {"_i", "_s", "_f", "_l", "_m"})
        if (name.size() > 2 && name.ends_with(suffix)) return name.substr(0, name.size() - 2);
    return name;
}

}  // namespace

void Detail::WarnOfEmptyRow(int number, const Engine::Xml& table, const XmlRowRules& rules) {
    LogManager::Warning("Empty row in row NO." + std::to_string(number) + " of " + SourceOf(table, rules));
}

void Detail::ReportRow(const std::string& key, const Engine::Xml& table, const XmlRowRules& rules) {
    Report(Engine::Format("Key {0} already exist, in {1}.", key, SourceOf(table, rules)), rules);
}

XmlFields ReadXmlRow(const Engine::Xml& row, const XmlRowRules& rules) {
    XmlFields fields;
    // Starts at 1 because child 0 holds the key, which the caller has read already.
    for (size_t i = 1; i < row.Children.size(); ++i) {
        const Engine::Xml& field = row.Children[i];
        const std::string name = rules.TypeSuffixes ? WithoutSuffix(field.Name) : field.Name;
        if (!fields.Add(name, std::string(Engine::Trim(field.Text))))
            Report(Engine::Format("Key {0} already exist, index {1} of {2}.", field.Name, i, field.Dump()), rules);
    }
    return fields;
}

bool ReadXmlValue(const std::string& text, const Engine::Type& type, void* to) {
    const bool whole = type.Kind == Engine::TypeKind::Integer || type.Kind == Engine::TypeKind::Unsigned;
    return StringConverter::ParseValue(whole && text.empty() ? "0" : text, type, to);
}

void FillXmlRecord(const XmlFields& row, std::string_view keyField, const std::string& key,
                   std::span<const Engine::Field> fields, void* record) {
    for (const Engine::Field& field : fields) {
        const bool isKey = Engine::EqualsIgnoringCase(field.Name, keyField);
        // The key isn't among the row's fields, so it comes from the parameter and wins over a
        // field of the same name. Other names must match exactly; a field that the row lacks keeps
        // its value without a message.
        const std::string* text = isKey ? &key : row.Find(std::string(field.Name));
        if (text && !ReadXmlValue(*text, field.ValueType(), field.In(record)))
            LogManager::FormatError("The row {0} keeps the default of {1}.", key, field.Name);
    }
}

}  // namespace Varnok
