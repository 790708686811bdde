#pragma once

#include "game/Tables/Config/Maps/TrialConfig.h"
#include "game/Tables/Messages/S2CTrialCampItemUpdate.h"
#include "server/Player.h"

namespace Msg {
class S2CEnterTrialCampInfo;
class S2CShopBuy;
class TrialBossAttribute;
}  // namespace Msg

// The trial island: what lies on it, and the run that a player has over it. The run is kept as the messages that tell
// his client of it.
namespace Server::Island {

// Kinds of cells that the rules mean by name.
enum Cell : uint32_t { Grass = 1, Friends = 3, Shrine = 8, Landing = 10 };

// --- What a seed makes of it: the same seed gives the same island
using Ids = std::vector<uint32_t>;
using Camps = std::vector<std::shared_ptr<Msg::CampInfo>>;
// Where something can lie: the cells with which a run begins, or all others. One of the soldiers may wait there.
Camps Draw(uint32_t seed, bool beginning, const Ids& soldiers);
// Up to three, each once. Whom the player has in his camp already comes more often. They are never those of an offer
// `instead` of which he wants another one: nobody comes when there are no others.
Ids DrawSoldiers(uint32_t seed, const Ids& soldiers, const Ids& camp, const Ids& instead = {});
Ids DrawLuck(uint32_t seed, const Ids& has, const Ids& instead = {});

// How strong those are who hold a camp. Clients may count the skills that help the player's army into its power; theirs
// is told on the same scale, so that an army of equal power is their match.
std::shared_ptr<Msg::TrialBossAttribute> StrengthOf(const Msg::CampInfo& camp, uint32_t difficulty,
                                                    int32_t helpers = 0);

const TrialMapConfig* TileAt(uint32_t x, uint32_t y);
bool IsHeld(const Msg::CampInfo& camp);  // by enemies

// --- The run
Msg::S2CEnterTrialCampInfo& RunOf(Player& player);  // throws Refusal when he has none
uint32_t DifficultyOf(Player& player);
// How far he has come this week, for the ranking. Call the first one when he has new points.
void NoteProgress(Player& player);
uint32_t ProgressOf(Player& player, uint32_t difficulty);
Ids SoldiersOf(Player& player);                     // whom he has outside
Ids CampOf(const Msg::S2CEnterTrialCampInfo& run);  // whom he has there
int32_t HelpersOf(Player& player);                  // how many skills of his legends help all who stand there
// What lies where he stands; throws Refusal when nothing does.
Msg::CampInfo& Here(Msg::S2CEnterTrialCampInfo& run);

// A good of the shop may be a choice between soldiers, or between cards of luck. It waits until he has chosen.
bool Offer(Player& player, const Amounts& goods, Msg::S2CShopBuy& reply);

// What a request changes in the run; the client hears of it before the reply.
class News {
public:
    explicit News(Player& player) : m_player(player) {}
    void Join(uint32_t soldier, uint32_t place = 0);
    void AddLuck(uint32_t luck);
    void Clear(Msg::CampInfo& camp);  // nothing is left there
    void Tell();

private:
    Player& m_player;
    Msg::S2CTrialCampItemUpdate m_told;
};

}  // namespace Server::Island
