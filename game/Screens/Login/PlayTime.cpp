/*
 * Turns a player's age and the server's time into a permission, a notice and the seconds left. The
 * age decides first; only for 16 and 17 do the weekday, the hour and the holiday list matter.
 */
#include "game/Screens/Login/PlayTime.h"

#include "engine/Core/Log.h"
#include "engine/Core/Text.h"
#include "game/Account/Tools/Language.h"
#include "game/Framework/LOG.h"
#include "game/Tables/Config/Ids.h"
#include "game/Tables/Config/Texts/ParamConfig.h"

namespace VK_UI {
namespace {}  // namespace

bool PlayTime::NowIsJiaQi(Engine::DateTime now) {
    const std::string holidays = ParamConfig::Get(ParamId::Holidays);
    for (const std::string_view entry : Engine::Split(holidays, ",")) {
        Engine::DateTime date;
        // An unreadable entry is logged and passed over, so the rest of the list still counts.
        if (!Engine::FromText(entry, date)) {
            Engine::Log::Error("错误的日期 : " + std::string(entry));
        } else if (date == now.StartOfDay()) {
            LOG::log("Now " + Engine::DateTime::LocalNow().Text() + " 是假期 " + date.Text());
            return true;
        }
    }
    return false;
}

PlayTime PlayTime::For(int32_t age, Engine::DateTime now) {
    if (age <= 0) {
        Engine::Log::Error("年龄解析失败, 可能实名认证失败");
        return {};
    }
    if (age < 16)
        return {false, Engine::Replace(Language("280"), "x", Language(age < 8 ? "未满8周岁" : "8周岁以上未满16周岁"))};
    if (age >= 18) return {};

    constexpr int Sunday = 0, Friday = 5, Saturday = 6;
    const int day = now.Weekday();
    const bool isFree = day == Sunday || day == Friday || day == Saturday;
    // The hour is tested first and the weekday next, so the holiday list is parsed only from 20:00
    // to 20:59 on Monday to Thursday.
    if (now.Hour() != 20 || !(isFree || NowIsJiaQi(now))) return {false, Language("281")};
    // At 20:15:30 this gives 2670 seconds, and the notice says 44, as the division drops the
    // started minute.
    const int64_t left = Engine::DateTime(now.Year(), now.Month(), now.Day(), 21).UnixSeconds() - now.UnixSeconds();
    return {true, Engine::Replace(Language("282"), "X", std::to_string(left / 60)), left};
}

}  // namespace VK_UI
