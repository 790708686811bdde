#pragma once
// In reserve: for units that are shapes.

#include "engine/Ecs/Transforms.h"
#include "game/Rules/States/Freeze.h"
#include "game/World/Animation/AnimationAssets.h"
#include "game/World/Entities/UnitTags.h"

// Units whose parts play baked animations. The unit knows the moment, its parts show it. No list has these systems: the
// comment of each names the group to attach it to.
namespace Varnok {

struct AnimatorComponentData {
    int32_t animIndex = 0;       // in the library
    int32_t animNextIndex = -1;  // of the one to blend into, if any
    float animTime = 0;          // see AnimationData
    float animSpeed = 1, originSpeed = 1, changeSpeed = 0;
    std::shared_ptr<const AnimationDataBlob> animBlob;
};
struct AnimationNamesBlob {
    std::vector<std::string> names;
};
// Set the current name to play another animation.
struct AnimationsComponent {
    std::string currentName;
    std::shared_ptr<const AnimationNamesBlob> animNames;
};
// Of each part: the moment and its layer, those of the next frame.
struct AnimationDataComponent {
    static constexpr const char* ShaderProperty = "_AnimationData";
    Engine::Vector4 Value;
};

class AnimationLibraryAuthoring final : public Authoring {
public:
    bool debugMode = false;  // logs what the library holds
    float animSpeed = 1, changeSpeed = 6;
    Engine::Ref<AnimationLibrarySO> animLibrary;
    ENGINE_RECORD(AnimationLibraryAuthoring, debugMode, animSpeed, changeSpeed)
};
class AnimationsComponentAuthoring final : public Authoring {
public:
    std::vector<Engine::Ref<AnimationSO>> animations;
};

// CommonLogicGroup
class AnimationSystem final : public Engine::System {
    const Engine::Query m_playing =
        Engine::All<AnimationsComponent, AnimatorComponentData>().None<RemoveTag, GhostTag, IgnoreAnimTag>();
    void Create(Engine::World&) override { Require(m_playing); }
    void Update(Engine::World& world) override;
};
// SyncShaderGroup
class AnimatorSystem final : public Engine::System {
    const Engine::Query m_shown =
        Engine::All<Engine::Child, AnimatorComponentData>().None<RemoveTag, GhostTag, IgnoreAnimTag>();
    void Create(Engine::World&) override { Require(m_shown); }
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
