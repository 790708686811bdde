#pragma once

#include <optional>

#include "engine/Core/Enum.h"
#include "engine/Core/Task.h"
#include "engine/Platform/Services.h"

namespace VK_UI {

// How players log in: with account and password, or through the log-in of a store. The game's parameters choose it.
ENGINE_ENUM(ELogicSDKType, int32_t, eNone = 0, eOpenSDK = 1, eTaptap = 2)

// Takes the answer of a store, which comes on any thread, to the main thread. The player is told of a failure.
class OpenSDKCallback final : public Engine::Counted {
public:
    using SucceedCall = std::function<void(const std::string& response)>;
    explicit OpenSDKCallback(std::string errorInfo, SucceedCall succeedCall = {})
        : mErrorInfo(std::move(errorInfo)), mSucceedCall(std::move(succeedCall)) {}

    void onSuccess(const std::string& response);  // a credential: it isn't logged
    void onError(const std::string& error);

    // Calls the store; it answers {"success", response} or {"error", reason}.
    static void Call(std::string method, const Engine::Ref<OpenSDKCallback>& callback);

private:
    const std::string mErrorInfo;
    const SucceedCall mSucceedCall;
};

// The other store.
struct TapLogin {
    struct Token {
        std::string AccessToken, MacKey;
    };
    static void Initialize();
    static Engine::Task<std::optional<Token>> Login();
    static void Logout();
};

}  // namespace VK_UI
