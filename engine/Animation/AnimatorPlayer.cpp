/*
 * Keeps the place within the playing clip and fires the events passed on the way. Advance takes up
 * a waiting trigger, then cuts the time into pieces at the clip's end, where it loops, goes on to
 * the next clip or holds. Clips start through Enter, whose count shows FireBetween that a listener
 * has switched.
 */
#include "engine/Animation/AnimatorPlayer.h"

#include "engine/Core/Hash.h"

namespace Engine {

AnimatorId::AnimatorId(std::string_view name) : Hash(static_cast<int32_t>(HashText(name))) {}

AnimatorPlayer::AnimatorPlayer(std::vector<AnimatorClip> clips) : m_clips(std::move(clips)) {
    // Clip() indexes without asking, so there has to be at least one.
    if (!ENGINE_EXPECT(!m_clips.empty())) m_clips = {{.Name = "Default"}};
}

size_t AnimatorPlayer::Find(int32_t hash) const {
    return std::find_if(m_clips.begin(), m_clips.end(),
                        [=](const AnimatorClip& clip) { return AnimatorId(clip.Name).Hash == hash; })
           - m_clips.begin();
}

void AnimatorPlayer::Enter(size_t clip) {
    m_clip = clip;
    m_place = 0;
    m_passes = 0;
    ++m_plays;
}

bool AnimatorPlayer::Play(AnimatorId clip) {
    const size_t found = Find(clip.Hash);
    if (found == m_clips.size()) return false;
    Enter(found);
    return true;
}

void AnimatorPlayer::Restart() {
    m_trigger = 0;
    Enter(0);
}

void AnimatorPlayer::SetValue(AnimatorId parameter, double value) {
    for (auto& [hash, current] : m_values)
        if (hash == parameter.Hash) {
            current = value;
            return;
        }
    m_values.emplace_back(parameter.Hash, value);
}

double AnimatorPlayer::Value(AnimatorId parameter) const {
    for (const auto& [hash, value] : m_values)
        if (hash == parameter.Hash) return value;
    return 0;
}

// False when a listener started another clip.
bool AnimatorPlayer::FireBetween(double from, double to) {
    // The start is left out and the end included: an event at 0.5 fires in the step that ends
    // there, not again in the next.
    const uint32_t plays = m_plays;
    const AnimatorClip& clip = Clip();
    for (const AnimatorClip::Event& event : clip.Events) {
        // An event at 0 belongs to the start of a pass.
        if (event.At > to || (event.At <= from && !(event.At == 0 && from == 0))) continue;
        Event.Fire(event.Name);
        if (m_plays != plays) return false;
    }
    return true;
}

void AnimatorPlayer::Advance(float seconds) {
    if (const int32_t trigger = std::exchange(m_trigger, 0)) Play(trigger);
    double left = double(seconds) * Speed;
    // Pass by pass, so that a long frame misses no event.
    while (left > 0 && !HasEnded()) {
        const AnimatorClip& clip = Clip();
        // With length 1, place 0.75 and 0.5 s left, a looping clip runs to 1 and then from 0 to
        // 0.25.
        const double from = m_place, to = std::min<double>(from + left, clip.Length);
        left -= to - from;
        m_place = to;
        // After a switch the rest of the time is dropped, and the new clip stays at its start.
        if (!FireBetween(from, to)) return;
        if (to < clip.Length) return;
        if (clip.Loop) {
            m_place = 0;
            ++m_passes;
        } else if (!clip.Next.empty()) {
            Play(clip.Next);
        }
    }
}

}  // namespace Engine
