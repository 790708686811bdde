#pragma once

#include "server/Player.h"

namespace Msg {
class Item;
}  // namespace Msg

namespace Server {

// Tells the client what the main city has produced until now.
void PushCity(Player& player);

// What an advert gives of its production: one is offered a day, and each that was accepted brings it.
bool HasTakenByAdvert(Player& player);
std::vector<std::shared_ptr<Msg::Item>> TakeByAdvert(Player& player);

}  // namespace Server
