/*
 * Fills the fields of a row by name, turning each JSON value into one-line text and letting
 * StringConverter parse it by the type of the field.
 */
#include "game/Basics/Text/RowImport.h"

#include "game/Basics/Text/StringConverter.h"

using namespace Engine;

namespace {

std::string PlainText(const Json& value) {
    return value.IsText() ? *value.As<std::string>() : value.Dump();
}

std::string TextOf(const Json& value) {
    // A text "[1,2]" loses its brackets and so reads like the array [1,2], which is joined to 1,2.
    if (!value.IsArray()) return Replace(Replace(PlainText(value), "[", ""), "]", "");
    std::vector<std::string> elements;
    for (const Json& element : value.Elements()) elements.push_back(PlainText(element));
    return Join(elements, ",");
}

}  // namespace

void ImportRow(const Json& buf, const FieldTable& fields, void* row) {
    for (const auto& [name, value] : buf.Members())
        if (const Field* field = fields.Find(name))
            Varnok::StringConverter::ParseValue(TextOf(value), field->ValueType(), field->In(row));
}
