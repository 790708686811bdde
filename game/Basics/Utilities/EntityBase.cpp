/*
 * Keeps scene entities and the list of BaseEntityManager in step: Awake takes a number and joins
 * the list, OnDestroy leaves it, and GetEntity looks an entity up by that number.
 */
#include "game/Basics/Utilities/EntityBase.h"

#include "game/Basics/Utilities/BaseEntityManager.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

void EntityBase::Awake() {
    m_LocalScale = Object().LocalScale();
    // The number comes before the entry in the list, as RemoveEntity later searches by it.
    m_UniqueID = BaseEntityManager::GenerateEntityUniqueID();
    BaseEntityManager::AddEntity(*this);
}

void EntityBase::OnDestroy() {
    BaseEntityManager::RemoveEntity(*this);
}

void EntityBase::LookAt(Vector3 position, bool face) {
    if (position == Position()) return;
    position.y = Position().y;
    Object().LookAt(face ? position : -position);
}

void EntityBase::ChangeScale(float factor) {
    // The factor works on the scale saved by Awake, so calls don't add up: 2 and then 3 gives
    // three times the size, not six.
    if (!Utils::IsEqual(factor, 1)) Object().SetLocalScale(m_LocalScale * factor);
}

void BaseEntityManager::RemoveEntity(const EntityBase& entity) {
    const auto found = ms_Entities.find(entity.UniqueID());
    // After Clear, another one may have its id.
    if (found != ms_Entities.end() && found->second == &entity) ms_Entities.erase(found);
}

Engine::Ref<EntityBase> BaseEntityManager::GetEntity(uint32_t uniqueID) {
    const auto found = ms_Entities.find(uniqueID);
    if (found != ms_Entities.end()) return found->second;
    LogManager::FormatError("BaseEntityManager not find entity: uniqueID={0}", uniqueID);
    return {};
}

void BaseEntityManager::Clear() {
    ms_Entities.clear();
    ResetIDGenerator();
}

}  // namespace Varnok
