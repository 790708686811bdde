/*
 * Makes readable names from type_info and builds the field tables through which the members of
 * records are found by name.
 */
#include "engine/Core/Type.h"

#include <cxxabi.h>

namespace Engine {

std::string Type::Name() const {
    int status = 0;
    // The demangler allocates with malloc, so the text is released with free.
    const std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(Info->name(), nullptr, nullptr, &status),
                                                      std::free);
    std::string name = status == 0 ? text.get() : Info->name();
    // Types of a single file are known by their plain names.
    const std::string_view hidden = "(anonymous namespace)::";
    for (size_t at; (at = name.find(hidden)) != std::string::npos;) name.erase(at, hidden.size());
    return name;
}

std::string ShortName(const std::type_info& type) {
    Type description;
    description.Info = &type;
    const std::string name = description.Name();
    // The search runs backwards from the first '<', so scopes within template arguments don't
    // count: A::List<B::Item> gives List<B::Item>.
    const size_t scope = name.rfind("::", name.find('<'));
    return scope == std::string::npos ? name : name.substr(scope + 2);
}

FieldTable::FieldTable(std::vector<Field> own, const FieldTable* base, std::ptrdiff_t baseOffset)
    : m_inherited(base ? base->m_all.size() : 0) {
    if (base) m_all = base->m_all;
    // Offsets add up over several levels: a class 8 bytes into the base, itself 16 bytes into this
    // record, lies at 24.
    for (Field& field : m_all) field.Offset += baseOffset;
    m_all.insert(m_all.end(), own.begin(), own.end());
    // A field of the class hides one of the same name in its base.
    for (size_t i = 0; i < m_all.size(); ++i) m_byName[m_all[i].Name] = i;
}

const Field* FieldTable::Find(std::string_view name) const {
    const auto found = m_byName.find(name);
    return found == m_byName.end() ? nullptr : &m_all[found->second];
}

}  // namespace Engine
