#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/Core/Math.h"

namespace Engine {

// Where a bone is in the space of its skeleton: x to the right, y up, the feet at the origin.
struct BonePose {
    Vector2 Position;
    float Angle = 0;     // degrees, counter-clockwise
    Vector2 Axis{1, 0};  // the cosine and sine of the angle

    // A point of the bone's own space, such as a corner of what hangs on it.
    Vector2 Place(Vector2 p) const {
        return {Position.x + p.x * Axis.x - p.y * Axis.y, Position.y + p.x * Axis.y + p.y * Axis.x};
    }
};

// A jointed figure made from an address: a fighter, a hero or a monster that looks to the right. Its movements are the
// same for all; its shapes, colours and size are its own. Shared by all who show it, and never changed.
struct Skeleton {
    enum Bone { Root, Body, Head, ArmBack, HandBack, ArmFront, HandFront, LegBack, FootBack, LegFront, FootFront };
    static constexpr int BoneCount = FootFront + 1;
    using Bones = std::array<BonePose, BoneCount>;

    // Angles against the parent bone; 0 stands upright with hanging arms, and limbs swing forwards with positive ones.
    struct Pose {
        std::array<float, BoneCount> Angles{};
        Vector2 Offset;  // of the root, in figure heights
    };
    struct Key {
        float At;  // a share of the clip
        const Pose* Held;
    };
    struct Clip {
        std::string Name;
        float Length;  // seconds
        std::vector<Key> Keys;

        Pose At(double seconds) const;
    };
    // A convex polygon, counter-clockwise, in the space of its bone.
    struct Part {
        int Bone;
        std::vector<Vector2> Outline;
        Colour Fill;
    };

    // Loaded once and shared; main thread only.
    static std::shared_ptr<const Skeleton> Load(const std::string& address);

    // -1 for an unknown name. The names are root, body, head, arm_back, hand_back and so on.
    static int FindBone(std::string_view name);
    const Clip* FindClip(std::string_view name) const;  // null when there is none
    static Pose Blend(const Pose& a, const Pose& b, float t);
    void Place(const Pose& pose, Bones& bones) const;

    std::string Address;
    float Height = 1;  // feet to crown: pixels for portraits, world units in battle
    std::vector<Clip> Clips;
    std::vector<Part> Parts;                // from back to front
    std::array<Vector2, BoneCount> Joints;  // in the space of the parent bone
};

}  // namespace Engine
