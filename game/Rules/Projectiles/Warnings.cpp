#include "game/Rules/Projectiles/Warnings.h"

#include "game/World/Simulation/SystemGroups.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_Battle {
namespace {

VARNOK_SYSTEM_AS("FierceWarningSystem", StageSystem<FierceWarningComponent>);
VARNOK_SYSTEM_AS("FierceBulletWarningSystem", StageSystem<FierceBulletWarningComponent>);

// Out of the place of the player's hero, whoever uses it.
struct FierceCast : CastRule<FierceSkill> {
    static void Strike(const Caster<FierceSkill>& by) {
        WarnAround<FierceComponent>(by, by.Skill, Varnok::PlayerSelfDatabase::Position(), by.Skill.amount, 0);
    }
};
VARNOK_SYSTEM_AS("FierceSystem", CasterSystem<FierceCast>);

}  // namespace
}  // namespace VK_Battle
