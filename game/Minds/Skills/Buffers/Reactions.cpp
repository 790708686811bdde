/*
 * Answers battle events such as strikes, hurts, deaths and level-ups. Each class subscribes with
 * Listen in InitStart, and where an event can concern any unit, the handler compares it with the
 * owner before acting. Some answers are over at once, such as experience, healing or an item.
 * Others leave something behind: a component on the owner, changed numbers, an effect or a running
 * timer, and the RemoveBuffer of those classes takes it back. What a handler needs from the config
 * row is read when the event comes.
 */
#include "game/Account/State/BattleFormData.h"
#include "game/Battle/InGamingData.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/LOG.h"
#include "game/Minds/Skills/AIManager.h"
#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Bonuses/Bonus.h"
#include "game/Rules/Bonuses/UnitBonuses.h"
#include "game/Rules/Hits/DamagesSystem.h"
#include "game/Rules/Hits/Sender.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/Rules/Items/HeroLevels.h"
#include "game/Rules/Life/HpSystem.h"
#include "game/Tables/Skills/Definitions/AttributeBufferSkills.h"
#include "game/Tables/Skills/Definitions/EffectBufferSkills.h"
#include "game/Tables/Skills/Definitions/LuckBufferSkills.h"
#include "game/Tables/Skills/Definitions/UnitBufferSkills.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/Tables/Skills/LifeModifiers.h"
#include "game/Tables/Skills/SkillComponents.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// Skills that answer to what happens.
namespace AI::SkillAI {
namespace {

using AITIME::AITimer;
using Varnok::PlayerSelfDatabase, VK_Base::InGamingData;
using VK_Battle::Aim, VK_Battle::DeadEventData, VK_Battle::FakeParentComponent, VK_Battle::LifeTimeComponent,
    VK_Battle::Sender;

// --- Hard strikes and hurts

class AddExpByStrikeSkillAI final : public ReactingBuffer {
    // The experience goes to the player's entity, whichever unit carries the skill.
    void InitStart(Entity owner) override {
        Listen(VK_Battle::StrikeDamage, [=, this](Entity attacker) {
            if (attacker != owner) return;
            Manager::AddBufferElement(PlayerSelfDatabase::entity,
                                      VK_Battle::ExpAddBuffer{Config<AddExpByStrikeSkill>().addNum});
        });
    }
};
ENGINE_REGISTER(AddExpByStrikeSkillAI, SkillBuffer);

class InjuredHealingSkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        Listen(VK_Battle::OnHurt, [=, this](Entity unit) {
            // The owner is checked first, so the hurts of other units never reach the cooldown.
            if (unit == owner && IsRested(CDTime())) Heal(owner, Config<InjuredHealingSkill>().healing);
        });
    }
};
ENGINE_REGISTER(InjuredHealingSkillAI, SkillBuffer);

class SpawnItemByHitSkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        Listen(VK_Battle::OnHurt, [=, this](Entity unit) {
            const auto& skill = Config<SpawnItemByHitSkill>();
            // As above, other units are sorted out before the cooldown is asked. The rest comes
            // from the skill's own cd column here, not from CDTime.
            if (unit != owner || !IsRested(skill.cd)) return;
            VK_Base::SummonManager::CreateItem({.itemID = skill.itemId,
                                                .itemCount = skill.itemCount,
                                                .bornRadius = skill.dropRadius,
                                                .bornPos = Position()},
                                               true, 1);
        });
    }
};
ENGINE_REGISTER(SpawnItemByHitSkillAI, SkillBuffer);

// It strikes back, so many times.
class AntiInjuryArmorSkillAI final : public ReactingBuffer {
    // Gives the owner a counter of uses and a fixed damage reduction. The counter lives in a
    // component on the owner, where StrikeBack reads it anew for every hit.
    void InitStart(Entity owner) override {
        const auto& skill = Config<AntiInjuryArmorSkill>();
        Listen(ReflectDamage, [=, this](const ReflectDamageNiceData& hit) {
            // In this event the attacker is the wearer of the armour, and the target is the one
            // who gets struck in return.
            if (hit.attacker == owner) StrikeBack(owner, hit.target);
        });
        Manager::AddComponent(owner, AntiInjuryComponent{owner, skill.useCount});
        Protect(owner, static_cast<float>(skill.extraReduce));
    }
    // Subtracts the same column that InitStart has added: 20 on, 20 off. The owner may be gone by
    // now, so Protect checks for missing numbers and the component is removed only from an
    // existing entity.
    void RemoveBuffer(Entity owner) override {
        Protect(owner, -static_cast<float>(Config<AntiInjuryArmorSkill>().extraReduce));
        if (Manager::ExistEntity(owner)) Manager::CmdBuffer().Remove<AntiInjuryComponent>(owner);
    }
    static void Protect(Entity owner, float more) {
        if (auto* numbers = NumbersOf(owner)) numbers->damageReductionFixValue += more;
    }

