#pragma once

#include "engine/Core/Value.h"
#include "game/DuveDez/Msg/MsgFwd.h"
#include "game/DuveDez/Varnok/Events/Hook.h"

// What the account and the rules of battles ask of the screens, which stand above them.
namespace VK_UI::FormHooks {

// A method of a form that is open.
inline Varnok::Hook<std::string, std::string> Call{"VKUIManager.Call"};
inline Varnok::Hook<std::string, Engine::Value> SendUIMessage{"VKUIManager.SendUIMessage"};
inline Varnok::Hook<std::string> ShowTips{"UIFormBase.ShowTips"};
inline Varnok::Hook<const std::vector<std::shared_ptr<Msg::Item>>&> ShowRewardItems{"VKTools.ShowRewardItems"};

}  // namespace VK_UI::FormHooks
