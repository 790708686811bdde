#pragma once

#include <cstdint>
#include <vector>

namespace VK_Base {

// What the player's account has to do with a battle: his hero, his soldiers, and the one that a friend lends him.
class BattleAccount {
public:
    // --- Before the battle
    // Nobody has logged in: a hero and the soldiers with whom everybody begins fight in the first level.
    static void EnterAsGuest();
    static void ChooseHero();   // the account's, or the one that was picked for a battle royale
    static void LendSoldier();  // takes the place of the player's own one of that kind if it has more stars
    static void ForgetOfferedCards();
    static void FindMapSoldiers();
    static void ScaleBody();                         // some bonuses make the hero larger
    static std::vector<int32_t> AssistanceSkills();  // with which the soldiers of the line-up help him

    // --- After it
    static void ReturnSoldier();
    static void ForgetBonuses();  // that the battle gave to heroes and soldiers
    static void ReturnToAccountHero();
};

}  // namespace VK_Base
