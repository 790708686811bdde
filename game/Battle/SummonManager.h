#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/World/Units/CreateElements.h"

class SoldierConfig;

namespace VK_Base {

struct UnitPlan;

// Makes everything that takes part in a battle, out of its table row and the player's account. Main thread, while the
// battle's world exists. A unit is there and complete when the call returns, but for what goes through the shared
// command buffer: the colliders of soldiers, and what makes units avoid each other.
class SummonManager {
public:
    using Entity = Engine::Entity;
    using Entities = std::vector<Entity>;

    // `aiResult` names the behaviour tree, or is empty for that of the kind. A clone brings no fresh skills and counts
    // for nothing. isNotMass: at the place that the element names, instead of around the hero. Nothing, not even an
    // empty list, when the hero takes the soldiers' skills in their place.
    static std::optional<Entities> CreateSoldier(const Varnok::SoldierCreateElement& element,
                                                 const std::string& aiResult, bool bClone, bool isNotMass);
    // As new, with what the battle gives to all its soldiers but without what he had for a while. Safe for a moment.
    static void RefreshSoldierData(int32_t soldierID, Entity entity);
    static void AddSoldierBornEffect(int32_t soldierID, Entity entity);

    static void CreateMonster(const Varnok::MonsterCreateElement& element, Entities* resultList);

    // The hero of the player; in an arena; the one of the other side; and one that nobody sees.
    static Entity CreatePlayer(const Varnok::PlayerCreateElement& element);
    static Entity CreateArenaSelfPlayer(const Varnok::PlayerCreateElement& element);
    static Entity CreateArenaEnemyPlayer(const Varnok::PlayerCreateElement& element);
    static Entity CreateBuffEnemyPlayer();

    // An effect that can hit; its maker says whom and how hard. With mountParent it follows the entity that becomes its
    // parent, at that offset; with bAutoRemove it plays once. Null for an id without a row: every other call accepts
    // it.
    static Entity CreateEffectEntity(int32_t id, Engine::Vector3 pos, bool mountParent, float ballistiSckillsScale,
                                     bool bAutoRemove);

    // Something to pick up, to open or to talk to. Goods of the account that lie on the field have low numbers.
    static constexpr int32_t LastOfAccount = 99;
    static void CreateItem(const Varnok::ItemCreateElement& element, bool bDropMove, float waitCanPickSecond);
};

}  // namespace VK_Base
