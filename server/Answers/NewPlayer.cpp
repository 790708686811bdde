// Parts of the log-in that the client expects of each player, also when there is nothing to tell yet.
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Clock.h"

namespace Server {
namespace {

using Info = Msg::S2CLoginInfo;

void FirstTickets(Player&, Info& info) {
    info.SetBattleTicketStartTime(TimeStamp());
}

const Beginning s_firstRole[] = {
    Beginning(FirstTickets),
    Beginning(&Info::ChatInfo, &Info::SetChatInfo),
    Beginning(&Info::RoleTeamInfo, &Info::SetRoleTeamInfo),
    Beginning(&Info::BorrowSoldierInfo, &Info::SetBorrowSoldierInfo),
};

}  // namespace
}  // namespace Server
