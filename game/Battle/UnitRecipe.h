#pragma once

#include "engine/Ecs/World.h"
#include "game/World/Collision/StatefulUtils.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/Entity2DCreator.h"
#include "game/World/Movement/DirectionComponents.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Units/UnitComponents.h"

class EffectConfig;

namespace VK_Base {

// The ways in which a unit can take part in a battle. What each of them has stands in one table, in UnitRecipe.cpp.
enum class UnitKind : uint8_t {
    Soldier,
    EnemySoldier,
    Monster,
    Player,       // the hero in ordinary battles
    ArenaPlayer,  // and in an arena
    ArenaEnemy,   // the hero of the other side
    BuffEnemy     // one that nobody sees: it carries what is given to its side
};

// The numbers of one unit.
struct UnitPlan {
    UnitKind Kind = UnitKind::Soldier;
    int32_t Id = 0;  // of its row
    VK_Battle::AttributeDataComponent Attributes;
    int32_t HpLimit = 0;
    float HpPercent = 0, Heal = 0;
    float MoveSpeed = 0, OriginSpeed = 0, AccelRate = 0;
    int32_t MoveAnimRow = 0;
    float MoveAnimTime = 0;
    int32_t DieRow = 0;
    float DieTime = 0, RemoveTime = 0;
    VK_Battle::UnderAttackEffectComponent UnderAttack;

    Varnok::HealthComponent Health() const;
};

// The factor on the attack of a unit whose row names these for arenas and trials; 0 there changes nothing.
float PkFactor(float arena, float trial);

// Gives a unit everything that units of its kind have. The parts that only some of them have come from their makers.
void Equip(Engine::World& world, Engine::Entity unit, const UnitPlan& plan);

// Its side, as effects and as the avoidance know it.
Varnok::InfluenceFlag SideOf(UnitKind kind);
Varnok::OrcaAgentInitComponent AgentOf(const EffectConfig& body, UnitKind kind, int32_t id);

// What the row of its body says.
Varnok::StatefulUtils::ColliderParam ColliderOf(const EffectConfig& body, float depth = 1);
Varnok::Entity2DCreator::Key KeyOf(const EffectConfig& body);
Varnok::Material2DAssistor::DynamicParameter MaterialOf(const EffectConfig& body, int32_t materialID);

}  // namespace VK_Base
