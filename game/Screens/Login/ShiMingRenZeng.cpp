/*
 * Asks a web service whether a name and an identity number belong together, and works out birthday
 * and age from the number itself. Check sends the form and waits; only after a confirmation does
 * it pass the number to GetBirthdayByIdentityCardId and the result to CalculateAge. Failures come
 * back as an unsuccessful result, not as an exception from the answer's text.
 */
#include "game/Screens/Login/ShiMingRenZeng.h"

#include "engine/Core/Date.h"
#include "engine/Core/Json.h"
#include "engine/Net/Http.h"
#include "engine/Net/Url.h"
#include "game/Framework/LOG.h"
#include "game/Screens/Login/LoginSettings.h"

namespace VK_UI {
namespace {

constexpr std::string_view CheckPath = "/chinadatapay/1882";

std::string FormEncoded(std::string_view text) {
    // Escape leaves spaces alone so that they can become plus signs here: "A B" turns into "A+B".
    // A plus in the text itself isn't on the list of kept characters, so the two can't be
    // confused.
    return Engine::Replace(Engine::Url::Escape(text, "-_.* "), " ", "+");
}

bool Confirms(const std::string& body) {
    try {
        const Engine::Json json = Engine::Json::Parse(body);
        const Engine::Json* data = json.Find("data");
        const Engine::Json* result = data ? data->Find("result") : nullptr;
        // Only a `result` of 1 below `data` is a yes. A missing key gives null and a body that
        // can't be parsed throws, and both end as a no.
        return result && (result->As<std::string>() == "1" || result->As<int32_t>() == 1);
    } catch (const std::exception&) {
        return false;
    }
}

}  // namespace

Engine::Task<ShiMingRenZeng::CheckResult> ShiMingRenZeng::Check(std::string name, std::string shengFenZeng) {
    const LoginSettings& settings = LoginSettings::Get();
    const Engine::Completion<> answered;
    Engine::HttpRequest request;
    request.Method = "POST";
    request.Url = settings.IdentityService + std::string(CheckPath);
    request.Headers.Add("Authorization", settings.IdentityScheme + " " + settings.IdentityCode);
    request.Headers.Add("Content-Type", "application/x-www-form-urlencoded; charset=UTF-8");
    request.Body = "name=" + FormEncoded(name) + "&idcard=" + FormEncoded(shengFenZeng);
    request.Timeout = std::chrono::seconds(10);
    // Links the callback to the coroutine: it settles the completion that is awaited below. The
    // lambda holds its own copy, so it doesn't refer to a local of the coroutine.
    request.OnFinished = [answered](const Engine::HttpCall&) { answered.Settle(); };
    const auto call = Engine::Http::Send(std::move(request));
    const auto wait = answered.Wait();
    co_await wait;

    CheckResult result;
    // Without a finished answer, as after the timeout, the result keeps its defaults: 306 and not
    // confirmed.
    if (call->State() != Engine::HttpState::Finished) co_return result;
    result.mResult = call->Response().Status;
    LOG::log("实名认证 : " + std::to_string(result.mResult));
    // The status is already stored, so a refusal can come back with 200; callers need IsSucceed,
    // not the number alone.
    if (result.mResult != 200 || !Confirms(call->Response().Body)) co_return result;
    // Asks for separators, because CalculateAge parses only dates with dashes.
    result.mBirth = GetBirthdayByIdentityCardId(shengFenZeng, true);
    result.mAge = CalculateAge(result.mBirth);
    result.mbCheckOK = true;
    co_return result;
}

std::string ShiMingRenZeng::GetBirthdayByIdentityCardId(std::string_view cardid, bool res) {
    const bool isOld = cardid.size() == 15;
    if (!isOld && cardid.size() != 18) return {};
    const std::string_view digits = isOld ? cardid : cardid.substr(0, 17);
    if (digits.find_first_not_of("0123456789") != std::string_view::npos) return {};
    // The last place of a long number is a check character and may be an X, so it is left out of
    // the digit test above and tested here.
    if (!isOld && std::string_view("0123456789Xx").find(cardid.back()) == std::string_view::npos) return {};

    std::string birthday(cardid.substr(6, isOld ? 6 : 8));
    if (!res) return birthday;
    // Works from the end, so both lengths fit: "19900131" becomes "199001-31" and then
    // "1990-01-31", and "900131" becomes "9001-31" and then "90-01-31".
    birthday.insert(birthday.size() - 2, "-");
    birthday.insert(birthday.size() - 5, "-");
    return birthday;
}

int32_t ShiMingRenZeng::CalculateAge(std::string_view birthDay) {
    // The old cards are all from the last century.
    const std::string full = birthDay.size() == 8 ? "19" + std::string(birthDay) : std::string(birthDay);
    const auto born = Engine::DateTime::Parse(full, "yyyy-MM-dd");
    if (!born) return 0;
    const auto now = Engine::DateTime::LocalNow();
    // Month and day are compared as a pair. Someone born on 1990-05-20 is 33 on 2024-05-19 and 34
    // a day later.
    const bool isBefore = std::pair(now.Month(), now.Day()) < std::pair(born->Month(), born->Day());
    return now.Year() - born->Year() - (isBefore ? 1 : 0);
}

}  // namespace VK_UI
