#pragma once

#include <memory>
#include <set>
#include <vector>

#include "engine/Core/Math.h"
#include "game/Basics/Events/Hook.h"
#include "game/Framework/Data/Lifetime.h"
#include "game/Framework/Triggers/TriggerBus.h"
#include "game/Tables/Config/Limits.h"

namespace Msg {
class ChickBattleRoom;
class ChickTeam;
class ChickenBoss;
class ChickenEvent;
class ChickenPlayerInfo;
class ChickenSettlement;
class S2CChickenLoading;
class S2CChickenPrepare;
class S2CChickenSelectEvent;
class S2CChickenSelectHero;
}  // namespace Msg

namespace VK_UI {

// The match of the battle royale that the player is in, as the server tells it. What comes late, twice, or out of order
// moves it no further than it is. All screens read it here, and hear of its news:
//
//     for (const auto& team : RoyaleMatch::OwnTeamFirst())
//         for (const auto& player : team.Info->PlayerInfos()) AddHead(*player, team.Colour());
//     Hear(RoyalePlayersChanged, [this] { ShowHeads(); });
struct RoyaleMatch {
    enum class Step : uint8_t { None, Heroes, Loading, Battle, Over };
    static inline Step& Now = PerSession();

    // Null outside of a match. Its lives, bosses and events are those of this moment.
    static inline std::shared_ptr<Msg::ChickBattleRoom>& Room = PerSession();
    static inline std::set<uint64_t>& Ready = PerSession();  // who has confirmed his hero, by role
    // How the player's last match ended; null until then.
    static inline std::shared_ptr<Msg::ChickenSettlement>& Settlement = PerSession();

    struct Team {
        std::shared_ptr<Msg::ChickTeam> Info;  // with two players
        size_t Place = 0;                      // in the room, from 0
        bool IsOwn = false;

        Engine::Colour Colour() const;
        // Of the wave under way; null when it has none.
        std::shared_ptr<Msg::ChickenBoss> Boss() const;
    };
    static std::vector<Team> Teams();         // as the room lists them
    static std::vector<Team> OwnTeamFirst();  // then the others

    // Null for somebody who isn't there.
    static std::shared_ptr<Msg::ChickenPlayerInfo> Find(uint64_t roleId);
    static std::shared_ptr<Msg::ChickenPlayerInfo> Self();
    static std::shared_ptr<Msg::ChickenPlayerInfo> Mate();
    static bool IsOwnTeam(uint64_t roleId);  // the player or his mate

    static bool IsRobot(uint64_t roleId) { return roleId < Limits::RolesPerServer; }
    // The event still has waves ahead or under way.
    static bool Lasts(const Msg::ChickenEvent& event);
    static int32_t Waves();        // of a match
    static int64_t SecondsLeft();  // of the step or the wave, by the server's clock; never below 0

    // Replies to the player's own requests concern the match like anybody's. Whoever awaited one hands it on:
    //     if (const auto reply = co_await Ask(request)) RoyaleMatch::Take(*reply);
    static void Take(const Msg::S2CChickenSelectHero& message);
    static void Take(const Msg::S2CChickenPrepare& message);
    static void Take(const Msg::S2CChickenLoading& message);
    static void Take(const Msg::S2CChickenSelectEvent& message);
    // The result has been seen, or the player has gone.
    static void Forget();
};

// Heroes, lives or events of players; who is ready, and how far each has loaded. Without a room, the match is over.
inline constexpr AI::Event<> RoyalePlayersChanged{"ROYALE_PLAYERS"};
inline constexpr AI::Event<> RoyaleBossesChanged{"ROYALE_BOSSES"};
// From the second wave on. With the first one the battle begins: RoyaleBattle.cpp fills this hook and leads there.
inline constexpr AI::Event<int32_t> RoyaleWaveBegan{"ROYALE_WAVE"};
inline Varnok::Hook<> EnterRoyaleBattle{"BattleKind.EnterRoyale"};
// The player's mate has hurt their boss, by so much.
inline constexpr AI::Event<int32_t> RoyaleMateHitBoss{"ROYALE_MATE_HIT_BOSS"};
// The line is back in a battle. Their boss has lost so much without a word of it, be it by the mate or by the player.
inline constexpr AI::Event<int32_t> RoyaleToldAgain{"ROYALE_TOLD_AGAIN"};
// Somebody has thrown an event at somebody, maybe the player himself; once for each.
inline constexpr AI::Event<std::shared_ptr<Msg::S2CChickenSelectEvent>> RoyaleEventThrown{"ROYALE_EVENT"};
// The match has ended, and Settlement tells how.
inline constexpr AI::Event<> RoyaleOver{"ROYALE_OVER"};

}  // namespace VK_UI
