#pragma once

#include "game/Account/State/BattleFormData.h"
#include "game/Screens/Battle/Armies.h"

namespace Msg {
class ArenaLineupInfo;
}  // namespace Msg

namespace VK_UI {

// Both line-ups of a bout in the arena, each in three rows of three places.
class ArenaArmies final : public Armies {
public:
    // Nobody moves before Start.
    void Create(const ArenaBattleData& field, const Msg::ArenaLineupInfo& own, const Msg::ArenaLineupInfo& enemy);
    void Start();
    void Clear();  // makes room for the next bout

    void Add(const Entities& units, bool isMonster);
    void Remove(Entity dead);
    // What is left of a side, up to 1. Who comes later makes it whole.
    float OwnShare() const { return Share(mySoldiers, m_ownMost); }
    float EnemyShare() const { return Share(enemySoldiers, m_enemyMost); }
    static bool IsHeroAlive();

    // Where the members of a group stand, and the groups of a line-up: row by row.
    static std::vector<Engine::Vector2> CalculateFormation(Engine::Vector2 centre, Engine::Vector2 space);

private:
    void CreateOwn(const ArenaBattleData& field, const Msg::ArenaLineupInfo& lineup);
    void CreateEnemies(const ArenaBattleData& field, const Msg::ArenaLineupInfo& lineup);
    void ApplyMonsterData(const Msg::AttributeInfo& told) const;
    void Help() const;
    void CountAll();
    static float Share(const Entities& side, size_t most) {
        return most ? static_cast<float>(side.size()) / static_cast<float>(most) : 0;
    }

    size_t m_ownMost = 0, m_enemyMost = 0;
    Entity enemyHeroEntity;
};

}  // namespace VK_UI
