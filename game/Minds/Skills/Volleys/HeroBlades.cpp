/*
 * Sends out the hero's blades in two patterns, one that returns to him and one that spirals around
 * him. The shared base class works out how many there are from the skill's row and the number of
 * soldiers of one occupation. Each Attack then makes a Sender, which may turn out unusable, and
 * gives the blades their movement component together with a TrampleComponent.
 */
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Hits/View.h"
#include "game/Rules/Managers/SoldierManager.h"
#include "game/Tables/Skills/Definitions/ShotSkills.h"

// Blades of the player's hero: more of them for each soldier of an occupation.
namespace Skill {
namespace {

using Engine::Vector2, Engine::Vector3;

template <class Kind, VK_Base::Occupation Helpers>
class HeroBladesSkillAI : public ShotSkillAI<Kind> {
protected:
    static int32_t Soldiers() {
        return Varnok::SoldierManager::GetTargetOccSoldiersCount(static_cast<int32_t>(Helpers));
    }

private:
    // An amount of 3 with a countAdd of 1 and four such soldiers gives 7 blades. The soldiers are
    // counted anew at each call, so losses and arrivals show in the next one.
    int32_t GetAmount() const override { return this->Row().amount + this->Row().countAdd * Soldiers(); }
};

// They come back to him. The more assassins, the more of those whom they hit lose their heads.
class HeroLuckAssassinSkillAI final : public HeroBladesSkillAI<HeroLuckAssassinSkill, VK_Base::Occupation::Assassin> {
    void Attack(Entity owner) override {
        const HeroLuckAssassinSkill& skill = Row();
        Sender blades(*this, owner);
        const auto target = Aim::At(GetTarget());
        if (!blades || !target) return;
        Vector3 way = Along(*target - blades.At);
        // A target on the very spot of the sender gives no direction, and the blades would have
        // nowhere to fly. They go along y instead.
        if (way == Vector3(0)) way = {0, 1, 0};
        // The cap holds for the soldiers' share, not for the sum. With a base of 5, 2 per soldier
        // and a cap of 10, eight assassins give 5 + 10 = 15, not 21. This has to be set before
        // Send.
        blades.Data.headedBaseRate = static_cast<float>(
            skill.baseBeheadedValue + std::min(skill.beheadedValueAdd * Soldiers(), skill.beheadedValueAddMax));
        constexpr float Longest = 20;
        blades.Send(blades.At,
                    BoomerangComponent{
                        .parent = owner,
                        .currentSpeed = skill.speed,
                        .initialSpeed = skill.speed,
                        .accSpeed = skill.accSpeed,
                        .targetDir = way,
                        .maxLifeTime = Longest,
                        .screenBoundsOffset = Vector2(VK_Battle::InView({1, 1}) - VK_Battle::InView({0.5f, 0.5f}))},
                    VK_Battle::TrampleComponent{});
    }
};
ENGINE_REGISTER(HeroLuckAssassinSkillAI, BaseSkill);

// They circle him, farther and farther out.
class HeroLuckSwordsmanSkillAI final
    : public HeroBladesSkillAI<HeroLuckSwordsmanSkill, VK_Base::Occupation::Swordsman> {
    void Attack(Entity owner) override {
        const HeroLuckSwordsmanSkill& skill = Row();
        // This one number sets both the angle and the segment, which must agree: a monster starts
        // at 180 degrees in segment 1, the other side at 0 in segment 0.
        const int32_t halfTurns = OwnerIsMonster() ? 1 : 0;  // they swing at the other side alike
        // The radius starts at r and aims for twice that, so 3 grows towards 6. DuringTime limits
        // how long they live.
        if (const Sender blades(*this, owner); blades)
            blades.Send(blades.At,
                        SpiralFlyComponent{.parent = owner,
                                           .speed = skill.speed,
                                           .r = skill.r,
                                           .currentAngle = 180.0f * static_cast<float>(halfTurns),
                                           .currentRadius = skill.r,
                                           .targetRadius = 2 * skill.r,
                                           .currentSegment = halfTurns},
                        VK_Battle::LifeTimeComponent{.lifeTime = DuringTime()}, VK_Battle::TrampleComponent{});
    }
};
ENGINE_REGISTER(HeroLuckSwordsmanSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill
