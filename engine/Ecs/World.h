#pragma once

#include <array>
#include <span>
#include <stdexcept>
#include <tuple>
#include <vector>

#include "engine/Ecs/Buffer.h"
#include "engine/Ecs/Query.h"
#include "engine/Ecs/Storage.h"
#include "engine/Jobs/Jobs.h"

namespace Engine {

// Thrown by Get for an entity that lacks the component, or doesn't exist.
class MissingComponentError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// Where a walk over a query stands. Both numbers are the same for any number of workers.
struct Place {
    int Index = 0;  // of the entity, among those that match
    int Batch = 0;  // of at most 64 entities
};

namespace Detail {
class Walk;
}  // namespace Detail

class CommandBuffer;

// The points of a frame at which the buffers are played that were made for them.
enum class Playback { BeginSimulation, EndSimulation, BeginPresentation };

// Entities and their components. Several worlds can exist; each entity belongs to one.
//
// Asking about a null or dead entity answers "no", changing it does nothing; neither is an error. All changes happen at
// once and belong to the main thread, outside of Each. Jobs read any entity, and write to the components of the one
// that they visit; everything else they put into a CommandBuffer.
//
// The address of a component stays the same until it is removed. Walks follow the entity index, so that each run of a
// battle visits its entities in the same order.
class World {
public:
    World();
    ~World();
    World(const World&) = delete;
    World& operator=(const World&) = delete;

    Entity Create(const ComponentTypes& types = {});
    // All values and buffers, but none that is marked as not copied. Null when there is no prototype.
    Entity Copy(Entity prototype);
    std::vector<Entity> Copy(Entity prototype, int count);
    void Destroy(Entity entity);
    void Destroy(std::span<const Entity> entities);
    void DestroyAll(const Query& query) { Destroy(Entities(query)); }
    void Clear();

    bool Exists(Entity entity) const { return Detail::IsCurrent(entity) && m_entities.Has(uint32_t(entity.Index)); }
    // Disabled entities leave queries and contacts; everything that names them still works.
    void SetEnabled(Entity entity, bool enabled);

    template <class T>
    bool Has(Entity entity) const {
        return Has(entity, Detail::IdOf<T>());
    }
    bool Has(Entity entity, ComponentType type) const { return Has(entity, type.Id()); }
    // Null when the entity lacks it.
    template <class T>
    T* Find(Entity entity) const {
        static_assert(!BufferElement<T> && !std::is_empty_v<T>, "buffers: Buffer<T>(entity); tags: Has<T>(entity)");
        return static_cast<T*>(Find(entity, Detail::IdOf<T>()));
    }
    // The value as it lies in memory; null for a tag, too.
    const void* Find(Entity entity, ComponentType type) const {
        return type.Info().IsTag() ? nullptr : Find(entity, type.Id());
    }
    template <class T>
    T& Get(Entity entity) const {
        if (T* found = Find<T>(entity)) return *found;
        Missing(entity, Detail::IdOf<T>());
    }
    template <class T>
    Engine::Buffer<T> Buffer(Entity entity) const {
        return Engine::Buffer<T>(static_cast<Detail::BufferData*>(Find(entity, Detail::IdOf<T>())));
    }

    // Adds the component, or overwrites it.
    template <class T>
    void Add(Entity entity, const T& value = {}) {
        static_assert(!BufferElement<T>, "buffers: AddBuffer<T>(entity)");
        Add(entity, ComponentType::Of<T>(), &value);
    }
    // With its defaults; what is there already stays.
    void Add(Entity entity, const ComponentTypes& types);
    // Only where it is present.
    template <class T>
    bool Set(Entity entity, const T& value) {
        T* found = Find<T>(entity);
        if (found) *found = value;
        return found != nullptr;
    }
    // Keeps the elements of a buffer that is there already.
    template <class T>
    Engine::Buffer<T> AddBuffer(Entity entity) {
        return Engine::Buffer<T>(static_cast<Detail::BufferData*>(Add(entity, ComponentType::Of<T>(), nullptr)));
    }
    template <class T>
    bool Remove(Entity entity) {
        return Remove(entity, ComponentType::Of<T>());
    }
    bool Remove(Entity entity, ComponentType type);
    void Remove(Entity entity, const ComponentTypes& types);
    ComponentTypes Types(Entity entity) const;

    // Of the values of these types, entity by entity: tells whether two runs of a battle went alike. For records
    // without gaps, pointers or entity handles, which differ from run to run.
    uint64_t Hash(const ComponentTypes& types) const;

    bool Matches(const Query& query, Entity entity) const;
    bool IsEmpty(const Query& query) const;
    int Count(const Query& query) const;
    // The first match, or null.
    Entity First(const Query& query) const;
    std::vector<Entity> Entities(const Query& query) const;
    std::vector<Entity> Entities() const { return Entities(Query().EvenDisabled()); }

    // Copies (values..., entity) of all that have these components and match the query; tags and buffers have no place.
    template <class... T>
    std::vector<std::tuple<T..., Entity>> Snapshot(const Query& query = {}) const;

