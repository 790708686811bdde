/*
 * Records entity changes as variable-sized commands in one stream per thread and plays them on a
 * world later. Write takes room from the calling thread's stream, which groups its commands into
 * runs by job and batch. TakeAll puts the runs of all streams in order, hands over command after
 * command, destroys the recorded values and empties the streams; Play and Discard both go through
 * it. The streams have no lock, so no job may still be recording when either is called.
 */
#include "engine/Ecs/CommandBuffer.h"

#include <bitset>

namespace Engine {

// The alignment makes `this + 1` a multiple of 16 whenever the header is, which suits the values,
// as component types are limited to an alignment of 16.
struct alignas(16) CommandBuffer::Command {
    Order Kind;
    uint16_t Type;
    uint32_t Size;  // with the value that follows
    Entity Target;  // may be a promise of its stream

    void* Value() { return this + 1; }
    const ComponentInfo& Info() const { return Detail::s_components[Type]; }
    // Copy is left out because its value is an Entity while its Type is just 0, so Info() would
    // describe an unrelated component. An Ensure or a tag ends with its header and has nothing to
    // destroy.
    bool HasObject() const { return Size > sizeof(Command) && Kind != Order::Copy && Info().Destroy; }
};

// What one thread has recorded.
class CommandBuffer::Stream {
public:
    // Commands of one batch of a job; or of the main thread, with batch -1.
    struct Run {
        int Job, Batch;
        size_t Block;
        std::byte* Start;
        int Count;
    };

    void* Take(size_t size) {
        const int job = Jobs::Number(), batch = Jobs::Batch();
        // This comes before a run is opened, so that the run starts in the block where its first
        // command really lands.
        if (size > size_t(m_end - m_next)) NextBlock(size);
        if (Runs.empty() || Runs.back().Job != job || Runs.back().Batch != batch)
            Runs.push_back({job, batch, m_block, m_next, 0});
        ++Runs.back().Count;
        return std::exchange(m_next, m_next + size);
    }

    template <class F>
    void Each(const Run& run, F&& function) {
        size_t block = run.Block;
        std::byte* at = run.Start;
        for (int i = 0; i < run.Count; ++i) {
            // Checked before a command is read, not after, so the last one of a run never steps
            // into a block that may not exist. End is null in the block still in use, which
            // therefore never matches.
            if (at == m_blocks[block].End) at = m_blocks[++block].Bytes.get();
            auto* command = reinterpret_cast<Command*>(at);
            at += command->Size;
            function(*command);
        }
    }

    // What stands for an entity that a job has yet to make, and where playback keeps the real one.
    Entity Promise() {
        m_made.emplace_back();
        // The first promise has Index -1 and slot 0, the third -3 and slot 2. Version 1 keeps it
        // from passing for the null entity.
        return {-static_cast<int32_t>(m_made.size()), 1};
    }
    Entity& Made(Entity promised) { return m_made[static_cast<size_t>(-(promised.Index + 1))]; }
    // Tells a promise by its range alone: one from another stream would be taken for the slot of
    // the same number here.
    bool IsPromise(Entity entity) const {
        return entity.Index < 0 && -(entity.Index + 1) < static_cast<int>(m_made.size());
    }
    Entity Resolve(Entity entity) { return IsPromise(entity) ? Made(entity) : entity; }

    // Frees no values, just rewinds to the first block for reuse. Whatever has a destructor must
    // have been destroyed before.
    void Clear() {
        Runs.clear();
        m_made.clear();
        // A rare flood of commands doesn't keep its memory.
        if (m_blocks.size() > 64) m_blocks.resize(64);
        m_block = 0;
        m_next = m_end = nullptr;
    }

    std::vector<Run> Runs;

private:
    struct Block {
        std::unique_ptr<std::byte[]> Bytes;
        size_t Size;
        std::byte* End;  // of what has been written, once the next block is in use
    };

