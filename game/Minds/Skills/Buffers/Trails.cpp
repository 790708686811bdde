/*
 * Spawns entities that damage on contact at an interval: poison pools left along a unit's path,
 * and blades held around it. Both buffers build a Sender from themselves and the owner, and do
 * nothing when it tests false. The pools are sent one by one and forgotten, each with its own
 * lifetime, while the blades are kept in a field so that RemoveBuffer can take them away.
 */
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Effects/Followers.h"
#include "game/Rules/Hits/Sender.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Records/LifeMarks.h"

// Skills that leave or carry something that hurts whoever touches it.
namespace AI::SkillAI {
namespace {

using Engine::Vector3;
using VK_Battle::Sender, VK_Battle::TrampleComponent;

// Pools of poison behind it.
class AlchemyVenomSkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        // Without a last place the first Drop has no distance to pass, so a fresh start leaves a
        // pool even where the previous run ended.
        m_last.reset();
        Repeat(0, [=, this] { Drop(owner); });
    }
    void Drop(Entity owner) {
        const auto& skill = Config<AlchemyVenomSkill>();
        const Sender pools(*this, owner);
        // With needMoveDis 2, a move of 1.5 from the last pool leaves nothing and a move of
        // exactly 2 leaves the next.
        if (!pools || (m_last && glm::distance(*m_last, pools.At) < skill.needMoveDis)) return;
        // Kept without the skill's offset, so that the comparison above is between two like
        // places.
        m_last = pools.At;
        pools.Send(
            pools.At + Vector3(skill.offset, 0), VK_Battle::LifeTimeComponent{.lifeTime = DuringTime()},
            TrampleComponent{.isDot = true, .dotDamageRate = skill.damageRate, .damageInterval = skill.interval});
    }
    std::optional<Vector3> m_last;
};
ENGINE_REGISTER(AlchemyVenomSkillAI, SkillBuffer);

// Blades around it.
class BladeArraySkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        const auto& skill = Config<BladeArraySkill>();
        const Sender blades(*this, owner);
        if (!blades) return;
        m_blades = blades.Send(
            blades.At + skill.skillOffset, Varnok::ForceFlipTag(),
            VK_Battle::FakeParentComponent{owner, true, skill.skillOffset},
            TrampleComponent{
                .isDot = true, .dotDamageRate = skill.damageRate, .damageInterval = skill.skillDamageInterval});
        const auto pool = Varnok::EffectPoolManager::DefaultPool();
        // Type Null means blades without a picture; they are already sent and hurt all the same.
        if (skill.bladeArrayType == BladeArraySkill::BladeArrayType::Null || !pool) return;
        // The picture is set up in a callback, so what it needs is captured by value. The blades
        // stand at skillOffset from the owner, and taking that off again cancels it: with
        // skillOffset (0, 2, 0) the follower gets (0, -3, 0.5), which is (0, -1, 0.5) from the
        // owner.
        pool->Borrow(static_cast<int32_t>(skill.bladeArrayType),
                     [at = blades.At, size = blades.Scale + skill.particalScale, with = m_blades,
                      offset = Vector3(0, -1, 0.5f) - skill.skillOffset](const auto& picture) {
                         picture->SetPosition(at);
                         picture->SetLocalScale(Vector3(size));
                         if (const auto follower = picture->template GetComponent<FollowTargetEntity>())
                             follower->InitReset(with, offset);  // it goes with the blades
                     });
    }
    // The exchange empties the field, so a second call passes on an empty entity instead of the
    // old one.
    void RemoveBuffer(Entity) override { Remove(std::exchange(m_blades, {})); }
    Entity m_blades;
};
ENGINE_REGISTER(BladeArraySkillAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI
