/*
 * Plugs the screens into the FormHooks slots, so code that knows just the hooks can open forms and
 * show tips or rewards.
 */
#include "game/Account/State/FormHooks.h"

#include "game/Screens/Tools/RewardTools.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// The values aren't used; building the array is what fills the slots, during static
// initialisation.
[[maybe_unused]] static const bool s_filled[] = {
    FormHooks::Open.Fill(
        [](const std::string& form, const Engine::Value& data) { VKUIManager::Open(form, UIScene::OutSide, data); }),
    FormHooks::OpenInBattle.Fill(
        [](const std::string& form, const Engine::Value& data) { VKUIManager::Open(form, UIScene::Battle, data); }),
    static_cast<bool>(FormHooks::IsOpen = &VKUIManager::IsOpen),
    FormHooks::ShowTips.Fill([](const std::string& text) { UIFormBase::ShowTips(text); }),
    FormHooks::ShowRewardItems.Fill([](const auto& items) { VKTools::ShowRewardItems(items); }),
};

}  // namespace VK_UI
