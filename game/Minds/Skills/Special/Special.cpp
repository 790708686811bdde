/*
 * Moves and reveals units, builds short-lived area damage, and turns the camera's view into a
 * rectangle of ground for special skills. The functions keep no state between calls. Calls that
 * find no unit, no owner or no camera end quietly or return nothing.
 */
#include "game/Minds/Skills/Special/Special.h"

#include "engine/Core/Random.h"
#include "game/Rules/Areas/Areas.h"
#include "game/Rules/Hits/View.h"
#include "game/Tables/Config/Battle/EffectConfig.h"
#include "game/World/Avoidance/OrcaUtils.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Records/LifeMarks.h"

namespace Skill {

using Engine::Vector2, Engine::Vector3;
using Manager = Varnok::EntityCommonManager;

// A crowd agent keeps a position of its own, so both it and the transform get the new place.
void Put(Entity unit, Vector3 place) {
    if (!Manager::ExistEntity(unit)) return;
    if (auto* own = Varnok::EntityWorldManager::World().Find<Engine::LocalTransform>(unit)) own->Position = place;
    if (const auto agent = Varnok::OrcaUtils::FindAgent(unit)) {
        agent->position = place;
        agent->moveData = {Varnok::EMoveState::eSetPosition, Vector2(place), 0};
    }
}

void Reveal(Entity unit) {
    Manager::RemoveTagImmediate<VK_Battle::InvisibleTag>(unit);
    Manager::ShowActor(unit);
}

VK_Battle::LifeTimeComponent Once(int32_t effect) {
    const EffectConfig* row = EffectConfig::Get(effect);
    // An effect without a row gets a life of 0.
    return {.lifeTime = row ? row->animTotalTime : 0};
}

void Blast(Sender by, int32_t effect, Vector3 place, float size, float damageRate) {
    // The sender is a copy, so the changes below stay inside this call.
    if (!by || !Manager::ExistEntity(by.Owner) || Manager::HasTag<Varnok::RemoveTag>(by.Owner)) return;
    by.Effect = effect;
    by.Scale = size;
    by.PushFrom = place;
    // A rate of 0 keeps the rates that the sender already carries.
    if (damageRate != 0) by.Data.damageRate = by.Data.damageRateForPlayer = damageRate;
    by.Send(place, VK_Battle::TrampleComponent{}, Once(effect));
}

std::optional<SeenArea> SeenArea::Now(Vector2 from, Vector2 to) {
    if (!Varnok::CameraManager::MainCamera()) return std::nullopt;
    return SeenArea{Vector2(VK_Battle::InView(from)), Vector2(VK_Battle::InView(to))};
}
Vector3 SeenArea::Any() const {
    auto& chance = Engine::SharedRandom();
    const float x = chance.Float(Min.x, Max.x);
    return {x, chance.Float(Min.y, Max.y), 0};
}

}  // namespace Skill
