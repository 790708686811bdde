#pragma once

// The inner loops of World's walks; included by World.h.
#include <algorithm>
#include <bit>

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
    // `components` are those that the function takes; the walk is empty when the query doesn't ensure them.
    Walk(const World& world, const Query& query, std::span<const uint16_t> components);
    ~Walk();
    Walk(const Walk&) = delete;
    Walk& operator=(const Walk&) = delete;

    const std::vector<Batch>& Batches() const { return *m_batches; }
    int Count() const { return static_cast<int>(m_batches->size()); }
    void* const* PagesOf(uint16_t id) const;

private:
    const World& m_world;
    std::unique_ptr<std::vector<Batch>> m_batches;
    bool m_locks;
};

// What one parameter of a walk's function gets, by its type without const and reference. Taken once for a walk, opened
// for each batch: the inner loop then has nothing but page addresses in it.
template <class T>
struct Argument {
    static_assert(!std::is_empty_v<T>, "a tag has no value to pass");
    static uint16_t Component() { return IdOf<T>(); }
    explicit Argument(const Walk& walk) : Pages(walk.PagesOf(IdOf<T>())) {}

    struct Opened {
        T* Page;
        T& operator()(uint32_t offset, int) const { return Page[offset]; }
    };
    Opened Open(const Batch& batch, int) const { return {static_cast<T*>(Pages[batch.Word])}; }
    void* const* Pages;
};
template <class T>
struct Argument<Buffer<T>> {
    static uint16_t Component() { return IdOf<T>(); }
    explicit Argument(const Walk& walk) : Pages(walk.PagesOf(IdOf<T>())) {}

    struct Opened {
        BufferData* Page;
        Buffer<T> operator()(uint32_t offset, int) const { return Buffer<T>(Page + offset); }
    };
    Opened Open(const Batch& batch, int) const { return {static_cast<BufferData*>(Pages[batch.Word])}; }
    void* const* Pages;
};
template <>
struct Argument<Entity> {
    static uint16_t Component() { return NoComponent; }
    explicit Argument(const Walk&) {}

    struct Opened {
        uint32_t Start;
        Entity operator()(uint32_t offset, int) const {
            return {static_cast<int32_t>(Start + offset), s_versions[Start + offset]};
        }
    };
    Opened Open(const Batch& batch, int) const { return {batch.Word * 64}; }
};
template <>
struct Argument<Place> {
    static uint16_t Component() { return NoComponent; }
    explicit Argument(const Walk&) {}

    struct Opened {
        int First, Number;
        Place operator()(uint32_t, int index) const { return {First + index, Number}; }
    };
    Opened Open(const Batch& batch, int number) const { return {static_cast<int>(batch.First), number}; }
};

template <class C, class R, class... A>
constexpr bool IsConstCall(R (C::*)(A...) const) {
    return true;
}
constexpr bool IsConstCall(...) {
    return false;
}

// The parameters of a walk's function.
template <class... A>
struct ParameterList {
    static std::array<uint16_t, sizeof...(A)> Components() { return {Argument<A>::Component()...}; }

    // Visits the batches from number `first` on, before `last`.
    template <class F>
    static void Run(const Walk& walk, int first, int last, F& function) {
        RunWith(walk.Batches().data(), first, last, function, Argument<A>(walk)...);
    }

private:
    // Compiled by itself, with a copy of the function's captures: so they stay in registers throughout the loops.
    template <class F>
    [[gnu::noinline]] static void RunWith(const Batch* batches, int first, int last, F& shared,
                                          const Argument<A>... arguments) {
        constexpr bool copy =
            std::is_copy_constructible_v<F> && std::is_trivially_destructible_v<F> && IsConstCall(&F::operator());
        std::conditional_t<copy, const F, F&> function = shared;
        for (int number = first; number < last; ++number)
            RunBatch(batches[number], function, arguments.Open(batches[number], number)...);
    }
    template <class F>
    static void RunBatch(const Batch& batch, F& function, const typename Argument<A>::Opened... arguments) {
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
ParameterList<std::remove_cvref_t<A>...> ParametersOf(R (C::*)(A...));  // a mutable lambda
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
    List::Run(walk, 0, walk.Count(), function);
}

template <class F>
void World::EachParallel(const Query& query, F&& function) const {
    using List = Detail::Parameters<F>;
    const Detail::Walk walk(*this, query, List::Components());
    Jobs::ForBatches(walk.Count(), [&](int batch) { List::Run(walk, batch, batch + 1, function); });
}

template <class... T>
std::vector<std::tuple<T..., Entity>> World::Snapshot(const Query& query) const {
    const std::vector<Entity> entities = Entities(query.With(TypesOf<T...>(), {}, {}));
    std::vector<std::tuple<T..., Entity>> copies;
    copies.reserve(entities.size());
    const auto value = [&]<class C>(std::type_identity<C>, Entity entity) -> C {
        if constexpr (std::is_empty_v<C>)
            return {};
        else
            return *Find<C>(entity);
    };
    for (const Entity entity : entities) copies.emplace_back(value(std::type_identity<T>(), entity)..., entity);
    return copies;
}

template <class T>
std::vector<Entity> World::EntitiesWith(const T& value, const Query& query) const {
    std::vector<Entity> entities;
    Each(query.All<T>(), [&](Entity entity, const T& other) {
        if (other == value) entities.push_back(entity);
    });
    return entities;
}

template <class T>
std::vector<T> World::Distinct(const Query& query) const {
    std::vector<T> values;
    Each(query.All<T>(), [&](const T& value) {
        if (std::find(values.begin(), values.end(), value) == values.end()) values.push_back(value);
    });
    return values;
}

}  // namespace Engine
