#pragma once

#include <string>

#include "engine/Core/Task.h"

namespace VK_UI {

// Identity cards, and the service that knows whether a number and a name belong together.
class ShiMingRenZeng {
public:
    struct CheckResult {
        int32_t mResult = 306;  // the status of the answer
        int32_t mAge = 0;
        std::string mBirth;
        bool mbCheckOK = false;
        bool IsSucceed() const { return mbCheckOK && mResult == 200; }
    };
    static Engine::Task<CheckResult> Check(std::string name, std::string shengFenZeng);

    // "1990-01-31" with separators, else "19900131"; cards of 15 digits name the year with two. Empty for anything
    // else.
    static std::string GetBirthdayByIdentityCardId(std::string_view cardid, bool res);
    // In whole years, by the date of this device; 0 when there is no birthday.
    static int32_t CalculateAge(std::string_view birthDay);
};

}  // namespace VK_UI
