/*
 * Words the time left until an end and keeps a text up to date with it, once a second.
 */
#include "game/Screens/Tasks/EndOfEvent.h"

#include "game/Account/Tools/ServerTime.h"

namespace VK_UI {

std::string TimeUntil(uint64_t end, bool withHours) {
    constexpr int64_t LastHours = 25 * 3600;
    const int64_t left = std::max<int64_t>(ServerTime::SecondsUntil(end), 0);
    // Below 25 hours the seconds count: 90000 seconds give 1 day, 89999 give 24 hours, 59 minutes
    // and 59 seconds. With hours, 100000 seconds give 1 day and 3 hours.
    if (left >= LastHours) {
        const std::string days = std::to_string(left / ServerTime::Day) + Language("12");
        return withHours ? days + std::to_string(left % ServerTime::Day / 3600) + Language("16") : days;
    }
    if (left <= 0) return Language("19");  // over
    return Engine::Format("{0}{1}{2}{3}{4}{5}", left / 3600, Language("16"), left / 60 % 60, Language("17"), left % 60,
                          Language("18"));
}

Engine::Ref<AI::Timer> ShowEnd(UIFormBase& form, const Engine::Ref<Engine::Text>& text, std::function<uint64_t()> end,
                               const char* words, bool withHours) {
    const auto show = [text, end = std::move(end), words, withHours] {
        // The end is asked for at each tick, so it may move while the clock runs.
        const std::string left = TimeUntil(end(), withHours);
        UIFormBase::SetText(text, words ? Engine::Format(Language(words), left) : left);
    };
    show();
    return form.Every(1, UIFormBase::Clock::Real, show);
}

}  // namespace VK_UI
