#include "game/Screens/Login/LoginSettings.h"

#include "engine/Assets/Content.h"
#include "game/Basics/Text/JsonExtension.h"

namespace VK_UI {

LoginSettings& LoginSettings::Get() {
    static LoginSettings settings =
        Varnok::JsonUtils::ParseJson<LoginSettings>(Engine::Content::Read("Config/Login.json").value_or(""))
            .value_or(LoginSettings());
    return settings;
}

}  // namespace VK_UI