    // Those whose component equals the value, and the different values that there are, in order of their first holders.
    template <class T>
    std::vector<Entity> EntitiesWith(const T& value, const Query& query = {}) const;
    template <class T>
    std::vector<T> Distinct(const Query& query = {}) const;

    // For what exists once: the entity that has it, disabled or not, and its component. Null without one.
    template <class T>
    Entity Holder() const {
        return Holder(Detail::IdOf<T>());
    }
    template <class T>
    T* Single() const {
        return Find<T>(Holder<T>());
    }

    // Calls the function for each match. Its parameters say what it wants:
    //     world.Each(Moving, [&](Entity entity, LocalTransform& place, const SpeedComponent& speed) { ... });
    // Components and Buffer<T> of the query's All list, the Entity, and the Place. No entity may be created, destroyed
    // or given other components meanwhile.
    template <class F>
    void Each(const Query& query, F&& function) const;
    // The same, split over the workers; ends when all are done.
    template <class F>
    void EachParallel(const Query& query, F&& function) const;
    // For passes that create, destroy or change entities as they go: calls function(entity) for those that match now,
    // and leaves out any that no longer does when its turn comes.
    template <class F>
    void Visit(const Query& query, F&& function) {
        for (const Entity entity : Entities(query))
            if (Matches(query, entity)) function(entity);
    }

    // A new command buffer, made on the main thread; it is the world's, and gone once it has been played. Buffers play
    // in the order in which they were made, and those that are left when the world ends never do.
    CommandBuffer& Commands(Playback when);
    void Play(Playback when);

    // Game time in seconds: of the last frame, and since the world began.
    float Delta() const { return m_delta; }
    double Elapsed() const { return m_elapsed; }
    // How many fixed steps are due in this frame.
    int FixedSteps() const { return m_fixedSteps; }
    void BeginFrame(float delta, int fixedSteps);

private:
    friend class CommandBuffer;
    friend class Detail::Walk;
    template <class T>
    friend class Lookup;

    bool Has(Entity entity, uint16_t id) const {
        const Detail::Pool* pool = m_pools[id];
        return pool && pool->Has(uint32_t(entity.Index)) && Detail::IsCurrent(entity);
    }
    void* Find(Entity entity, uint16_t id) const {
        return Has(entity, id) ? m_pools[id]->At(uint32_t(entity.Index)) : nullptr;
    }
    // The component's place, or null when the entity can't have it. A null value stands for the defaults, which don't
    // replace a buffer.
    void* Add(Entity entity, ComponentType type, const void* value);
    Entity Holder(uint16_t id) const;
    [[noreturn]] void Missing(Entity entity, uint16_t id) const;
    bool MayChange() const;
    Detail::Pool& PoolOf(uint16_t id);
    void Enter(Entity reserved);  // a handle becomes an entity
    void CopyTo(Entity prototype, std::span<const Entity> copies);
    void Put(uint32_t index, Detail::Pool& pool, const void* value);
    void Drop(uint32_t index, Detail::Pool& pool);

    // The types that any of 64 neighbouring entities has: what there is to look through when one is destroyed or
    // copied.
    using TypeSet = std::array<uint64_t, MaxComponentTypes / 64>;
    template <class F>
    void EachPool(uint32_t index, F&& function) const;
    // Calls found(word, bits) for each 64 entities with matches, until it returns false.
    template <class F>
    void Scan(const Query& query, F&& found) const;

    std::array<Detail::Pool*, MaxComponentTypes> m_pools{};
    std::vector<TypeSet> m_typesNear;
    Detail::IndexSet m_entities;
    mutable int m_walks = 0;

    struct Queue {
        std::vector<std::unique_ptr<CommandBuffer>> Buffers;
        size_t Used = 0;
    };
    std::array<Queue, 3> m_queues;
    float m_delta = 0;
    double m_elapsed = 0;
    int m_fixedSteps = 0;
};

// Access to one component type for as long as you like: after its world has ended it finds nothing.
template <class T>
class Lookup {
public:
    Lookup() = default;
    explicit Lookup(World& world) : m_pool(&world.PoolOf(Detail::IdOf<T>())) {}

    bool Has(Entity entity) const {
        return m_pool.Get() && m_pool->Has(uint32_t(entity.Index)) && Detail::IsCurrent(entity);
    }
    T* Find(Entity entity) const {
        static_assert(!BufferElement<T> && !std::is_empty_v<T>);
        return Has(entity) ? static_cast<T*>(m_pool->At(uint32_t(entity.Index))) : nullptr;
    }
    Engine::Buffer<T> Buffer(Entity entity) const {
        return Engine::Buffer<T>(Has(entity) ? static_cast<Detail::BufferData*>(m_pool->At(uint32_t(entity.Index)))
                                             : nullptr);
    }

private:
    Ref<Detail::Pool> m_pool;
};

}  // namespace Engine

#include "engine/Ecs/Walk.h"
