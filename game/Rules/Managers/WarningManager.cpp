/*
 * Starts and ends warnings, some of which confine the player to an area. WarningBegin ends the
 * areas bound to units, sends the event, and for a rectangle, circle or band sets the shared move
 * range and places border effects. It returns an id under which those effects are kept, and
 * WarningEnd needs that id to release them. The move range and the flag for the soldiers' search
 * exist once for all warnings, so the old area must end before the new one begins.
 */
#include "game/Rules/Managers/WarningManager.h"

#include "engine/Core/Numbers.h"
#include "engine/Core/Random.h"
#include "game/Basics/Containers/IDGenerator.h"
#include "game/Basics/Events/EventDispatcher.h"
#include "game/Battle/SummonManager.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Rules/Managers/ManagerParts.h"
#include "game/Tables/Config/Ids.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Presentation/Globle.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Units/PlayerSelfDatabase.h"
#include "game/World/Units/UnitComponents.h"

namespace Varnok {
namespace {

using Engine::Entity, Engine::Vector2, Engine::Vector3, Engine::Vector4;
using Manager = EntityCommonManager;
using Spawn::RangeType;
using Effects = std::vector<Entity>;

IntIDGenerator s_ids;
// The effects of each area by its id, so that WarningEnd can release them together.
Engine::OrderedMap<int32_t, Effects> s_binds;

Entity Show(int32_t effect, Vector3 place, float scale = 1) {
    return effect >= 1 ? VK_Base::SummonManager::CreateEffectEntity(effect, place, false, scale, false) : Entity();
}

// One after the other, so far apart; they look into the area.
void AddRow(Effects& effects, int32_t effect, Vector2 begin, Vector2 end, float spacing, bool isRight = false) {
    using Direction = Direction2DComponent::Direction;
    const Vector2 way = end - begin;
    const float length = glm::length(way);
    // A remainder counts as one more mark only if it exceeds 0.3 of the spacing. At a spacing of
    // 3, a length of 10 gives four marks at 0, 3, 6 and 9, and 9.5 gives three. A length of 0
    // gives none, so the division by length below is not reached.
    auto count = Engine::Truncate<int32_t>(length / spacing);
    if (length - static_cast<float>(count) * spacing > spacing * 0.3f) ++count;
    Engine::Random random(Engine::RandomSeed());
    for (int32_t i = 0; i < count; ++i) {
        const Vector2 place = begin + way * (std::min(static_cast<float>(i) * spacing, length) / length);
        // Depth is a tenth of y, so marks at different heights lie at different depths.
        const Vector3 deep(place, place.y * 0.1f);
        const Entity mark = Show(effect, deep, 1 + static_cast<float>(random.Int(4)) * 0.1f);
        const Direction side = isRight ? Direction::Left : Direction::Right;
        const Direction other = isRight ? Direction::Right : Direction::Left;
        Manager::AddComponent(mark, Direction2DComponent{false, side, other, 0, 0.1f, {}, deep});
        effects.push_back(mark);
    }
}

// Overwrites the range in force; effects of an earlier area stay in s_binds under their own id.
int32_t Limit(const MoveRange& range, Effects effects) {
    EntityWorldManager::ms_MoveRange = range;
    const int32_t id = s_ids.GenerateID();
    s_binds[id] = std::move(effects);
    return id;
}

// A rectangle, or of a band only the two walls.
int32_t Fence(Vector2 centre, const WarningParameter& area) {
    const Vector2 half = Vector2(area.areaSize) * 0.5f, low = centre - half, high = centre + half;
    // The marks stand half a unit outside the border, while the range keeps low and high. For a
    // size of 20 by 10 around the origin, the range ends at x = 10 and the right wall stands at
    // 10.5.
    const Vector2 a = low - 0.5f, b = high + 0.5f;
    Effects effects;
    const bool isBand = area.areaType == RangeType::LeftRight;
    if (!isBand) {
        AddRow(effects, area.effectID, a, {b.x, a.y}, 3);
        AddRow(effects, area.effectID, {a.x, b.y}, b, 3);
    }
    AddRow(effects, area.effectID, {a.x, b.y}, a, 2);
    AddRow(effects, area.effectID, b, {b.x, a.y}, 2, true);
    return Limit(
        {isBand ? MoveRange::RangeType::LeftRight : MoveRange::RangeType::Rectangle, Vector4(low, high), 0, {}},
        std::move(effects));
}

// The circle stays where the hero was when it began, marked by a single effect at its centre.
int32_t Surround(Vector3 centre, const WarningParameter& area) {
    const int32_t id =
        Limit({MoveRange::RangeType::Circle, {}, area.areaRadius, centre}, {Show(area.effectID, centre)});
    LogManager::FormatDebug("WarningManager limit player movement range: {0}( {1} => {2} )", id, centre,
                            area.areaRadius);
    return id;
}

// The new area takes the place of all that units have brought.
void EndOthers() {
    for (const auto& [bind, unit] :
         EntityWorldManager::QueryComponent<WarningBindComponent>(Engine::TypesOf<RemoveTag>())) {
        WarningManager::WarningEnd(bind.bindID);
        // Without this the next area would end the same id once more. The unit itself stays.
        Manager::RemoveComponent<WarningBindComponent>(unit);
    }
}

}  // namespace

int32_t WarningManager::WarningBegin(const WarningElement& element) {
    const Parameter& area = element.parameter;
    // Has to come before the new area is set up: WarningEnd clears the shared range and flag, and
    // would undo them if called later.
    if (area.areaType != RangeType::Unknown && area.effectID >= 1) EndOthers();
    EventDispatcher::TriggerEvent(Events::PlayerEvent::Warning, element);
    // This mark belongs to no id; it goes by its own lifetime.
    if (area.showLocation)
        Manager::AddComponent(Show(EffectId::WarningPlace, element.warningPos),
                              VK_Battle::LifeTimeComponent{.lifeTime = area.time});

    const bool isArea = area.areaType == RangeType::Rectangle || area.areaType == RangeType::Circle
                        || area.areaType == RangeType::LeftRight;
    // The caller gets -1 where there is no area to end, and WarningEnd touches no effects or range
    // for it.
    if (!isArea) return -1;
    // Soldiers choose their targets anew, and leave out monsters that stand beyond the border.
    Globle::SetFindEntityExcludeStaticMonster(true);
    ManagerParts::RefreshSoldierAI();
    const Vector3 hero = PlayerSelfDatabase::Position();
    switch (area.areaType) {
        case RangeType::Circle: return PlayerSelfDatabase::ExistEntity() ? Surround(hero, area) : -1;
        case RangeType::LeftRight: return Fence({hero.x, hero.y / 52 + area.areaSize.z}, area);
        default: return Fence(area.bUseWarningPos ? element.warningPos : hero, area);
    }
}

void WarningManager::WarningEnd(int32_t bindID) {
    // Happens for any id, even -1, so the soldiers' search is back to normal after each call.
    Globle::SetFindEntityExcludeStaticMonster(false);
    if (bindID < 1) return;
    if (const Effects* effects = s_binds.Find(bindID)) {
        for (const Entity effect : *effects) Manager::AddTag<ReleaseTag>(effect);
        s_binds.Remove(bindID);
    }
    EntityWorldManager::ms_MoveRange.InitClear();
}

void WarningManager::Clear() {
    while (!s_binds.empty()) WarningEnd(s_binds.EntryAt(0).first);
    // Comes after the map is empty, so that reused ids cannot meet old entries.
    s_ids.Reset();
}

}  // namespace Varnok
