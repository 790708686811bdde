/*
 * Keeps entities as bits: an entity's index picks the same bit in m_entities and in the Held set
 * of each pool whose component it has. Changes to an entity's components go through Put and Drop,
 * which also maintain m_typesNear, the summary that EachPool reads to find an entity's pools.
 * Queries are answered by Scan, which combines the sets 64 entities at a time; a Walk stores its
 * results as batches and, outside of jobs, blocks changes through m_walks while it lives. Command
 * buffers are queued per playback point and applied by Play.
 */
#include "engine/Ecs/World.h"

#include <boost/container/small_vector.hpp>

#include "engine/Core/Log.h"
#include "engine/Ecs/CommandBuffer.h"

namespace Engine {

using Detail::IndexSet;
using Detail::Pool;

namespace {
// Pairs the index with its current version, so it is right only for an index that is in use.
Entity At(uint32_t index) {
    return {static_cast<int32_t>(index), Detail::s_versions[index]};
}
template <class F>
void EachBit(uint64_t bits, uint32_t start, F&& function) {
    // Clears the lowest set bit each round, so indices come in ascending order: bits 10100 with
    // start 64 give 66, then 68.
    for (; bits; bits &= bits - 1) function(start + static_cast<uint32_t>(std::countr_zero(bits)));
}
}  // namespace

World::World() = default;

World::~World() {
    // Empties the pools before the references go, because a Lookup may hold one of its own and
    // keep its pool alive beyond the world.
    Clear();
    for (Pool* pool : m_pools)
        if (pool) pool->ReleaseReference();
}

// The gate for changes: refuses them during a walk begun outside of jobs, and anywhere inside a
// job.
bool World::MayChange() const {
    return ENGINE_EXPECT(m_walks == 0 && !Jobs::IsInJob());
}

// Pools are made on first use, so a null entry means that no component of this type was asked for
// here; readers have to check for it.
Pool& World::PoolOf(uint16_t id) {
    if (!m_pools[id]) {
        m_pools[id] = new Pool(Detail::s_components[id]);
        m_pools[id]->AddReference();
    }
    return *m_pools[id];
}

template <class F>
void World::EachPool(uint32_t index, F&& function) const {
    // A copy, because the function may call Put or Drop, which change this very set.
    const TypeSet types = m_typesNear[index / 64];
    for (uint32_t i = 0; i < types.size(); ++i)
        EachBit(types[i], i * 64, [&](uint32_t id) {
            // The set speaks for 64 neighbours together, so this entity may still lack the type.
            if (m_pools[id]->Has(index)) function(*m_pools[id]);
        });
}

void World::Put(uint32_t index, Pool& pool, const void* value) {
    const uint32_t word = index / 64;
    // Must be tested before the pool changes: an empty word means that this is the first of the 64
    // neighbours to get the type.
    if (!pool.Held.Word(word)) m_typesNear[word][pool.Info.Id / 64] |= uint64_t(1) << (pool.Info.Id % 64);
    pool.Put(index, value);
}

void World::Drop(uint32_t index, Pool& pool) {
    const uint32_t word = index / 64;
    pool.Remove(index);
    // The reverse of Put, tested after the removal: the type's bit goes only with its last holder
    // among the 64.
    if (!pool.Held.Word(word)) m_typesNear[word][pool.Info.Id / 64] &= ~(uint64_t(1) << (pool.Info.Id % 64));
}

void World::Enter(Entity reserved) {
    const auto index = static_cast<uint32_t>(reserved.Index);
    m_entities.Insert(index);
    // Put and EachPool index this vector unchecked, so it has to cover the word first. Doubling
    // keeps growth rare: with 4 words, index 260 needs word 4 and the size becomes 8.
    if (index / 64 >= m_typesNear.size()) m_typesNear.resize(std::max<size_t>(index / 64 + 1, m_typesNear.size() * 2));
}

Entity World::Create(const ComponentTypes& types) {
    if (!MayChange()) return {};
    const Entity entity = Detail::TakeHandle();
    Enter(entity);
    for (const ComponentType type : types) Put(uint32_t(entity.Index), PoolOf(type.Id()), nullptr);
    return entity;
}

Entity World::Copy(Entity prototype) {
    const std::vector<Entity> copies = Copy(prototype, 1);
    return copies.empty() ? Entity() : copies.front();
}

std::vector<Entity> World::Copy(Entity prototype, int count) {
    std::vector<Entity> copies;
    if (!MayChange() || !Exists(prototype)) return copies;
    for (int i = 0; i < count; ++i) {
        copies.push_back(Detail::TakeHandle());
        Enter(copies.back());
    }
    // Runs after each copy has entered, since Put needs their words in m_typesNear.
    CopyTo(prototype, copies);
    return copies;
}

void World::CopyTo(Entity prototype, std::span<const Entity> copies) {
    const auto from = static_cast<uint32_t>(prototype.Index);
    EachPool(from, [&](Pool& pool) {
        if (!pool.Info.IsCopied) return;
        // The address may be held while copies are put into the same pool, because components
        // don't move.
        const void* value = pool.Info.IsTag() ? nullptr : pool.At(from);
        for (const Entity copy : copies) Put(uint32_t(copy.Index), pool, value);
    });
}

void World::Destroy(Entity entity) {
    if (!MayChange() || !Exists(entity)) return;
    const auto index = static_cast<uint32_t>(entity.Index);
    // Components go while the index still belongs to this entity; the handle is released last. A
    // handle listed twice fails Exists the second time.
    EachPool(index, [&](Pool& pool) { Drop(index, pool); });
    m_entities.Erase(index);
    Detail::ReleaseHandle(entity);
}

void World::Destroy(std::span<const Entity> entities) {
    for (const Entity entity : entities) Destroy(entity);
}

void World::Clear() {
    if (!MayChange()) return;
    for (Pool* pool : m_pools)
        if (pool) pool->Clear();
    // The handle is released before the loop's last part erases the index, so First finds the next
    // one on each round.
    for (uint32_t index; (index = m_entities.First()) != IndexSet::Nothing; m_entities.Erase(index))
        Detail::ReleaseHandle(At(index));
    // The pools are empty now, so old bits would name types that nobody has; Enter grows the
    // vector again with zeros.
    m_typesNear.clear();
    m_entities.Clear();
}

void World::SetEnabled(Entity entity, bool enabled) {
    if (enabled)
        Remove<Disabled>(entity);
    else
        Add<Disabled>(entity);
}

void* World::Add(Entity entity, ComponentType type, const void* value) {
    if (!MayChange() || !Exists(entity)) return nullptr;
    Pool& pool = PoolOf(type.Id());
    Put(uint32_t(entity.Index), pool, value);
    return pool.Info.IsTag() ? nullptr : pool.At(uint32_t(entity.Index));
}

void World::Add(Entity entity, const ComponentTypes& types) {
    // What is there must be skipped, as a null value would reset it to its defaults.
    for (const ComponentType type : types)
        if (!Has(entity, type)) Add(entity, type, nullptr);
}

bool World::Remove(Entity entity, ComponentType type) {
    if (!MayChange() || !Has(entity, type)) return false;
    // Has was true, so the pool exists.
    Drop(uint32_t(entity.Index), *m_pools[type.Id()]);
    return true;
}

void World::Remove(Entity entity, const ComponentTypes& types) {
    for (const ComponentType type : types) Remove(entity, type);
}

ComponentTypes World::Types(Entity entity) const {
    ComponentTypes types;
    if (Exists(entity)) EachPool(uint32_t(entity.Index), [&](const Pool& pool) { types.emplace_back(pool.Info.Id); });
    return types;
}

uint64_t World::Hash(const ComponentTypes& types) const {
    uint64_t hash = 14695981039346656037u;
    const auto add = [&](const void* data, size_t size) {
        for (size_t i = 0; i < size; ++i) hash = (hash ^ static_cast<const uint8_t*>(data)[i]) * 1099511628211u;
    };
    for (const Entity entity : Entities())
        for (const ComponentType type : types) {
            // The presence byte goes in for missing components too, so that a component moving
            // from one entity to another changes the input.
            const uint8_t present = Has(entity, type);
            add(&present, 1);
            const ComponentInfo& info = type.Info();
            if (!present || info.IsTag()) continue;
            const void* data = Find(entity, type.Id());
            // A buffer's record holds the address of its elements, so the elements in use are
            // hashed instead of the record.
            if (const auto* buffer = static_cast<const Detail::BufferData*>(data); info.IsBuffer())
                add(buffer->Elements, size_t(buffer->Size) * info.ElementSize);
            else
                add(data, info.Size);
        }
    return hash;
}

void World::Missing(Entity entity, uint16_t id) const {
    (void)ENGINE_EXPECT(Has(entity, id));
    throw MissingComponentError("entity " + std::to_string(entity.Index) + ":" + std::to_string(entity.Version)
                                + (Exists(entity) ? " has no " : " doesn't exist; asked for its ")
                                + Detail::s_components[id].Name());
}

bool World::Matches(const Query& query, Entity entity) const {
    if (!Exists(entity)) return false;
    const auto has = [&](ComponentType type) {
        const Pool* pool = m_pools[type.Id()];
        return pool && pool->Has(uint32_t(entity.Index));
    };
    // The test of Scan for a single entity. An empty list of any-types sets no condition, but
    // any_of would be false for it, hence the extra check.
    const ComponentTypes& any = query.AnyTypes();
    return std::all_of(query.AllTypes().begin(), query.AllTypes().end(), has)
           && std::none_of(query.NoneTypes().begin(), query.NoneTypes().end(), has)
           && (any.empty() || std::any_of(any.begin(), any.end(), has));
}

template <class F>
void World::Scan(const Query& query, F&& found) const {
    boost::container::small_vector<const IndexSet*, 16> all, any, none;
    for (const ComponentType type : query.AllTypes()) {
        const Pool* pool = m_pools[type.Id()];
        // A required type without holders rules out a match, so no entity is looked at.
        if (!pool || !pool->Held.Count()) return;
        all.push_back(&pool->Held);
    }
    const auto used = [&](const ComponentTypes& types, auto& sets) {
        for (const ComponentType type : types)
            if (const Pool* pool = m_pools[type.Id()]; pool && pool->Held.Count()) sets.push_back(&pool->Held);
    };
    used(query.AnyTypes(), any);
    // Unused types were left out of the list. Without this check, a query whose any-types are all
    // unused would look like one that has none.
    if (any.empty() && !query.AnyTypes().empty()) return;
    used(query.NoneTypes(), none);
    // A query without required types starts from the living entities.
    if (all.empty()) all.push_back(&m_entities);

    const uint32_t groups = all.front()->GroupCount();
    for (uint32_t group = 0; group < groups; ++group) {
        // Each bit of a group stands for one word with members, so ANDing the groups skips 64
        // words at a time where a required type is absent.
        uint64_t words = all.front()->Group(group);
        for (size_t i = 1; i < all.size(); ++i) words &= all[i]->Group(group);
        for (; words; words &= words - 1) {
            // Group 1 with bit 2 gives word 66, whose entities start at index 4224.
            const uint32_t word = group * 64 + static_cast<uint32_t>(std::countr_zero(words));
            // Every set in `all` has this word.
            uint64_t bits = all.front()->Word(word);
            for (size_t i = 1; i < all.size(); ++i) bits &= all[i]->Word(word);
            if (!any.empty()) {
                uint64_t some = 0;
                for (const IndexSet* set : any) some |= set->Word(word);
                bits &= some;
            }
            // Excluded types can only be applied here: a group bit tells that some of the 64 have
            // the type, not which.
            for (const IndexSet* set : none) bits &= ~set->Word(word);
            if (bits && !found(word, bits)) return;
        }
    }
}

bool World::IsEmpty(const Query& query) const {
    return First(query).IsNull();
}

Entity World::First(const Query& query) const {
    Entity first;
    Scan(query, [&](uint32_t word, uint64_t bits) {
        // Words come in ascending order, so the lowest bit of the first one is the lowest matching
        // index; returning false ends the scan.
        first = At(word * 64 + static_cast<uint32_t>(std::countr_zero(bits)));
        return false;
    });
    return first;
}

Entity World::Holder(uint16_t id) const {
    // Reads the pool's set directly instead of scanning a query, so being disabled makes no
    // difference.
    const uint32_t first = m_pools[id] ? m_pools[id]->Held.First() : IndexSet::Nothing;
    return first == IndexSet::Nothing ? Entity() : At(first);
}

int World::Count(const Query& query) const {
    int count = 0;
    Scan(query, [&](uint32_t, uint64_t bits) {
        count += std::popcount(bits);
        return true;
    });
    return count;
}

std::vector<Entity> World::Entities(const Query& query) const {
    std::vector<Entity> entities;
    Scan(query, [&](uint32_t word, uint64_t bits) {
        EachBit(bits, word * 64, [&](uint32_t index) { entities.push_back(At(index)); });
        return true;
    });
    return entities;
}

CommandBuffer& World::Commands(Playback when) {
    Queue& queue = m_queues[static_cast<size_t>(when)];
    // Buffers that were played are handed out again before new ones are made. They are held by
    // pointer, so references given out earlier survive the growth of the vector.
    if (queue.Used == queue.Buffers.size()) queue.Buffers.push_back(std::make_unique<CommandBuffer>());
    return *queue.Buffers[queue.Used++];
}

void World::Play(Playback when) {
    Queue& queue = m_queues[static_cast<size_t>(when)];
    // Used is read anew each round, so a buffer requested for this point during playback is still
    // played in this pass.
    for (size_t i = 0; i < queue.Used; ++i) queue.Buffers[i]->Play(*this);
    queue.Used = 0;
}

void World::BeginFrame(float delta, int fixedSteps) {
    m_delta = delta;
    m_elapsed += delta;
    m_fixedSteps = fixedSteps;
}

namespace {
// Lists of matches that no walk uses at the moment; walks may be nested.
thread_local std::vector<std::unique_ptr<std::vector<Detail::Batch>>> t_spare;
}  // namespace

Detail::Walk::Walk(const World& world, const Query& query, std::span<const uint16_t> components)
    : m_world(world), m_locks(!Jobs::IsInJob()) {
    // Takes a list from this thread's spares, which keeps its capacity from earlier walks; a
    // nested walk takes another.
    if (t_spare.empty()) t_spare.push_back(std::make_unique<std::vector<Batch>>());
    m_batches = std::move(t_spare.back());
    t_spare.pop_back();
    // Walks inside jobs aren't counted: the counter is a plain int that several threads would
    // share, and MayChange refuses changes there anyway.
    if (m_locks) ++world.m_walks;

    m_batches->clear();
    for (const uint16_t id : components) {
        const ComponentTypes& all = query.AllTypes();
        // Leaves the walk empty, since the list was cleared above; the destructor still lowers the
        // count and returns the list.
        if (id != NoComponent && !ENGINE_EXPECT(std::find(all.begin(), all.end(), ComponentType(id)) != all.end()))
            return;
    }
    uint32_t first = 0;
    world.Scan(query, [&](uint32_t word, uint64_t bits) {
        m_batches->push_back({word, first, bits});
        // Batches with 64, 10 and 5 matches get first numbers 0, 64 and 74. So a job can number
        // its entities without knowing how far the others are.
        first += bits == ~uint64_t(0) ? 64 : static_cast<uint32_t>(std::popcount(bits));
        return true;
    });
}

void* const* Detail::Walk::PagesOf(uint16_t id) const {
    const Pool* pool = m_world.m_pools[id];
    return pool ? pool->Pages() : nullptr;  // null only when nothing matches
}

Detail::Walk::~Walk() {
    if (m_locks) --m_world.m_walks;
    t_spare.push_back(std::move(m_batches));
}

}  // namespace Engine
