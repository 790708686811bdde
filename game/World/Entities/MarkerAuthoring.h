#pragma once

#include "engine/Animation/TimelinePlayer.h"
#include "game/World/Entities/UnitTags.h"
#include "game/World/Simulation/Bakers.h"

namespace Varnok {

// Each gives the tag of its name.
class ClickAuthoring : public Authoring {};
class IgnoreSelfAuthoring : public Authoring {};
class IgnoreSendAuthoring : public Authoring {};
class InterlayerAuthoring : public Authoring {};
class MoveForwardAuthoring : public Authoring {};

// Components that the entity has for a while, or gets after a while.
class DelayComponentTypesAuthoring : public Authoring {
public:
    void FirstAdd() { firstAdd = true; }
    void FirstRemove() { firstAdd = false; }
    void SetDelayTime(float seconds);
    void SetComponentTypes(Engine::ComponentTypes set) { types = std::move(set); }

    bool firstAdd = true;
    uint32_t delay = 0;  // milliseconds; 0 for no change at all
    Engine::ComponentTypes types;
    ENGINE_RECORD(DelayComponentTypesAuthoring, firstAdd, delay)
};

// Starts the film of an object that is made for an entity, as far into it as the entity is already.
class InstancedEventTrigger : public Engine::Component {
public:
    void Awake() override;
    void Trigger(float currentTime, float totalTime);

    bool m_TLRealTime = true;
    Engine::Ref<Engine::TimelinePlayer> m_Director;  // of the same object when there is none
    ENGINE_RECORD(InstancedEventTrigger, m_TLRealTime, m_Director)
};

}  // namespace Varnok
