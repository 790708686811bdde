/*
 * Holds two lasting effects of luck cards. One heals an attacker of the player's side after a hard
 * strike, with a flag that a timer sets again so that one strike per period counts. The other
 * polls the hero's health, turns it into a gear, which is an index into the lists of its row, and
 * on a change queues the old gear's numbers with a minus sign and the new gear's with a plus.
 */
#include <set>

#include "game/Minds/Skills/Buffers/Buffers.h"
#include "game/Rules/Life/HpSystem.h"
#include "game/Tables/Skills/Definitions/AttributeBufferSkills.h"
#include "game/Tables/Skills/Definitions/LuckBufferSkills.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Records/GrowthComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

// What cards of luck bring to the player's side.
namespace {

using AI::SkillBuffer;
using AI::SkillAI::Manager;
using Engine::Entity;

// Of the hard strikes of the player's side, one in each period heals who has landed it.
class LuckShiXueBufferAI final : public AI::SkillAI::ReactingBuffer {
    void InitStart(Entity owner) override {
        mbCanUse = true;
        // The timer runs on by itself and is not restarted by a heal. With a period of 5 seconds,
        // heals at 4.9 and 5.1 are both possible.
        Repeat(Config<LuckShiXueBufferConfig>().onceSecondTime, [this] { mbCanUse = true; });
        Listen(VK_Battle::StrikeDamage, [=, this](Entity attacker) {
            // Strikes from outside the player's side leave the flag as it is, so they do not use
            // up the period.
            if (!mbCanUse || !Manager::HasTag<Varnok::FriendTag>(attacker)) return;
            const auto& skill = Config<LuckShiXueBufferConfig>();
            const bool isHero = Manager::HasTag<Varnok::PlayerTag>(attacker);
            Heal(attacker, isHero ? skill.heroHpRestoreRate : skill.selfHpRestoreRate, owner);
            mbCanUse = false;
        });
    }
    bool mbCanUse = true;
};
ENGINE_REGISTER(LuckShiXueBufferAI, SkillBuffer);

// By the hero's health: each of its thresholds stands for other numbers.
class FateHpTriggerSkillAI final : public AI::SkillAI::ReactingBuffer {
    using Row = FateByHpBuffConfig;

    void InitStart(Entity) override {
        // Most polls find the same gear, and Shift then does nothing.
        Repeat(0.2f, [this] { Shift(Gear()); });
    }
    void RemoveBuffer(Entity) override { Shift(-1); }

    // Returns -1 where no threshold fits, and the present gear if the hero's health cannot be
    // read, so that nothing changes. Going up, the last threshold at or below the life wins; going
    // down, the first at or above it. With thresholds of 300, 600 and 900 and a life of 700, up
    // gives 1 and down gives 2. The order of the row's list therefore matters.
    int32_t Gear() const {
        const Row& row = Config<Row>();
        Varnok::HealthComponent health;
        if (!Manager::QueryComponent(Varnok::PlayerSelfDatabase::entity, health)) return m_gear;
        int32_t gear = -1;
        for (int32_t i = 0; i < static_cast<int32_t>(row.hpLim.size()); ++i) {
            const int32_t threshold = health.PartOfLimit(row.hpLim[static_cast<size_t>(i)]);
            if (row.type == Row::FateByHpCheckType::up && threshold <= health.current) gear = i;
            if (row.type == Row::FateByHpCheckType::down && threshold >= health.current && gear < 0) gear = i;
        }
        return gear;
    }
    // The one place that changes m_gear, so what was given always matches it. From gear 1 to 2 it
    // takes back 1, then gives 2; Shift(-1) only takes back.
    void Shift(int32_t gear) {
        if (gear == m_gear) return;
        if (m_gear >= 0) Give(m_gear, -1);
        if (gear >= 0) Give(gear, 1);
        m_gear = gear;
    }
    void Give(int32_t gear, float times) {
        const Row& row = Config<Row>();
        const auto value = [&](const std::vector<float>& of) {
            const auto i = static_cast<size_t>(gear);
            // A list shorter than the gear counts as 0, so a row may leave out the numbers it does
            // not use.
            return i < of.size() ? of[i] * times : 0;
        };
        // Speed that a side has got stays, so that each gear gives it once.
        const bool isNew = times > 0 && m_known.insert(gear).second;
        // The numbers go to the hero's entity but are meant for all friends. The owner is named
        // only when giving, not when taking back.
        Manager::AddBufferElement(
            Varnok::PlayerSelfDatabase::entity,
            VK_Battle::AttributeLimitEnhancementBuffer{.entity = times > 0 ? OwnerEntity() : Entity(),
                                                       .enhancementTarget = KillEnhancementType::AllFriend,
                                                       .atk = value(row.atk),
                                                       .strikes = value(row.strikes),
                                                       .increasedDamage = value(row.increasedDamage),
                                                       .strikesDamage = value(row.strikesDamage),
                                                       .damageReduction = value(row.damageReduction),
                                                       .strikesCounteract = value(row.strikesCounteract),
                                                       .extraSpeed = isNew ? value(row.extraSpeed) : 0,
                                                       .maxHp = value(row.maxHp),
                                                       .healFix = value(row.healFix),
                                                       .skillKeepTime = value(row.skillKeepTime)});
    }
    int32_t m_gear = -1;
    // Gears whose speed has been given. It is not emptied when a gear is left, so coming back to
    // one adds no speed again.
    std::set<int32_t> m_known;
};
ENGINE_REGISTER(FateHpTriggerSkillAI, SkillBuffer);

}  // namespace
