/*
 * Runs a film's clock without a picture and tells waiting callers, through one-time moments, when
 * it is prepared and when it ends.
 */
#include "engine/Animation/VideoPlayer.h"

#include "engine/Core/Log.h"

namespace Engine {

void Moment::Then(Action<> call) {
    if (!call) return;
    if (m_passed)
        Guarded("video", call);
    else
        m_calls.push_back(std::move(call));
}

void Moment::Pass() {
    // The flag is set before the calls, so a Then made within one runs at once.
    if (std::exchange(m_passed, true)) return;
    for (const auto& call : std::exchange(m_calls, {})) Guarded("video", call);
}

void VideoPlayer::Play() {
    m_playing = true;
    m_time = 0;
    m_frame = -1;
}

void VideoPlayer::Advance(float seconds) {
    // Preparation takes one frame, during which nothing plays.
    if (!Prepared.HasPassed()) return Prepared.Pass();
    if (!m_playing) return;
    m_time = std::min(m_time + seconds, Length);
    // Ends at frame 90.
    m_frame = static_cast<int64_t>(m_time * FramesPerSecond);
    if (m_time < Length) return;
    m_playing = false;
    Ended.Pass();
}

}  // namespace Engine
