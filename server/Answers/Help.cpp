// Friends who lend a soldier for a battle.
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Messages/BarrierHelp.h"
#include "game/Tables/Messages/BorrowSoldier.h"
#include "game/Tables/Messages/C2SApplyHelp.h"
#include "game/Tables/Messages/C2SApplyHelpInfo.h"
#include "game/Tables/Messages/C2SBorrowSoldier.h"
#include "game/Tables/Messages/C2SGiveHelpSoldier.h"
#include "game/Tables/Messages/C2SHelpThank.h"
#include "game/Tables/Messages/C2STakeHelpThankReward.h"
#include "game/Tables/Messages/ChatInfo.h"
#include "game/Tables/Messages/CommonPlayerInfo.h"
#include "game/Tables/Messages/S2CApplyHelp.h"
#include "game/Tables/Messages/S2CApplyHelpInfo.h"
#include "game/Tables/Messages/S2CBorrowSoldier.h"
#include "game/Tables/Messages/S2CGetFriendsInfo.h"
#include "game/Tables/Messages/S2CGetSoldiers.h"
#include "game/Tables/Messages/S2CGiveHelpSoldier.h"
#include "game/Tables/Messages/S2CHelpThank.h"
#include "game/Tables/Messages/S2CLoginInfo.h"
#include "game/Tables/Messages/S2CTakeHelpThankReward.h"
#include "game/Tables/Messages/Soldier.h"
#include "server/Answer.h"
#include "server/Chat.h"
#include "server/Errors.h"
#include "server/Gear.h"
#include "server/Society.h"

namespace Server {
namespace {

constexpr auto Talk = Channel::Friend;

void Notify(Player& sender, Player& other, uint32_t kind, std::vector<std::string> values, std::string text = {}) {
    const auto message = Said(sender, Talk, std::move(text));
    const auto notice = std::make_shared<Msg::BarrierHelp>();
    notice->SetOnlyId(NextNotice(sender));
    notice->SetTextConfigId(kind);
    notice->SetIsLogic(false);
    notice->Params() = std::move(values);
    message->SetBarrierHelp(notice);
    Notify(sender, other, message);
}

// Each is answered once.
Msg::BarrierHelp& Settle(Player& player, uint64_t friendId, uint64_t id, uint32_t kind) {
    const auto all = NoticesOf(player, friendId);
    const auto notice = std::ranges::find(all, id, [](const auto& one) { return one->OnlyId(); });
    if (notice == all.end() || (*notice)->TextConfigId() != kind) throw Refusal{InvalidRequest};
    if ((*notice)->IsLogic()) throw Refusal{kind == ChatNotice::HelpAsked ? HelpedAlready : TakenAlready};
    (*notice)->SetIsLogic(true);
    return **notice;
}

// Whom else the player has asked needn't help any more.
void SettleCalls(Player& player) {
    for (const uint64_t id : FriendIds(player)) {
        Player& other = player.Others().Find(id);
        auto calls = NoticesOf(other, player.RoleId());
        std::erase_if(calls,
                      [](const auto& one) { return one->TextConfigId() != ChatNotice::HelpAsked || one->IsLogic(); });
        for (const auto& call : calls) call->SetIsLogic(true);
        if (!calls.empty()) other.Push(FriendsOf(other));
    }
}

// Invented friends lend nothing.
void ApplyHelpInfo(Player& player, const Msg::C2SApplyHelpInfo&, Msg::S2CApplyHelpInfo& reply) {
    for (const uint64_t id : FriendIds(player))
        if (Player& other = player.Others().Find(id); !other.IsInvented()) reply.PlayerInfos().push_back(other.Card());
}

void ApplyHelp(Player& player, const Msg::C2SApplyHelp& request, Msg::S2CApplyHelp& reply) {
    constexpr size_t longest = 400;  // bytes
    if (request.Text().size() > longest) throw Refusal{InvalidRequest};
    if (!player.ItemCount(ItemId::CallForHelp)) throw Refusal{NotEnough};
    for (const uint64_t id : request.RoleIds()) {
        if (!IsFriend(player, id)) throw Refusal{InvalidRequest};
        Notify(player, player.Others().Find(id), ChatNotice::HelpAsked, {request.Text()}, request.Text());
    }
    reply.RoleIds() = request.RoleIds();
}

void GiveHelpSoldier(Player& player, const Msg::C2SGiveHelpSoldier&, Msg::S2CGiveHelpSoldier&) {
    player.State<Msg::S2CLoginInfo>().SetBorrowSoldierInfo(std::make_shared<Msg::BorrowSoldier>());
}

// The player lends one of his soldiers, and keeps him. His friend pays with a call for help.
void BorrowSoldier(Player& player, const Msg::C2SBorrowSoldier& request, Msg::S2CBorrowSoldier& reply) {
    const auto& soldiers = player.State<Msg::S2CGetSoldiers>().Soldiers();
    const auto lent = std::ranges::find_if(soldiers, [&](const auto& one) { return one->Id() == request.SoldierId(); });
    if (lent == soldiers.end()) throw Refusal{InvalidRequest};
    Player& other = player.Others().Find(request.TargetRoleId());
    const std::string id = std::to_string((*lent)->Id()), star = std::to_string((*lent)->Star());
    auto& asked = Settle(player, other.RoleId(), request.ChatOnlyId(), ChatNotice::HelpAsked).Params();
    for (const auto& value : {id, star, std::to_string(other.RoleId())}) asked.push_back(value);

    const auto borrowed = std::make_shared<Msg::BorrowSoldier>();
    borrowed->SetSoldier(std::make_shared<Msg::Soldier>(**lent));
    auto& login = other.State<Msg::S2CLoginInfo>();
    if (login.BorrowSoldierInfo() && login.BorrowSoldierInfo()->Soldier()) throw Refusal{HelpedAlready};
    login.SetBorrowSoldierInfo(borrowed);
    other.ChangeItem(ItemId::CallForHelp, -1);
    SettleCalls(other);

    reply.SetSourceRoleId(player.RoleId());
    reply.SetTargetRoleId(other.RoleId());
    reply.SetSolider(borrowed->Soldier());
    reply.SetChatType(request.ChatType());
    reply.SetChatOnlyId(request.ChatOnlyId());
    other.Push(reply);
    Notify(player, other, ChatNotice::HelpLent, {id, star});
}

void HelpThank(Player& player, const Msg::C2SHelpThank& request, Msg::S2CHelpThank& reply) {
    Settle(player, request.TargetRoleId(), request.ChatOnlyId(), ChatNotice::HelpLent);
    Notify(player, player.Others().Find(request.TargetRoleId()), ChatNotice::HelpThanks, {});
    reply.SetChatOnlyId(request.ChatOnlyId());
    reply.SetChatType(request.ChatType());
    reply.SetTargetRoleId(request.TargetRoleId());
}

void TakeHelpThankReward(Player& player, const Msg::C2STakeHelpThankReward& request,
                         Msg::S2CTakeHelpThankReward& reply) {
    Settle(player, request.TargetRoleId(), request.ChatOnlyId(), ChatNotice::HelpThanks);
    Give(player, {{ItemId::Copper, 300}}, reply.Items());
    reply.SetChatOnlyId(request.ChatOnlyId());
    reply.SetChatType(request.ChatType());
    reply.SetTargetRoleId(request.TargetRoleId());
}

const Answer s_helpAnswers[] = {Answer(ApplyHelpInfo, Look), Answer(ApplyHelp), Answer(GiveHelpSoldier),
                                Answer(BorrowSoldier),       Answer(HelpThank), Answer(TakeHelpThankReward)};

}  // namespace
}  // namespace Server
