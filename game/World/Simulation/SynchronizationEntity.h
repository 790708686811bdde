#pragma once

#include "engine/Ecs/Systems.h"
#include "game/World/Simulation/Bakers.h"

// The one entity on whose buffers systems leave ids for each other.
namespace Varnok {

struct SynchronizationTag {};

class SynchronizationAuthoring : public Authoring {};

// For systems that leave something there; they run while the entity exists.
class SynchronizationSystemBase : public Engine::System {
protected:
    void Create(Engine::World& world) override {
        m_world = &world;
        Require(m_SynchronizationQuery);
    }

    template <class T>
    Engine::Buffer<T> QuerySynchronizationBuffer(bool& result) const {
        const auto buffer = m_world->Buffer<T>(m_world->First(m_SynchronizationQuery));
        result = static_cast<bool>(buffer);
        return buffer;
    }
    template <class T>
    void AddIdentifyElement(const T& element) const {
        AddIdentifyElements<T>({&element, 1});
    }
    template <class T>
    void AddIdentifyElements(std::span<const T> elements) const {
        bool found;
        const auto buffer = QuerySynchronizationBuffer<T>(found);
        for (const T& element : elements) buffer.Add(element);
    }

    const Engine::Query m_SynchronizationQuery = Engine::All<SynchronizationTag>().None<RemoveTag>();

private:
    Engine::World* m_world = nullptr;
};

// Fish that have to go at once, by unique id.
struct RemoveIdentifyBufElement {
    static constexpr int BufferRoom = 10;
    int32_t identify = 0;
};

// Destroys them with all below them, past the stages of removal. No list has it: attach it to LastSystemGroup.
class RemoveIdentifySystem : public Engine::System {
public:
    void Create(Engine::World&) override;
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