    void NextBlock(size_t size) {
        if (m_next) m_blocks[m_block++].End = m_next;
        // A spare block that is too small stays behind the new one. Inserting at m_block shifts
        // unused blocks alone, so the block numbers in Runs stay right. A command of 40000 bytes
        // gets a block of just that size.
        if (m_block == m_blocks.size() || m_blocks[m_block].Size < size) {
            const size_t room = std::max(size, m_blocks.empty() ? size_t(2048) : size_t(32768));
            m_blocks.insert(m_blocks.begin() + static_cast<ptrdiff_t>(m_block),
                            Block{std::make_unique_for_overwrite<std::byte[]>(room), room, nullptr});
        }
        Block& block = m_blocks[m_block];
        // A reused block still has the End of its last round, where Each would leave it too early.
        block.End = nullptr;
        m_next = block.Bytes.get();
        m_end = m_next + block.Size;
    }

    std::vector<Entity> m_made;
    std::vector<Block> m_blocks;
    size_t m_block = 0;  // in use; the next command goes to m_next
    std::byte *m_next = nullptr, *m_end = nullptr;
};

// A run and its stream, as sorted for playing. What points into Runs, so nothing may be recorded
// in this buffer while m_order is in use.
struct CommandBuffer::Part {
    Stream* From;
    const Stream::Run* What;

