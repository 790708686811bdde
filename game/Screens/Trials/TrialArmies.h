#pragma once

#include "game/Account/State/BattleFormData.h"
#include "game/Screens/Battle/Armies.h"

namespace VK_UI {

// Both sides of a battle on the island: the player's camp, and that of the enemies. Each stands in 5 x 5 places, the
// player's on the left.
class TrialArmies final : public Armies {
public:
    struct Boss {
        Entity Who;
        int32_t Id = 0;
    };

    // Makes all of them out of the run. They don't move before Start.
    void Create(const TrialBattleData& field);
    void Settle();  // they look at each other, and luck does its work
    void Start();   // with what they have learned, and those who help them
    void Clear();

    const Boss& TheBoss() const { return m_boss; }

    // Where the members of a group stand: in columns of three, from the left.
    static std::vector<Engine::Vector2> CalculateFormation(Engine::Vector2 center, float space, uint32_t count);

private:
    void CreateOwn(const TrialBattleData& field);
    void CreateEnemies(const TrialBattleData& field);
    void ApplyLucks();

    Boss m_boss;
    Entity mBuffEntity;  // stands for all enemies: what helps them is his
};

}  // namespace VK_UI
