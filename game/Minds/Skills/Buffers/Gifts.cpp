/*
 * Turns rows of the skill tables into components and tags on an entity, for other code to act on.
 * Most classes here only name a skill row and a component for GiftAI and, where values are carried
 * over, fill the component from the row in Give. Those with Gift::Stays form the group that lasts
 * for the rest of the battle. Flight, hero resurrection and the ghost hand do not use GiftAI and
 * call Manager or the world themselves. Each class is registered under SkillBuffer.
 */
#include "engine/Core/Time.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Minds/Skills/SkillWays.h"
#include "game/Rules/Support/SkillButtons.h"
#include "game/Tables/Skills/Definitions/AttributeBufferSkills.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/Tables/Skills/Definitions/LuckBufferSkills.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Records/ItemComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// Skills that give a component or a tag, which others read.
namespace AI::SkillAI {
namespace {

using Varnok::PlayerSelfDatabase;

// --- As long as the unit has the skill

class ItemThiefSkillAI final : public GiftAI<ItemThiefSkill, ItemThiefComponent> {
    ItemThiefComponent Give(const ItemThiefSkill& skill) const override {
        // The third value is the game time at the moment Give runs, not a number from the row, so
        // it has to be read here.
        return {skill.thiefItemType, skill.thiefTime, static_cast<float>(Engine::Time::Game())};
    }
};
ENGINE_REGISTER(ItemThiefSkillAI, SkillBuffer);

class EffectsAdditionalSkillAI final : public GiftAI<EffectsAdditionalSkill, EffectsAdditionalComponent> {
    EffectsAdditionalComponent Give(const EffectsAdditionalSkill& skill) const override {
        // Vampirism has no flag in the row: a rate above 0 switches it on. Slowing and disabling
        // come from their own flags, fire from the kind of damage buff. Rates and times are copied
        // even where their flag is false, so a reader must check the flag first.
        return {.owner = OwnerEntity(),
                .isVamp = skill.vampRate > 0,
                .vampRate = skill.vampRate,
                .isSlow = skill.canSlow,
                .slowTime = skill.slowTime,
                .slowRate = skill.slowRate,
                .isDisable = skill.canDisable,
                .disableTime = skill.disableTime,
                .isFire = skill.skillDamageBuff == ::SkillConfig::SkillDamageBuff::Fire,
                .fireDamageRate = skill.damageRatePerInterval,
                .fireDamageInterval = skill.damageInterval,
                .fireTime = skill.totalTime};
    }
};
ENGINE_REGISTER(EffectsAdditionalSkillAI, SkillBuffer);

class RemoteBallisticAbsorptionSkillAI final
    : public GiftAI<RemoteBallisticAbsorptionSkill, RemoteBallisticAbsorptionComponent> {
    RemoteBallisticAbsorptionComponent Give(const RemoteBallisticAbsorptionSkill& skill) const override {
        // The row holds a percentage and the component a fraction: 25 becomes 0.25. Nothing is
        // clamped here, so 150 would become 1.5.
        return {static_cast<float>(skill.rate) * 0.01f};
    }
};
ENGINE_REGISTER(RemoteBallisticAbsorptionSkillAI, SkillBuffer);

class ShadowSleepAI final : public GiftAI<ShadowSleepSkill, VK_Battle::SkillCast<ShadowSleepSkill>> {
    VK_Battle::SkillCast<ShadowSleepSkill> Give(const ShadowSleepSkill& skill) const override {
        // The component keeps a pointer to the row, not a copy, so the row must live as long as
        // the component.
        return {.Skill = &skill, .skillBaseData = BaseData()};
    }
};
ENGINE_REGISTER(ShadowSleepAI, SkillBuffer);

class GodSonSkillAI final : public GiftAI<GodSonSkill, GodSonComponent> {
    GodSonComponent Give(const GodSonSkill& skill) const override {
        return {skill.soundDelay, skill.sound, skill.skillAudio};
    }
    // Ignores the entity passed in and names the hero, so the component lands on him whoever has
    // the skill.
    Entity Receiver(Entity) const override { return PlayerSelfDatabase::entity; }
};
ENGINE_REGISTER(GodSonSkillAI, SkillBuffer);

class FlyBufferSkillAI final : public SkillBuffer {
    void InitStart(Entity owner) override { Manager::SetCanFly(owner); }
    void RemoveBuffer(Entity owner) override { Manager::RemoveFly(owner); }
};
ENGINE_REGISTER(FlyBufferSkillAI, SkillBuffer);

// --- For the rest of the battle

class ForbiddenTreatmentSkillAI final : public GiftAI<ForbiddenTreatmentSkill, ForbiddenTreatmentTag, Gift::Stays> {};
ENGINE_REGISTER(ForbiddenTreatmentSkillAI, SkillBuffer);

class DisableActiveSkillAI final : public GiftAI<DisableActiveSkill, DisableActiveSkillTag, Gift::Stays> {};
ENGINE_REGISTER(DisableActiveSkillAI, SkillBuffer);

class IronBastionsSkillAI final : public GiftAI<IronBastionsSkill, IronBastionsComponent, Gift::Stays> {
    // Passed on as it stands, without the factor 0.01 that the ballistic absorption above applies.
    IronBastionsComponent Give(const IronBastionsSkill& skill) const override { return {skill.deductionPercentage}; }
};
ENGINE_REGISTER(IronBastionsSkillAI, SkillBuffer);

class HeroResurrectionSkillAI final : public ReactingBuffer {
    void InitStart(Entity) override {
        const auto& skill = Config<HeroResurrectionSkill>();
        // Goes to the hero instead of the entity InitStart is called with, which is why that
        // parameter has no name.
        Manager::AddComponent(PlayerSelfDatabase::entity,
                              HeroResurrectionComponent{skill.hpRate, skill.useCountInGaming, skill.effectId});
        ActOnce();
    }
};
ENGINE_REGISTER(HeroResurrectionSkillAI, SkillBuffer);

// A system uses the skill from now on.
class GhostHandSkillAI final : public AtOnceAI<GhostHandSkill> {
    void Do(Entity owner, const GhostHandSkill& skill) override {
        // The owner may already be gone when this runs; then it is neither enabled nor given a
        // cast.
        if (!Manager::ExistEntity(owner)) return;
        Varnok::EntityWorldManager::World().SetEnabled(owner, true);
        AddCast(skill, SkillUnit{owner});
    }
};
ENGINE_REGISTER(GhostHandSkillAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI

namespace {

using AI::SkillBuffer;

// Stands outside AI::SkillAI, hence the qualified names; the using above lets the registration
// still say plain SkillBuffer.
class FreeReviveBufferSkillAI final
    : public AI::SkillAI::GiftAI<FreeReviveSkill, Varnok::FreeReviveTag, AI::SkillAI::Gift::Stays> {};
ENGINE_REGISTER(FreeReviveBufferSkillAI, SkillBuffer);

}  // namespace
