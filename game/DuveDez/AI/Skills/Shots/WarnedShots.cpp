/*
 * Three skills that announce their shots. Two of them leave both the warning and what follows to
 * WarnAround, and differ in where they put the centre and how many they ask for. The third works
 * in two steps: OnAttackBegin chooses m_aim and marks the line, and Attack later sends the flame
 * toward that same point.
 */
#include "game/DuveDez/AI/Skills/Shots/Shots.h"
#include "game/DuveDez/Skill/Definitions/ShotSkills.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/VK_Battle/Motion/Heading.h"
#include "game/DuveDez/VK_Battle/Projectiles/Shots.h"
#include "game/DuveDez/VK_Battle/Projectiles/Warnings.h"
#include "game/DuveDez/VK_UI/Rules/RandomTools.h"

// Shots to all sides that show beforehand where they will start. A wounded boss sends as many out of another place.
namespace Skill {
namespace {

using Engine::Vector2, Engine::Vector3;

// Drawn anew by each call, so two crosses of one use get places of their own.
Vector3 Anywhere() {
    return VK_UI::VKTools::GetRandomPosInScreen(false, false, {}, {}, 0);
}

// A cross of them.
class FierceBulletSkillAI final : public BaseSkill {
    int32_t GetAmount() const override { return Config<FierceBulletSkill>().amount; }
    bool NeedTarget() const override { return false; }
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<FierceBulletSkill>();
        const Sender by(*this, owner);
        // NeedTarget is false, so the target is checked here. Without one the use still ends with
        // true, but no cross is warned.
        if (!by || !Aim::At(GetTarget())) return true;
        // The condition is the whole of "flag or wounded": either one gives two crosses, and both
        // together don't give three.
        const int32_t crosses = skill.isExtraSpawnOnPlayerPos || IsWoundedBoss(owner) ? 2 : 1;
        for (int32_t i = 0; i < crosses; ++i)
            VK_Battle::WarnAround<VK_Battle::FierceBulletComponent>(by, skill, Anywhere(), 4, 135);
        return true;
    }
};
ENGINE_REGISTER(FierceBulletSkillAI, BaseSkill);

// Along a line that is marked as the attack begins.
class SurtrFireSkillAI final : public ShotSkillAI<SurtrFireSkill> {
    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        ShotSkillAI::OnAttackBegin(owner, data);
        const Sender by(*this, owner);
        const auto target = Aim::At(GetTarget());
        // The nearest enemy is looked for only when there is no current target. If that fails too,
        // m_aim keeps the point of an earlier attack, and before any such point neither mark nor
        // flame comes.
        const auto nearest = target ? std::nullopt : Aim::Nearest(Aim::EnemiesOf(owner), by.At);
        if (target || nearest) m_aim = target ? *target : nearest->Place;
        if (by && m_aim) MarkLine(by, Row().earlyWarningEffectId, Along(*m_aim - by.At) * Row().earlyWarningDis);
    }
    // The sender is taken by value, so the scale of 1 set here doesn't reach the caller's. The
    // mark lives as long as the startup of the attack.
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
        // The flame starts where the owner stands now but heads for the point chosen at the
        // beginning, so a target that has moved since is not followed.
        auto flame = Flight<VK_Battle::SurtrFireComponent>(by.PushFrom, Penetration(), AttackDistance());
        flame.damageRateForPlayer = Row().damageRateForPlayer;
        by.Send(by.PushFrom, Straight(*m_aim - by.PushFrom, BulletSpeed()), flame);
    }

    // Carries the aim from OnAttackBegin to Attack; choosing again there could send the flame off
    // the marked line.
    std::optional<Vector3> m_aim;
};
ENGINE_REGISTER(SurtrFireSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill

namespace AI::SkillAI {
namespace {

using namespace Skill;

// A ring of them where the player's hero stands.
class FierceSkillAI final : public BaseSkill {
    int32_t GetAmount() const override { return Config<FierceSkill>().amount; }
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<FierceSkill>();
        const Sender by(*this, owner);
        if (!by) return true;
        const auto warn = [&](Engine::Vector3 centre) {
            VK_Battle::WarnAround<VK_Battle::FierceComponent>(by, skill, centre, skill.amount, 0);
        };
        warn(Varnok::PlayerSelfDatabase::Position());
        // A second full ring, not a share of the first: with an amount of 6 the two calls ask for
        // 12.
        if (IsWoundedBoss(owner)) warn(Anywhere());
        return true;
    }
};
ENGINE_REGISTER(FierceSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
