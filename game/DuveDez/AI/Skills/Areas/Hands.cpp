/*
 * Skills that hit a place rather than a unit. Those built on PlacedSkillAI choose their places
 * when the attack begins, mark them, and strike these same places when the skill is carried out,
 * so a target that walks away in time escapes. A boss low on life gets a second place. The stun
 * and the magical circle have no such first step: they choose the place at the moment they act.
 */
#include "game/DuveDez/VK_Battle/Areas/Hands.h"

#include "game/DuveDez/AI/Skills/Shots/Shots.h"
#include "game/DuveDez/AI/Skills/TriggerSkillAI.h"
#include "game/DuveDez/Skill/Definitions/AreaSkills.h"
#include "game/DuveDez/Varnok/Damage/HealthComponents.h"
#include "game/DuveDez/Varnok/Units/PlayerSelfDatabase.h"
#include "game/DuveDez/Varnok/Units/UnitComponents.h"
#include "game/DuveDez/VK_Battle/States/Enchantment.h"
#include "game/DuveDez/VK_Battle/States/RandomStun.h"
#include "game/DuveDez/VK_UI/Rules/RandomTools.h"

// Skills that strike a place, which is marked as the attack begins.
namespace Skill {
namespace {

using Engine::Vector3;
using VK_UI::VKTools::GetRandomPosInScreen;
using Manager = Varnok::EntityCommonManager;

// Kind is the type of the skill's row. Subclasses only decide what gets marked and whether places
// are added; the strike itself is the same for them.
template <class Kind>
class PlacedSkillAI : public AI::SkillAI::HpTriggerSkillAI {
protected:
    const Kind& Row() const { return Config<Kind>(); }
    virtual void Mark(const Sender& by) = 0;  // fills m_places

    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        HpTriggerSkillAI::OnAttackBegin(owner, data);
        // Starts over with exactly one place, so those of the last attack are gone and Mark can
        // rely on m_places[0].
        m_places = {VK_Battle::PlaceFor(Row())};
        Mark(Sender(*this, owner));
    }
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        if (const Sender by(*this, owner); by)
            for (const Vector3& place : m_places) VK_Battle::Raise(by, Row(), place);
        return true;
    }

    // A boss strikes twice when he has lost half of his life.
    bool IsFurious() const {
        // Strictly below half: with a limit of 100, 49 gives 98 < 100 and is furious, 50 is not.
        // Doubling in 64 bits can't overflow and avoids the rounding of a division.
        Varnok::HealthComponent health;
        return Manager::HasTag<Varnok::BossTag>(OwnerEntity()) && Manager::QueryComponent(OwnerEntity(), health)
               && 2 * static_cast<int64_t>(health.current) < health.limit();
    }

    // Carries the places from the beginning of the attack to the strike.
    std::vector<Vector3> m_places;
};

class KrakenHandSkillAI final : public PlacedSkillAI<KrakenHandSkill> {
    void Mark(const Sender& by) override {
        VK_Battle::MarkPlace(by, Row(), m_places[0]);
        // A row with the extra hand strikes twice from the start, others only when furious.
        if (!Row().hasExtraHand && !IsFurious()) return;
        m_places.push_back(GetRandomPosInScreen());
        // Only the mark is shifted; the place kept for the strike is not.
        VK_Battle::MarkPlace(by, Row(), m_places[1] + Vector3(Row().selfWarningOffset, 0));
    }
};
ENGINE_REGISTER(KrakenHandSkillAI, BaseSkill);

class WitchcraftSkillAI final : public PlacedSkillAI<WitchcraftSkill> {
    bool NeedTarget() const override { return false; }
    bool IsPassiveTriggering() const override { return Row().hasHpLimit; }
    bool IsPriorityRun() const override {
        Varnok::HealthComponent health;
        Manager::QueryComponent(OwnerEntity(), health);
        // Without a limit it is ready at once. With hpLimit 0.5 and a limit of 1000 it waits until
        // the life is at 499 or less.
        return !Row().hasHpLimit
               || static_cast<float>(health.current) < Row().hpLimit * static_cast<float>(health.limit());
    }
    void Mark(const Sender& by) override {
        const WitchcraftSkill& skill = Row();
        // Ends everything here, the second place and the enchantment included: a row without a
        // warning strikes once.
        if (!skill.hasWarning) return;
        // The offset is taken off the place that is kept, while the mark below goes to where the
        // player stands.
        if (IsFurious()) m_places.push_back(Varnok::PlayerSelfDatabase::Position() - Vector3(skill.skillBornOffset, 0));
        VK_Battle::MarkPlace(by, skill, m_places[0]);
        if (m_places.size() > 1) VK_Battle::MarkPlace(by, skill, Varnok::PlayerSelfDatabase::Position());
        // The enchantment is given the same time as the attack takes to start up.
        if (skill.isOpposite) VK_Battle::EnchantPlayer(skill.attackStartupTime);
    }
};
ENGINE_REGISTER(WitchcraftSkillAI, BaseSkill);

// Stuns everybody in it.
class RandomStunSkillAI final : public BaseSkill {
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<RandomStunSkill>();
        Sender by(*this, owner);
        by.Scale = 1;
        const Vector3 place = GetRandomPosInScreen(skill.isYawAbsolute, skill.isRowAbsolute, {skill.minX, skill.minY},
                                                   {skill.maxX, skill.maxY});
        // Shared by the effect and the ground below it, so that both have the same time to live.
        // An id of 0 or less means no ground.
        const VK_Battle::LifeTimeComponent life{.lifeTime = skill.lifeTime};
        by.Show(by.Effect, place, life,
                VK_Battle::RandomStunComponent{.interval = skill.interval, .stunnedTime = skill.stunnedTime});
        if (skill.groundEffectID > 0) by.Show(skill.groundEffectID, place, life);
        return true;
    }
};
ENGINE_REGISTER(RandomStunSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill

namespace AI::SkillAI {
namespace {

using namespace Skill;

class MagicalCircleSkillAI final : public BaseSkill {
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const Sender by(*this, owner);
        // Without a target the hero is the one to aim at. If there is no place even then, nothing
        // is drawn and the skill reports that it wasn't done.
        const auto place = Aim::At(Aim::OrHero(GetTarget(), owner));
        if (by && place) VK_Battle::DrawMagicalCircle(by, Config<MagicalCircleSkill>(), *place);
        return place.has_value();
    }
};
ENGINE_REGISTER(MagicalCircleSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
