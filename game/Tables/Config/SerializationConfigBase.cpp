/*
 * Gives all rows their common fields, their export name and their translated name. Tables of
 * derived rows chain to the fields listed here.
 */
#include "game/Tables/Config/SerializationConfigBase.h"

#include "game/Tables/Config/TableClass.h"
#include "game/Tables/Config/Texts/TextConfig.h"

const Engine::FieldTable& SerializationConfigBase::Fields() {
    static const Engine::FieldTable table(
        {ENGINE_FOR_EACH(ENGINE_FIELD, SerializationConfigBase, id, Name, NameByEditor, title)});
    return table;
}

CONFIG_FIELDS(SelcetCardBase, SerializationConfigBase, selectCardTags)

std::string SerializationConfigBase::GetJsonName() const {
    // Takes the type of the actual object, so derived rows get their own name without an override.
    std::string name = Engine::ShortName(typeid(*this));
    std::transform(name.begin(), name.end(), name.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    return name + "_tb" + name;
}

std::string SerializationConfigBase::Names() const {
    return TextDataConfig::Language(Name);
}

VK_Base::Occupation SelcetCardBase::ToOccupation(SelectCardTag tag) {
    // Tags up to Magician share their numbers with Occupation, so the cast depends on both enums
    // staying aligned.
    return tag <= SelectCardTag::Magician ? static_cast<VK_Base::Occupation>(tag) : VK_Base::Occupation::Null;
}
