#pragma once
// In reserve: for tools that prepare units that are shapes.

#include "engine/Animation/Animator.h"
#include "engine/App/MeshRenderer.h"
#include "engine/Render/PositionMap.h"

// Bakes what an animator does with a shape on bones into position maps. The shape then needs no bones any more: its
// corners know their place on the maps. These run where pictures are prepared, not in the game.
namespace Varnok {

// One map for each clip, all of the same size. Its alpha holds the normals (VectorUtils::DecodeHoudiniFloat3).
class AnimationTextureBaker {
public:
    using Clip = Engine::AnimatorClip;
    using Map = Engine::Ref<Engine::PositionMap>;

    struct AnimationInfo {
        AnimationInfo(const Engine::Mesh& mesh, bool applyRootMotion, int32_t frames, int32_t textureWidth, int32_t fps,
                      float frameSpeed);
        bool applyRootMotion;
        int32_t rawFrameHeight, frameHeight, frameSpacing;  // rows that a frame fills, and gets; the way to the next
        int32_t frames, maxFrames;                          // its own, and those for which there is room
        int32_t textureWidth, textureHeight, fps;
        float frameSpeed;
    };
    struct BakedAnimation {
        Map positionMap;
        Engine::Vector3 minBounds, maxBounds;
    };
    struct BakedData {
        const Map& GetMainPosMap() const { return positionMaps.front(); }
        int32_t maxFrames = 0;
        Engine::Ref<Engine::Mesh> mesh;
        Engine::Vector3 minBounds, maxBounds;
        std::vector<Map> positionMaps;
    };

    // The object has a SkinnedMeshRenderer, and is left as it was.
    static BakedData Bake(Engine::SceneObject& go, const std::vector<Clip>& animationClips, bool applyRootMotion,
                          int32_t fps, int32_t textureWidth, float frameSpeed);
    static BakedData Bake(Engine::SceneObject& go, const Clip& animationClip, const AnimationInfo& info);
    // Where each corner finds itself in the first frame, for shaders.
    static std::vector<Engine::Vector2> BakePositionUVs(const Engine::Mesh& mesh, const AnimationInfo& info);
    static BakedAnimation BakeAnimation(Engine::SceneObject& go, const Clip& animationClip, const AnimationInfo& info);
};

// The older form: a map for each clip of the object's own animator, with a row for each frame and no normals.
class AnimationMapBaker {
public:
    struct PostBakeData {
        int32_t animMapWidth, animMapHeight;
        float animLength;
        std::string animName;
        std::vector<uint64_t> animData;  // the pixels of a PositionMap
    };
    void SetAnimData(const Engine::Ref<Engine::SceneObject>& go);
    const std::vector<PostBakeData>& Bake();

private:
    void Bake(const Engine::AnimatorClip& clip);

    struct PreBakeData {
        int32_t mapWidth;
        Engine::Ref<Engine::Animator> animation;
        Engine::Ref<Engine::SkinnedMeshRenderer> renderer;
        std::string name;
    };
    std::optional<PreBakeData> m_AnimData;
    std::vector<PostBakeData> m_BakedDataList;
};

}  // namespace Varnok