    // Hits the target with damage made from the owner's skill data and then spends one use.
    void StrikeBack(Entity owner, Entity target) {
        const auto& skill = Config<AntiInjuryArmorSkill>();
        AntiInjuryComponent armour;
        Sender by(*this, owner);
        const auto place = Aim::At(target);
        // If the sender is not usable, the target has no place or the counter is gone, nothing is
        // struck and no use is spent.
        if (!by || !place || !Manager::QueryComponent(owner, armour)) return;
        by.Scale = 1;
        const auto damage =
            VK_Battle::SkillUtils::CreateSkillDamageData(by.Attributes, by.Data, owner, {}, by.Against, by.At);
        by.Show(by.Effect, *place + skill.offset, FakeParentComponent{target, true, skill.offset},
                LifeTimeComponent{.lifeTime = skill.lifeTime});
        Manager::AddBufferElement(target, VK_Battle::HitBuffer{damage, *place + skill.offset});
        // The count is looked at after the strike, so the last use still hits. A useCount of 3
        // strikes at 3, 2 and 1, and then the skill is removed. A useCount of 0 at the start never
        // runs out.
        if (armour.useCount < 1) return;  // without end
        if (armour.useCount == 1) return skill.RemoveSkill(owner);
        --armour.useCount;
        // The component was read into a copy, so the lower count has to be written back.
        Manager::SetComponentImmediate(owner, armour);
    }
};
ENGINE_REGISTER(AntiInjuryArmorSkillAI, SkillBuffer);

// Where its hits land, the ground burns.
class HubrisSkillAI final : public ReactingBuffer {
    void InitStart(Entity owner) override {
        Manager::AddComponent(owner, HubrisComponent());
        Listen(VK_Battle::OnTriggerHubris, [=, this](const HubrisNiceData& hit) {
            // Hits that carry no cooldown ask for a rest of 0 and are not held to the cd column.
            if (IsRested(hit.isHaveCD ? Config<HubrisSkill>().cd : 0))
                After(0, [=, this] { Burn(owner, hit.target); });  // the hit is still under way
        });
    }
    void RemoveBuffer(Entity owner) override {
        if (Manager::ExistEntity(owner)) Manager::CmdBuffer().Remove<HubrisComponent>(owner);
    }
    // Runs after the hit, so the target is located only now. If it has no place any more, nothing
    // burns.
    void Burn(Entity owner, Entity target) const {
        constexpr int32_t Picture = 131;
        constexpr float Larger = 9;
        const auto& skill = Config<HubrisSkill>();
        const Sender fire(*this, owner);
        const auto place = Aim::At(target);
        if (!fire || !place) return;
        fire.Send(*place + skill.offset, LifeTimeComponent{.lifeTime = skill.lifeTime},
                  VK_Battle::TrampleComponent{
                      .isDot = true, .dotDamageRate = skill.damageRate, .damageInterval = skill.dotInterval});
        // The size is a sum, not a product: a scale of 1 gives a picture of 10. Place and size are
        // captured by value, so the callback needs nothing from this call.
        if (const auto pool = Varnok::EffectPoolManager::DefaultPool())
            pool->Borrow(Picture, [at = *place, size = fire.Scale + Larger](const auto& picture) {
                picture->SetPosition(at);
                picture->SetLocalScale(Engine::Vector3(size));
            });
    }
};
ENGINE_REGISTER(HubrisSkillAI, SkillBuffer);

// --- Deaths

// The screen is dark until the unit dies.
class DisdainSkillAI final : public ReactingBuffer {
    static void Fade(float strength, float seconds) {
        VK_UI::BattleScreen::FadeTint(VK_UI::ScreenTint::Disdain, strength, seconds);
    }
    // Darkens over activationTime and clears within one second at the owner's death. Deaths of
    // other units leave the screen dark.
    void InitStart(Entity owner) override {
        Fade(1, Config<DisdainSkill>().activationTime);
        Listen(VK_Battle::OnDead, [=](const DeadEventData& death) {
            if (death.mTarget == owner) Fade(0, 1);
        });
    }
};
ENGINE_REGISTER(DisdainSkillAI, SkillBuffer);

// A skill has marked this monster: it fights better, and when it dies, it may come back on the other side.
class AffectAttributeBufferAI final : public ReactingBuffer {
    using Row = AffectAttributeBufferConfig;

    // A unit without numbers gets neither bonus nor listener, and m_given stays false, so
    // RemoveBuffer has nothing to subtract.
    void InitStart(Entity owner) override {
        const Row& skill = Config<Row>();
        auto* numbers = NumbersOf(owner);
        if (!numbers) return;
        VK_Battle::AddBonus(*numbers, skill);
        m_given = true;
        if (skill.isChangeToFriend && !InGamingData::InDuel())
            Listen(VK_Battle::OnMonsterDie, [=, this](const DeadEventData& death) {
                if (death.mTarget == owner) Die(owner);
            });
        if (Sender by(*this, owner); by && skill.effectId > 0)
            m_effect = by.Show(skill.effectId, by.At, FakeParentComponent{owner, true, {}});
    }
    // Both fields are emptied as they are read, so a second call cannot subtract the bonus twice.
    // Die may have taken the effect away already.
    void RemoveBuffer(Entity owner) override {
        Remove(std::exchange(m_effect, {}));
        auto* numbers = std::exchange(m_given, false) ? NumbersOf(owner) : nullptr;
        if (numbers) VK_Battle::AddBonus(*numbers, Config<Row>(), -1);
    }

