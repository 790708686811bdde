/*
 * Keeps an effect in front of a unit by giving it a FakeParentComponent with a fixed offset. The
 * plain shield is sent once and stays until the skill is removed. GuardSkillAI runs a cycle
 * instead: Guard raises a picture and tags the owner to resist damage, a resisted hit takes the
 * picture away, and a timer of one cool-down calls Guard again. m_isUp and m_guard carry the state
 * of that cycle, while the two guardians built on it supply Raise and, for the mirror, an answer
 * in Break.
 */
#include "game/Battle/InGamingData.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Rules/Effects/Followers.h"
#include "game/Rules/Hits/Sender.h"
#include "game/Rules/Life/HpSystem.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Rules/Projectiles/FireBalls.h"
#include "game/Rules/Support/Shields.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/World/Collision/StatefulUtils.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/UnitComponents.h"

// Skills that hold something before their unit.
namespace AI::SkillAI {
namespace {

using Engine::Vector2, Engine::Vector3;
using VK_Battle::FakeParentComponent, VK_Battle::Sender;

class ShieldSkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        const Vector3 offset = Config<ShieldSkillConfig>().skillOffset;
        // Without a valid Sender no shield is sent and m_shield stays empty. The same offset
        // serves for the starting place and for the FakeParentComponent, so the two agree from the
        // start.
        if (const Sender by(*this, owner); by)
            m_shield = by.Send(by.At + offset, ShieldEffectComponent{owner}, FakeParentComponent{owner, true, offset});
    }
    // The field is emptied before the entity is removed, so a second call cannot name the old
    // shield again.
    void RemoveBuffer(Entity) override { Remove(std::exchange(m_shield, {})); }
    Entity m_shield;
};
ENGINE_REGISTER(ShieldSkillAI, SkillBuffer);

// Breaks when the unit is hurt, and is there again after the cool-down.
class GuardSkillAI : public ReactingBuffer {
protected:
    // The entity returned is kept in m_guard and removed when the guard breaks or the skill ends,
    // so an override must not remove it itself.
    virtual Entity Raise(const Sender& by) = 0;  // the picture of the guard
    // Runs after the picture is gone and the next Guard is scheduled; by default a broken guard
    // has no further effect.
    virtual void Break(const Sender& /*by*/, Entity /*attacker*/) {}

    void InitStart(Entity owner) override {
        Listen(VK_Battle::OnDamageResist, [=, this](const ResistDamageData& hit) {
            // The event reports hits on other units too, and the owner is compared first so that
            // those leave m_isUp alone. The exchange reads and clears the flag in one step: a
            // second hit before the next Guard finds false and starts no second cool-down.
            if (hit.entity != owner || !std::exchange(m_isUp, false)) return;
            Remove(std::exchange(m_guard, {}));
            // Scheduled before the Sender is made, so the guard's return does not depend on
            // whether Break can run.
            After(CDTime(), [=, this] { Guard(owner); });
            if (const Sender by(*this, owner); by) Break(by, hit.attacker);
        });
        Guard(owner);
    }
    void RemoveBuffer(Entity) override {
        // With the flag down, a hit reported after this point is ignored by the listener.
        m_isUp = false;
        Remove(std::exchange(m_guard, {}));
    }

private:
    void Guard(Entity owner) {
        const Sender by(*this, owner);
        if (!by) return;
        m_guard = Raise(by);
        m_isUp = true;
        Manager::AddTag<ResistDamageComponent>(owner);
    }
    Entity m_guard;
    bool m_isUp = false;
};

// Together with a helping one it becomes a guardian of a higher level.
class TianmaGuardianAI final : public GuardSkillAI {
    // When Merge has put another skill in place of this one, the base start is skipped, so this
    // object neither listens nor raises a guard.
    void InitStart(Entity owner) override {
        if (!Merge(owner)) GuardSkillAI::InitStart(owner);
    }
    // Returns false, leaving both skills untouched, if there is no next level, no mind, a duel is
    // on or no assisting skill is found. Otherwise the level rises by the helper's level: with a
    // helper of level 3 it starts at the own next level and the loop goes two further, three steps
    // in all. If the chain ends early, the last id reached is used.
    bool Merge(Entity owner) const {
        using VK_Base::InGamingData;
        const auto mind = MainData();
        int32_t level = SkillConfig()->nextLevelID;
        if (level < 1 || !mind || InGamingData::InDuel()) return false;
        const TianmaGuardianSkill* helper = nullptr;
        for (const auto& [id, skill] : mind->mSkillList)
            if (const auto* row = skill->GetConfig<TianmaGuardianSkill>(); row && row->isAssistanceSkill && !helper)
                helper = row;
        if (!helper) return false;
        for (int32_t i = 1; i < helper->level; ++i) {
            const auto* row = ::SkillConfig::Get(level);
            if (!row || row->nextLevelID < 1) break;
            level = row->nextLevelID;
        }
        helper->RemoveSkill(owner);
        // The helper found in the list may be this very skill, which must then not be removed
        // twice.
        if (helper != SkillConfig()) SkillConfig()->RemoveSkill(owner);
        if (const auto* row = ::SkillConfig::Get(level)) row->executeSkill(owner, -1);
        return true;
    }

