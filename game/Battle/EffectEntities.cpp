/*
 * Makes the entity for one row of EffectConfig. The pool creates it from the row's key, material
 * and layer settings, and a callback then fits it with its scale, parent tag, damage data,
 * collider and, if asked for, a life time.
 */
#include "game/Battle/SummonManager.h"
#include "game/Battle/UnitRecipe.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/World/Effects/EntityEffectPool.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace VK_Base {

using namespace Varnok;
using Engine::Entity, Engine::Vector3;

Entity SummonManager::CreateEffectEntity(int32_t id, Vector3 pos, bool mountParent, float ballistiSckillsScale,
                                         bool bAutoRemove) {
    const EffectConfig* row = EffectConfig::Get(id);
    if (!row) {
        LOG::logError("特效配置不存在: " + std::to_string(id));
        // Callers get a null entity for an unknown id, after the error is logged.
        return {};
    }
    const EntityEffectPool::Parameter parameter{
        row->id, row->dynamicMode, {1, row->anchor(), pos}, {true, row->layerMode, row->layerFix, row->fixOffY, false}};
    return EntityEffectPool::CreateEffect(
        KeyOf(*row), MaterialOf(*row, row->materialID), parameter, [&](Engine::CommandBuffer& commands, Entity effect) {
            // The scale is written straight into the world, while the damage data and the life
            // time go through the command buffer.
            EntityWorldManager::World().Get<Engine::LocalTransform>(effect).Scale = ballistiSckillsScale;
            if (mountParent) EntityCommonManager::AddComponent(effect, InitEffectParentTag{pos});
            commands.Add<VK_Battle::SkillDamageDataComponent>(effect);
            StatefulUtils::CollisionSrc(commands, effect, ColliderOf(*row, 100));
            // Without this the effect gets no end here; AddBornEffects asks for that.
            if (bAutoRemove) commands.Add(effect, VK_Battle::LifeTimeComponent{.lifeTime = row->animTotalTime});
        });
}

}  // namespace VK_Base
