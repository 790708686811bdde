/*
 * Keeps a registry of classes under their type and their short name, and answers lookups from it.
 * Registering code makes an entry through Entry and links it with AddBase, which also makes the
 * base's entry when that class hasn't registered yet. The lookups only read: Find gives null
 * rather than adding anything, and ClassInfo then follows the base links for IsA and FindMethod.
 */
#include "engine/Core/Class.h"

#include "engine/Core/Log.h"

namespace Engine {
namespace {

struct Registry {
    // Owns the entries. Each stays at its address when the map grows, which ByName and the links
    // between classes rely on.
    std::unordered_map<std::type_index, std::unique_ptr<ClassInfo>> ByType;
    std::unordered_multimap<std::string, const ClassInfo*> ByName;
};
// Filled by static objects of many files, in no order.
Registry& TheRegistry() {
    static Registry registry;
    return registry;
}

std::string_view ScopeOf(std::string_view fullName) {
    const size_t end = fullName.rfind("::");
    return end == std::string_view::npos ? std::string_view() : fullName.substr(0, end);
}

}  // namespace

ClassInfo& ClassRegistry::Entry(const std::type_info& type) {
    auto& entry = TheRegistry().ByType[type];
    if (!entry) {
        entry = std::make_unique<ClassInfo>();
        entry->m_info = &type;
        Type description;
        description.Info = &type;
        entry->m_fullName = description.Name();
        const std::string_view scope = ScopeOf(entry->m_fullName);
        // Skips the scope and its colons: in "Varnok::DoorLock" the scope takes 6 characters, so
        // the name starts at 8.
        entry->m_name = entry->m_fullName.substr(scope.empty() ? 0 : scope.size() + 2);
        TheRegistry().ByName.emplace(entry->m_name, entry.get());
    }
    return *entry;
}

void ClassRegistry::AddBase(ClassInfo& subclass, const std::type_info& base) {
    ClassInfo& entry = Entry(base);
    subclass.m_bases.push_back(&entry);
    entry.m_subclasses.push_back(&subclass);
}

bool ClassInfo::IsA(const ClassInfo& other) const {
    if (this == &other) return true;
    return std::any_of(m_bases.begin(), m_bases.end(), [&](const ClassInfo* base) { return base->IsA(other); });
}

// Depth first in the order the bases were added: all ancestors of the first base come before the
// second base.
const MethodInfo* ClassInfo::FindMethod(std::string_view name) const {
    if (const auto own = m_methods.find(name); own != m_methods.end()) return own->second.get();
    for (const ClassInfo* base : m_bases)
        if (const MethodInfo* inherited = base->FindMethod(name)) return inherited;
    return nullptr;
}

const ClassInfo* Classes::Find(const std::type_info& type) {
    const auto found = TheRegistry().ByType.find(type);
    return found == TheRegistry().ByType.end() ? nullptr : found->second.get();
}

const ClassInfo* Classes::Find(std::string_view name, std::string_view scope) {
    // Data writes scopes with dots or with colons.
    std::string full(name);
    for (size_t at; (at = full.find('.')) != std::string::npos;) full.replace(at, 1, "::");
    const std::string_view inName = ScopeOf(full);
    // A scope written in the name beats the argument: "Varnok.DoorLock" looks only in Varnok.
    if (!inName.empty()) scope = inName;

    const auto [begin, end] = TheRegistry().ByName.equal_range(full.substr(inName.empty() ? 0 : inName.size() + 2));
    const ClassInfo* found = nullptr;
    for (auto at = begin; at != end; ++at) {
        if (!scope.empty() && ScopeOf(at->second->FullName()) != scope) continue;
        // Two matches give null, since the map's order would otherwise choose.
        if (found) {
            Log::Warning("the class name " + full + " means " + found->FullName() + " and " + at->second->FullName());
            return nullptr;
        }
        found = at->second;
    }
    return found;
}

}  // namespace Engine
