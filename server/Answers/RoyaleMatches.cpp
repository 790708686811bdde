// What players do in a match of the battle royale.
#include "game/Tables/Messages/C2SChickenAddSoldier.h"
#include "game/Tables/Messages/C2SChickenBattleBoss.h"
#include "game/Tables/Messages/C2SChickenBattleEnd.h"
#include "game/Tables/Messages/C2SChickenHpChange.h"
#include "game/Tables/Messages/C2SChickenKill.h"
#include "game/Tables/Messages/C2SChickenLoading.h"
#include "game/Tables/Messages/C2SChickenPrepare.h"
#include "game/Tables/Messages/C2SChickenQuitBattle.h"
#include "game/Tables/Messages/C2SChickenSelectEvent.h"
#include "game/Tables/Messages/C2SChickenSelectExpression.h"
#include "game/Tables/Messages/C2SChickenSelectHero.h"
#include "game/Tables/Messages/C2SChickenSendBox.h"
#include "game/Tables/Messages/C2SChickenState.h"
#include "game/Tables/Messages/C2SPickUpEquip.h"
#include "game/Tables/Messages/KeptRoyaleMatch.h"
#include "game/Tables/Messages/S2CChickenAddSoldier.h"
#include "game/Tables/Messages/S2CChickenBattleBoss.h"
#include "game/Tables/Messages/S2CChickenBattleEnd.h"
#include "game/Tables/Messages/S2CChickenHpChange.h"
#include "game/Tables/Messages/S2CChickenKill.h"
#include "game/Tables/Messages/S2CChickenLoading.h"
#include "game/Tables/Messages/S2CChickenPrepare.h"
#include "game/Tables/Messages/S2CChickenQuitBattle.h"
#include "game/Tables/Messages/S2CChickenSelectExpression.h"
#include "game/Tables/Messages/S2CChickenSelectHero.h"
#include "game/Tables/Messages/S2CChickenSendBox.h"
#include "game/Tables/Messages/S2CChickenState.h"
#include "game/Tables/Messages/S2CGetHeroes.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CPickUpEquip.h"
#include "server/Answer.h"
#include "server/Errors.h"
#include "server/RoyaleMatch.h"
#include "server/Units.h"

