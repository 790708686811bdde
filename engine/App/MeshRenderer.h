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

// Draws shapes whose corners follow other objects, their bones. In a template:
//
//     <SkinnedMeshRenderer name="Body" Parts="Bodies/Shirt.xml,Bodies/Boots.xml">
//         <Bones><Bone Object="Hip"/><Bone Object="Hip/Spine"/></Bones>
//     </SkinnedMeshRenderer>
//
// There the shapes fit the bones as they stand. Each shape is a file, which names the bones of its corners by their
// places in that list: one for each corner, or up to four with their weights.
//
//     <Shape Picture="Bodies/Shirt.png" Positions="0,0,0; 1,0,0; 0,1,0" Uvs="0,0; 1,0; 0,1" Indices="0,1,2"
//            Bones="0,0, 0,1, 0,1" Weights="1,0, 0.5,0.5, 0.2,0.8"/>
class SkinnedMeshRenderer final : public Component {
public:
    void OnEnable() override;
    void OnDisable() override;

    struct Bone {
        Ref<SceneObject> Object;
        Matrix4 BindPose;  // from the space of the shapes to that of the bone
        ENGINE_RECORD(Bone, Object)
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

        friend bool FromText(std::string_view address, Part& part);
    };
    std::vector<Bone> Bones;
    std::vector<Part> Parts;
    ENGINE_RECORD(SkinnedMeshRenderer, Bones, Parts)

    // The shapes fit the bones as these stand now.
    void Bind();
    // The shape in the world as the bones stand now.
    Ref<const Engine::Mesh> Pose(const Part& part) const;
};

}  // namespace Engine
