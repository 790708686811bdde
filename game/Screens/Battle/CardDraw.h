#pragma once

#include "game/Account/Tools/RandomTools.h"

class SelcetCardBase;
class SoldierConfig;

namespace VK_UI {

ENGINE_ENUM(CardType, int32_t, Soldier = 0, PlayerSkill = 1, SoldierSkill = 2, SoldierEnhancement = 3, SkillChest = 4,
            Healing = 5)

// A card that the hero is offered when he rises a level. Its id is that of the soldier, of the enhancement, or of the
// skill that has a next level.
struct LevelCard : DataWight {
    static constexpr int32_t HealingSkill = 144;  // of a card that heals

    CardType type = CardType::Healing;
    int32_t soldierId = 0;   // whose skill or enhancement it is
    bool Recommend = false;  // this level makes it likelier

    LevelCard(CardType what, int32_t row, int32_t howLikely, int32_t whose = 0, bool recommended = false)
        : type(what), soldierId(whose), Recommend(recommended) {
        id = row;
        weight = howLikely;
    }
};
using LevelCards = std::vector<std::shared_ptr<LevelCard>>;

// Which cards there are depends on the line-up, on what the battle has brought so far, and on the level's own wishes.
namespace CardDraw {

// What the hero likes weighs more.
int32_t TagBonus(const SelcetCardBase& card, int32_t weight);
// Kinds of the line-up whose own card may still come.
std::vector<const SoldierConfig*> SoldiersToCome();
LevelCards Candidates();  // each once, and none without weight
// Three, beginning with the given ones, as far as the player has their soldiers; healing where nothing else is left.
LevelCards Draw(LevelCards cards = {});
LevelCards FirstSoldiers();  // of those with whom everybody begins

// What the player takes works at once.
void Take(const LevelCard& card);

}  // namespace CardDraw
}  // namespace VK_UI
