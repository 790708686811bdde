/*
 * Runs several clips at once on numbered tracks and merges them into one set of bones. Play and
 * Empty change a track and start a mix from the pose last shown; Advance moves the tracks' clocks
 * through Step, which reports ended passes, and then UpdateBones builds the pose from the lowest
 * track to the highest. Listeners run in the middle of Advance, before the bones are updated.
 */
#include "engine/Animation/SkeletonPlayer.h"

namespace Engine {
namespace {

// Sums of frame times fall short of a clip's length by less than this, and still count as its end.
constexpr double Slack = 1e-5;

}  // namespace

SkeletonPlayer::SkeletonPlayer(std::shared_ptr<const Skeleton> skeleton) : m_skeleton(std::move(skeleton)) {
    Reset();
}

void SkeletonPlayer::Reset() {
    for (int i = 0; i < Tracks; ++i) {
        // The count outlives the reset, so a Step whose listener called Reset notices that its
        // clip is gone.
        const uint32_t plays = m_tracks[i].Plays + 1;
        m_tracks[i] = {};
        m_tracks[i].Entry.Track = i;
        m_tracks[i].Plays = plays;
    }
    Speed = 1;
    Play(0, "idel", true);
    // A fresh figure takes its stance at once instead of mixing from the old pose.
    m_tracks[0].MixLength = 0;
    UpdateBones();
}

SkeletonPlayer::Track* SkeletonPlayer::Find(int track) {
    return track >= 0 && track < Tracks ? &m_tracks[track] : nullptr;
}

SkeletonEntry* SkeletonPlayer::Current(int track) {
    Track* found = Find(track);
    return found ? &found->Entry : nullptr;
}

void SkeletonPlayer::StartMix(Track& track, float seconds) {
    // This is the merged pose of all tracks, so a mix that is cut short goes on from what was
    // visible.
    track.From = m_pose;
    track.MixTime = 0;
    track.MixLength = seconds;
    ++track.Plays;
}

bool SkeletonPlayer::Play(int index, std::string_view name, bool loop) {
    Track* track = Find(index);
    const Skeleton::Clip* clip = m_skeleton->FindClip(name);
    if (!track || !clip) return false;
    StartMix(*track, MixSeconds);
    track->Clip = clip;
    track->Entry = {.Name = clip->Name, .Track = index, .Loop = loop};
    return true;
}

void SkeletonPlayer::Empty(int index, float mixSeconds) {
    Track* track = Find(index);
    if (!track || !track->Clip) return;
    StartMix(*track, mixSeconds);
    track->Clip = nullptr;
    track->Entry = {.Name = {}, .Track = index};
}

void SkeletonPlayer::Step(Track& track, float seconds) {
    track.MixTime += seconds;
    if (!track.Clip) return;
    const double length = track.Clip->Length;
    const uint32_t plays = track.Plays;
    track.Entry.Time += double(seconds) * track.Entry.Speed;
    // A long frame can end several passes: 1.7 s into a looping clip of 0.8 s fires twice and
    // leaves 0.1 s. A changed count means that a listener has replaced the clip, and the old
    // length no longer applies.
    while (track.Plays == plays && track.Entry.Time + Slack >= length) {
        const bool again = track.Entry.Loop;
        if (!again && track.Entry.IsComplete) return;
        track.Entry.Time = again ? track.Entry.Time - length : length;
        track.Entry.IsComplete = true;
        // A copy, since the first listener may already play something else.
        const SkeletonEntry ended = track.Entry;
        Complete.Fire(ended);
    }
}

void SkeletonPlayer::Advance(float seconds) {
    // Written this way round, the test also turns away NaN.
    if (!(seconds > 0) || Speed <= 0) return;
    for (Track& track : m_tracks) Step(track, seconds * Speed);
    UpdateBones();
}

void SkeletonPlayer::UpdateBones() {
    Skeleton::Pose pose;
    for (const Track& track : m_tracks) {
        const bool mixing = track.MixTime < track.MixLength;
        if (!track.Clip && !mixing) continue;
        if (track.Clip) pose = track.Clip->At(track.Entry.Time);
        // On an emptied track, pose still holds the result of the lower tracks, so the old
        // movement fades into them. At 0.03 s of a 0.12 s mix, the new pose counts for a quarter.
        if (mixing) pose = Skeleton::Blend(track.From, pose, track.MixTime / track.MixLength);
    }
    m_pose = pose;
    m_skeleton->Place(pose, m_bones);
}

const BonePose* SkeletonPlayer::FindBone(std::string_view name) const {
    const int bone = Skeleton::FindBone(name);
    return bone < 0 ? nullptr : &m_bones[bone];
}

}  // namespace Engine
