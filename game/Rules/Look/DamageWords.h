#pragma once

#include "engine/Ecs/Systems.h"
#include "game/World/Records/BattleRecords.h"

class EffectConfig;

namespace VK_Battle {

// A number that flies up from a unit: an entity with a child for each digit. When it has faded it waits to be another
// number of its kind.
struct WordMoveComponent {
    float passTime = 0;  // seconds since it appeared
    Engine::Vector3 startPos, endPos;
    float size = 1;  // beside that of all others
};
struct WordDataComponent {
    DamageType type = DamageType::Strike;
};
struct FreeWordRoot {};  // it waits
struct HideWordTag {};   // a digit more than the number has

class WordMoveSystem final : public Engine::System {
public:
    // It appears in the next frame, unless the player doesn't want to see numbers. What his own hero loses is red.
    // Main thread only.
    static void CreateWord(Engine::Vector3 position, DamageType type, int32_t number, bool isOwnLoss);
    // At once. Null when its digits have no row in the table.
    static Engine::Entity DoCreateWord(Engine::Vector3 position, DamageType type, int32_t number,
                                       bool isOwnLoss = false);
    static Engine::Entity CreateWordEntity(const EffectConfig& row, Engine::Vector3 position);

private:
    void Create(Engine::World& world) override;
    void Update(Engine::World& world) override;

    static inline float mStartScale = 1, mEndScale = 1;
};

}  // namespace VK_Battle
