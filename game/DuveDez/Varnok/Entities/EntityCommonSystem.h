#pragma once

#include "engine/Ecs/Systems.h"
#include "game/DuveDez/Varnok/Entities/EntityCommonManager.h"

namespace Varnok {

// The facade as a system of the world, which also finds entities by unique id. Its set-wide commands take effect at the
// begin of the simulation. No list has it: attach it to FirstSystemGroup.
class EntityCommonSystem : public Engine::System, public EntityCommonManager {
public:
    void Create(Engine::World& world) override { m_world = &world; }

    void AddComponents(Engine::Entity entity, const Engine::ComponentTypes& types);
    void RemoveComponents(Engine::Entity entity, const Engine::ComponentTypes& types);

    // The last one of that id, and where it stands.
    bool QueryEntity(int32_t uniqueID, Engine::Entity& resultEntity, Engine::Vector3& resultPos) const;
    // All that have one of these ids. The lists stay as they are when no id is given.
    bool QueryEntities(const std::vector<int32_t>& uniqueIDs, std::vector<Engine::Entity>& entities,
                       std::vector<Engine::Vector3>& positions) const;

private:
    Engine::World* m_world = nullptr;
};

}  // namespace Varnok
