#pragma once

#include "game/Tables/Config/SocialIds.h"
#include "server/Player.h"

namespace Msg {
class Item;
}  // namespace Msg

namespace Server {

// Puts a mail made from a row of EmailDataConfig into a player's box, with goods as tables name them. `params` fill the
// template. He needn't be here.
void SendMail(Player& player, uint32_t configId, const Amounts& goods = {}, std::vector<std::string> params = {});
// The same with goods as they are: pieces of equipment, relics.
void SendMail(Player& player, uint32_t configId, std::vector<std::shared_ptr<Msg::Item>> goods,
              std::vector<std::string> params = {});

}  // namespace Server
