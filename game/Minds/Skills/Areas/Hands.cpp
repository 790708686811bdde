/*
 * Picks places as a skill gets ready, marks them as the attack begins and strikes them when the
 * skill is carried out. The shared template keeps the places between these steps, and the two
 * skills built on it may add a second one. The last two skills keep nothing: one lays a stunning
 * area on a random spot of the view, the other draws a circle at its target.
 */
#include "game/Rules/Areas/Hands.h"

#include "game/Account/Tools/RandomTools.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Minds/Skills/TriggerSkillAI.h"
#include "game/Rules/States/Enchantment.h"
#include "game/Rules/States/RandomStun.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// Skills that strike a place, which is marked as the attack begins.
namespace Skill {
namespace {

using Engine::Vector3;
using VK_UI::VKTools::GetRandomPosInScreen;

// OnSkillReady has to come before the other two steps, as they only read m_places.
template <class Kind>
class PlacedSkillAI : public AI::SkillAI::HpTriggerSkillAI {
protected:
    const Kind& Row() const { return Config<Kind>(); }
    // A row without a limit may begin at any life; hpLimit counts only when hasHpLimit is set.
    bool MayBegin() const override { return !Row().hasHpLimit || HasLessLife(Row().hpLimit); }

    // Assigned, not added, so the places of the last use are gone. Derived classes must call this
    // before they add their own, or theirs would be wiped out.
    void OnSkillReady(Entity, BlackboardRef) override { m_places = {VK_Battle::PlaceFor(Row())}; }
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        // With an invalid sender nothing is struck, but the step still counts as done.
        if (const Sender by(*this, owner); by)
            for (const Vector3& place : m_places) VK_Battle::Raise(by, Row(), place);
        return true;
    }

    std::vector<Vector3> m_places;
};

class KrakenHandSkillAI final : public PlacedSkillAI<KrakenHandSkill> {
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        PlacedSkillAI::OnSkillReady(owner, data);
        // One extra hand at most, also when the row asks for it and the boss is wounded.
        if (Row().hasExtraHand || IsWoundedBoss(owner)) m_places.push_back(GetRandomPosInScreen());
    }
    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        PlacedSkillAI::OnAttackBegin(owner, data);
        const Sender by(*this, owner);
        // The base has always put one place in the list, so the first needs no test; the second
        // does.
        VK_Battle::MarkPlace(by, Row(), m_places[0]);
        if (m_places.size() > 1) VK_Battle::MarkPlace(by, Row(), m_places[1] + Vector3(Row().selfWarningOffset, 0));
    }
};
ENGINE_REGISTER(KrakenHandSkillAI, BaseSkill);

class WitchcraftSkillAI final : public PlacedSkillAI<WitchcraftSkill> {
    bool NeedTarget() const override { return false; }
    // The same flag that makes MayBegin look at the life.
    bool IsPassiveTriggering() const override { return Row().hasHpLimit; }
    bool IsPriorityRun() const override { return true; }
    void OnSkillReady(Entity owner, BlackboardRef data) override {
        PlacedSkillAI::OnSkillReady(owner, data);
        // Where the player stands now; the blow goes there even if he has moved on. Tied to
        // hasWarning, so that no second place is struck without having been marked.
        if (Row().hasWarning && IsWoundedBoss(owner)) m_places.push_back(Varnok::PlayerSelfDatabase::Position());
    }
    void OnAttackBegin(Entity owner, BlackboardRef data) override {
        PlacedSkillAI::OnAttackBegin(owner, data);
        // Such rows strike unannounced, and isOpposite has no effect for them.
        if (!Row().hasWarning) return;
        for (const Vector3& place : m_places) VK_Battle::MarkPlace(Sender(*this, owner), Row(), place);
        if (Row().isOpposite) VK_Battle::EnchantPlayer(Row().attackStartupTime);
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
        // Given to the area and to the ground effect, so that both vanish at the same time.
        const VK_Battle::LifeTimeComponent life{.lifeTime = skill.lifeTime};
        by.Show(by.Effect, place, life,
                VK_Battle::RandomStunComponent{.interval = skill.interval, .stunnedTime = skill.stunnedTime});
        // Rows without a ground effect leave the number at 0 or below.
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
        const auto place = Aim::At(Aim::OrHero(GetTarget(), owner));
        if (by && place) VK_Battle::DrawMagicalCircle(by, Config<MagicalCircleSkill>(), *place);
        // Without a place this reports failure, unlike the other skills here. An invalid sender
        // with a place draws nothing and still reports success.
        return place.has_value();
    }
};
ENGINE_REGISTER(MagicalCircleSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
