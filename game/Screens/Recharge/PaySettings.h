#pragma once

#include <string>

#include "engine/Core/Type.h"

namespace VK_UI {

// What the payment and advert services know the game by, from content/Config/Pay.json. What is missing there is empty.
struct PaySettings {
    std::string WeChatPartner;
    std::string AdvertApplication, AdvertPlacement;
    ENGINE_RECORD(PaySettings, WeChatPartner, AdvertApplication, AdvertPlacement)

    static const PaySettings& Get();
};

}  // namespace VK_UI
