#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/Core/Delegate.h"

namespace Engine {

class SceneObject;

struct AnimatorClip {
    struct Event {
        float At;  // seconds
        std::string Name;
    };
    std::string Name;
    float Length = 1;  // seconds
    bool Loop = false;
    std::string Next{};           // follows at the end; without it the clip holds its last moment
    std::vector<Event> Events{};  // in order of time
    // For clips that move something: puts the object and what lies below it as they stand after so many seconds.
    std::function<void(SceneObject& object, float seconds)> Pose{};
};

// A parameter, trigger or clip, by its name or by the number that stands for the name.
struct AnimatorId {
    AnimatorId(int32_t hash) : Hash(hash) {}
    AnimatorId(std::string_view name);
    AnimatorId(const std::string& name) : AnimatorId(std::string_view(name)) {}
    AnimatorId(const char* name) : AnimatorId(std::string_view(name)) {}
    int32_t Hash;
    bool operator==(const AnimatorId&) const = default;
};

// Runs through the clips of one object, the first of them at the start. A trigger plays the clip of its name.
class AnimatorPlayer {
public:
    explicit AnimatorPlayer(std::vector<AnimatorClip> clips = {{.Name = "Default"}});

    // False, changing nothing, when there is no such clip.
    bool Play(AnimatorId clip);
    void Restart();  // with the first clip, as when the object is shown

    // Taken up by the next Advance.
    void SetTrigger(AnimatorId trigger) { m_trigger = trigger.Hash; }
    void ResetTrigger(AnimatorId trigger) {
        if (m_trigger == trigger.Hash) m_trigger = 0;
    }
    // Truth values are 0 and 1; 0 for what was never set.
    void SetValue(AnimatorId parameter, double value);
    double Value(AnimatorId parameter) const;

    const std::vector<AnimatorClip>& Clips() const { return m_clips; }
    const AnimatorClip& Clip() const { return m_clips[m_clip]; }
    float Place() const { return static_cast<float>(m_place); }  // seconds into the current pass
    // Passes since the clip began; the part behind the point is the place in the current one.
    float NormalizedTime() const { return static_cast<float>(m_passes + m_place / Clip().Length); }
    bool HasEnded() const { return !Clip().Loop && m_place >= Clip().Length; }

    void Advance(float seconds);

    float Speed = 1;
    // The clip's events, by name. A listener may play another clip.
    Listeners<void(const std::string&)> Event;

private:
    size_t Find(int32_t hash) const;
    void Enter(size_t clip);
    bool FireBetween(double from, double to);

    std::vector<AnimatorClip> m_clips;
    std::vector<std::pair<int32_t, double>> m_values;
    int32_t m_trigger = 0;
    size_t m_clip = 0;
    uint32_t m_plays = 0;
    double m_place = 0;  // seconds into the current pass
    int64_t m_passes = 0;
};

}  // namespace Engine
