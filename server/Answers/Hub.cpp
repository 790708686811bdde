// What the hub asks for when it opens, and no other screen.
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"
#include "game/Tables/Messages/C2SGetBattleTicket.h"
#include "game/Tables/Messages/S2CGetBattleTicket.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Periods.h"

namespace Server {
namespace {

// One for each interval that has passed, as long as there is room.
void GetBattleTicket(Player& player, const Msg::C2SGetBattleTicket&, Msg::S2CGetBattleTicket&) {
    const auto interval = static_cast<uint64_t>(std::max(ParamConfig::GetInt(ParamId::TicketMinutes), 1)) * 60;
    auto& login = player.State<Msg::S2CLoginInfo>();
    constexpr uint64_t Tolerance = 2;  // the client's clock may be a little ahead
    const uint64_t now = TimeStamp() + Tolerance;
    if (login.BattleTicketStartTime() > now) login.SetBattleTicketStartTime(TimeStamp());  // a clock has been set back
    const uint64_t start = login.BattleTicketStartTime(), due = (now - start) / interval;
    const int64_t room = ParamConfig::GetInt(ParamId::MostTickets) - int64_t(player.ItemCount(ItemId::BattleTicket));
    if (!due) return;
    login.SetBattleTicketStartTime(start + due * interval);
    if (room > 0) player.ChangeItem(ItemId::BattleTicket, std::min(int64_t(due), room));
}

const Answer s_tickets(GetBattleTicket);

}  // namespace
}  // namespace Server