    bool operator<(const Part& other) const {
        if (What->Job != other.What->Job) return What->Job < other.What->Job;
        // What the main thread has recorded since comes after the job: its batch, -1, is the largest here.
        return static_cast<uint32_t>(What->Batch) < static_cast<uint32_t>(other.What->Batch);
    }
};

// One slot for each worker number. A stream is made without a lock, which relies on no two threads
// having the same number at once.
struct CommandBuffer::Workers {
    std::array<std::unique_ptr<Stream>, Jobs::MostThreads> Streams;
};

CommandBuffer::CommandBuffer() = default;

CommandBuffer::~CommandBuffer() {
    // Has to come first: the streams would free their bytes without running destructors or giving
    // back reserved handles.
    Discard();
    delete m_workers.load();
}

CommandBuffer::Stream& CommandBuffer::Mine() {
    if (!Jobs::IsInJob()) {
        if (!m_main) m_main = std::make_unique<Stream>();
        return *m_main;
    }
    Workers* workers = m_workers;
    if (!workers) {
        auto made = std::make_unique<Workers>();
        // Several workers may get here together. One exchange succeeds; for the others it loads
        // the winner into `workers`, and their own `made` is deleted.
        if (m_workers.compare_exchange_strong(workers, made.get())) workers = made.release();
    }
    std::unique_ptr<Stream>& stream = workers->Streams[static_cast<size_t>(Jobs::Worker())];
    if (!stream) stream = std::make_unique<Stream>();
    return *stream;
}

void* CommandBuffer::Write(Order order, Entity entity, uint16_t type, size_t valueSize) {
    // The value is rounded up to 16 bytes, so that the next header is aligned too: 20 bytes take
    // 32, and 48 with the header. Whoever asks for room must construct the value there, since
    // TakeAll will destroy it.
    const size_t size = sizeof(Command) + (valueSize + 15) / 16 * 16;
    Stream& stream = m_main && !Jobs::IsInJob() ? *m_main : Mine();
    return new (stream.Take(size)) Command{order, type, static_cast<uint32_t>(size), entity} + 1;
}

Entity CommandBuffer::Create() {
    // The handle table belongs to the main thread, so a job gets a promise and Play takes the real
    // handle.
    const Entity entity = Jobs::IsInJob() ? Mine().Promise() : Detail::TakeHandle();
    Write(Order::Create, entity);
    return entity;
}

Entity CommandBuffer::Copy(Entity prototype) {
    const Entity entity = Jobs::IsInJob() ? Mine().Promise() : Detail::TakeHandle();
    // The prototype is stored as it is, possibly a promise, and resolved when the command plays.
    new (Write(Order::Copy, entity, 0, sizeof(Entity))) Entity(prototype);
    return entity;
}

void CommandBuffer::Add(Entity entity, const ComponentTypes& types) {
    for (const ComponentType type : types) Write(Order::Ensure, entity, type.Id());
}

void CommandBuffer::Remove(Entity entity, const ComponentTypes& types) {
    for (const ComponentType type : types) Write(Order::Remove, entity, type.Id());
}

bool CommandBuffer::IsEmpty() const {
    if (m_main && !m_main->Runs.empty()) return false;
    if (const Workers* workers = m_workers)
        for (const auto& stream : workers->Streams)
            if (stream && !stream->Runs.empty()) return false;
    return true;
}

template <class F>
void CommandBuffer::TakeAll(F&& function) {
    const auto add = [&](const std::unique_ptr<Stream>& stream) {
        if (!stream) return;
        for (const Stream::Run& run : stream->Runs) m_order.push_back({stream.get(), &run});
    };
    add(m_main);
    if (const Workers* workers = m_workers) {
        for (const auto& stream : workers->Streams) add(stream);
        // Stable, so that runs with equal job and batch stay in the order of recording. The main
        // stream alone is in order already.
        std::stable_sort(m_order.begin(), m_order.end());
    }
    for (const Part& part : m_order)
        part.From->Each(*part.What, [&](Command& command) {
            function(*part.From, command);
            // The function has made its own copy by now, so the recorded value goes even if the
            // command was skipped.
            if (command.HasObject()) command.Info().Destroy(command.Value());
        });
    m_order.clear();

    if (m_main) m_main->Clear();
    if (const Workers* workers = m_workers)
        for (const auto& stream : workers->Streams)
            if (stream) stream->Clear();
}

void CommandBuffer::Discard() {
    TakeAll([](Stream&, const Command& command) {
        const bool reserved = command.Kind == Order::Create || command.Kind == Order::Copy;
        // Handles reserved on the main thread have a positive index and must go back; a promise
        // holds none yet.
        if (reserved && command.Target.Index > 0) Detail::ReleaseHandle(command.Target);
    });
}

namespace {
// A living entity without the buffer is mostly one for which somebody forgot to add it.
void ReportDropped([[maybe_unused]] const ComponentInfo& info) {
#ifndef NDEBUG
    static std::bitset<MaxComponentTypes> reported;
    if (reported[info.Id]) return;
    reported.set(info.Id);
    Log::Warning("dropped an element for an entity without this buffer: " + info.Name());
#endif
}
}  // namespace

void CommandBuffer::Play(World& world) {
    // The commands stay recorded in this case, for a later Play or Discard.
    if (!world.MayChange()) return;
    TakeAll([&](Stream& stream, Command& command) {
        Entity entity = command.Target;
        if (command.Kind == Order::Create || command.Kind == Order::Copy) {
            // Taken in playing order, so indices don't depend on which worker recorded. Keeping
            // the handle in its slot lets later commands of the stream find it.
            if (entity.Index < 0) entity = stream.Made(entity) = Detail::TakeHandle();
            world.Enter(entity);
            if (command.Kind == Order::Create) return;
            const Entity prototype = stream.Resolve(*static_cast<const Entity*>(command.Value()));
            if (world.Exists(prototype))
                world.CopyTo(prototype, {&entity, 1});
            else
                world.Destroy(entity);
            return;
        }
        entity = stream.Resolve(entity);
        if (!world.Exists(entity)) return;
        if (command.Kind == Order::Destroy) return world.Destroy(entity);

        const auto index = static_cast<uint32_t>(entity.Index);
        Detail::Pool& pool = world.PoolOf(command.Type);
        switch (command.Kind) {
            // A tag has no value behind its header; Pool::Put returns before it would read one.
            case Order::Put: world.Put(index, pool, command.Value()); break;
            case Order::Ensure:
                if (!pool.Has(index)) world.Put(index, pool, nullptr);
                break;
            case Order::Set:
                if (pool.Has(index)) world.Put(index, pool, command.Value());
                break;
            case Order::Remove:
                if (pool.Has(index)) world.Drop(index, pool);
                break;
            // The value is a single element, not a BufferData, so it can't go through Put.
            case Order::Append:
                if (pool.Has(index))
                    Detail::Append(*static_cast<Detail::BufferData*>(pool.At(index)), pool.Info, command.Value());
                else
                    ReportDropped(pool.Info);
                break;
            default: break;
        }
    });
}

}  // namespace Engine
