/*
 * Turns effect requests that wait in entity buffers into calls of EntityEffectPool. The base class
 * gathers the requests, empties the buffers and passes the valid ones to Serve, which a derived
 * system supplies. EffectBorrowSystem does this for effects that can fly and carry further
 * components.
 */
#pragma once

#include "engine/Ecs/CommandBuffer.h"
#include "game/Framework/Log/LogManager.h"
#include "game/World/Effects/EffectRequests.h"
#include "game/World/Effects/EntityEffectPool.h"
#include "game/World/Simulation/EntityWorldManager.h"
#include "game/World/Simulation/GamePause.h"
#include "game/World/Simulation/RemovalTags.h"

namespace Varnok {

// Empties all buffers of these requests once a frame.
template <class Element>
class EffectRequestSystem : public Engine::System {
protected:
    using Request = decltype(Element::data);
    virtual void Serve(const Request& request) = 0;

private:
    // Requests of an entity with RemoveTag are neither served nor cleared.
    const Engine::Query m_Query = Engine::All<Element>().template None<RemoveTag>();
    std::vector<Request> borrowDatas;

    void Create(Engine::World&) override { Require(m_Query); }
    void Update(Engine::World& world) override {
        // Nothing is lost by leaving here: the requests stay in their buffers until an Update gets
        // past this line.
        if (!EntityWorldManager::Initialized() || GamePause::Pause() || world.Delta() <= 0) return;
        borrowDatas.clear();
        // Copies first and serves later, so Serve doesn't run while the buffers are being walked.
        world.Each(m_Query, [&](Engine::Buffer<Element> requests) {
            for (const Element& element : requests) borrowDatas.push_back(element.data);
            requests.Clear();
        });
        // A request that fails this test is dropped, as its buffer is already empty. With the
        // effectIDs 5, 0 and 7 and otherwise valid values, Serve runs twice, while the log counts
        // 3.
        for (const Request& request : borrowDatas)
            if (request.effectID >= 1 && request.effectCount >= 1 && request.scale != 0) Serve(request);
        if (!borrowDatas.empty()) LogManager::FormatDebug("{0} borrow effect: {1}", Name(), borrowDatas.size());
    }
    virtual const char* Name() const { return "EffectBorrowSystem"; }
};

template <class... T>
class EffectBorrowSystem final : public EffectRequestSystem<EffectBufElement<T...>> {
    void Serve(const EffectBorrow<T...>& request) override {
        constexpr float Movable = 0.001f;
        // The values are matched by position, so their order must follow that of BorrowParameter.
        const EntityEffectPool::BorrowParameter what{request.targetFlag, request.delay,    request.effectID,
                                                     request.pierce,     request.duration, request.scale,
                                                     request.position,   request.parent,   request.damageData};
        const EntityEffectPool::MoveParameter move{request.turn2D > 0, request.moveSpeed, 1, request.moveDistance,
                                                   request.moveDir};
        // Gives each new effect the tags, then its own copy of each T. Without any T the second
        // step expands to nothing.
        const auto complete = [&](Engine::CommandBuffer& commands, const std::vector<Engine::Entity>& effects) {
            for (const Engine::Entity effect : effects) {
                commands.Add(effect, request.addTags.Types());
                (commands.Add(effect, std::get<T>(request.data)), ...);
            }
        };
        // A speed of 5 takes the moving path; 0, 0.001 or a negative one borrows a standing
        // effect, and turn2D, moveDistance and moveDir are ignored.
        if (request.moveSpeed > Movable)
            EntityEffectPool::BorrowMoveEffects(request.effectCount, what, move, complete);
        else
            EntityEffectPool::BorrowEffects(request.effectCount, what, complete);
    }
};

}  // namespace Varnok
