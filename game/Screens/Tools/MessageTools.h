#pragma once

#include "engine/Core/Task.h"
#include "game/Tables/Messages/Message.h"

namespace Msg {
class C2SLoginGame;
}  // namespace Msg

namespace VK_UI::VKTools {

// Tells the player what an error of the server means; false for 0, which is none.
bool GetErrorMessageByErrorId(uint32_t errorId);

// Takes the player who has logged in to the server that he chose, for the first time or after a lost connection.
std::shared_ptr<Msg::C2SLoginGame> CreateLoginGameMsg(bool isAgain);

// Gives gold diamonds for diamonds; false when the server refuses.
Engine::Task<bool> ExchangeGold(int32_t gold);

// Notes an event of the player's way through the game on the server.
void Report(std::string_view logId, std::vector<std::string> params = {});

// Opens a form, or brings it to the front, and clicks its button after some milliseconds; then, as much later, another
// one.
Engine::FreeTask<> OpenUIAndClickButton(std::string uiFormName, std::string buttonName, int32_t waitTime,
                                        std::string nextButton = {});

}  // namespace VK_UI::VKTools
