// Friends who lend a soldier for a battle.
#include "game/DuveDez/Msg/BorrowSoldier.h"
#include "game/DuveDez/Msg/C2SApplyHelpInfo.h"
#include "game/DuveDez/Msg/C2SBorrowSoldier.h"
#include "game/DuveDez/Msg/C2SGiveHelpSoldier.h"
#include "game/DuveDez/Msg/S2CApplyHelpInfo.h"
#include "game/DuveDez/Msg/S2CBorrowSoldier.h"
#include "game/DuveDez/Msg/S2CGetSoldiers.h"
#include "game/DuveDez/Msg/Soldier.h"
#include "game/DuveDez/Msg/S2CGiveHelpSoldier.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "server/Answer.h"
#include "server/Errors.h"

namespace Server {
namespace {

// On one machine the player has no friends.
void ApplyHelpInfo(Player&, const Msg::C2SApplyHelpInfo&, Msg::S2CApplyHelpInfo&) {}

void GiveHelpSoldier(Player& player, const Msg::C2SGiveHelpSoldier&, Msg::S2CGiveHelpSoldier&) {
    player.State<Msg::S2CLoginInfo>().SetBorrowSoldierInfo(std::make_shared<Msg::BorrowSoldier>());
}

// The player lends one of his. He keeps him.
void BorrowSoldier(Player& player, const Msg::C2SBorrowSoldier& request, Msg::S2CBorrowSoldier& reply) {
    const auto& soldiers = player.State<Msg::S2CGetSoldiers>().Soldiers();
    const auto lent = std::ranges::find_if(soldiers, [&](const auto& one) { return one->Id() == request.SoldierId(); });
    if (lent == soldiers.end() || request.TargetRoleId() == player.RoleId()) throw Refusal{InvalidRequest};
    reply.SetSourceRoleId(player.RoleId());
    reply.SetTargetRoleId(request.TargetRoleId());
    reply.SetSolider(*lent);
    reply.SetChatType(request.ChatType());
    reply.SetChatOnlyId(request.ChatOnlyId());
}

const Answer s_answers[] = {Answer(ApplyHelpInfo, Answer::Kind::Look), Answer(GiveHelpSoldier), Answer(BorrowSoldier)};

}  // namespace
}  // namespace Server
