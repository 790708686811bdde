// Who the player is, and the account as a whole.
#include "game/DuveDez/Msg/C2SClientLoginAfter.h"
#include "game/DuveDez/Msg/C2SCreateRole.h"
#include "game/DuveDez/Msg/C2SFlush.h"
#include "game/DuveDez/Msg/C2SGetUnlockInfo.h"
#include "game/DuveDez/Msg/C2SKeepAlive.h"
#include "game/DuveDez/Msg/C2SLogMsg.h"
#include "game/DuveDez/Msg/C2SOpenWindow.h"
#include "game/DuveDez/Msg/C2SSaveClientInfo.h"
#include "game/DuveDez/Msg/S2CClientLoginAfter.h"
#include "game/DuveDez/Msg/S2CCreateRole.h"
#include "game/DuveDez/Msg/S2CFlush.h"
#include "game/DuveDez/Msg/S2CGetAllRedInfo.h"
#include "game/DuveDez/Msg/S2CGetClientSaveInfo.h"
#include "game/DuveDez/Msg/S2CGetEquipments.h"
#include "game/DuveDez/Msg/S2CGetHeroes.h"
#include "game/DuveDez/Msg/S2CGetItems.h"
#include "game/DuveDez/Msg/S2CGetRedInfo.h"
#include "game/DuveDez/Msg/S2CGetRelic.h"
#include "game/DuveDez/Msg/S2CGetRole.h"
#include "game/DuveDez/Msg/S2CGetSoldiers.h"
#include "game/DuveDez/Msg/S2CGetUnlockInfo.h"
#include "game/DuveDez/Msg/S2CKeepAlive.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "game/DuveDez/Msg/S2CLogMsg.h"
#include "game/DuveDez/Msg/S2COpenWindow.h"
#include "game/DuveDez/Msg/S2CSaveClientInfo.h"
#include "game/DuveDez/Msg/S2CStaticInfo.h"
#include "server/Answer.h"
#include "server/Errors.h"

namespace Server {
namespace {

uint64_t Now() {
    return static_cast<uint64_t>(std::time(nullptr));
}

void CreateRole(Player& player, const Msg::C2SCreateRole& request, Msg::S2CCreateRole& reply) {
    if (player.Has<Msg::S2CGetRole>()) throw Refusal{RoleExists};
    auto role = std::make_shared<Msg::Role>();
    role->SetId(player.RoleId());
    role->SetHeroId(request.HeroId());
    role->SetName(request.Name());
    role->SetMainLevel(1);
    role->SetTalent(std::make_shared<Msg::TalentInfo>());
    role->SetCreateTime(Now());
    player.State<Msg::S2CGetRole>().SetRoleInfo(role);
    reply.SetRoleInfo(role);
}

// The whole account goes out at a log-in, also after a lost connection: what was pushed meanwhile may be lost.
void Flush(Player& player, const Msg::C2SFlush& request, Msg::S2CFlush& reply) {
    const bool all = request.IsLogin();
    if (all || request.Role()) player.PushState<Msg::S2CGetRole>();
    if (all || request.Item()) player.PushState<Msg::S2CGetItems>();
    if (all || request.Soldier()) player.PushState<Msg::S2CGetSoldiers>();
    if (all || request.Equipment()) player.PushState<Msg::S2CGetEquipments>();
    if (all) player.PushState<Msg::S2CGetRelic>();
    if (all || request.Hero()) player.PushState<Msg::S2CGetHeroes>();
    if (all) {
        Msg::S2CStaticInfo info;
        info.SetIsGM(false);
        info.SetTime(Now());
        player.Push(info);
        player.PushState<Msg::S2CLoginInfo>();
        player.PushState<Msg::S2CGetAllRedInfo>();
        player.PushState<Msg::S2CGetClientSaveInfo>();
        player.PushState<Msg::S2CGetRedInfo>();
    }
    reply.SetIsLogin(request.IsLogin());
}

void SaveClientInfo(Player& player, const Msg::C2SSaveClientInfo& request, Msg::S2CSaveClientInfo& reply) {
    player.State<Msg::S2CGetClientSaveInfo>().Infos() = request.Infos();
    reply.Infos() = request.Infos();
}

void GetUnlockInfo(Player& player, const Msg::C2SGetUnlockInfo&, Msg::S2CGetUnlockInfo& reply) {
    reply.MergeFrom(player.State<Msg::S2CGetUnlockInfo>());
}

// An answer without content.
template <class Request, class Reply>
void Acknowledge(Player&, const Request&, Reply&) {}

const Answer s_answers[] = {
    Answer(CreateRole),
    Answer(SaveClientInfo),
    Answer(Flush, Answer::Kind::Look),
    Answer(GetUnlockInfo, Answer::Kind::Look),
    Answer(Acknowledge<Msg::C2SKeepAlive, Msg::S2CKeepAlive>, Answer::Kind::Look),
    Answer(Acknowledge<Msg::C2SLogMsg, Msg::S2CLogMsg>, Answer::Kind::Look),
    Answer(Acknowledge<Msg::C2SOpenWindow, Msg::S2COpenWindow>, Answer::Kind::Look),
    Answer(Acknowledge<Msg::C2SClientLoginAfter, Msg::S2CClientLoginAfter>, Answer::Kind::Look),
};

// The client relies on the parts that every player has.
void FirstLoginInfo(Player&, Msg::S2CLoginInfo& info) {
    info.SetChickenInfo(std::make_shared<Msg::ChickenDBInfo>());
    info.SetChickenLoginInfo(std::make_shared<Msg::ChickenLoginInfo>());
    info.SetChatInfo(std::make_shared<Msg::AllChatInfo>());
    info.SetLineupInfo(std::make_shared<Msg::LineupInfo>());
    info.LineupInfo()->SetLv(std::make_shared<Msg::LineupLvInfo>());
    info.SetDisableSoldier(std::make_shared<Msg::DisableSoldierInfo>());
    info.SetRoleTeamInfo(std::make_shared<Msg::RoleTeamInfo>());
    info.SetBorrowSoldierInfo(std::make_shared<Msg::BorrowSoldier>());
    info.SetBattleTicketStartTime(Now());
    for (const uint32_t type : {1, 2}) {
        auto places = std::make_shared<Msg::S2CUnlockDisablePos>();
        places->SetType(type);
        places->SetUnlockNum(0);
        info.UnlockDisables().push_back(places);
    }
}
const Beginning s_loginInfo(FirstLoginInfo);

}  // namespace
}  // namespace Server
