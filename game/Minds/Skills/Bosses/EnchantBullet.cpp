/*
 * Each use sends a ring of bullets around the hero's place and shields the owner for duringTime.
 * An owner low on health may also enchant the player, and a wounded boss adds two rings at random
 * places on the screen. All rings leave through Circle from one Sender, whose At is moved between
 * the calls.
 */
#include "game/Account/Tools/RandomTools.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/States/Enchantment.h"
#include "game/Rules/Support/Rings.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace Skill {
namespace {

// Bullets circle the player's hero; those of a wounded boss two other places as well. Their owner is harder to hurt as
// long as it works, and may enchant the hero.
class EnchantBulletSkillAI final : public BaseSkill {
    int32_t GetAmount() const override { return Config<EnchantBulletSkill>().amount; }

    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<EnchantBulletSkill>();
        const Entity hero = Varnok::PlayerSelfDatabase::entity;
        Sender by(*this, owner);
        const auto place = Aim::At(hero);
        // The target must have a place too, though the rings are aimed at the hero. True is
        // returned even if nothing is sent.
        if (!by || !place || !Aim::At(GetTarget())) return true;
        if (skill.isOpposite && IsWeak(owner, skill.healthWhenStartOpposite))
            VK_Battle::EnchantPlayer(skill.duringTime);
        VK_Battle::Shield(owner, skill.duringTime, skill.damageReduceRate);

        by.At = by.PushFrom = *place;
        Circle(by, skill, hero);
        if (!IsWoundedBoss(owner)) return true;
        // The row is const and shared, so isAroundPoint is set on a copy.
        EnchantBulletSkill still = skill;
        still.isAroundPoint = true;
        for (int32_t i = 0; i < 2; ++i) {
            by.At = VK_UI::VKTools::GetRandomPosInScreen();
            Circle(by, still, hero);
        }
        return true;
    }
    static void Circle(const Sender& by, const EnchantBulletSkill& skill, Entity hero) {
        // The shorter one counts: duringTime 8 and cd 5 let the ring live 5 seconds, while the
        // shield still gets 8.
        const float life = std::min(skill.duringTime, skill.cd);
        VK_Battle::SendRound<VK_Battle::EnchantBulletComponent>(
            by, skill, {skill.amount, skill.distance, skill.distance, skill.speed, life, hero});
    }
    static bool IsWeak(Entity owner, float share) {
        Varnok::HealthComponent health;
        // Equality counts: share 0.5 of a limit of 200 is met at 100. Without health it is false.
        return Varnok::EntityCommonManager::QueryComponent(owner, health)
               && static_cast<float>(health.current) <= share * static_cast<float>(health.limit());
    }
};
ENGINE_REGISTER(EnchantBulletSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill
