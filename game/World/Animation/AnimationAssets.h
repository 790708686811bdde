#pragma once
// In reserve: for units that are shapes: their baked animations.

#include <memory>

#include "engine/Render/Material.h"
#include "engine/Render/PositionMap.h"

// Animations that are baked into position maps (AnimationBakers.h) and play on the graphics card. Units that use the
// same maps share a book; a library holds the books of a template. Time runs from 0 to 1 over all frames for which a
// map has room.
namespace Varnok {

struct AnimationData {
    AnimationData() = default;
    AnimationData(std::string name, int32_t frames, int32_t maxFrames, int32_t fps, float speed,
                  int32_t animationMapIndex, int32_t colorMapIndex);
    // How much time passes in a second.
    float AnimFrameTime() const { return frameTime * frameSpeed; }

    int32_t frames = 0, maxFrames = 0;                 // its own, and those for which there is room
    int32_t animationMapIndex = 0, colorMapIndex = 0;  // layers
    float frameSpeed = 0, frameTime = 0;
    float duration = 0;  // the time of the last frame
    std::string name;
};
struct AnimationDataBlob {
    std::vector<AnimationData> animations;
};

namespace AnimationUtils {
// The first of that name, or -1.
int32_t FindAnimationIndex(const AnimationDataBlob& blob, const std::string& name);
inline int32_t GetAnimationMapIndex(const AnimationDataBlob& blob, int32_t index) {
    return blob.animations.at(static_cast<size_t>(index)).animationMapIndex;
}
inline int32_t GetColorMapIndex(const AnimationDataBlob& blob, int32_t index) {
    return blob.animations.at(static_cast<size_t>(index)).colorMapIndex;
}
}  // namespace AnimationUtils

class AnimationSO final : public Engine::Counted {
public:
    explicit AnimationSO(std::string name, AnimationData values = {})
        : Name(std::move(name)), data(std::move(values)) {}
    const std::string& GetName() const { return Name; }
    // Under the name of the asset.
    const AnimationData& GetData();
    void SetData(const AnimationData& values) { data = values; }

    std::string Name;
    AnimationData data;
};

// What doesn't fit together is logged, and stays in use.
class AnimationBookSO final : public Engine::Counted {
public:
    using Animation = Engine::Ref<AnimationSO>;
    using Material = Engine::Ref<Engine::Material>;

    explicit AnimationBookSO(Engine::Ref<Engine::PositionMaps> posMap, const std::vector<Animation>& anims = {});

    void Validate();
    // False when the book has it already.
    bool TryAddAnimation(const Animation& animation, bool validate);
    int32_t GetMaxFrames() const { return m_MaxFrames; }
    // False also for a material that moves no corners.
    bool TryAddMaterial(const Material& material);
    void UpdateMaterials();

    std::string Name;
    Engine::Ref<Engine::PositionMaps> positionMap;  // a layer for each animation
    std::vector<Animation> animations;
    std::vector<Material> materials;

private:
    void UpdateMaxFrames();
    int32_t m_MaxFrames = 0;
};

class AnimationLibrarySO final : public Engine::Counted {
public:
    // Lists the animations of all books anew, and brings the books' materials up to date.
    void Initialize();
    // Names two animations that have the same name: only the first of them is ever found.
    void Validate() const;

    std::string Name;
    std::vector<AnimationData> animationData;
    std::vector<Engine::Ref<AnimationBookSO>> m_AnimBooks;
};

// What the name of a baked map tells: "Anim_N-Run_F-30_MF-32_FPS-30_S-1".
namespace NamingConventionUtils {

inline constexpr char mc_Separator = '_';

struct AnimTextureInfo {
    int32_t frames = 0, maxFrames = 0, fps = 0;
    float speed = 0;
    std::string name;
};
AnimTextureInfo GetTextureInfo(const std::string& name, char separator = mc_Separator);
// Letters and digits alone.
std::string ConvertValidString(const std::string& s);

}  // namespace NamingConventionUtils

namespace MaterialUtils {

Engine::Ref<Engine::Material> CreateMaterial(const std::string& name, const Engine::PositionMaps& positionMap,
                                             bool useAnimNormal, bool useInterpolation, int32_t maxFrames);
void SetAnimData(Engine::Material& material, const std::string& name, const Engine::PositionMaps& positionMap,
                 bool useAnimNormal, bool useInterpolation, int32_t maxFrames);

}  // namespace MaterialUtils
}  // namespace Varnok
