// What the client expects of each player, of features that have no answers yet. It moves to their files with the first.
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