    Entity Raise(const Sender& by) override {
        const Vector3 offset(Config<TianmaGuardianSkill>().offset, 0);
        const Entity guard = by.Show(by.Effect, by.At + offset, FakeParentComponent{by.Owner, true, offset});
        constexpr int32_t Wings = 132;
        // The callback takes copies of place and size rather than the Sender, which is only a
        // reference here and need not exist any more if the pool answers later. The wings follow
        // the guard, not the owner, so without a guard none are borrowed.
        if (const auto pool = Varnok::EffectPoolManager::DefaultPool(); pool && !guard.IsNull())
            pool->Borrow(Wings, [=, place = by.At, size = by.Scale + 2](const auto& wings) {
                wings->SetPosition(place);
                wings->SetLocalScale(Vector3(size));
                if (const auto follower = wings->template GetComponent<TianmaFollowEntity>())
                    follower->InitReset(guard, {});
            });
        return guard;
    }
};
ENGINE_REGISTER(TianmaGuardianAI, SkillBuffer);

// A mirror that sends something back at the attacker.
class YataMirrorSkillAI final : public GuardSkillAI {
    const YataMirrorSkill& Row() const { return Config<YataMirrorSkill>(); }

    Entity Raise(const Sender& by) override {
        // Works on a copy so that the scale of 1 applies to the mirror's picture alone.
        Sender mirror = by;
        mirror.Scale = 1;
        return mirror.Show(by.Effect, by.At + Row().offset, FakeParentComponent{by.Owner, true, Row().offset});
    }
    void Break(const Sender& by, Entity attacker) override {
        const YataMirrorSkill& skill = Row();
        const auto target = VK_Battle::Aim::At(attacker);
        // An attacker without a position to aim at means no pieces, no shot and no healing; the
        // guard is broken all the same.
        if (!target) return;
        const EffectConfig* pieces = EffectConfig::Get(skill.breakEffectId);
        if (pieces)
            by.Show(skill.breakEffectId, by.At + skill.breakEffectOffset,
                    FakeParentComponent{by.Owner, true, skill.breakEffectOffset},
                    VK_Battle::LifeTimeComponent{.lifeTime = pieces->animTotalTime});
        Sender shots = by;
        shots.Effect = skill.attackEffectId;
        // The direction runs from the unit to the target, while the shot starts at an offset from
        // the unit, so it flies parallel to that line.
        const Vector3 from = by.At + skill.attackEffectOffset, way = VK_Battle::Along(*target - by.At);
        const Entity shot = shots.Send(
            from, VK_Battle::Straight(way, BulletSpeed()),
            VK_Battle::FireBallComponent{.penetration = Penetration(), .distance = AttackDistance(), .lastPos = from});
        MoveCollider(shot, Vector2(way));
        if (skill.extraEffect) Heal(by.Owner, static_cast<float>(skill.healHp), by.Owner);
    }
    // What it hits with is in front of its picture.
    void MoveCollider(Entity shot, Vector2 way) const {
        const Vector2 offset(Row().collOffset);
        const EffectConfig* body = EffectConfig::Get(Row().attackEffectId);
        if (shot.IsNull() || !body || VK_Battle::IsZero(offset)) return;
        Varnok::StatefulUtils::CollisionSrc(
            Manager::CmdBuffer(), shot,
            {.mode = Varnok::CollisionMode::Sphere,
             .sphereRadius = body->radius,
             .center = {offset.x * way.x - offset.y * way.y, offset.x * way.y + offset.y * way.x, 0}});
    }
};
ENGINE_REGISTER(YataMirrorSkillAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI
