#pragma once

#include <atomic>
#include <memory>
#include <span>
#include <vector>

#include "engine/Ecs/World.h"

namespace Engine {

// Changes to entities that are made later, all at once. Values are copied when they are recorded.
//
// Commands play in the order in which they were recorded. Jobs may record too, into one buffer from all workers: what
// they record plays as if one thread had gone through their batches, and so alike for any number of workers. A command
// whose entity is null or dead by then, or lacks the component that it needs, is skipped, and the others go on.
class CommandBuffer {
public:
    CommandBuffer();
    ~CommandBuffer();
    CommandBuffer(const CommandBuffer&) = delete;
    CommandBuffer& operator=(const CommandBuffer&) = delete;

    // The handle serves at once in later commands and in their values. That of a job serves only for what the same
    // batch does to the entity.
    Entity Create();
    Entity Copy(Entity prototype);
    void Destroy(Entity entity) { Write(Order::Destroy, entity); }
    void Destroy(std::span<const Entity> entities) {
        for (const Entity entity : entities) Destroy(entity);
    }

    // Adds the component, or overwrites it.
    template <class T>
    void Add(Entity entity, const T& value = {}) {
        static_assert(!BufferElement<T>, "buffers: AddBuffer<T>(entity)");
        Record(Order::Put, entity, value);
    }
    // To all that are listed; for a query: Add<DieTag>(world.Entities(query)).
    template <class T>
    void Add(std::span<const Entity> entities, const T& value = {}) {
        for (const Entity entity : entities) Add(entity, value);
    }
    // With their defaults; those that are there already stay.
    void Add(Entity entity, const ComponentTypes& types);
    // Only where the component is present.
    template <class T>
    void Set(Entity entity, const T& value) {
        Record(Order::Set, entity, value);
    }
    template <class T>
    void Remove(Entity entity) {
        Write(Order::Remove, entity, Detail::IdOf<T>());
    }
    template <class T>
    void Remove(std::span<const Entity> entities) {
        for (const Entity entity : entities) Remove<T>(entity);
    }
    void Remove(Entity entity, const ComponentTypes& types);
    // Keeps the elements of a buffer that is there already.
    template <class T>
    void AddBuffer(Entity entity) {
        static_assert(BufferElement<T>);
        Write(Order::Ensure, entity, Detail::IdOf<T>());
    }
    // Only where the buffer is present; a debug build tells of the first element of a type that is dropped.
    template <class T>
    void Append(Entity entity, const T& element) {
        static_assert(BufferElement<T>);
        Record(Order::Append, entity, element);
    }

    bool IsEmpty() const;
    // Leaves the buffer empty, ready for more.
    void Play(World& world);
    void Discard();

private:
    enum class Order : uint8_t { Create, Copy, Destroy, Put, Ensure, Set, Remove, Append };
    struct Command;
    class Stream;
    struct Workers;
    struct Part;

    // Room for the value that belongs to the command.
    void* Write(Order order, Entity entity, uint16_t type = 0, size_t valueSize = 0);
    template <class T>
    void Record(Order order, Entity entity, const T& value) {
        if constexpr (std::is_empty_v<T>)
            Write(order, entity, Detail::IdOf<T>());
        else
            new (Write(order, entity, Detail::IdOf<T>(), sizeof(T))) T(value);
    }
    Stream& Mine();
    // Calls function(stream, command) for all commands in the order of playing, and empties the buffer.
    template <class F>
    void TakeAll(F&& function);

    std::unique_ptr<Stream> m_main;
    std::atomic<Workers*> m_workers = nullptr;  // made when the first job records
    std::vector<Part> m_order;
};

}  // namespace Engine
