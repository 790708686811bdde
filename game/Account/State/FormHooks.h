#pragma once

#include "engine/Core/Value.h"
#include "game/Basics/Events/Hook.h"

namespace Msg {
class Item;
}  // namespace Msg

// What the account and the rules of battles ask of the screens, which stand above them.
namespace VK_UI::FormHooks {

// By the names of their classes, outside of battles and in one.
inline Varnok::Hook<std::string, Engine::Value> Open{"VKUIManager.Open"};
inline Varnok::Hook<std::string, Engine::Value> OpenInBattle{"VKUIManager.OpenInBattle"};
inline std::function<bool(const std::string& form)> IsOpen = [](const std::string&) { return false; };
inline Varnok::Hook<std::string> ShowTips{"UIFormBase.ShowTips"};
inline Varnok::Hook<const std::vector<std::shared_ptr<Msg::Item>>&> ShowRewardItems{"VKTools.ShowRewardItems"};

}  // namespace VK_UI::FormHooks
