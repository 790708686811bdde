#pragma once

#include <memory>

#include "engine/Core/Task.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Msg {
class BarrierHideInfo;
class MopUPInfo;
class RedInfo;
class S2CGetBuilds;
class S2CLoginInfo;
class Soldier;
class TrialCampLoginInfo;
}  // namespace Msg

// What the screens of levels, bosses, arena, trial island and main hub know even while they are closed.
namespace VK_UI {

struct MainUIFormState {
    static inline std::shared_ptr<Msg::S2CLoginInfo>& mSeeHeroIds = PerSession();  // what the server told at log-in
    // When the next battle ticket comes, as messages say it; 0 while there are enough.
    static inline double& mTicketTimeEnd = PerSession();

    static int64_t SecondsPerTicket();
    static void OpenTicketTime(int64_t seconds);  // stops while there are enough
    // Their number has changed. One that is on its way comes in its time, however many are spent meanwhile.
    static void AwaitTicket();

    // Seconds of output that wait in the city, and how many it keeps.
    static uint64_t CityTime();
    static uint64_t MostCityTime();
    static constexpr uint64_t MuchCityTime = 2 * 3600;  // enough to call the player
    static void SetCityTime(const Msg::S2CGetBuilds& city);
};

struct MainLevelUIFormState {
    static inline std::vector<std::shared_ptr<Msg::BarrierHideInfo>>& mUnlockBarrierHideInfos = PerSession();
    // What the hero's equipment adds to the share of legendary, epic and rare finds, in percentage points.
    static inline double& mZbLegend = PerSession();
    static inline double& mZbEpic = PerSession();
    static inline double& mZbRare = PerSession();

    // Whether the player has won a level of the story. The last one of all stays the current one when he has.
    static bool HasWon(int32_t level);
    // The hero whom the story gives: whom the player would get now, or, after the victory, one whom he has.
    static int32_t GiftHero(bool isWon);
};

struct CollectLevelUIFormState {
    static constexpr int32_t None = 100000;
    static inline int32_t& TakenMapId = PerSession();
    static inline int32_t& CanTakenMapId = PerSession(None);

    static void TakeInit();  // finds the next level with a reward
};

struct LevelSweepUIFormState {
    static inline std::shared_ptr<Msg::MopUPInfo>& mMopUPInfo = PerSession();
};

struct HelpBattleUIFormState {
    static constexpr AI::Event<> Changed{"UpdateHelpData"};
    static inline std::shared_ptr<Msg::Soldier>& mBorrowSoldier = PerSession();
};

struct BossChallengeUIFormState {
    // What the player has seen, of that which is shown once: SeenMark lists it.
    static inline std::vector<std::shared_ptr<Msg::RedInfo>>& mShowAnimationFirst = PerSession();
    static bool HasSeen(uint32_t thing);
    static Engine::FreeTask<bool> See(uint32_t thing);  // true once the server knows it
};

}  // namespace VK_UI
