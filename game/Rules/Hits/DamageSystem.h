#pragma once

#include "game/World/Damage/StatusTags.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

struct DamageOptionUtils {
    // Unless the unit is immune. Of several events in a frame the last one counts.
    template <class Status>
    static void Dispense(const Engine::World& world, Engine::CommandBuffer& commands, Engine::Entity unit,
                         const typename Status::Event& event) {
        if (world.Has<typename Status::Ignore>(unit)) return;
        commands.Add(unit, event);
        commands.Add<typename Status::Tag>(unit);
    }
};

struct ElementDamageManager {
    static void Damage(Engine::Entity target, const DamageResult& damage) {
        EntityCommonManager::AddBufferElement(target, DamageBufElement{damage});
    }
};

}  // namespace Varnok
