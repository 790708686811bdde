/*
 * Samples animation clips on a skinned object and writes the corners of each pose into position
 * maps. AnimationTextureBaker wraps the corners of a frame over several rows, packs the normal
 * beside the position and tracks the bounds; AnimationInfo fixes the layout that its other methods
 * share. AnimationMapBaker gives each frame one row and each corner one column, without normals.
 * It needs SetAnimData before Bake. Both get their corners from BakeMesh, so the order of parts
 * decides which pixel belongs to which corner.
 */
#include "game/World/Animation/AnimationBakers.h"

#include <bit>

#include "game/Basics/Utilities/VectorUtils.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Animation/AnimationAssets.h"

namespace Varnok {

using Engine::Mesh, Engine::PositionMap, Engine::Ref, Engine::SceneObject, Engine::SkinnedMeshRenderer, Engine::Vector2,
    Engine::Vector3, Engine::Vector4;

namespace {

// Rounds up: 1300 gives 2048, and 0 or less gives 1. The result fits for numbers up to 2^30.
int32_t PowerOfTwoFrom(int32_t number) {
    return static_cast<int32_t>(std::bit_ceil(static_cast<uint32_t>(std::max(number, 1))));
}
int32_t NearestPowerOfTwo(int32_t number) {
    const int32_t above = PowerOfTwoFrom(number);
    // The nearer neighbour wins, and a tie goes up: 45 lies 19 below 64 but 13 above 32, so it
    // gives 32, while 48 gives 64.
    return above - number > number - above / 2 ? above / 2 : above;
}

size_t CornersOf(const SkinnedMeshRenderer& renderer) {
    size_t count = 0;
    for (const auto& part : renderer.Parts) count += part.Mesh->Positions.size();
    return count;
}

// All parts as they stand now, in the space of the object.
Ref<Mesh> BakeMesh(const SkinnedMeshRenderer& renderer, const SceneObject& space) {
    // Takes out the object's own place, turn and scale, so the baked corners don't depend on where
    // it stands.
    const Engine::Matrix4 toLocal = glm::inverse(space.LocalToWorld());
    const auto whole = Engine::Make<Mesh>();
    for (const auto& part : renderer.Parts) {
        const Ref<const Mesh> posed = renderer.Pose(part);
        // Read before this part's corners are added, since its indices count from 0. After a part
        // with 100 corners, index 3 becomes 103.
        const auto first = static_cast<uint32_t>(whole->Positions.size());
        const size_t count = posed->Positions.size();
        for (const Vector3& corner : posed->Positions) whole->Positions.push_back(toLocal * Vector4(corner, 1));
        for (size_t i = 0; i < count; ++i) {
            // Missing normals, uvs and colours are filled in, so all lists stay as long as the
            // positions and can share an index.
            const Vector3 normal = i < posed->Normals.size() ? posed->Normals[i] : Vector3(0, 0, 1);
            // The 0 keeps the shift of the matrix out of a direction; normalizing removes its
            // scale.
            whole->Normals.push_back(Engine::Normalize(Vector3(toLocal * Vector4(normal, 0))));
            whole->Uvs.push_back(i < posed->Uvs.size() ? posed->Uvs[i] : Vector2());
            whole->Colours.push_back(i < posed->Colours.size() ? posed->Colours[i] : Engine::Colour{1, 1, 1, 1});
        }
        for (const uint32_t index : posed->Indices) whole->Indices.push_back(first + index);
    }
    return whole;
}

// The object must have a skinned renderer at or below it, as the result is used without a check.
SkinnedMeshRenderer& RendererOf(const SceneObject& go) {
    return *go.GetComponentInChildren<SkinnedMeshRenderer>(true);
}

}  // namespace

// Each value builds on those before it. With 1300 corners, 30 frames and a width of 512, a frame
// needs 3 rows and gets 4, frameSpacing is 2, 120 rows grow to 128, and so there is room for 32
// frames.
AnimationTextureBaker::AnimationInfo::AnimationInfo(const Mesh& mesh, bool applyRootMotion, int32_t frames,
                                                    int32_t textureWidth, int32_t fps, float frameSpeed)
    : applyRootMotion(applyRootMotion),
      rawFrameHeight((static_cast<int32_t>(mesh.Positions.size()) + textureWidth - 1) / textureWidth),
      frameHeight(PowerOfTwoFrom(rawFrameHeight)),
      frameSpacing(frameHeight - rawFrameHeight + 1),
      frames(frames),
      maxFrames(PowerOfTwoFrom(frameHeight * frames) / frameHeight),
      textureWidth(textureWidth),
      textureHeight(maxFrames * frameHeight),
      fps(fps),
      frameSpeed(frameSpeed) {}

std::vector<Vector2> AnimationTextureBaker::BakePositionUVs(const Mesh& mesh, const AnimationInfo& info) {
    std::vector<Vector2> uvs;
    // Half a pixel is added to hit the middle of each pixel. These uvs point into the first frame:
    // at width 512 and height 128, corner 600 gets 88.5 / 512 and 1.5 / 128. Later frames lie
    // frameHeight rows further on.
    for (int32_t i = 0; i < static_cast<int32_t>(mesh.Positions.size()); ++i)
        uvs.emplace_back((static_cast<float>(i % info.textureWidth) + 0.5f) / float(info.textureWidth),
                         (static_cast<float>(i / info.textureWidth) + 0.5f) / float(info.textureHeight));
    return uvs;
}

AnimationTextureBaker::BakedAnimation AnimationTextureBaker::BakeAnimation(SceneObject& go, const Clip& animationClip,
                                                                           const AnimationInfo& info) {
    // Both bounds start at the opposite extreme, so the first corner replaces them.
    constexpr float far = std::numeric_limits<float>::max();
    // NamingConventionUtils::GetTextureInfo reads this pattern, so the two have to change
    // together.
    const std::string name = Engine::Format("Anim_N-{0}_F-{1}_MF-{2}_FPS-{3}_S-{4}",
                                            NamingConventionUtils::ConvertValidString(animationClip.Name), info.frames,
                                            info.maxFrames, info.fps, info.frameSpeed);
    BakedAnimation baked{Engine::Make<PositionMap>(name, info.textureWidth, info.textureHeight), Vector3(far),
                         Vector3(-far)};
    const Engine::KeptPose kept(go);
    for (int32_t frame = 0; frame < info.frames; ++frame) {
        // The steps divide the length by the number of frames, so the last one stops short of the
        // end: in a clip of 1 second with 30 frames, frame 29 is taken at 29 / 30. A clip without
        // a Pose leaves the object as it stands in every frame.
        if (animationClip.Pose)
            animationClip.Pose(go,
                               static_cast<float>(frame) * (animationClip.Length / static_cast<float>(info.frames)));
        const Ref<Mesh> mesh = BakeMesh(RendererOf(go), go);
        for (int32_t i = 0; i < static_cast<int32_t>(mesh->Positions.size()); ++i) {
            const Vector3 corner = mesh->Positions[static_cast<size_t>(i)];
            // The same layout as in BakePositionUVs, moved down by whole frames: with width 512
            // and frameHeight 4, corner 600 of frame 2 lands in column 88, row 9. The normal goes
            // into the fourth channel as a single float.
            baked.positionMap->Set(
                i % info.textureWidth, frame * info.frameHeight + i / info.textureWidth,
                Vector4(corner, VectorUtils::EncodeHoudiniFloat(mesh->Normals[static_cast<size_t>(i)])));
            baked.minBounds = glm::min(baked.minBounds, corner);
            baked.maxBounds = glm::max(baked.maxBounds, corner);
        }
    }
    return baked;
}

AnimationTextureBaker::BakedData AnimationTextureBaker::Bake(SceneObject& go, const Clip& animationClip,
                                                             const AnimationInfo& info) {
    if (const auto animator = go.GetComponent<Engine::Animator>()) animator->MovesObject = info.applyRootMotion;
    // Taken before the clip is sampled, so the mesh shows the object as it was handed over.
    const Ref<Mesh> mesh = BakeMesh(RendererOf(go), go);
    const BakedAnimation baked = BakeAnimation(go, animationClip, info);
    return {info.maxFrames, mesh, baked.minBounds, baked.maxBounds, {baked.positionMap}};
}

AnimationTextureBaker::BakedData AnimationTextureBaker::Bake(SceneObject& go, const std::vector<Clip>& animationClips,
                                                             bool applyRootMotion, int32_t fps, int32_t textureWidth,
                                                             float frameSpeed) {
    const auto framesOf = [fps](const Clip& clip) {
        return static_cast<int32_t>(std::floor(clip.Length * static_cast<float>(fps)));
    };
    BakedData all;
    // The longest clip sets the size for all, which gives every map the same width, height and
    // frame layout.
    for (const Clip& clip : animationClips) all.maxFrames = std::max(all.maxFrames, framesOf(clip));
    AnimationInfo info(*BakeMesh(RendererOf(go), go), applyRootMotion, all.maxFrames, textureWidth, fps, frameSpeed);
    for (const Clip& clip : animationClips) {
        // The one value that changes between clips. A shorter clip fills fewer rows of an equally
        // large map.
        info.frames = framesOf(clip);
        const BakedData one = Bake(go, clip, info);
        // A mesh that is still null marks the first clip, whose bounds are taken as they are.
        // That's why all.mesh is set only after both bounds.
        all.minBounds = all.mesh ? glm::min(all.minBounds, one.minBounds) : one.minBounds;
        all.maxBounds = all.mesh ? glm::max(all.maxBounds, one.maxBounds) : one.maxBounds;
        all.mesh = one.mesh;
        all.positionMaps.push_back(one.GetMainPosMap());
    }
    return all;
}

void AnimationMapBaker::SetAnimData(const Ref<SceneObject>& go) {
    if (!go) return LogManager::Error("Bake game object is null!!");
    const auto animation = go->GetComponent<Engine::Animator>();
    const auto renderer = go->GetComponentInChildren<SkinnedMeshRenderer>(true);
    if (!animation || !renderer) return LogManager::Error("Bake Animation or SkinnedMeshRenderer is null!!");
    // One column for each corner, rounded up: 1300 corners make a map 2048 wide. When a check
    // above fails, the data of an earlier object stay in place.
    m_AnimData = {PowerOfTwoFrom(static_cast<int32_t>(CornersOf(*renderer))), animation, renderer, go->Name()};
    m_BakedDataList.clear();
}

const std::vector<AnimationMapBaker::PostBakeData>& AnimationMapBaker::Bake() {
    if (!m_AnimData) {
        LogManager::Error("Bake anim data is null!!");
        return m_BakedDataList;
    }
    // A clip without a Pose is logged and skipped, and the others are still baked. Results pile up
    // over calls until SetAnimData clears them; the returned reference shows that same list.
    for (const Engine::AnimatorClip& clip : m_AnimData->animation->Player.Clips())
        if (clip.Pose)
            Bake(clip);
        else
            LogManager::FormatError("{0} is not legacy!!", clip.Name);
    return m_BakedDataList;
}

void AnimationMapBaker::Bake(const Engine::AnimatorClip& clip) {
    constexpr float FrameRate = 30;
    SceneObject& go = m_AnimData->animation->Object();
    // Rounded to a power of two, so the rate is only roughly 30: a clip of 1.5 seconds has 45
    // frames, gets 32 rows, and is sampled every 1.5 / 32 seconds.
    const int32_t height = NearestPowerOfTwo(static_cast<int32_t>(FrameRate * clip.Length));
    PositionMap map(m_AnimData->name + "_" + clip.Name + ".animMap", m_AnimData->mapWidth, height);
    const Engine::KeptPose kept(go);
    for (int32_t row = 0; row < height; ++row) {
        clip.Pose(go, static_cast<float>(row) * (clip.Length / static_cast<float>(height)));
        const Ref<Mesh> mesh = BakeMesh(*m_AnimData->renderer, go);
        for (size_t i = 0; i < mesh->Positions.size(); ++i)
            map.Set(static_cast<int>(i), row, Vector4(mesh->Positions[i], 1));
    }
    // The map ends with this call; its size, name and pixels go into the list, along with the
    // clip's length, which the rows alone don't tell.
    m_BakedDataList.push_back({map.Width, map.Height, clip.Length, map.Name, map.Pixels()});
}

}  // namespace Varnok