    // Handles two different deaths. When the unit dies as a monster, it may change sides and takes
    // up a place in the count of the marking skill. When it dies as a friend, it gives the place
    // back, so that another monster can come over. Parent and skill are found through the
    // blackboard.
    void Die(Entity owner) {
        const Row& skill = Config<Row>();
        const auto board = GetAIBlackboard();
        const Entity parent{board->Item("ENTITY_INDEX").Int(), board->Item("ENTITY_V").Int()};
        const auto marking = Marking(parent, board->Item("PARENT_SKILL").Int());
        Manager::RemoveTagImmediate<VK_Battle::ChangedFriendTag>(owner);
        if (Manager::HasTag<Varnok::FriendMonsterTag>(owner)) {  // this time it is for good
            if (marking) marking->ReduceChangeFrientMonsterCount();
            if (!Manager::ExistEntity(parent))
                LOG::logWarn(Engine::Format("未找到 所属者AI 数据 {0}", Skill::NameOf(parent)));
            return;
        }
        // Remembered before the limit is checked, so each unit gets one attempt: a death reported
        // again cannot take a second place, and a refusal is final.
        if (m_changed == owner || !Manager::HasTag<Varnok::MonsterTag>(owner)) return;
        m_changed = owner;
        // The limit holds only while the marking skill can be found. Without it the monster
        // changes sides uncounted.
        if (marking && marking->ChangeFriendMonsterCount() < 1) return;
        if (marking) marking->AddChangeFrientMonsterCount();
        // The mark of death has to go before the unit is handed over, or it would join the other
        // side as a dead one.
        Manager::RemoveTagImmediate<Varnok::DieTag>(owner);
        const auto& colour = skill.changeColor;
        AIManager::ChangeMonsterToFriend(owner, skill.hpByAttackRate, {colour.r, colour.g, colour.b, colour.a}, parent);
        for (const ::SkillConfig* given : ::SkillConfig::Get(skill.addSkillList))
            if (given) AIManager::AddSkill(owner, *given);
        Remove(std::exchange(m_effect, {}));
    }
    // The skill that has marked it; it counts how many may come over.
    static Engine::Ref<BaseSkill> Marking(Entity parent, int32_t id) {
        // A parent with GodSonComponent has its skills in a table shared by the battle, other
        // parents have them in their own mind. The result is null when the parent, its mind or the
        // skill is gone, and Die allows for that.
        if (!Manager::ExistEntity(parent)) return {};
        if (Manager::HasTag<GodSonComponent>(parent)) {
            const auto* hosted = InGamingData::tiangonSkills.Find(id);
            return hosted ? Engine::Cast<BaseSkill>(*hosted) : nullptr;
        }
        const auto mind = AIManager::FindAIData(parent);
        const auto* own = mind ? mind->mSkillList.Find(id) : nullptr;
        return own ? *own : nullptr;
    }

    Entity m_effect, m_changed;
    bool m_given = false;
};
ENGINE_REGISTER(AffectAttributeBufferAI, SkillBuffer);

// --- Levels

// Each one makes the player's side stronger for a while; the next one only prolongs it.
class UpgradeBuffSkillAI final : public ReactingBuffer {
    // A set m_ends means that the bonus is on, so only the first level-up applies it and later
    // ones just restart the clock. With a duration of 10 seconds and level-ups at 0 and 6, the
    // bonus is given once and ends at 16.
    void InitStart(Entity) override {
        Listen(VK_Battle::OnHeroLevelUp, [this](int32_t) {
            if (!m_ends) Apply(false);
            AITimer::Stop(m_ends);
            // The callback holds a reference to this object, so it still exists when the time is
            // up.
            m_ends = AITimer::ExWaitSecond(DuringTime(), [self = Engine::Ref(this)] { self->End(); });
        });
    }
    void RemoveBuffer(Entity) override { End(); }
    // Reached from the timer and from RemoveBuffer. Whichever comes while no timer is set leaves
    // at once, so nothing is subtracted that was not added.
    void End() {
        if (!m_ends) return;
        AITimer::Stop(m_ends);
        Apply(true);
    }
    void Apply(bool isInvert) const {
        VK_UI::VKTools::ApplyAttributeConfig(Config<UpgradeBuffSkill>().buffList, isInvert);
    }
    Engine::Ref<AITimer> m_ends;
};
ENGINE_REGISTER(UpgradeBuffSkillAI, SkillBuffer);

}  // namespace
}  // namespace AI::SkillAI