namespace Server {
namespace {

// The hero must be among those the player owns, and this is checked before the match hears of it.
// The reply names the role as well as the hero, so that it can be told whose choice it is.
void SelectHero(Player& player, const Msg::C2SChickenSelectHero& request, Msg::S2CChickenSelectHero& reply) {
    if (!Owns(player.State<Msg::S2CGetHeroes>().Heroes(), request.HeroId())) throw Refusal{InvalidRequest};
    RoyaleMatch::Of(player).PickHero(player.RoleId(), request.HeroId());
    reply.SetHeroId(request.HeroId());
    reply.SetRoleId(player.RoleId());
}

// All soldiers are checked before the match is told, so a single one that the player doesn't own
// refuses the whole choice and nothing is confirmed. An empty list passes.
void Prepare(Player& player, const Msg::C2SChickenPrepare& request, Msg::S2CChickenPrepare& reply) {
    for (const uint32_t soldier : request.SoldierId())
        if (!Owns(player.State<Msg::S2CGetSoldiers>().Soldiers(), soldier)) throw Refusal{InvalidRequest};
    RoyaleMatch::Of(player).Confirm(player.RoleId(), request.SoldierId());
    reply.SetRoleId(player.RoleId());
}

// The rate is the client's own word: it goes to the match and back into the reply as it came.
void Loading(Player& player, const Msg::C2SChickenLoading& request, Msg::S2CChickenLoading& reply) {
    RoyaleMatch::Of(player).Load(player.RoleId(), request.Rate());
    reply.SetRate(request.Rate());
    reply.SetRoleId(player.RoleId());
}

void State(Player& player, const Msg::C2SChickenState&, Msg::S2CChickenState& reply) {
    reply.SetBattleRoomInfo(RoyaleMatch::Of(player).Shown());
}

// Reports may be on their way when the match ends: those without one are passed over.
void HpChange(Player& player, const Msg::C2SChickenHpChange& request, Msg::S2CChickenHpChange&) {
    if (RoyaleMatch::Has(player)) RoyaleMatch::Of(player).Live(player.RoleId(), request.CurHp(), request.MaxHp());
}

// Without a match the reply simply stays empty, since a late hit is no error. With one, the match
// works out the outcome from the reported HP, and the reply takes over all that it returns.
void BattleBoss(Player& player, const Msg::C2SChickenBattleBoss& request, Msg::S2CChickenBattleBoss& reply) {
    if (RoyaleMatch::Has(player)) reply.MergeFrom(*RoyaleMatch::Of(player).HitBoss(player.RoleId(), request.HP()));
}

void SelectEvent(Player& player, const Msg::C2SChickenSelectEvent& request, Msg::S2CChickenSelectEvent& reply) {
    reply.SetRoleId(player.RoleId());  // or his client takes it for news of somebody else, and waits on
    // A missing match is told by an error id within the reply instead of a Refusal, so that the
    // role id set above still reaches the client.
    if (RoyaleMatch::Has(player))
        reply.MergeFrom(*RoyaleMatch::Of(player).Throw(player.RoleId(), request.EventId(), request.TargetRoleId()));
    else
        reply.SetErrorId(ClosedNow);
}

// The same message is the answer to the sender and the news that is handed to the match, so it has
// to be complete before Tell is called.
void SelectExpression(Player& player, const Msg::C2SChickenSelectExpression& request,
                      Msg::S2CChickenSelectExpression& reply) {
    reply.SetExpressionId(request.ExpressionId());
    reply.SetRoleId(player.RoleId());
    RoyaleMatch::Of(player).Tell(reply, player.RoleId());
}

// What a wave's boss leaves is decided by the match. The client names only the boss, and the list
// in the reply is replaced by what Prizes returns.
void PickUpEquip(Player& player, const Msg::C2SPickUpEquip& request, Msg::S2CPickUpEquip& reply) {
    reply.Equips() = RoyaleMatch::Of(player).Prizes(player, request.WaveBossId());
}

// Quitting without a match is no error, so a request that comes after the end does no harm.
void QuitBattle(Player& player, const Msg::C2SChickenQuitBattle&, Msg::S2CChickenQuitBattle&) {
    if (RoyaleMatch::Has(player)) RoyaleMatch::Of(player).Leave(player.RoleId());
}

// The soldiers are on the player's own machine.
void AddSoldier(Player&, const Msg::C2SChickenAddSoldier&, Msg::S2CChickenAddSoldier&) {}

// Who has fallen.
void Kill(Player& player, const Msg::C2SChickenKill&, Msg::S2CChickenKill& reply) {
    // Goes through all teams, so the reply names everybody who has fallen so far and not just the
    // latest. Somebody with 1 HP still stands, while somebody with 0 is listed.
    for (const auto& team : RoyaleMatch::Of(player).Shown()->TeamInfos())
        for (const auto& one : team->PlayerInfos())
            if (one->CurHp() < 1) reply.Name().push_back(one->PlayerInfo()->Name());
}

// Chests come when a boss is defeated, not for the asking.
void SendBox(Player&, const Msg::C2SChickenSendBox&, Msg::S2CChickenSendBox&) {}

// Reads the result that KeepRoyaleResult has stored. It is there until QuitBattleEnd clears it, so
// asking again gives the same answer, and asking after that is refused.
void BattleEnd(Player& player, const Msg::C2SChickenBattleEnd&, Msg::S2CChickenBattleEnd& reply) {
    reply.SetSettlementInfo(RoyaleResultOf(player));
    if (!reply.SettlementInfo()) throw Refusal{InvalidRequest};
}

// The five marked Look either read or do nothing at all. The others hand something to the match or
// take something from it.
const Answer s_royaleMatchesAnswers[] = {
    Answer(SelectHero),       Answer(Prepare),     Answer(Loading),          Answer(State, Look),    Answer(HpChange),
    Answer(BattleBoss),       Answer(SelectEvent), Answer(SelectExpression), Answer(PickUpEquip),    Answer(QuitBattle),
    Answer(AddSoldier, Look), Answer(Kill, Look),  Answer(SendBox, Look),    Answer(BattleEnd, Look)};

}  // namespace

// Adds the royale's part to the log-in message that Flush is putting together. ChickenLoginInfo is
// always set, and its room only while a match runs. Without a match, a result that still waits
// goes out as a message of its own.
void TellRoyale(Player& player, Msg::S2CLoginInfo& login) {
    login.SetChickenLoginInfo(std::make_shared<Msg::ChickenLoginInfo>());
    // In a match, the end of the one before would be taken for its end.
    if (RoyaleMatch::Has(player)) return login.ChickenLoginInfo()->SetRoomInfo(RoyaleMatch::Of(player).Shown());
    // The result isn't cleared here. It is pushed again at each log-in without a match until the
    // player closes it with QuitBattleEnd, so a lost connection can't swallow it.
    const auto result = RoyaleResultOf(player);
    if (!result) return;
    Msg::S2CChickenBattleEnd news;
    news.SetSettlementInfo(result);
    player.Push(news);
}
}  // namespace Server
