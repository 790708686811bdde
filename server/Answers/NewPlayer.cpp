// What the client expects of each player, of features that have no answers yet. It moves to their files with the first.
#include "game/DuveDez/Msg/S2CGetAllDrawCards.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Clock.h"

namespace Server {
namespace {

using Info = Msg::S2CLoginInfo;
using DrawCards = Msg::S2CGetAllDrawCards;

void FirstTickets(Player&, Info& info) {
    info.SetBattleTicketStartTime(TimeStamp());
}

void FirstForbiddenPlaces(Player&, Info& info) {
    for (const uint32_t type : {1, 2}) {
        auto places = std::make_shared<Msg::S2CUnlockDisablePos>();
        places->SetType(type);
        places->SetUnlockNum(0);
        info.UnlockDisables().push_back(places);
    }
}

const Beginning s_beginnings[] = {
    Beginning(FirstTickets),
    Beginning(FirstForbiddenPlaces),
    Beginning(&Info::ChickenInfo, &Info::SetChickenInfo),
    Beginning(&Info::ChickenLoginInfo, &Info::SetChickenLoginInfo),
    Beginning(&Info::ChatInfo, &Info::SetChatInfo),
    Beginning(&Info::DisableSoldier, &Info::SetDisableSoldier),
    Beginning(&Info::RoleTeamInfo, &Info::SetRoleTeamInfo),
    Beginning(&Info::BorrowSoldierInfo, &Info::SetBorrowSoldierInfo),
    Beginning(&DrawCards::NormDrawCard, &DrawCards::SetNormDrawCard),
};

}  // namespace
}  // namespace Server
