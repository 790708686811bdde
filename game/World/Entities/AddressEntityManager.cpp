/*
 * Counts the entities that use each texture and gives the texture's handle back when the last one
 * goes. Add ties an entity to a texture name, Release undoes that, and Clear drops everything at
 * once. The two maps change together: each user in s_users is one count in s_textures.
 */
#include "game/World/Entities/AddressEntityManager.h"

#include "game/Framework/Log/LogManager.h"
#include "game/World/Presentation/SpineInBattleManager.h"
#include "game/World/Simulation/ElementRemoveManager.h"
#include "game/World/Simulation/WorldEvents.h"

namespace Varnok {
namespace {

using VK_Base::Data::VKEffectManager;

std::map<std::string, AddressEntityManager::Element> s_textures;
std::unordered_map<Engine::Entity, std::string> s_users;

// Runs while static data is set up, so removed entities and a world that is left reach this class
// without a call to Initialize.
[[maybe_unused]] const bool s_joined = [] {
    RemovalRegistrations::Get().Address = &AddressEntityManager::Release;
    WorldEvents::Leaving().Add(&AddressEntityManager::Clear);
    return true;
}();

}  // namespace

void AddressEntityManager::Add(Engine::Entity entity, const Parameter& parameter) {
    // An entity counts once; a repeat returns before the count, which its single Release could not
    // bring back to 0.
    if (!s_users.emplace(entity, parameter.name).second)
        return LogManager::FormatError("AddressEntityManager repeat to add entity handle: Entity({0}:{1})",
                                       entity.Index, entity.Version);
    Element& element = s_textures.try_emplace(parameter.name, Element{0, parameter.material}).first->second;
    ++element.m_RefCount;
}

void AddressEntityManager::Release(Engine::Entity entity) {
    // Taking the entry out makes a second Release do nothing, and the node keeps the name alive
    // for the calls below. With two users the count goes 2, 1, 0, and only the second Release
    // passes the check.
    const auto user = s_users.extract(entity);
    if (!user) return;
    const auto element = s_textures.find(user.mapped());
    if (--element->second.m_RefCount > 0) return;
    s_textures.erase(element);
    VKEffectManager::RemoveAndeReleaseHandle(user.mapped());
}

void AddressEntityManager::Clear() {
    s_users.clear();
    // The map is emptied before the first handle goes, so a call back into this class finds
    // nothing left.
    for (const auto& [texture, element] : std::exchange(s_textures, {}))
        VKEffectManager::RemoveAndeReleaseHandle(texture);
}

const AddressEntityManager::Element* AddressEntityManager::FindElement(const std::string& name) {
    const auto found = s_textures.find(name);
    return found == s_textures.end() ? nullptr : &found->second;
}

}  // namespace Varnok
