/*
 * Loads the log-in settings and opens pages in the player's language.
 */
#include "game/Screens/Login/LoginSettings.h"

#include "engine/Assets/Content.h"
#include "engine/Core/Text.h"
#include "engine/Platform/Platform.h"
#include "game/Basics/Text/JsonExtension.h"
#include "game/Screens/UIFormBase.h"

namespace VK_UI {

// Parsed at the first call and then kept for the whole run. If parsing yields nothing, a default
// record takes its place, so callers needn't test for one.
LoginSettings& LoginSettings::Get() {
    static LoginSettings settings =
        Varnok::JsonUtils::ParseJson<LoginSettings>(Engine::Content::Read("Config/Login.json").value_or(""))
            .value_or(LoginSettings());
    return settings;
}

void LoginSettings::ShowPage(const std::string& address) {
    Engine::Platform::OpenAddress(Engine::Replace(address, "{0}", UISetting::mCurrentLanguage ? "en" : "zh"),
                                  [] { UIFormBase::ShowTips(Language("Login_NoBrowser")); });
}

}  // namespace VK_UI
