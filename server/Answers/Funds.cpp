// The funds, which pay back as the player gets on.
#include "game/DuveDez/Msg/S2CApplyFundInfo.h"
#include "game/DuveDez/Msg/S2CLoginInfo.h"
#include "server/Answer.h"

namespace Server {
namespace {

const Beginning s_funds(&Msg::S2CLoginInfo::FundInfo, &Msg::S2CLoginInfo::SetFundInfo);

}  // namespace
}  // namespace Server
