#pragma once

#include "game/Screens/UIFormBase.h"

namespace Msg {
class CommonPlayerInfo;
}  // namespace Msg

// How screens show another player.
namespace VK_UI {

// The nodes that a row or window has for him.
struct PlayerNodes {
    Engine::Ref<Engine::Image> Head = {}, Frame = {};
    Engine::Ref<Engine::Text> Name = {};
    Engine::Ref<Engine::SceneObject> Title = {};  // gets a TitleUIItem
    Engine::Ref<Engine::Text> Level = {}, Server = {};
    Engine::Ref<Engine::Button> Card = {};  // opens his UserDesUIForm
};
void ShowPlayer(UIFormBase& form, const Msg::CommonPlayerInfo& player, const PlayerNodes& nodes);
// How long ago somebody was here, in words; 0 seconds: he is.
std::string LastSeen(uint64_t seconds);
// What players have written: no mark-up in it takes effect, and it stands in one piece.
std::string PlainText(std::string_view text);

}  // namespace VK_UI
