#pragma once

#include <cstdint>

namespace VK_UI {

// What the screens beside the battles explain after the first victory on a level of the story.
struct HubLessons {
    static void Await(int32_t level);  // as soon as it is won: the player may close the game before he sees the hub
    static void ReadOldMark();         // in which earlier versions kept the level
    // What he has won is there to be worn, pays for new soldiers, or could join his army, and the hub has still to show
    // him where: without it he would lose.
    static bool ComeBeforeBattle();
    static bool LeadToLineUp();                // the last of these alone
    static constexpr int32_t FirstToJoin = 4;  // before this level the hub first leads to the line-up for them
};

}  // namespace VK_UI
