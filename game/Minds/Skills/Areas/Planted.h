#pragma once

#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Hits/Sender.h"
#include "game/Rules/Hits/SkillUtils.h"
#include "game/Tables/Skills/HitModifiers.h"
#include "game/World/Units/UnitComponents.h"

// Swords and gems that stand somewhere and hurt whoever is near. Their pushes don't grow with the bonus of the owner:
// their size does, and what they do.
namespace AI {

// What the owner's pushes gain, as a share.
inline float PushBonus(const VK_Battle::Sender& by) {
    const bool isFriend = Varnok::EntityCommonManager::HasTag<Varnok::FriendTag>(by.Owner);
    return isFriend ? VK_Battle::SkillUtils::PushRate(by.Owner, by.Attributes.id) - 1 : 0;
}

template <class Kind>
void Plant(VK_Battle::Sender by, const Kind& skill, Engine::Vector3 place, float damageRate) {
    using VK_Battle::SkillUtils;
    using Manager = Varnok::EntityCommonManager;
    by.Scale += PushBonus(by) * skill.knockForce2RangeRate;
    const Engine::Entity area = by.Show(
        skill.effectId, place + skill.offset, VK_Battle::LifeTimeComponent{.lifeTime = skill.lifeTime},
        VK_Battle::TrampleComponent{.isDot = true, .dotDamageRate = damageRate, .damageInterval = skill.interval});
    if (area.IsNull()) return;
    Manager::AddComponentImmediate(area, VK_Battle::KeepOriginalKnockBackComponent{});
    auto& commands = Manager::CmdBuffer();
    SkillUtils::AddSkillDamageData(commands, area, by.Attributes, by.Data, by.Owner, by.Against, by.At);
    commands.AddBuffer<VK_Battle::AttackedTargetBuffer>(area);
    VK_Battle::Sender::Sing(skill.loopAudio, skill.loopAudioDelay, area);
}

}  // namespace AI
