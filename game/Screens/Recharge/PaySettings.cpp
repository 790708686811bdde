/*
 * Reads the payment settings once, on first use, and keeps them; a file that is missing or can't
 * be parsed gives the defaults.
 */
#include "game/Screens/Recharge/PaySettings.h"

#include "engine/Assets/Content.h"
#include "game/Basics/Text/JsonExtension.h"

namespace VK_UI {

const PaySettings& PaySettings::Get() {
    static const PaySettings settings =
        Varnok::JsonUtils::ParseJson<PaySettings>(Engine::Content::Read("Config/Pay.json").value_or(""))
            .value_or(PaySettings());
    return settings;
}

}  // namespace VK_UI
