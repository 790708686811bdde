#pragma once

#include <functional>
#include <tuple>
#include <vector>

namespace VK_Base {

// Static fields that belong to the account that is logged in. They get back what they hold at program start when the
// next log-in begins:
//     struct MailState {
//         static inline std::shared_ptr<Msg::S2CGetAllMail> mMailData;
//         static inline const VK_Base::SessionState Session{mMailData};  // after the fields
//     };
class SessionState {
public:
    template <class... T>
    explicit SessionState(T&... fields) {
        Resets().push_back([&fields..., start = std::tuple<T...>(fields...)] { std::tie(fields...) = start; });
    }

    static void Clear() {
        for (const auto& reset : Resets()) reset();
    }

private:
    static std::vector<std::function<void()>>& Resets() {
        static std::vector<std::function<void()>> resets;
        return resets;
    }
};

}  // namespace VK_Base
