/*
 * Connects the hooks to the form manager, the tips and the reward display, so that callers of
 * FormHooks need not include the forms.
 */
#include "game/DuveDez/VK_UI/State/FormHooks.h"

#include "game/DuveDez/VK_UI/Tools/RewardTools.h"
#include "game/DuveDez/VK_UI/UIFormBase.h"

namespace VK_UI {

// The array exists so that Fill runs during static initialisation; its values aren't read.
[[maybe_unused]] static const bool s_filled[] = {
    FormHooks::Call.Fill([](const std::string& form, const std::string& method) { VKUIManager::Call(form, method); }),
    FormHooks::SendUIMessage.Fill(
        [](const std::string& key, const Engine::Value& data) { VKUIManager::SendUIMessage(key, data); }),
    FormHooks::ShowTips.Fill([](const std::string& text) { UIFormBase::ShowTips(text); }),
    FormHooks::ShowRewardItems.Fill(&VKTools::ShowRewardItems),
};

}  // namespace VK_UI
