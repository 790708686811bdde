#pragma once

#include <array>
#include <string>
#include <vector>

#include "game/World/Records/BattleRecords.h"
#include "game/World/Records/ItemComponents.h"

class ItemInGameConfig;

namespace VK_Battle {

// A chest that has opened.
struct TreasureData {
    Engine::Entity chest;  // it is there until the end of the frame
    Engine::Vector3 treasurePos;
    ItemComponent itemComponent;
    TreasureChestComponent lock;

    const ItemInGameConfig* Row() const;
    // Something jumps out of it.
    void Drop(int32_t item, int32_t count = 1, float radius = 0) const;
};

// What its screens offer, and what becomes of it when the player agrees. Rewards are a row of the battle's items, and
// how many.
struct ChestRandomUIData {
    using Reward = std::array<int32_t, 4>;  // with its weight, and a number for the screen

    TreasureData treasure;
    const ItemInGameConfig* config = nullptr;
    std::vector<Reward> rewardList;  // all that may be in it
    std::vector<Reward> target;      // what is

    void Take() const;
};
struct ChallengeRewardData {
    Engine::Vector2Int reward1{}, reward2{};  // none where the row is 0

    void Take() const;  // at the hero's feet
    void TakeAfter(float seconds) const;
};
struct ChallengeUIData {
    std::string name;
    int32_t challengeID = 0;
    ChallengeRewardData reward;

    void Accept() const;
};

}  // namespace VK_Battle
