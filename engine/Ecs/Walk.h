#pragma once

// The inner loops of World's walks; included by World.h.
#include "engine/Ecs/World.h"

namespace Engine::Detail {

inline constexpr uint16_t NoComponent = 0xFFFF;

// Up to 64 neighbouring entities that match.
struct Batch {
    uint32_t Word = 0;   // their indices start at 64 times this
    uint32_t First = 0;  // how many matched before
    uint64_t Matches = 0;
};

// The matches of a query, taken when the walk starts.
class Walk {
public:
    // `wanted` are the components that the function takes; the walk is empty when the query doesn't ensure them.
    Walk(const World& world, const Query& query, std::span<const uint16_t> wanted = {});
    ~Walk();
    Walk(const Walk&) = delete;
    Walk& operator=(const Walk&) = delete;

    const std::vector<Batch>& Batches() const { return *m_batches; }
    const Pool* PoolOf(uint16_t id) const { return m_world.m_pools[id]; }

private:
    const World& m_world;
    std::vector<Batch>* m_batches;
    bool m_locks;
};

// What one parameter of a walk's function gets, by its type without const and reference.
template <class T>
struct Argument {
    static_assert(!std::is_empty_v<T>, "a tag has no value to pass");
    static uint16_t Component() { return IdOf<T>(); }
    Argument(const Walk& walk, const Batch& batch) : Page(static_cast<T*>(walk.PoolOf(IdOf<T>())->Page(batch.Word))) {}
    T& operator()(uint32_t offset, int) const { return Page[offset]; }
    T* Page;
};
template <class T>
struct Argument<Buffer<T>> {
    static uint16_t Component() { return IdOf<T>(); }
    Argument(const Walk& walk, const Batch& batch)
        : Page(static_cast<BufferData*>(walk.PoolOf(IdOf<T>())->Page(batch.Word))) {}
    Buffer<T> operator()(uint32_t offset, int) const { return Buffer<T>(Page + offset); }
    BufferData* Page;
};
template <>
struct Argument<Entity> {
    static uint16_t Component() { return NoComponent; }
    Argument(const Walk&, const Batch& batch) : Start(batch.Word * 64) {}
    Entity operator()(uint32_t offset, int) const {
        return {static_cast<int32_t>(Start + offset), s_versions[Start + offset]};
    }
    uint32_t Start;
};
template <>
struct Argument<Place> {
    static uint16_t Component() { return NoComponent; }
    Argument(const Walk& walk, const Batch& batch)
        : First(static_cast<int>(batch.First)), Number(static_cast<int>(&batch - walk.Batches().data())) {}
    Place operator()(uint32_t, int index) const { return {First + index, Number}; }
    int First, Number;
};

template <class... A>
struct ParameterList {
    static std::array<uint16_t, sizeof...(A)> Components() { return {Argument<A>::Component()...}; }

    template <class F>
    static void Run(const Walk& walk, const Batch& batch, F& function) {
        Run(batch, function, Argument<A>(walk, batch)...);
    }

private:
    template <class F>
    static void Run(const Batch& batch, F& function, const Argument<A>... arguments) {
        if (batch.Matches == ~uint64_t(0)) {
            for (int i = 0; i < 64; ++i) function(arguments(static_cast<uint32_t>(i), i)...);
            return;
        }
        int index = 0;
        for (uint64_t left = batch.Matches; left; left &= left - 1, ++index)
            function(arguments(static_cast<uint32_t>(std::countr_zero(left)), index)...);
    }
};

template <class C, class R, class... A>
ParameterList<std::remove_cvref_t<A>...> ParametersOf(R (C::*)(A...));
template <class C, class R, class... A>
ParameterList<std::remove_cvref_t<A>...> ParametersOf(R (C::*)(A...) const);

template <class F>
using Parameters = decltype(ParametersOf(&std::remove_reference_t<F>::operator()));

}  // namespace Engine::Detail

namespace Engine {

template <class F>
void World::Each(const Query& query, F&& function) const {
    using List = Detail::Parameters<F>;
    const Detail::Walk walk(*this, query, List::Components());
    for (const Detail::Batch& batch : walk.Batches()) List::Run(walk, batch, function);
}

template <class F>
void World::EachParallel(const Query& query, F&& function) const {
    using List = Detail::Parameters<F>;
    const Detail::Walk walk(*this, query, List::Components());
    const std::vector<Detail::Batch>& batches = walk.Batches();
    Jobs::ForBatches(static_cast<int>(batches.size()),
                     [&](int batch) { List::Run(walk, batches[static_cast<size_t>(batch)], function); });
}

template <class... T>
std::vector<std::tuple<T..., Entity>> World::Snapshot(const Query& query) const {
    std::vector<std::tuple<T..., Entity>> copies;
    for (const Entity entity : Entities(query.With(TypesOf<T...>(), {}, {}))) {
        const auto value = [&]<class C>(std::type_identity<C>) {
            if constexpr (std::is_empty_v<C>)
                return C{};
            else
                return *Find<C>(entity);
        };
        copies.emplace_back(value(std::type_identity<T>())..., entity);
    }
    return copies;
}

}  // namespace Engine
