/*
 * Lets stars fall in waves on circles, with a warning first. StarFallSkillAI fixes its centre when
 * it gets ready and uses it for the warnings and for all waves, so OnSkillReady has to come first.
 * StarFallTriple works its circle out anew for each wave from where the owner is, and counts the
 * waves on the blackboard itself. Its warnings carry what the stars after them need. It is a
 * template over its base, so that the same waves serve units with and without the wait for little
 * life.
 */
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Minds/Skills/TriggerSkillAI.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/Tables/Skills/SkillComponents.h"

// Waves of stars that fall on circles.
namespace Skill {
namespace {

using Engine::Vector3;
using VK_Battle::LifeTimeComponent;
using Manager = Varnok::EntityCommonManager;

// All waves of a use fall on the same places, also when the unit has walked on.
class StarFallSkillAI final : public RepeatedSkill {
    const StarFallSkill& Row() const { return Config<StarFallSkill>(); }
    int32_t GetAmount() const override { return Row().wave; }
    // The waves stay at the row's number. What the base would add to the amount goes into the
    // stars of a wave instead, through More.
    int32_t AttackAmount() const override { return Row().wave; }
    float GetFireInterval() const override { return Row().interval; }

    void OnSkillReady(Entity owner, BlackboardRef data) override {
        RepeatedSkill::OnSkillReady(owner, data);
        // An owner without a position counts as standing at the origin; the row's offset is added
        // either way.
        m_centre = Aim::At(owner).value_or(Vector3(0)) + Vector3(Row().skillBornOffset, 0);
    }
    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        const Sender by(*this, owner);
        // The warnings stay for the startup time of the attack, which begins now.
        for (const auto& star : Stars())
            by.Show(Row().warningEffectID, star.Place, LifeTimeComponent{.lifeTime = Row().attackStartupTime});
        RepeatedSkill::OnAttackBegin(owner, data);
    }
    void Attack(Entity owner) override {
        Sender by(*this, owner);
        // A wave is left out if the target is gone, although the places don't depend on it.
        if (!by || !Manager::ExistEntity(GetTarget())) return;
        by.PushFrom = m_centre;
        for (const auto& star : Stars())
            by.Send(star.Place, VK_Battle::StarFallComponent{}, LifeTimeComponent{.lifeTime = Row().lifeTime});
    }
    // With an amount of 6 and 2 more there are 8 stars in each wave. More must ask RepeatedSkill
    // by name: the override above returns the same as GetAmount, and the difference would be 0.
    std::vector<VK_Battle::RingPlace> Stars() const { return Ring(m_centre, Row().dis, Row().amount + More()); }
    // What the unit's side and the unit add to all amounts.
    int32_t More() const { return RepeatedSkill::AttackAmount() - GetAmount(); }

    Vector3 m_centre{};
};
ENGINE_REGISTER(StarFallSkillAI, BaseSkill);

// Each wave falls farther out than the one before. Also for units that wait for little life.
template <class Base>
class StarFallTriple : public Base {
    const StarFallTripleSkill& Row() const { return this->template Config<StarFallTripleSkill>(); }
    std::string AIResourceName() const override { return "skill_ai_common_amount"; }
    int32_t GetAmount() const override { return Row().wave; }
    int32_t AttackAmount() const override { return Row().wave; }
    // The attack begins at once, also for heroes.
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        // DoSkill raises this count with each wave, so a new use has to start from 0.
        data->SetDataValue("COUNT", 0);
        // In whole milliseconds: an interval of 0.5 s is stored as 500.
        data->SetDataValue("FIRE_TIME", Engine::Truncate<int32_t>(Row().interval * 1000));
        Base::OnAttackBegin(owner, data);
        this->StandAfter(owner, Row().skillAnimTime);
    }
    // Empty on purpose: OnSkillReady has already called the base's part, which would otherwise run
    // a second time.
    void OnAttackBegin(Entity, BlackboardRef) override {}

    bool DoSkill(Entity owner, BlackboardRef data, NodeRef) override {
        const StarFallTripleSkill& skill = Row();
        const int32_t wave = this->GetAttackCount(data) + 1;
        // Stored before the return below, so that a wave that sends nothing still counts.
        data->SetDataValue("COUNT", wave);
        Sender by(*this, owner);
        if (!by || skill.amountList.empty()) return true;

        const auto last = static_cast<int32_t>(skill.amountList.size());
        // Waves beyond the list repeat its last entry: with 4 and 6 in it, the waves have 4, 6, 6
        // and so on. The list can't be empty here, or the index would fall below 0.
        int32_t stars = skill.amountList[static_cast<size_t>(std::min(wave, last) - 1)];
        AI::SkillAI::StarFallTripleIncreasedComponent more;
        // Each magician adds to damage and stars. With a damageAdd of 5, a countAdd of 1 and 4
        // magicians, the rate rises by 0.2 and 4 more stars fall.
        if (Manager::QueryComponent(owner, more)) {
            const auto magician = static_cast<int32_t>(VK_Base::Occupation::Magician);
            const int32_t magicians = Varnok::SoldierManager::GetTargetOccSoldiersCount(magician);
            by.Data.damageRate += static_cast<float>(more.damageAdd * magicians) * 0.01f;
            stars += more.countAdd * magicians;
        }

        by.Effect = skill.warningEffectID;
        // Taken from where the owner is at this wave, so the circles move along with it.
        const Vector3 centre = by.At + Vector3(skill.skillBornOffset, 0);
        // The radius grows with the number of the wave: a dis of 3 gives circles of 3, 6 and 9.
        for (const auto& star : Ring(centre, skill.dis * static_cast<float>(wave), stars))
            by.Send(star.Place, VK_Battle::StarFallTripleWarningComponent{.lifeTime = skill.lifeTime,
                                                                          .effectLifeTime = skill.effectLifeTime,
                                                                          .effectID = skill.effectId,
                                                                          .ballistiSckillsScale = by.Scale,
                                                                          .effectOffset = skill.effectOffset});
        skill.DelaySound();
        return true;
    }
};
class StarFallTripleBaseSkillAI final : public StarFallTriple<BaseSkill> {};
class StarFallTripleSkillAI final : public StarFallTriple<AI::SkillAI::HpTriggerSkillAI> {};
ENGINE_REGISTER(StarFallTripleBaseSkillAI, BaseSkill);
ENGINE_REGISTER(StarFallTripleSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill
