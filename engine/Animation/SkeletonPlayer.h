#pragma once

#include "engine/Animation/Skeleton.h"
#include "engine/Core/Delegate.h"

namespace Engine {

// What a track plays.
struct SkeletonEntry {
    std::string_view Name;  // of the clip; empty while the track is free
    int Track = 0;
    bool Loop = false;
    // True from the end of the first pass until the next clip is played.
    bool IsComplete = false;
    float Speed = 1;
    double Time = 0;  // seconds into the current pass

    explicit operator bool() const { return !Name.empty(); }
};

// Moves a figure. Whoever shows it advances it once per frame, on the clock of his choice, and must keep it in memory
// until that call returns. It stands in its looping "idel" at first.
class SkeletonPlayer {
public:
    static constexpr int Tracks = 4;  // a higher one covers those below it

    explicit SkeletonPlayer(const std::string& address) : SkeletonPlayer(Skeleton::Load(address)) {}
    explicit SkeletonPlayer(std::shared_ptr<const Skeleton> skeleton);

    const Skeleton& Figure() const { return *m_skeleton; }
    bool Has(std::string_view clip) const { return m_skeleton->FindClip(clip); }

    // Starts the clip from its beginning; false, changing nothing, when the figure has none of that name.
    bool Play(int track, std::string_view clip, bool loop);
    // Frees the track and lets its movement fade within that time.
    void Empty(int track, float mixSeconds);
    // Null for a track that doesn't exist.
    SkeletonEntry* Current(int track);
    void Reset();  // as new, but for the listeners

    void Advance(float seconds);

    const Skeleton::Bones& Bones() const { return m_bones; }
    const BonePose* FindBone(std::string_view name) const;  // null when there is none

    float Speed = 1;
    float MixSeconds = 0.12f;  // from one clip to the next
    // At the end of every pass, of looping clips too. A listener may play the next clip or destroy the view.
    Listeners<void(const SkeletonEntry&)> Complete;

private:
    struct Track {
        SkeletonEntry Entry;
        const Skeleton::Clip* Clip = nullptr;
        uint32_t Plays = 0;
        Skeleton::Pose From;  // what the movement mixes away from
        float MixTime = 0, MixLength = 0;
    };
    Track* Find(int track);
    void StartMix(Track& track, float seconds);
    void Step(Track& track, float seconds);
    void UpdateBones();

    std::shared_ptr<const Skeleton> m_skeleton;
    std::array<Track, Tracks> m_tracks;
    Skeleton::Pose m_pose;
    Skeleton::Bones m_bones;
};

}  // namespace Engine
