#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Ecs/World.h"

namespace Engine {

// One rule of the battle, run once a frame:
//     class MoveSystem : public System {
//         const Query m_moving = All<LocalTransform, SpeedComponent>().None<RemoveTag>();
//         void Create(World&) override { Require(m_moving); }
//         void Update(World& world) override {
//             world.EachParallel(m_moving, [&](LocalTransform& place, const SpeedComponent& speed) { ... });
//         }
//     };
class System {
public:
    virtual ~System() = default;
    virtual void Create(World&) {}
    virtual void Update(World&) {}
    virtual void Destroy(World&) {}

protected:
    // Frames in which nothing matches this query pass without an Update. Several queries must all have matches.
    void Require(const Query& query) { m_required.push_back(query); }

private:
    friend class Systems;
    std::vector<Query> m_required;
};

// A row of the tables that say which systems there are and where they run:
//     const std::vector<SystemRow> Common = {
//         SystemRow::Of<SpeedSystem>("CommonLogicGroup", 3),
//         SystemRow::Of<DamageSystem>("CommonLogicGroup", 1),
//     };
// Systems are created in the order of the table, and run by group, then rank, then the order of the table.
struct SystemRow {
    template <class T>
    static SystemRow Of(std::string_view group, int rank = 0) {
        return {&Make<T>, group, rank, __PRETTY_FUNCTION__};
    }
    template <class T>
    static std::unique_ptr<System> Make() {
        return std::make_unique<T>();
    }

    std::unique_ptr<System> (*Factory)();  // tells the types of systems apart, too
    std::string_view Group;
    int Rank;
    const char* Function;  // its compiler's name holds the system's
};

// The systems of a world. A system exists while a table that lists it is attached.
class Systems {
public:
    // The groups, in the order of the frame.
    Systems(World& world, std::vector<std::string> groups);
    ~Systems();

    // Between frames. A system that is there already stays as it is.
    void Attach(std::span<const SystemRow> rows);
    void Detach(std::span<const SystemRow> rows);
    // Null when it isn't attached.
    template <class T>
    T* Find() const {
        return static_cast<T*>(Find(&SystemRow::Make<T>));
    }

    // One frame of this much game time. An exception is logged and ends only its own system's update.
    void Update(float delta, int fixedSteps = 0);

private:
    struct Member {
        std::unique_ptr<System> Object;
        SystemRow Row;
        ptrdiff_t Group;
    };
    System* Find(std::unique_ptr<System> (*factory)()) const;

    World& m_world;
    std::vector<std::string> m_groups;
    std::vector<Member> m_members;  // in the order of running
    bool m_updating = false;
};

// A point of the frame, as a system.
template <Playback When>
class PlaybackSystem : public System {
    void Update(World& world) override { world.Play(When); }
};

}  // namespace Engine
