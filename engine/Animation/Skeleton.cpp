/*
 * Holds a fixed bone tree, key poses and the clips built from them, and turns a clip and a time
 * into bone placements. Load gives a figure from MakeFigure the standard clips and hands out the
 * same object for as long as someone owns it. At finds the two keys around a moment and eases
 * between their poses through Blend; Place then turns the angles, which are relative to the
 * parent, into absolute positions and axes.
 */
#include "engine/Animation/Skeleton.h"

#include "engine/Animation/Figure.h"

namespace Engine {
namespace {

using Pose = Skeleton::Pose;

constexpr std::string_view BoneNames[Skeleton::BoneCount] = {"root",      "body",      "head",       "arm_back",
                                                             "hand_back", "arm_front", "hand_front", "leg_back",
                                                             "foot_back", "leg_front", "foot_front"};
// Each parent has a lower index than its children; Place relies on this to finish in one pass.
constexpr int Parents[Skeleton::BoneCount] = {-1,
                                              Skeleton::Root,
                                              Skeleton::Body,
                                              Skeleton::Body,
                                              Skeleton::ArmBack,
                                              Skeleton::Body,
                                              Skeleton::ArmFront,
                                              Skeleton::Root,
                                              Skeleton::LegBack,
                                              Skeleton::Root,
                                              Skeleton::LegFront};

//                    root body head  back arm  front arm  back leg  front leg
const Pose Stand{{0, 0, 0, 10, 15, 15, 35, -5, 0, 7, -4}, {0, 0}};
const Pose Breathe{{0, -2, 3, 15, 20, 21, 42, -7, -3, 10, -9}, {0, -0.01f}};
const Pose StepFront{{0, -7, 3, 35, 20, -25, 30, -28, -12, 30, -8}, {0, -0.03f}};
const Pose PassBack{{0, -5, 3, 8, 20, 8, 35, 14, -55, -2, 0}, {0, 0.01f}};
const Pose StepBack{{0, -7, 3, -25, 20, 35, 45, 30, -8, -28, -12}, {0, -0.03f}};
const Pose PassFront{{0, -5, 3, 8, 20, 8, 35, -2, 0, 14, -55}, {0, 0.01f}};
const Pose WindUp{{0, 12, -6, 40, 45, 205, 35, -18, -6, 16, -14}, {-0.04f, -0.02f}};
const Pose Strike{{0, -24, 12, -35, 30, 62, 8, -34, -6, 40, -24}, {0.08f, -0.05f}};
const Pose Crouch{{0, -28, 14, 30, 60, 45, 70, -12, -50, 55, -75}, {0, -0.12f}};
const Pose Cast{{0, 5, 6, 95, 10, 110, 5, -14, -2, 14, -6}, {0, 0.02f}};
const Pose Cheer{{0, 4, 8, 15, 30, 192, -6, -9, 0, 10, -2}, {0, 0.01f}};
const Pose Stagger{{14, 10, 12, 60, 20, 70, 15, -10, -20, 18, -10}, {-0.04f, -0.02f}};
// The root's 88 degrees tip the whole figure over backwards, since all other bones inherit them.
const Pose Fallen{{88, 2, 4, 25, 5, 40, 5, -3, -4, 14, -22}, {0.35f, 0.07f}};

// Key shares must rise strictly from 0 to 1, because At divides by the gap between neighbours. Two
// neighbouring keys with the same pose hold it: "action1" stays in Strike from 0.55 to 0.7, which
// is 0.44 s to 0.56 s. "idel" and "move" end in the pose they start with, so they loop without a
// jump.
const std::vector<Skeleton::Clip> StandardClips = {
    {"idel", 1.6f, {{0, &Stand}, {0.5f, &Breathe}, {1, &Stand}}},
    {"move", 0.8f, {{0, &StepFront}, {0.25f, &PassBack}, {0.5f, &StepBack}, {0.75f, &PassFront}, {1, &StepFront}}},
    {"die", 1.2f, {{0, &Stand}, {0.3f, &Stagger}, {0.75f, &Fallen}, {1, &Fallen}}},
    {"action1", 0.8f, {{0, &Stand}, {0.4f, &WindUp}, {0.55f, &Strike}, {0.7f, &Strike}, {1, &Stand}}},
    {"action2", 1.0f, {{0, &Stand}, {0.3f, &Crouch}, {0.5f, &Cast}, {0.8f, &Cast}, {1, &Stand}}},
    {"action3", 1.2f, {{0, &Stand}, {0.3f, &Cheer}, {0.5f, &Crouch}, {0.6f, &Strike}, {1, &Stand}}},
    {"action4", 1.2f, {{0, &Stand}, {0.2f, &WindUp}, {0.35f, &Strike}, {0.6f, &WindUp}, {0.75f, &Strike}, {1, &Stand}}},
    {"action5", 1.4f, {{0, &Stand}, {0.4f, &Crouch}, {0.6f, &Cheer}, {0.85f, &Cheer}, {1, &Stand}}},
    {"action6", 1.0f, {{0, &Stand}, {0.25f, &StepBack}, {0.5f, &WindUp}, {0.65f, &Strike}, {1, &Stand}}},
    {"sence",
     3.0f,
     {{0, &Crouch},
      {0.2f, &Crouch},
      {0.35f, &Cheer},
      {0.55f, &Cheer},
      {0.65f, &WindUp},
      {0.72f, &Strike},
      {1, &Stand}}},
};

}  // namespace

Pose Skeleton::Clip::At(double seconds) const {
    // Times before the start or past the end hold the first or last pose.
    const float at = std::clamp(static_cast<float>(seconds / Length), 0.0f, 1.0f);
    // The search begins at the second key so that next[-1] exists; a clip therefore needs at least
    // two keys.
    auto next = std::find_if(Keys.begin() + 1, Keys.end(), [&](const Key& key) { return at <= key.At; });
    if (next == Keys.end()) --next;
    const Key& last = next[-1];
    const float t = (at - last.At) / (next->At - last.At);
    // The curve starts and ends each stretch at zero speed. For "idel" at 0.2 s the share is
    // 0.125, t is 0.25 and the weight 0.15625, which puts the body at -0.3125 degrees.
    return Blend(*last.Held, *next->Held, t * t * (3 - 2 * t));
}

Pose Skeleton::Blend(const Pose& a, const Pose& b, float t) {
    Pose pose;
    // Angles are mixed as plain numbers, without taking the shorter way round. From Stand to
    // WindUp the front arm goes from 15 to 205 degrees by way of 110, so it swings up in front.
    for (int i = 0; i < BoneCount; ++i) pose.Angles[i] = a.Angles[i] + (b.Angles[i] - a.Angles[i]) * t;
    pose.Offset = a.Offset + (b.Offset - a.Offset) * t;
    return pose;
}

std::shared_ptr<const Skeleton> Skeleton::Load(const std::string& address) {
    static std::unordered_map<std::string, std::weak_ptr<const Skeleton>> loaded;
    if (const auto it = loaded.find(address); it != loaded.end())
        if (auto skeleton = it->second.lock()) return skeleton;
    // The map holds weak pointers and doesn't keep figures alive; dead entries are swept out only
    // here, when a figure has to be made.
    std::erase_if(loaded, [](const auto& entry) { return entry.second.expired(); });
    auto skeleton = std::make_shared<Skeleton>(MakeFigure(address));
    skeleton->Clips = StandardClips;
    loaded[address] = skeleton;
    return skeleton;
}

int Skeleton::FindBone(std::string_view name) {
    // The position in the table is the bone's number, so BoneNames must follow the order of the
    // Bone enum.
    const auto it = std::find(std::begin(BoneNames), std::end(BoneNames), name);
    return it == std::end(BoneNames) ? -1 : static_cast<int>(it - std::begin(BoneNames));
}

const Skeleton::Clip* Skeleton::FindClip(std::string_view name) const {
    const auto it = std::find_if(Clips.begin(), Clips.end(), [=](const Clip& clip) { return clip.Name == name; });
    // Points into Clips, so it is valid only while this skeleton lives and the list stays
    // unchanged.
    return it == Clips.end() ? nullptr : &*it;
}

void Skeleton::Place(const Pose& pose, Bones& bones) const {
    for (int i = 0; i < BoneCount; ++i) {
        BonePose& bone = bones[i];
        const BonePose parent = i == Root ? BonePose() : bones[Parents[i]];
        bone.Angle = parent.Angle + pose.Angles[i];
        // The root has no parent and takes its place from the pose, scaled by the height; its
        // entry in Joints isn't read. Other bones sit at their joint, turned with the parent.
        bone.Position = parent.Place(i == Root ? pose.Offset * Height : Joints[i]);
        // Angles add up along the chain: in StepFront the front leg is at 30 degrees and its foot
        // at 30 - 8 = 22.
        const float radians = glm::radians(bone.Angle);
        bone.Axis = {std::cos(radians), std::sin(radians)};
    }
}

}  // namespace Engine
