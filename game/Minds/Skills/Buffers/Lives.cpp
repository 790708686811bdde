/*
 * Changes life on timers: some skills heal their unit, others drain it, and one clears away
 * monsters that have fallen behind the camera. The drains work out an amount at each tick and hand
 * it to TakeLife, which queues it as an HPReductionBuffer instead of writing the health.
 * BitterPerseveranceSkillAI sets the health itself once, then lets FollowingBuffer switch its
 * bonus on and off by way of Worth and Give. Timers that keep a reference to the skill row need
 * that row to outlive them.
 */
#include "game/Minds/MonsterAIManager.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Tables/Skills/Definitions/AttributeBufferSkills.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// Skills that give and take life as time goes by.
namespace AI::SkillAI {
namespace {

using Varnok::HealthComponent;

// Whole points only: 7.9 takes 7, and anything below 1 takes nothing. The fraction is dropped, not
// saved for the next call.
void TakeLife(Entity unit, Entity attacker, int32_t skill, float life) {
    if (life >= 1)
        Manager::AddBufferElement(unit, VK_Battle::HPReductionBuffer{.attacker = attacker,
                                                                     .skill = skill,
                                                                     .value = Engine::Truncate<int32_t>(life),
                                                                     .damageType = VK_Battle::DamageType::Nomal});
}

class SelfRecoverySkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        Repeat(CDTime(), [=, this] { Heal(owner, Config<SelfRecoverySkill>().recoveryHpRate, owner); });
    }
};
ENGINE_REGISTER(SelfRecoverySkillAI, SkillBuffer);

// The unit pays with its life for more damage by all of the player's side.
class DeductHpPerSecondSkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        const auto& skill = Config<DeductHpPerSecondSkill>();
        Repeat(1, [=, &skill] {
            HealthComponent health;
            if (!Manager::QueryComponent(owner, health)) return;
            const float part = static_cast<float>(skill.reductHpRate) * 0.01f;
            // A part of the current life, not of the limit, so the loss shrinks with it: at 5
            // percent, 250 life loses 12, and the 238 left lose 11. At 19 life the part is 0.95,
            // which TakeLife drops, so this drain alone does not kill.
            TakeLife(owner, owner, skill.id, part * static_cast<float>(health.current));
        });
        Strengthen(skill.increasedDamage);
    }
    // Queues the same amount with the opposite sign, so the bonus from InitStart is balanced when
    // the skill goes.
    void RemoveBuffer(Entity) override { Strengthen(-Config<DeductHpPerSecondSkill>().increasedDamage); }
    void Strengthen(int32_t more) const {
        Manager::AddBufferElement(
            Varnok::PlayerSelfDatabase::entity,
            VK_Battle::AttributesEnhancementBuffer{
                .entity = {}, .id = SkillConfig()->id, .increasedDamage = static_cast<float>(more)});
    }
};
ENGINE_REGISTER(DeductHpPerSecondSkillAI, SkillBuffer);

// Comes with a part of its life. As long as it has enough of it, its skills reach farther and strike more often; a
// second life of armour heals it.
class BitterPerseveranceSkillAI final : public FollowingBuffer {
    void InitStart(Entity owner) override {
        // Everything waits for this delay. If the unit has no health by then, neither the bonus
        // nor the healing is started.
        After(0.1f, [=, this] {
            const auto& skill = Config<BitterPerseveranceSkill>();
            HealthComponent health;
            if (!Manager::QueryComponent(owner, health)) return;
            // Lowered before FollowingBuffer starts, so that Worth judges the unit by its reduced
            // life and not by the life it was created with.
            health.current = health.PartOfLimit(skill.summonHp);
            Manager::SetComponentImmediate(owner, health);
            FollowingBuffer::InitStart(owner);
            // A unit that comes with its full life gets no healing timer, though its bonus is
            // already being followed.
            if (skill.summonHp >= 100) return;
            Repeat(1, [=, &skill] {
                if (Manager::HasTag<ThousandArmorComponent_Used>(owner))
                    Heal(owner, static_cast<float>(skill.healingHp));
            });
        });
    }
    // A switch rather than an amount: 1 from the threshold upwards, 0 below it or without health.
    float Worth(Entity owner) override {
        HealthComponent health;
        if (!Manager::QueryComponent(owner, health)) return 0;
        return health.current >= health.PartOfLimit(Config<BitterPerseveranceSkill>().minHp) ? 1 : 0;
    }
    void Give(Entity owner, float more) override {
        const auto& skill = Config<BitterPerseveranceSkill>();
        auto* numbers = NumbersOf(owner);
        if (!numbers) return;
        // The sign of the change decides: with an addSkillRange of 0.5, +1 raises a scale of 1 to
        // 1.5 and -1 brings it back to 1. The component is added or removed along with it.
        numbers->ballistiSckillsScale += more * skill.addSkillRange;
        if (more > 0)
            Manager::AddComponent(owner, BitterPerseveranceBuffComponent{skill.addAmount});
        else
            Manager::CmdBuffer().Remove<BitterPerseveranceBuffComponent>(owner);
    }
};
ENGINE_REGISTER(BitterPerseveranceSkillAI, SkillBuffer);

// Monsters that have been left behind are gone.
class ClearCameraLeftMonsterBufferAI final : public ReactingBuffer {
    void InitStart(Entity) override { Repeat(1, &Clean); }

    static void Clean() {
        // Built once, at the first call. Bosses may stay behind, and monsters already marked for
        // removal are not handled again.
        static const Engine::Query Monsters =
            Engine::All<Varnok::MonsterTag, Engine::LocalTransform>().None<Varnok::BossTag, Varnok::RemoveTag>();
        const auto camera = Varnok::CameraManager::MainCamera();
        if (!camera) return;
        // The world x of the left edge of the view. A monster exactly on it stays; only a smaller
        // x counts as left behind.
        const float border = camera->Current().ViewportToWorld({0, 0, 0}).x;
        const auto& world = Varnok::EntityWorldManager::World();
        for (const Entity monster : world.Entities(Monsters)) {
            if (world.Get<Engine::LocalTransform>(monster).Position.x >= border) continue;
            // The monster's mind is cleared by its entity, so this comes before the entity is
            // removed.
            MonsterAI::MonsterAIManager::ClearMonsterAI(monster);
            Remove(monster);
        }
    }
};
ENGINE_REGISTER(ClearCameraLeftMonsterBufferAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI

namespace SkillAI {
namespace {

using AI::SkillBuffer;
using Manager = Varnok::EntityCommonManager;

class OdinDeathSkillAI final : public AI::SkillAI::ReactingBuffer {
    void InitStart(Engine::Entity owner) override {
        const auto& skill = Config<OdinDeathSkill>();
        Repeat(skill.increaseInterval, [=, &skill] {
            Varnok::HealthComponent health;
            if (!Manager::QueryComponent(owner, health)) return;
            // A part of the limit, so the loss stays the same as life falls, unlike
            // DeductHpPerSecondSkillAI. The row's number is used as a fraction: 0.05 of a limit of
            // 1010 is 50.5, and 50 are taken.
            const float life = skill.percent * static_cast<float>(health.limit());
            // Capped at the current life: with 30 left, the tick takes 30 and not 50. No attacker
            // is named and the skill id is 0.
            AI::SkillAI::TakeLife(owner, {}, 0, std::min(life, static_cast<float>(health.current)));
        });
    }
};
ENGINE_REGISTER(OdinDeathSkillAI, SkillBuffer);

}  // namespace
}  // namespace SkillAI
