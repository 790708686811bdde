#pragma once

#include <memory>
#include <vector>

#include "engine/Core/Delegate.h"
#include "engine/Core/Value.h"
#include "game/Basics/Events/Arguments.h"

namespace Varnok {

// Listeners that all have the same parameters, in the order of adding.
class ListenerGroup {
public:
    explicit ListenerGroup(Arguments::Signature types) : Types(types) {}
    virtual ~ListenerGroup() = default;
    virtual std::shared_ptr<ListenerGroup> Copy() const = 0;
    virtual size_t Count() const = 0;
    // The others must have the same parameters.
    virtual void Append(const ListenerGroup& others) = 0;
    virtual void RemoveLast(const ListenerGroup& one) = 0;
    // For arguments of other types that the parameters take.
    virtual void Call(size_t index, std::span<const Engine::Value> arguments) const = 0;

    const Arguments::Signature Types;
};

template <class... T>
class ListenerGroupOf final : public ListenerGroup {
public:
    ListenerGroupOf() : ListenerGroup(Arguments::SignatureOf<T...>()) {}
    std::shared_ptr<ListenerGroup> Copy() const override { return std::make_shared<ListenerGroupOf>(*this); }
    size_t Count() const override { return All.size(); }
    void Append(const ListenerGroup& others) override {
        const auto& added = static_cast<const ListenerGroupOf&>(others).All;
        All.insert(All.end(), added.begin(), added.end());
    }
    void RemoveLast(const ListenerGroup& one) override {
        const auto found = std::find(All.rbegin(), All.rend(), static_cast<const ListenerGroupOf&>(one).All.front());
        if (found != All.rend()) All.erase(std::next(found).base());
    }
    void Call(size_t index, std::span<const Engine::Value> arguments) const override {
        [&]<size_t... I>(std::index_sequence<I...>) {
            All[index].CallKept(Arguments::Pass(arguments[I].As<T>())...);
        }
        (std::index_sequence_for<T...>());
    }

    std::vector<Engine::Delegate<void(Arguments::Passed<T>...)>> All;
};

// What an event or a callback calls: a method of an object, a function or a lambda, with up to 8 parameters.
//     {this, &HeroPanel::OnHeroDied}        another one like it removes it again
//     [](int music) { ... }                 keep a copy to remove it, if it captures anything
// The object stays in memory as long as it listens, and may have been destroyed when it is called.
class Listener {
public:
    Listener() = default;
    Listener(std::nullptr_t) {}
    // The target is a Ref, a std::shared_ptr, or a pointer to a Counted object.
    template <class T, class C, class R, class... A>
    Listener(T&& target, R (C::*method)(A...)) {
        Set<A...>(std::forward<T>(target), method);
    }
    template <class T, class C, class R, class... A>
    Listener(T&& target, R (C::*method)(A...) const) {
        Set<A...>(std::forward<T>(target), method);
    }
    template <class R, class... A>
    Listener(R (*function)(A...)) {
        if (function) Set<A...>(function);
    }
    template <class F>
    requires(std::is_class_v<std::remove_cvref_t<F>> && !std::is_base_of_v<Listener, std::remove_cvref_t<F>>)
        Listener(F&& function) {
        SetFunctor(std::forward<F>(function), &std::remove_cvref_t<F>::operator());
    }

    explicit operator bool() const { return m_one != nullptr; }
    const ListenerGroup& AsList() const { return *m_one; }

private:
    template <class... A, class... From>
    void Set(From&&... from) {
        static_assert(sizeof...(A) <= 8, "events and callbacks carry up to 8 arguments");
        static_assert((!(std::is_lvalue_reference_v<A> && !std::is_const_v<std::remove_reference_t<A>>)&&...),
                      "no listener changes what the next one gets: take the argument by value or const reference");
        using One = ListenerGroupOf<Arguments::Kept<A>...>;
        auto one = std::make_shared<One>();
        one->All.emplace_back(std::forward<From>(from)...);
        if (one->All.front()) m_one = std::move(one);
    }
    template <class F, class C, class R, class... A>
    void SetFunctor(F&& function, R (C::*)(A...) const) {
        Set<A...>(std::forward<F>(function));
    }
    template <class F, class C, class R, class... A>
    void SetFunctor(F&& function, R (C::*)(A...)) {
        Set<A...>(std::forward<F>(function));
    }
    std::shared_ptr<const ListenerGroup> m_one;
};

// A listener with exactly these parameters; anything else isn't compiled.
template <class... T>
class ListenerOf : public Listener {
public:
    template <class Target, class C, class R, class... A>
    ListenerOf(Target&& target, R (C::*method)(A...)) : Listener(std::forward<Target>(target), method) {
        Check<A...>();
    }
    template <class Target, class C, class R, class... A>
    ListenerOf(Target&& target, R (C::*method)(A...) const) : Listener(std::forward<Target>(target), method) {
        Check<A...>();
    }
    template <class R, class... A>
    ListenerOf(R (*function)(A...)) : Listener(function) {
        Check<A...>();
    }
    template <class F>
    requires(std::is_class_v<std::remove_cvref_t<F>> && !std::is_base_of_v<Listener, std::remove_cvref_t<F>>)
        ListenerOf(F&& function)
        : Listener(std::forward<F>(function)) {
        CheckCall(&std::remove_cvref_t<F>::operator());
    }

private:
    template <class... A>
    static constexpr void Check() {
        static_assert(std::is_same_v<std::tuple<Arguments::Kept<A>...>, std::tuple<Arguments::Kept<T>...>>,
                      "the event carries other types: see its declaration in Events.h");
    }
    template <class C, class R, class... A>
    static constexpr void CheckCall(R (C::*)(A...) const) {
        Check<A...>();
    }
    template <class C, class R, class... A>
    static constexpr void CheckCall(R (C::*)(A...)) {
        Check<A...>();
    }
};

}  // namespace Varnok
