/*
 * Sends two bodies to one place by a hero: one brings the first damage and disables, the other
 * goes on hurting and healing at intervals. Two pictures from the effect pool are shown along with
 * them. A single lifetime is handed to all four, so they end together. All of it happens in one
 * DoSkill, and nothing is kept between uses.
 */
#include "game/Rules/Areas/ForestRain.h"

#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Tables/Skills/Definitions/AreaSkills.h"
#include "game/World/Effects/EffectPoolManager.h"
#include "game/World/Effects/EffectReverts.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace AI::SkillAI {
namespace {

using namespace Skill;
using Engine::Vector3;
using Manager = Varnok::EntityCommonManager;

// Over the hero of its side. For others than those of another player, that is the player's own.
class ForestRainSkillAI final : public BaseSkill {
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<ForestRainSkill>();
        Sender rain(*this, owner);
        if (!rain) return true;
        // If the hero has no position, the rain falls by the owner itself.
        rain.PushFrom = Aim::At(HeroOf(owner)).value_or(rain.At);
        const Vector3 place = rain.PushFrom + skill.offsetForPlayer;
        const VK_Battle::LifeTimeComponent life{.lifeTime = DuringTime()};

        // A copy, so that the first damage rate and the disabling stay with this body; the lasting
        // one goes out with the sender's own data.
        Sender first = rain;
        first.Effect = skill.damageOnceEffectId;
        first.Data.damageRate = skill.firstDamageRate;
        first.Data.canDisable = true;
        first.Data.disableTime = skill.dizzyDuringTime;
        first.Send(place, life, ForestRainComponent{skill.dizzyDuringTime, skill.goldEffect ? 128 : 118});
        rain.Send(place, life,
                  ForestRainDotComponent{.owner = owner,
                                         .heroHealing = HpRecover() + skill.heroHealingRate,
                                         .soldierHealing = HpRecover() + skill.soldierHealingRate,
                                         .healingInterval = skill.healingInterval,
                                         .damageRate = skill.damageRate,
                                         .damageInterval = skill.dotInterval});

        // The pictures take their height from the row's offset alone, not from place.z, so a hero
        // who stands higher doesn't lift them.
        const float high = skill.offsetForPlayer.z;
        // The golden pictures have numbers ten above the plain ones: 116 and 117 become 126 and
        // 127.
        const int32_t gold = skill.goldEffect ? 10 : 0;
        Show(116 + gold, {place.x, place.y, high}, skill.downEffectBaseScale * rain.Scale, life.lifeTime);
        // The second picture hangs 35 lower: an offset of 40 puts the two at 40 and 5.
        Show(117 + gold, {place.x, place.y, high - 35}, skill.upEffectBaseScale * rain.Scale, life.lifeTime);
        return true;
    }

    static Entity HeroOf(Entity owner) {
        if (!Manager::HasTag<Varnok::OpponentTag>(owner)) return Varnok::PlayerSelfDatabase::entity;
        const auto heroes = Varnok::EntityWorldManager::World().Entities(Engine::All<VK_UI::ArenaEnemyPlayerTag>());
        // With several such heroes the first one found is taken; with none, the unit stands in for
        // its own hero.
        return heroes.empty() ? owner : heroes[0];
    }
    static void Show(int32_t picture, Vector3 place, float size, float seconds) {
        const auto pool = Varnok::EffectPoolManager::DefaultPool();
        // Without a pool only the pictures are missing; the bodies have been sent by then.
        if (!pool) return;
        // The picture comes through a callback, so place, size and time are captured by copy and
        // don't depend on this call still running.
        pool->Borrow(picture, [=](const auto& leaves) {
            leaves->SetPosition(place);
            leaves->SetLocalScale(Vector3(size));
            if (const auto end = leaves->template GetComponent<Varnok::EffectRevert>())
                end->SetRevertDelay(Engine::Truncate<uint32_t>(seconds * 1000));
        });
    }
};
ENGINE_REGISTER(ForestRainSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
