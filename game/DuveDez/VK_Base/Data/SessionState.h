#pragma once

#include <functional>
#include <tuple>
#include <vector>

namespace VK_Base {

// Remembers what fields hold at program start.
class StartValues {
public:
    template <class... T>
    explicit StartValues(T&... fields)
        : m_restore([&fields..., start = std::tuple<T...>(fields...)] { std::tie(fields...) = start; }) {}
    void Restore() const { m_restore(); }

private:
    std::function<void()> m_restore;
};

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
        All().emplace_back(fields...);
    }

    static void Clear() {
        for (const StartValues& values : All()) values.Restore();
    }

private:
    static std::vector<StartValues>& All() {
        static std::vector<StartValues> all;
        return all;
    }
};

}  // namespace VK_Base
