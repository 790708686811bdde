#pragma once

#include "server/Player.h"

namespace Server {

// Tells the client what the main city has produced until now.
void PushCity(Player& player);

}  // namespace Server
