/*
 * Turns a message about a suffering unit into an effect entity that stays with it. Trigger sends a
 * knockback to ShowPush and whatever else comes to ShowState, which picks the stun or the burn
 * effect and places it by the unit's own config row. Both make the entity first and then attach it
 * to the target.
 */
#include "game/Rules/Hits/AddEffectTrigger.h"

#include "game/Account/Data/ExtraAttribute.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Config/Units/HeroConfig.h"
#include "game/Tables/Config/Units/MonsterConfig.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/LifeMarks.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::Vector3;
using VK_Base::SummonManager;

// From the unit to the effect; z is the size of the effect.
Vector3 OffsetOf(int32_t unit, bool isStun) {
    // A unit without a row gets a zero offset, which ShowState turns into an effect at the unit's
    // origin with scale 1.
    const auto choose = [isStun](const auto* row) {
        return !row ? Vector3() : isStun ? row->effectOffset : row->cauterizeEffectOffset;
    };
    if (VK_Base::IsHeroId(unit)) return choose(HeroConfig::Get(unit));
    if (VK_Base::IsSoldierId(unit)) return choose(SoldierConfig::Get(unit));
    return choose(MonsterConfig::Get(unit));
}

void ShowState(const AddBufferEffectData& data) {
    ClassifyComponent unit;
    // The message is posted and handled later, so the unit may be gone by now; then nothing is
    // shown.
    if (!EntityCommonManager::QuerySharedComponent(data.targetEntity, unit)) return;
    const bool isStun = data.type == DamageOptions::Dizziness;
    const int32_t id = ParamConfig::GetInt(isStun ? ParamId::StunEffect : ParamId::BurnEffect);
    if (id <= 0) return LOG::logWarn("未配置眩晕或灼烧特效");

    const Vector3 offset = OffsetOf(unit.classifyID, isStun);
    // An offset of (0, 2, 1.5) puts the effect 2 above the unit at 1.5 times its size; a z of 0 or
    // less means the normal size.
    const float scale = offset.z > 0 ? offset.z : 1;
    const Entity effect = SummonManager::CreateEffectEntity(id, {offset.x, offset.y, 0}, true, scale, false);
    EntityCommonManager::AddComponentImmediate(effect, Engine::Parent{data.targetEntity});
    EntityCommonManager::AddComponentImmediate(
        effect, VK_Battle::LifeTimeComponent{.lifeTime = data.time, .owner = data.targetEntity});
}

void ShowPush(const AddBufferEffectData& data) {
    // Starts at skillPos in the world, not at an offset from the unit. The time of the message
    // isn't used here.
    const Entity effect = SummonManager::CreateEffectEntity(data.effectID, data.skillPos, false, 1, true);
    EntityCommonManager::AddComponent(effect, VK_Battle::FakeParentComponent{data.targetEntity, true});
}

}  // namespace

void AddEffectTrigger::Trigger(const AddBufferEffectData& data) {
    data.type == DamageOptions::Knockback ? ShowPush(data) : ShowState(data);
}

}  // namespace Varnok
