// Friends who lend a soldier for a battle.
#include "game/DuveDez/Msg/BorrowSoldier.h"
#include "game/DuveDez/Msg/C2SApplyHelpInfo.h"
#include "game/DuveDez/Msg/C2SGiveHelpSoldier.h"
#include "game/DuveDez/Msg/S2CApplyHelpInfo.h"
#include "game/DuveDez/Msg/S2CGiveHelpSoldier.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "server/Answer.h"

namespace Server {
namespace {

// On one machine the player has no friends.
void ApplyHelpInfo(Player&, const Msg::C2SApplyHelpInfo&, Msg::S2CApplyHelpInfo&) {}

void GiveHelpSoldier(Player& player, const Msg::C2SGiveHelpSoldier&, Msg::S2CGiveHelpSoldier&) {
    player.State<Msg::S2CLoginInfo>().SetBorrowSoldierInfo(std::make_shared<Msg::BorrowSoldier>());
}

const Answer s_answers[] = {Answer(ApplyHelpInfo, Answer::Kind::Look), Answer(GiveHelpSoldier)};

}  // namespace
}  // namespace Server
