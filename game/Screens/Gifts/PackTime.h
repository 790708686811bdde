#pragma once

#include "game/Screens/UIFormBase.h"

namespace Msg {
class GiftBagInfo;
}

namespace VK_UI {

// Shows until when a pack is offered, and calls `after` then. One that stays for years needs no haste, and shows
// nothing.
void ShowTimeLeft(UIFormBase& form, const Engine::Ref<Engine::Text>& text, const Msg::GiftBagInfo& bag,
                  UIFormBase::Call after = {});

}  // namespace VK_UI
