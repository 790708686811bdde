#include "game/Account/Tools/RandomTools.h"
#include "game/Minds/Skills/Shots/Shots.h"
#include "game/Rules/Projectiles/Warnings.h"
#include "game/World/Units/PlayerSelfDatabase.h"

// Shots to all sides that show beforehand where they will start. A wounded boss sends as many out of another place.
namespace Skill {
namespace {

using Engine::Vector3;

Vector3 Anywhere() {
    return VK_UI::VKTools::GetRandomPosInScreen();
}

// A cross of them.
class FierceBulletSkillAI final : public BaseSkill {
    bool NeedTarget() const override { return false; }
    int32_t GetAmount() const override { return Config<FierceBulletSkill>().amount; }
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<FierceBulletSkill>();
        const Sender by(*this, owner);
        if (!by) return true;
        const int32_t crosses = skill.isExtraSpawnOnPlayerPos || IsWoundedBoss(owner) ? 2 : 1;
        for (int32_t i = 0; i < crosses; ++i)
            VK_Battle::WarnAround<VK_Battle::FierceBulletComponent>(by, skill, Anywhere(), 4, 135);
        return true;
    }
};
ENGINE_REGISTER(FierceBulletSkillAI, BaseSkill);

}  // namespace
}  // namespace Skill

namespace AI::SkillAI {
namespace {

using namespace Skill;

// A ring of them where the player's hero stands.
class FierceSkillAI final : public BaseSkill {
    int32_t GetAmount() const override { return Config<FierceSkill>().amount; }
    bool DoSkill(Entity owner, BlackboardRef, NodeRef) override {
        const auto& skill = Config<FierceSkill>();
        const Sender by(*this, owner);
        if (!by) return true;
        const auto warn = [&](Engine::Vector3 centre) {
            VK_Battle::WarnAround<VK_Battle::FierceComponent>(by, skill, centre, skill.amount, 0);
        };
        warn(Varnok::PlayerSelfDatabase::Position());
        if (IsWoundedBoss(owner)) warn(Anywhere());
        return true;
    }
};
ENGINE_REGISTER(FierceSkillAI, BaseSkill);

}  // namespace
}  // namespace AI::SkillAI
