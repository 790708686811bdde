#pragma once
// In reserve: for units whose numbers come from others; those of battles come from World/Damage/ and Rules/Bonuses/.

#include "engine/Ecs/Transforms.h"
#include "game/World/Simulation/Bakers.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/StatComponents.h"

// How stats are computed (see StatComponents.h). EntitiesExtension posts the changes of a frame; StatsReceiveLinkSystem
// links the stats anew, the systems of each kind of stat add them up, and StatsEventCleanupSystem drops the marks. No
// list has these systems: attach the first ones to StatsSystemGroup, in this order, and the last one to
// LastSystemGroup.
namespace Varnok {

class StatReceiveAuthoring : public Authoring {};

template <class T>
class StatBaseAuthoring : public Authoring {
public:
    virtual T GetStat() const = 0;
    StatOperateMode opMode = StatOperateMode::Additive;
};

class StatTemplateAuthoring : public StatBaseAuthoring<StatTemplateComponent> {
public:
    StatTemplateComponent GetStat() const override { return {value}; }
    float value = 0;
    ENGINE_RECORD(StatTemplateAuthoring, opMode, value)
};

// The object's entity becomes the context of the stat, which is an entity of its own.
template <class From, class T>
class StatBaseBaker : public Engine::Baker<From> {
public:
    StatBaseBaker()
        : Engine::Baker<From>([](const From& from, Engine::World& world, Engine::Entity context) {
              const Engine::Entity stat = world.Create();
              world.Add(stat, from.GetStat());
              from.opMode == StatOperateMode::Multiply ? world.Add<StatMultiplyTag>(stat)
                                                       : world.Add<StatAdditiveTag>(stat);
              world.AddBuffer<StatBufElement>(context).Add({stat});
              if (!world.Has<StatReceiveTag>(context)) return;
              world.Add(stat, StatReceiveLink{context});
              world.Add(context, from.GetStat());
          }) {}
};

class StatsReceiveLinkSystem : public Engine::System {
public:
    void Update(Engine::World& world) override;
};

// Totals of one kind of stat: the sum of what is added, times all that multiplies. T has one field, `value`.
template <class T>
class StatsCalculateSystem : public Engine::System {
public:
    void Update(Engine::World& world) override {
        using Engine::All, Engine::Entity;
        static const Engine::Query changed = All<T, StatReceiveLink, StatChangedTag>(),
                                   removed = All<T, StatReceiveLink, StatRemovedTag>();
        for (const Entity stat : world.Entities(changed)) Calculate(world, world.Get<StatReceiveLink>(stat).data);
        for (const Entity stat : world.Entities(removed)) {
            // Without a link it no longer counts.
            const Entity receiver = std::exchange(world.Get<StatReceiveLink>(stat).data, Entity());
            Calculate(world, receiver);
        }
    }

private:
    static void Calculate(Engine::World& world, Engine::Entity receiver) {
        static const Engine::Query added = Engine::All<T, StatAdditiveTag>().template None<RemoveTag>(),
                                   multiplied = Engine::All<T, StatMultiplyTag>().template None<RemoveTag>();
        if (!world.Has<T>(receiver)) return;
        T total;
        const StatReceiveLink link{receiver};
        for (const Engine::Entity stat : world.EntitiesWith(link, added)) total.value += world.Get<T>(stat).value;
        for (const Engine::Entity stat : world.EntitiesWith(link, multiplied)) total.value *= world.Get<T>(stat).value;
        world.Buffer<StatReceivedBufElement>(receiver).Add({Engine::ComponentType::Of<T>()});
        world.Add(receiver, total);
    }
};

class StatTemplateSystem : public StatsCalculateSystem<StatTemplateComponent> {};

class StatsEventCleanupSystem : public Engine::System {
public:
    void Update(Engine::World& world) override;
};

}  // namespace Varnok
