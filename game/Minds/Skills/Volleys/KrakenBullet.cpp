/*
 * Fires a fan of shots at a place fixed when the skill gets ready. OnSkillReady stores it in
 * m_aim, OnAttackBegin shows a mark for each way, and Attack sends a shot along each. Both take
 * their ways from Ways, which is what keeps marks and shots together.
 */
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Motion/Heading.h"
#include "game/Rules/Projectiles/Shots.h"
#include "game/Tables/Skills/Definitions/ShotSkills.h"
#include "game/World/Audio/AudioManager.h"

namespace Skill {
namespace {

using Engine::Vector2, Engine::Vector3;

// A fan of shots. Marks show beforehand where they will fly, and they do, wherever the target goes meanwhile.
class KrakenBulletSkillAI final : public ShotSkillAI<KrakenBulletSkill> {
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        ShotSkillAI::OnSkillReady(owner, data);
        const Vector3 from = Position();
        // This is a stored place, not a target to follow. Without a target, the nearest enemy's
        // place is taken, and if there is none m_aim stays empty.
        m_aim = Aim::At(GetTarget());
        if (const auto nearest = m_aim ? std::nullopt : Aim::Nearest(Aim::EnemiesOf(owner), from))
            m_aim = nearest->Place;
    }
    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        ShotSkillAI::OnAttackBegin(owner, data);
        Sender marks(*this, owner);
        marks.Scale = 1;
        for (const Vector3& way : Ways(marks))
            marks.Show(Row().earlyWarningEffectId, Ground(marks),
                       Engine::LocalTransform{Ground(marks), 1, VK_Battle::Facing(Vector2(way))},
                       VK_Battle::LifeTimeComponent{.lifeTime = Row().attackStartupTime});
    }
    void Attack(Entity owner) override {
        const KrakenBulletSkill& skill = Row();
        Sender shots(*this, owner);
        shots.PushFrom = Ground(shots);
        if (skill.doSkillSound > 0) Varnok::AudioManager::SoundPlay(skill.doSkillSound, false);
        const auto shot = Flight<VK_Battle::KrakenBulletComponent>(Ground(shots), skill.penetration,
                                                                   static_cast<float>(skill.distance));
        for (const Vector3& way : Ways(shots))
            shots.Send(Ground(shots), Straight(way, skill.speed, skill.banRotate), shot);
    }

    std::vector<Vector3> Ways(const Sender& by) const {
        // An empty list makes the loops of the callers do nothing, so they need no check of their
        // own. The ways start from the sender's present place, so marks and shots match only while
        // the unit stays where it is.
        if (!by || !m_aim) return {};
        return Fan(Along(*m_aim - by.At), Row().amountOneSide, static_cast<float>(Row().angle));
    }
    // Marks and shots both start at height zero, whatever the sender's own height.
    static Vector3 Ground(const Sender& by) { return {by.At.x, by.At.y, 0}; }

    std::optional<Vector3> m_aim;
};
ENGINE_REGISTER(KrakenBulletSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill
