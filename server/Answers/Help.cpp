// Friends who lend a soldier for a battle.
#include "game/Tables/Config/SocialIds.h"
#include "game/Tables/Config/Units/SoldierConfig.h"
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

// Notices and loans of this kind go through the friends' channel.
constexpr auto Talk = Channel::Friend;

// Wraps a notice in a chat message and hands it to the other Notify. The kind says what the
// receiver can do with it: HelpAsked is answered by lending, HelpLent by thanking and HelpThanks
// by taking the reward.
void Notify(Player& sender, Player& other, uint32_t kind, std::vector<std::string> values, std::string text = {}) {
    const auto message = Said(sender, Talk, std::move(text));
    const auto notice = std::make_shared<Msg::BarrierHelp>();
    notice->SetOnlyId(NextNotice(sender));
    notice->SetTextConfigId(kind);
    // Still unanswered. Settle sets it to true.
    notice->SetIsLogic(false);
    notice->Params() = std::move(values);
    message->SetBarrierHelp(notice);
    Notify(sender, other, message);
}

// Each is answered once.
Msg::BarrierHelp& Settle(Player& player, uint64_t friendId, uint64_t id, uint32_t kind) {
    // A local list of pointers. The reference returned below is to the notice itself, not into
    // this list.
    const auto all = NoticesOf(player, friendId);
    const auto notice = std::ranges::find(all, id, [](const auto& one) { return one->OnlyId(); });
    // The kind must match too, so that a call for help can't be used to thank, for example.
    if (notice == all.end() || (*notice)->TextConfigId() != kind) throw Refusal{InvalidRequest};
    if ((*notice)->IsLogic()) throw Refusal{kind == ChatNotice::HelpAsked ? HelpedAlready : TakenAlready};
    (*notice)->SetIsLogic(true);
    return **notice;
}

// Whom else the player has asked needn't help any more.
void SettleCalls(Player& player) {
    for (const uint64_t id : FriendIds(player)) {
        Player& other = player.Others().Find(id);
        // These are the notices that the friend has from the player. The list is a copy, so the
        // erase below picks out the open calls without removing a message from the chat.
        auto calls = NoticesOf(other, player.RoleId());
        std::erase_if(calls,
                      [](const auto& one) { return one->TextConfigId() != ChatNotice::HelpAsked || one->IsLogic(); });
        for (const auto& call : calls) call->SetIsLogic(true);
        // A friend for whom nothing changed gets no push.
        if (!calls.empty()) other.Push(FriendsOf(other));
    }
}

bool HasLentSoldier(Player& player) {
    // Both are tested because the record can be there without a soldier: GiveHelpSoldier leaves it
    // so.
    const auto& lent = player.State<Msg::S2CLoginInfo>().BorrowSoldierInfo();
    return lent && lent->Soldier();
}

// The player lends one of his soldiers, and keeps him. His friend pays with a call for help.
void BorrowSoldier(Player& player, const Msg::C2SBorrowSoldier& request, Msg::S2CBorrowSoldier& reply) {
    const auto& soldiers = player.State<Msg::S2CGetSoldiers>().Soldiers();
    const auto lent = std::ranges::find_if(soldiers, [&](const auto& one) { return one->Id() == request.SoldierId(); });
    if (lent == soldiers.end()) throw Refusal{InvalidRequest};
    Player& other = player.Others().Find(request.TargetRoleId());
    const std::string id = std::to_string((*lent)->Id()), star = std::to_string((*lent)->Star());
    // The open call is what allows the loan: without one, Settle throws before a soldier is handed
    // over. Id, star and borrower are then added behind the text, so {text} becomes {text, id,
    // star, role id}, and the call itself shows who came to help.
    auto& asked = Settle(player, other.RoleId(), request.ChatOnlyId(), ChatNotice::HelpAsked).Params();
    for (const auto& value : {id, star, std::to_string(other.RoleId())}) asked.push_back(value);

    const auto borrowed = std::make_shared<Msg::BorrowSoldier>();
    // A copy as the soldier is now. If the lender raises his own star later, the lent one keeps
    // his.
    borrowed->SetSoldier(std::make_shared<Msg::Soldier>(**lent));
    // One lent soldier at a time.
    if (HasLentSoldier(other)) throw Refusal{HelpedAlready};
    other.State<Msg::S2CLoginInfo>().SetBorrowSoldierInfo(borrowed);
    // Paid here by the borrower and not when he asks, so a call that nobody answers costs nothing.
    other.ChangeItem(ItemId::CallForHelp, -1);
    // Comes after the call above was settled, so what is left to close are his calls that are
    // still open.
    SettleCalls(other);

    reply.SetSourceRoleId(player.RoleId());
    reply.SetTargetRoleId(other.RoleId());
    reply.SetSolider(borrowed->Soldier());
    reply.SetChatType(request.ChatType());
    reply.SetChatOnlyId(request.ChatOnlyId());
    // The borrower gets the very message that answers the lender, so it must be complete by this
    // line.
    other.Push(reply);
    // This notice is what the borrower later thanks for through HelpThank.
    Notify(player, other, ChatNotice::HelpLent, {id, star});
}

// Nobody sits there who could choose for an invented friend. He lends the rarest who is better than the player's own.
void LendAtOnce(Player& lender, Player& player) {
    const auto& own = player.State<Msg::S2CGetSoldiers>().Soldiers();
    // Tuples are compared from the left: first whether he is an improvement, then rank, then star.
    // A soldier of the highest rank whom the player owns with the same star loses to one of low
    // rank whom he lacks. If nobody is an improvement, the highest rank is lent all the same.
    const auto worth = [&](const auto& one) {
        const bool isBetter = std::ranges::none_of(
            own, [&](const auto& mine) { return mine->Id() == one->Id() && mine->Star() >= one->Star(); });
        return std::tuple(isBetter, RowOf<SoldierConfig>(one->Id()).rank, one->Star());
    };
    const auto& soldiers = lender.State<Msg::S2CGetSoldiers>().Soldiers();
    const auto best = std::ranges::max_element(soldiers, {}, worth);
    const auto calls = NoticesOf(lender, player.RoleId());
    // Without a soldier to lend or a call to answer, nothing happens and the player gets no error.
    if (best == soldiers.end() || calls.empty()) return;
    Msg::C2SBorrowSoldier request;
    request.SetSoldierId((*best)->Id());
    request.SetTargetRoleId(player.RoleId());
    request.SetChatType(static_cast<uint32_t>(Talk));
    // The last call in the list, which is meant to be the one that ApplyHelp has just sent.
    request.SetChatOnlyId(calls.back()->OnlyId());
    Msg::S2CBorrowSoldier reply;
    // Lending goes the same way as for a real friend, with the same checks and payment. The reply
    // can be dropped, as BorrowSoldier pushes it to the player.
    BorrowSoldier(lender, request, reply);
}

void ApplyHelpInfo(Player& player, const Msg::C2SApplyHelpInfo&, Msg::S2CApplyHelpInfo& reply) {
    for (const uint64_t id : FriendIds(player)) reply.PlayerInfos().push_back(player.Others().Find(id).Card());
}

void ApplyHelp(Player& player, const Msg::C2SApplyHelp& request, Msg::S2CApplyHelp& reply) {
    constexpr size_t longest = 400;  // bytes
    if (request.Text().size() > longest) throw Refusal{InvalidRequest};
    // The item must be there to ask, but it is taken when somebody lends.
    if (!player.ItemCount(ItemId::CallForHelp)) throw Refusal{NotEnough};
    std::vector<Player*> asked;
    for (const uint64_t id : request.RoleIds()) {
        // Checked for each id before his notice goes out.
        if (!IsFriend(player, id)) throw Refusal{InvalidRequest};
        asked.push_back(&player.Others().Find(id));
        Notify(player, *asked.back(), ChatNotice::HelpAsked, {request.Text()}, request.Text());
    }
    reply.RoleIds() = request.RoleIds();
    // A real friend who is here goes first: he may want to help.
    const bool canAnybodyChoose =
        std::ranges::any_of(asked, [](Player* one) { return !one->IsInvented() && one->IsHere(); });
    const auto invented = std::ranges::find_if(asked, &Player::IsInvented);
    // One invented friend lends, the first in the request, even if several were asked. With a real
    // friend away and an invented one asked, the loan comes at once. If the real one is here, it
    // is left to him.
    if (invented != asked.end() && !canAnybodyChoose && !HasLentSoldier(player)) LendAtOnce(**invented, player);
}

void GiveHelpSoldier(Player& player, const Msg::C2SGiveHelpSoldier&, Msg::S2CGiveHelpSoldier&) {
    // An empty record takes the place of the old one, after which HasLentSoldier says no and a new
    // loan is possible.
    player.State<Msg::S2CLoginInfo>().SetBorrowSoldierInfo(std::make_shared<Msg::BorrowSoldier>());
}

void HelpThank(Player& player, const Msg::C2SHelpThank& request, Msg::S2CHelpThank& reply) {
    // Throws unless this friend has really lent and wasn't thanked for it yet, so one loan brings
    // one notice of thanks.
    Settle(player, request.TargetRoleId(), request.ChatOnlyId(), ChatNotice::HelpLent);
    Notify(player, player.Others().Find(request.TargetRoleId()), ChatNotice::HelpThanks, {});
    reply.SetChatOnlyId(request.ChatOnlyId());
    reply.SetChatType(request.ChatType());
    reply.SetTargetRoleId(request.TargetRoleId());
}

void TakeHelpThankReward(Player& player, const Msg::C2STakeHelpThankReward& request,
                         Msg::S2CTakeHelpThankReward& reply) {
    // Stands before the reward: taking the same thanks a second time throws here, and the 300
    // copper are given once.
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
