#pragma once

#include <string>

#include "game/Tables/Messages/Message.h"

// What a message from outside may still lack when it could be read.
namespace Msg {

// The first record that the schema requires and that isn't there, at any depth: "ChickenPlayerInfo.PlayerInfo". Empty
// when nothing is missing.
std::string MissingRecord(const Message& message);
// Takes the entries that lack such a record out of all lists. Names one, or none. What isn't in a list stays.
std::string DropIncomplete(Message& message);

// Whether every text is UTF-8, and no list longer than that.
bool IsSound(const Message& message, size_t longestList);

}  // namespace Msg
