/*
 * Counts time on entities and on lent skills, and ends them when it is up. Both systems compare
 * the timer before they add the frame's time, so something ends in the update after the one that
 * filled its timer. The first marks entities through a command buffer from parallel work; the
 * second gathers the ended skills in one thread and takes them back after the walk.
 */
#include "engine/Ecs/CommandBuffer.h"
#include "engine/Ecs/Systems.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Records/ItemComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SystemGroups.h"

namespace VK_Battle {
namespace {

using Engine::Buffer, Engine::Entity;

// Ends what lives for a time, or as long as its owner.
class LifeTimeSystem final : public Engine::System {
    const Engine::Query m_LifeTimeQuery = Engine::All<LifeTimeComponent>().None<Varnok::RemoveTag>();

    void Create(Engine::World&) override { Require(m_LifeTimeQuery); }
    void Update(Engine::World& world) override {
        Engine::CommandBuffer& commands = world.Commands(Engine::Playback::EndSimulation);
        world.EachParallel(m_LifeTimeQuery, [&](Entity entity, LifeTimeComponent& life) {
            // With a lifeTime of 1 and frames of 0.4, the timer reads 0, 0.4, 0.8 and 1.2, so the
            // fourth update ends it. A lifeTime of 0 ends in the first.
            const bool isOver = life.timer >= life.lifeTime;
            // When its time is up, such an entity becomes an item instead of being removed, even
            // if its owner is a ghost. Before that, a ghost owner still removes it.
            if (isOver && life.addComponent)
                commands.Add(entity, Engine::TypesOf<ItemComponent>());
            else if (isOver || world.Has<Varnok::GhostTag>(life.owner))
                commands.Add<Varnok::RemoveTag>(entity);
            if (!isOver) life.timer += world.Delta();
        });
    }
};
VARNOK_SYSTEM(LifeTimeSystem);

// Takes back the skills that units were given for a time.
class RemoveComponentWhenTimeSystem final : public Engine::System {
    const Engine::Query m_units = Engine::All<RemoveComponentWhenTimeBuffer>().None<Varnok::RemoveTag>();

    void Create(Engine::World&) override { Require(m_units); }
    void Update(Engine::World& world) override {
        // Filled by the plain Each; a parallel walk would race on this vector.
        std::vector<std::pair<Entity, int32_t>> over;
        world.Each(m_units, [&](Entity unit, Buffer<RemoveComponentWhenTimeBuffer> skills) {
            bool isLast = true;
            for (RemoveComponentWhenTimeBuffer& skill : skills) {
                // Ended entries stay in the buffer until the last one ends, and this mark keeps a
                // skill from being taken back twice.
                if (skill.isRemoved) continue;
                skill.isRemoved = skill.lifeTimer >= skill.lifeTime;
                if (skill.isRemoved) {
                    over.emplace_back(unit, skill.skillId);
                } else {
                    skill.lifeTimer += world.Delta();
                    isLast = false;
                }
            }
            // Clearing waits until nothing runs any more: with skills of 2 and 5 seconds, the
            // first stays marked until the second is over.
            if (isLast) skills.Clear();
        });
        // The pairs are copies, so clearing the buffers above doesn't affect them. Ids without a
        // row are passed over.
        for (const auto& [unit, id] : over)
            if (const SkillConfig* skill = SkillConfig::Get(id)) skill->RemoveSkill(unit);
    }
};
VARNOK_SYSTEM(RemoveComponentWhenTimeSystem);

}  // namespace
}  // namespace VK_Battle
