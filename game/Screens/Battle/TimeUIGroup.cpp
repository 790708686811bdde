/*
 * Runs two countdowns that don't depend on each other. The battle's is set by Start and moves only
 * when IsOver is called, which measures it by MonsterManager's time; a challenge's has its own
 * timer and calls end itself.
 */
#include "game/Screens/Battle/TimeUIGroup.h"

#include "game/Rules/Managers/MonsterManager.h"

namespace VK_UI {

ENGINE_REGISTER(TimeUIGroup, UIFormBase);

static std::string MinutesAndSeconds(int32_t seconds) {
    return Engine::Format("{0:D2}:{1:D2}", seconds / 60, seconds % 60);
}

void TimeUIGroup::Start(float seconds) {
    if (seconds <= 0) return;
    m_Limit = seconds;
    m_ShownSecond = -1;
}

// Says true at most once for each Start, as m_Limit is then emptied. The text changes only with
// the whole second: 75.9 left reads 01:15.
bool TimeUIGroup::IsOver() {
    constexpr float Hurry = 11;
    if (!m_Limit) return false;
    const float left = std::max(*m_Limit - Varnok::MonsterManager::GetTime(), 0.f);
    if (const auto second = static_cast<int32_t>(left); std::exchange(m_ShownSecond, second) != second) {
        SetText(m_GameTimeNow, MinutesAndSeconds(second));
        const bool hurries = left < Hurry;
        m_GameTimeNow->SetColour(hurries ? Engine::Colour(1, 0.25f, 0.2f, 1) : Engine::Colour(1, 1, 1, 1));
        m_GameTimeNow->SetFontSize(hurries ? 42 : 38);
    }
    if (left > 0) return false;
    m_Limit.reset();
    return true;
}

void TimeUIGroup::StartChallenge(float seconds, Call end) {
    StopChallenge();
    SetShow(m_challengeTimeBg, true);
    // One more, because tick runs at once: 30 becomes 31 and first shows 00:30.
    const auto left = std::make_shared<int32_t>(static_cast<int32_t>(seconds) + 1);
    const Call tick = [this, left, end = std::move(end)] {
        SetText(m_challengeTime, MinutesAndSeconds(std::max(--*left, 0)));
        if (*left > 0) return;
        // Copied out and called last: StopChallenge may free the tick that holds end, and end may
        // start a new challenge, which must not be stopped.
        const Call last = end;
        StopChallenge();
        last();
    };
    m_Challenge = Every(1, Clock::Game, tick);
    tick();
}

void TimeUIGroup::StopChallenge() {
    if (const auto timer = std::exchange(m_Challenge, {})) timer->Stop();
    SetShow(m_challengeTimeBg, false);
}

}  // namespace VK_UI
