#pragma once

#include <string>

#include "engine/Core/Task.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Msg {
class S2CLookAdEnd;
}  // namespace Msg

class AdvertisementConfig;

// The way to the service that shows adverts. The reward comes from the server.
class Example {
public:
    Example() = delete;
    // Loads and shows one. False when there is none, or when it wasn't watched to its end.
    static Engine::Task<bool> LookAD(const AdvertisementConfig& adConfig, std::string serverOrder);
};

namespace VK_UI::VKTools {

// To its end, with its row.
inline constexpr AI::Event<int32_t> AdvertSeen{"LOOK_AD_FINISH"};

// An advertisement for a reward; false when it wasn't watched to its end. The reward comes by ShowADEnd.
Engine::Task<bool> SeeAdvertising(const AdvertisementConfig& adConfig);
void ShowADEnd(const Msg::S2CLookAdEnd& msg);

}  // namespace VK_UI::VKTools
