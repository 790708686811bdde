#include "engine/Animation/TimelinePlayer.h"

#include "engine/Core/Class.h"
#include "engine/Core/Time.h"

namespace Engine {

ENGINE_REGISTER(TimelinePlayer, Component);

void TimelinePlayer::Update() {
    if (!m_playing) return;
    Time += InRealTime ? Engine::Time::UnscaledDelta() : Engine::Time::Delta();
    if (Time < Length) return;
    Time = Length;
    m_playing = false;
}

}  // namespace Engine
