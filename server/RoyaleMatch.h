#pragma once

#include "engine/Core/Random.h"
#include "game/Tables/Messages/S2CChickenSelectEvent.h"
#include "server/Royale.h"

namespace Msg {
class ChickBattleRoom;
class ChickTeam;
class ChickenBoss;
class ChickenPlayerInfo;
class Equipment;
class KeptRoyaleMatch;
class S2CChickenBattleBoss;
}  // namespace Msg

class BattleEffectConfig;

namespace Server {

// A match of four teams of two. Heroes are picked, the battle loads, wave follows wave, and it ends. Each step has its
// time, so that nobody waits for somebody who has gone. Places that nobody takes are played here.
//
// Every player fights the waves on his own machine; all that they share passes through this.
class RoyaleMatch {
public:
    enum class Step : uint32_t { Heroes = 3, Loading = 4, Battle = 5 };  // as the client numbers them

    using Team = std::vector<uint64_t>;  // roles
    static void Begin(Society& all, uint32_t type, std::vector<Team> teams);
    // The one that the player is in, and hasn't left. Throws Refusal without one.
    static RoyaleMatch Of(Player& player);
    static bool Has(Player& player) { return KeptOf(player) != nullptr; }
    // Does what is due in all matches, and tells when there is more.
    static uint64_t Run(Society& all);

    // --- What its players do
    void PickHero(uint64_t role, uint32_t hero);
    void Confirm(uint64_t role, std::vector<uint32_t> soldiers);
    void Load(uint64_t role, uint32_t percent);
    void Live(uint64_t role, int32_t life, int32_t most);  // of his hero
    // Answers how much the boss of his team has lost, and has left.
    std::shared_ptr<Msg::S2CChickenBattleBoss> HitBoss(uint64_t role, uint32_t life);
    // At role 0: at anybody whom the event suits.
    std::shared_ptr<Msg::S2CChickenSelectEvent> Throw(uint64_t role, uint32_t event, uint64_t target);
    // What the boss of a wave carries. The player keeps it when his team defeats him.
    std::vector<std::shared_ptr<Msg::Equipment>> Prizes(Player& player, uint32_t wave);
    // He won't come back.
    void Leave(uint64_t role);

    Step Now() const;
    std::shared_ptr<Msg::ChickBattleRoom> Shown();
    void Tell(const Msg::Message& news, uint64_t except = 0);

private:
    using PlayerRef = std::shared_ptr<Msg::ChickenPlayerInfo>;
    using TeamRef = std::shared_ptr<Msg::ChickTeam>;

    RoyaleMatch(Society& all, std::shared_ptr<Msg::KeptRoyaleMatch> match);

    static std::shared_ptr<Msg::KeptRoyaleMatch> KeptOf(Player& player);

    static constexpr int32_t RobotLife = 1000;

    bool Go();              // false when it has ended
    bool WaitForPlayers();  // false when nobody comes back
    void AddRobots(std::vector<Team>& teams);
    void PlayRobots();
    void Prepare(Msg::ChickenPlayerInfo& robot);
    void Fight(Msg::ChickenPlayerInfo& robot);
    void SetHero(Msg::ChickenPlayerInfo& player, uint32_t hero);
    uint32_t OwnHero(uint64_t role);
    void PlanWave(Msg::ChickenPlayerInfo& robot, uint64_t begin);
    void ChangePlan(Msg::ChickenPlayerInfo& robot, int32_t weightBefore);
    void NoteAbsence();
    bool IsStepDone() const;
    bool Next();
    void Enter(Step step, uint64_t seconds);
    void BeginWave(uint32_t wave);
    void End();
    std::vector<TeamRef> ByPlace() const;

    static uint64_t SecondsOf(Step step);
    static bool Stands(const PlayerRef& player);
    static std::shared_ptr<Msg::ChickenBoss> BossOf(const Msg::ChickTeam& team, uint32_t wave);
    Msg::ChickBattleRoom& Room() const;
    std::vector<PlayerRef> Players() const;
    PlayerRef Find(uint64_t role) const;
    TeamRef TeamOf(uint64_t role) const;
    bool IsPlayed(uint64_t role) const;  // by somebody
    bool HasGone(uint64_t role) const;
    bool HasPlayer(const std::function<bool(Player&)>& like) const;  // who hasn't gone
    bool IsFoughtFor() const;  // by a player who still stands, or has fallen just now
    bool IsDecided() const;
    bool Suits(const BattleEffectConfig& event, uint64_t role, const Msg::ChickenPlayerInfo& target) const;
    bool MayThrow(const Msg::ChickenPlayerInfo& player) const;
    int32_t WeightOn(const Msg::ChickenPlayerInfo& player) const;  // of a wave, in quarters

    Society& m_all;
    const std::shared_ptr<Msg::KeptRoyaleMatch> m_match;
    Engine::Random m_random;
    uint64_t m_now;
    bool m_isTold = true;  // what happens; not when the rest is only reckoned
};

}  // namespace Server
