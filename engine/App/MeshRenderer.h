#pragma once

#include <array>

#include "engine/Render/Sprites.h"
#include "engine/Scene/SceneObject.h"

namespace Engine {

// Draws a shape that moves, turns and grows with its object.
class MeshRenderer final : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

    Ref<const Engine::Mesh> Mesh;
    Ref<const Engine::Material> Material;
};

// Draws shapes whose corners follow other objects, their bones.
class SkinnedMeshRenderer final : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

    struct Bone {
        Ref<SceneObject> Object;
        Matrix4 BindPose;  // from the space of the shapes to that of the bone
    };
    // Up to four bones for a corner, with weights that add up to 1.
    struct BoneWeight {
        std::array<uint32_t, 4> Bones{};
        std::array<float, 4> Weights{1, 0, 0, 0};
    };
    struct Part {
        Ref<const Engine::Material> Material;
        Ref<Engine::Mesh> Mesh;
        std::vector<BoneWeight> Weights;  // one for each corner
    };
    std::vector<Bone> Bones;
    std::vector<Part> Parts;

    // The shape in the world as the bones stand now.
    Ref<const Engine::Mesh> Pose(const Part& part) const;
};

}  // namespace Engine
