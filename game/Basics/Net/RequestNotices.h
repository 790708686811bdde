#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

namespace Varnok {

// What the player sees of requests. The screens fill these in; until then texts go to the log.
struct RequestNotices {
    // The sign that the game waits for the server.
    static std::function<void(bool shown)> ShowWaitIcon;
    // A line on the screen for some seconds: the entry of the text table with this key.
    static std::function<void(std::string_view key, float seconds)> ShowTips;
    // The same for a text of its own.
    static std::function<void(std::string_view text, float seconds)> ShowText;
    // What the server's error means to the player.
    static std::function<void(uint32_t errorID)> ShowError;
};

}  // namespace Varnok
