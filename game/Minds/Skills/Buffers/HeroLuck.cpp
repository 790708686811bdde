/*
 * Gives the hero a skill and a component that makes it grow, whichever unit carries the luck.
 * HeroLuckAI does the common work in InitStart and asks its subclasses for the numbers: Growth
 * fills the component, Each names an occupation and the worth of one soldier. Only where that
 * worth is not zero does it go on to FollowingBuffer, for which Worth supplies the total and Give
 * passes changes to GiveToHero. The knight's and the warrior's luck use this second part.
 */
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Tables/Skills/Definitions/LuckBufferSkills.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// The hero gets a skill, which grows with the soldiers of an occupation; some of them make him better himself.
namespace AI::SkillAI {
namespace {

using VK_Base::Occupation, Varnok::PlayerSelfDatabase;

template <class Kind, class Increase>
class HeroLuckAI : public FollowingBuffer {
protected:
    virtual Increase Growth(const Kind& skill) const = 0;
    // What each soldier of an occupation is worth to him.
    virtual std::pair<Occupation, float> Each(const Kind&) const { return {}; }
    // Overrides add the amount to what the hero has, so it has to be the change since the last
    // call, not the new total.
    virtual void GiveToHero(Entity, float /*more*/) {}

private:
    void InitStart(Entity owner) override {
        const Kind& skill = Config<Kind>();
        const Entity hero = PlayerSelfDatabase::entity;
        // An id of 0 or below means that the row grants no skill. The component is added in any
        // case, also when no row is found for the id.
        const ::SkillConfig* given = skill.useSkillID > 0 ? ::SkillConfig::Get(skill.useSkillID) : nullptr;
        if (given) given->executeSkill(hero, -1);
        Manager::AddComponent(hero, Growth(skill));
        // The default Each yields a worth of 0, so a kind that does not override it stops here and
        // never follows the soldiers.
        if (Each(skill).second != 0) FollowingBuffer::InitStart(owner);
    }
    // Counts the matching soldiers afresh at each call: three knights at 0.05 each make 0.15.
    float Worth(Entity) final {
        const auto [occupation, value] = Each(Config<Kind>());
        return value * static_cast<float>(std::ranges::count(OccupationsOfSoldiers(), occupation));
    }
    void Give(Entity, float more) final { GiveToHero(PlayerSelfDatabase::entity, more); }
};

class HeroLuckArcherSkillAI final : public HeroLuckAI<HeroLuckArcherSkill, FireBallOneIncreasedComponent> {
    FireBallOneIncreasedComponent Growth(const HeroLuckArcherSkill& skill) const override {
        return {skill.shotAdd, skill.useSkillID};
    }
};
ENGINE_REGISTER(HeroLuckArcherSkillAI, SkillBuffer);

class HeroLuckMagicianSkillAI final : public HeroLuckAI<HeroLuckMagicianSkill, StarFallTripleIncreasedComponent> {
    // Carries no skill id, unlike the other kinds; the skill itself is still executed by
    // InitStart.
    StarFallTripleIncreasedComponent Growth(const HeroLuckMagicianSkill& skill) const override {
        return {skill.damageAdd, skill.countAdd};
    }
};
ENGINE_REGISTER(HeroLuckMagicianSkillAI, SkillBuffer);

class HeroLuckSpearmanSkillAI final : public HeroLuckAI<HeroLuckSpearmanSkill, SpitfireIncreasedComponent> {
    SpitfireIncreasedComponent Growth(const HeroLuckSpearmanSkill& skill) const override {
        return {skill.damageAdd, skill.sizeAdd, skill.useSkillID};
    }
};
ENGINE_REGISTER(HeroLuckSpearmanSkillAI, SkillBuffer);

class HeroLuckKnightSkillAI final : public HeroLuckAI<HeroLuckKnightSkill, RushIncreasedComponent> {
    RushIncreasedComponent Growth(const HeroLuckKnightSkill& skill) const override {
        return {skill.rushDamageAdd, skill.useSkillID};
    }
    std::pair<Occupation, float> Each(const HeroLuckKnightSkill& skill) const override {
        // A percentage in the row, a fraction here: a speedAdd of 5 makes each knight worth 0.05.
        return {Occupation::Knight, static_cast<float>(skill.speedAdd) * 0.01f};
    }
    void GiveToHero(Entity hero, float more) override {
        // The hero's entity may not exist at this moment, so this is checked before the world is
        // searched for his speed.
        if (!Manager::ExistEntity(hero)) return;
        if (auto* speed = Varnok::EntityWorldManager::World().Find<Varnok::SpeedComponent>(hero))
            speed->fixMove += more;
    }
};
ENGINE_REGISTER(HeroLuckKnightSkillAI, SkillBuffer);

class HeroLuckWarriorSkillAI final : public HeroLuckAI<HeroLuckWarriorSkill, ShieldIncreasedComponent> {
    ShieldIncreasedComponent Growth(const HeroLuckWarriorSkill& skill) const override {
        return {skill.shieldAdd, skill.shieldAddMax, skill.useSkillID};
    }
    std::pair<Occupation, float> Each(const HeroLuckWarriorSkill& skill) const override {
        // Taken without the factor 0.01 used for the knight: 2 per warrior with four warriors
        // gives 8.
        return {Occupation::Warrior, static_cast<float>(skill.damageReductionAdd)};
    }
    void GiveToHero(Entity hero, float more) override {
        if (auto* numbers = NumbersOf(hero)) numbers->damageReductionFixValue += more;
    }
};
ENGINE_REGISTER(HeroLuckWarriorSkillAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI
