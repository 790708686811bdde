#pragma once

#include "engine/Ecs/CommandBuffer.h"
#include "game/Account/Data/AttributeDetail.h"
#include "game/Battle/BattleParts.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Records/SkillBaseData.h"

namespace VK_Battle {

// What all skills share.
class SkillUtils {
    using Entity = Engine::Entity;
    using Attributes = AttributeDataComponent;

public:
    // What the account gives to the skills of a unit; null for all but the player's hero and soldiers.
    static std::shared_ptr<const VK_Base::AttributeDetailClass> AccountDetail(Entity unit, int32_t id);

    // How long something of the unit lasts, with what its side and the account add.
    static float DuringTime(Entity unit, float seconds);

    // How much harder a friend pushes, with what its side and the account add.
    static float PushRate(Entity unit, int32_t id);

    static SkillBaseData CreateSkillBaseData(const SkillConfig& skill);

    // What an effect of the skill does to those that it hits.
    static SkillDamageDataComponent CreateSkillDamageData(const Attributes& attributes, const SkillBaseData& baseData,
                                                          Entity attacker, Entity effect, Camp targetCamp,
                                                          Engine::Vector3 attackerPos);
    // The same, given to an entity; it is the effect, unless that is another one.
    static SkillDamageDataComponent AddSkillDamageData(Engine::CommandBuffer& commands, Entity entity,
                                                       const Attributes& attributes, const SkillBaseData& baseData,
                                                       Entity attacker, Entity effect, Camp targetCamp,
                                                       Engine::Vector3 attackerPos);
    static SkillDamageDataComponent AddSkillDamageData(Engine::CommandBuffer& commands, Entity entity,
                                                       const Attributes& attributes, const SkillBaseData& baseData,
                                                       Entity attacker, Camp targetCamp, Engine::Vector3 attackerPos) {
        return AddSkillDamageData(commands, entity, attributes, baseData, attacker, entity, targetCamp, attackerPos);
    }

    // The side against which the unit fights; neutral for who has none.
    static Camp GetTargetCamp(Entity entity);

    // Whether an effect for that side may hit the unit: one that lives, and isn't among those that it has hit before.
    // From any thread.
    static bool CanAttackTarget(const Engine::World& world, Camp targetCamp, Entity target,
                                const Engine::Buffer<AttackedTargetBuffer>& attacked = {});
    static bool IsListed(const Engine::Buffer<AttackedTargetBuffer>& attacked, Entity target);
};

}  // namespace VK_Battle
