/*
 * Aims once when the skill is ready, shows a mark on that line as the attack begins, and sends the
 * flame along it in Attack. All three steps share m_aim, so the flame goes where the mark pointed
 * even if the target has moved since.
 */
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Tables/Skills/Definitions/ShotSkills.h"

// Shots along a line that is marked as the attack begins.
namespace Skill {
namespace {

using Engine::Vector2, Engine::Vector3;

class SurtrFireSkillAI final : public ShotSkillAI<SurtrFireSkill> {
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        ShotSkillAI::OnSkillReady(owner, data);
        const Sender by(*this, owner);
        const auto target = Aim::At(GetTarget());
        const auto nearest = target ? std::nullopt : Aim::Nearest(Aim::EnemiesOf(owner), by.At);
        // The target comes first, then the nearest enemy. If there is neither, the aim of an
        // earlier use stays; before any aim was found, mark and flame are both left out.
        if (target || nearest) m_aim = target ? *target : nearest->Place;
    }
    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        ShotSkillAI::OnAttackBegin(owner, data);
        const Sender by(*this, owner);
        if (by && m_aim) MarkLine(by, Row().earlyWarningEffectId, Along(*m_aim - by.At) * Row().earlyWarningDis);
    }
    void MarkLine(Sender by, int32_t mark, Vector3 offset) const {
        by.Scale = 1;
        const Vector3 place(by.At.x + offset.x, by.At.y + offset.y, 0);
        by.Show(mark, place, Engine::LocalTransform{place, 1, VK_Battle::Facing(VK_Battle::Unit(Vector2(offset)))},
                VK_Battle::LifeTimeComponent{.lifeTime = Row().attackStartupTime});
    }
    void Attack(Entity owner) override {
        Sender by(*this, owner);
        if (!by || !m_aim) return;
        by.Scale = 1;
        by.PushFrom = {by.At.x, by.At.y, 0};
        // The flight starts from PushFrom, so that has to be set to the owner's place on the
        // ground first.
        const auto flame = Flight<VK_Battle::SurtrFireComponent>(by.PushFrom, Penetration(), AttackDistance());
        by.Send(by.PushFrom, Straight(*m_aim - by.PushFrom, BulletSpeed()), flame);
    }

    std::optional<Vector3> m_aim;
};
ENGINE_REGISTER(SurtrFireSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill
