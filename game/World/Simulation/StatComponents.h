#pragma once
// In reserve: for stats (Stats.h).

#include "engine/Core/Enum.h"
#include "engine/Ecs/Component.h"
#include "engine/Ecs/Entity.h"

// Numbers that are the total of others. Each stat is an entity with a value, which counts for one receiver; a third
// entity, the context, lists the stats that belong together.
namespace Varnok {

ENGINE_ENUM(StatOperateMode, int32_t, Additive = 0, Multiply = 1)

// Of a stat: its value; of a receiver: the total.
struct StatTemplateComponent {
    float value = 0;
};

struct StatAdditiveTag {};
struct StatMultiplyTag {};
struct StatReceiveLink {
    Engine::Entity data;  // the receiver
    bool operator==(const StatReceiveLink&) const = default;
};
struct StatChangedTag {};
struct StatRemovedTag {};

struct StatReceiveTag {};
// What was computed anew for the receiver in this frame.
struct StatReceivedBufElement {
    static constexpr int BufferRoom = 8;
    Engine::ComponentType statType{0};
    template <class T>
    bool Is() const {
        return statType == Engine::ComponentType::Of<T>();
    }
};

// Of a context.
struct StatBufElement {
    static constexpr int BufferRoom = 8;
    Engine::Entity data;
};

// Events, each on an entity of its own: the stats of the context count for the receiver now, or go.
struct StatChangedComponent {
    Engine::Entity context, receiver;
};
struct StatRemovedComponent {
    Engine::Entity context;
};

}  // namespace Varnok
