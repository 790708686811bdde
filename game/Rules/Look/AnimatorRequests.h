#pragma once
// In reserve: for units whose materials animate them.

#include "game/Rules/States/Freeze.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Effects/ColorChanges.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Simulation/SyncObjects.h"

// Requests to units that their materials animate: another state, another speed for a while, the current row anew. Each
// is a tag on the unit, or on what lies between the root of its template and its parts. No list has these systems: the
// comment of each names the group to attach it to.
namespace Varnok {

struct AnimTORefreshTag {};    // begin the current row anew
struct AnimSpeedChangeTag {};  // stays until the change of speed is over
struct AnimRefreshTag {};      // with it: count its time from now on

struct AnimComponent {
    bool changing = false;
    bool animLoop = false;
    float timeOffset = 0;
    float originSpeed = 0, changeSpeed = 0;
    float changeTime = 0, endRealTime = 0;  // of the real clock
    Engine::Vector2Int animState{0, 0};     // x is 0 for the usual state

    float Speed() const { return changing ? changeSpeed : originSpeed; }
};
class AnimComponentAuthoring final : public Authoring {
public:
    bool animLoop = true;
    int32_t animInitialState = 0;
    float animOriginSpeed = 1, animChangeSpeed = 6;
    ENGINE_RECORD(AnimComponentAuthoring, animLoop, animInitialState, animOriginSpeed, animChangeSpeed)
};

// SyncShaderGroup, before AnimBufferSystem
class AnimTORefreshSystem final : public Engine::System {
    const Engine::Query m_asked =
        Engine::All<AnimTORefreshTag, AFPropertyOriginComponent>().None<RemoveTag, GhostTag>();
    void Create(Engine::World&) override { Require(m_asked); }
    void Update(Engine::World& world) override;
};
// CommonLogicGroup: what is asked of the middle layer of a unit goes to its parts.
class AnimRefreshSystem final : public Engine::System {
    const Engine::Query m_linked =
        Engine::All<Engine::Child, AnimLinkComponent, AnimStateChangeTag, InterlayerTag>().None<RemoveTag>();
    void Update(Engine::World& world) override;
};
// SyncShaderGroup
class AnimSpeedChangeSystem final : public Engine::System {
    const Engine::Query m_changing =
        Engine::All<AnimSpeedChangeTag, AnimComponent>().None<RemoveTag, IgnoreAnimTag, InterlayerTag>();
    const Engine::Query m_refreshed = m_changing.All<AnimRefreshTag>(), m_withParts = m_changing.All<Engine::Child>();
    void Update(Engine::World& world) override;
};
// SyncShaderGroup. Scene objects that show an entity get the state, too.
class AnimStateChangeSystem final : public Engine::System {
    const Engine::Query m_asked =
        Engine::All<AnimComponent, Engine::Child, AnimStateChangeTag>().None<RemoveTag, InterlayerTag>();
    const Engine::Query m_linked =
        Engine::All<AnimLinkComponent, AnimStateChangeTag, SyncObjComponent>().None<RemoveTag>();
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
