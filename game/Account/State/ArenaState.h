#pragma once

#include <memory>
#include <vector>

#include "engine/Core/Task.h"
#include "game/Framework/Data/Lifetime.h"

namespace Msg {
class AreaRankPlayerInfo;
class ArenaLoginInfo;
class S2CAreaBattleEnd;
class S2CApplyAreaInfo;
class S2CApplyAreaRecordInfo;
class S2CApplyCouponInfo;
}  // namespace Msg

class AwardArenaConfig;

namespace VK_UI {

// What the player has in the arena, as the server has told last.
struct ArenaMainUIFormState {
    static inline std::shared_ptr<Msg::ArenaLoginInfo>& mArenaLoginInfo = PerSession();
    static inline std::shared_ptr<Msg::S2CApplyAreaInfo>& mS2CApplyAreaInfo = PerSession();  // null before a visit
    static inline std::shared_ptr<Msg::S2CApplyAreaRecordInfo>& mS2CApplyAreaRecordInfo = PerSession();
    static inline std::shared_ptr<Msg::S2CApplyCouponInfo>& mS2CApplyCouponInfo = PerSession();
    static inline std::shared_ptr<Msg::AreaRankPlayerInfo>& myRank = PerSession();
    static inline std::shared_ptr<Msg::S2CAreaBattleEnd>& mBattleEnd = PerSession();  // what the last fight has brought

    // Asks for the overview and the tickets. False when one of them hasn't come.
    static Engine::FreeTask<bool> GetData();

    // What the player's place has brought since he took it last. Empty without a place that brings something.
    struct Idle {
        const AwardArenaConfig* Award = nullptr;
        int64_t Seconds = 0, Most = 0;
        bool IsFull() const { return Award && Seconds >= Most; }
    };
    static Idle GuaJi();

    // Rewards for a number of wins or of spent tickets.
    struct Step {
        int32_t Needs = 0, Item = 0, Count = 0;
        bool IsTaken = false, CanTake = false;
    };
    static std::vector<Step> WeekWins();
    static std::vector<Step> SpentTickets();

    // --- Whether something waits for the player
    static bool GetGuaJiRed() { return GuaJi().IsFull(); }
    static bool GetWeekWinRed();
    static bool GetJingJiRed();
    static bool GetQYRankRed();  // the reward of his tier
    static bool HasNewBattle();
};

}  // namespace VK_UI
