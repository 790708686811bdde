#pragma once

#include "engine/Ecs/Entity.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Records/BattleRecords.h"

class SkillConfig;
class SoldierConfig;
namespace Engine {
class CameraView;
}
namespace Msg {
class AttributeInfo;
}

namespace VK_UI {

// Both sides of a battle whose screen makes them: the player's on the left, the enemies on the right. Who is left at
// the end has won.
class Armies {
public:
    using Entity = Engine::Entity;
    using Entities = std::vector<Entity>;

    void Add(const Entities& units, bool isMonster);  // who has come later
    // Forgets who is dead. Its mind ends with it.
    void Remove(Entity dead);
    bool HasOwn() const { return !mySoldiers.empty(); }
    bool HasEnemies() const { return !enemySoldiers.empty(); }
    // Of the camera: a picture that is less wide than others shows as much of both from side to side.
    static float SizeFor(const Engine::CameraView& camera, float size);

protected:
    // Legends stand alone; of others, a group of as many as there are places.
    static Entities CreateSoldiers(const SoldierConfig& soldier, Engine::Vector3 centre,
                                   const std::vector<Engine::Vector2>& group, bool isMonster);
    void CreateHero(int32_t id, Engine::Vector3 place);  // the player's
    static void Register(int32_t soldier);               // as if the player had called one in a battle
    void FaceEachOther() const;
    static void StopMinds();
    static void StartMinds();
    static void UseWaitingSkills();  // those that units have kept for the start
    // What soldiers give to the hero, beside his own skills.
    static void UseAids(Entity hero, const std::vector<const SkillConfig*>& aids, const std::vector<int32_t>& own);

    // What the server says of a unit. Shares are told in parts of which `share` make a percent.
    static void Apply(const Msg::AttributeInfo& told, float share, VK_Battle::AttributeDataComponent& numbers,
                      Varnok::HealthComponent& health);

    Entities mySoldiers, enemySoldiers;
};

}  // namespace VK_UI
