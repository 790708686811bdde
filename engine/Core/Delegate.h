#pragma once

#include <algorithm>
#include <concepts>
#include <memory>
#include <typeinfo>
#include <vector>

#include "engine/Core/Log.h"
#include "engine/Core/Ref.h"

namespace Engine {

// Calls a function, a method of an object, or a lambda. Two delegates are equal when they call the same function on the
// same target, so one that is built again removes the first; a lambda that captures equals only its own copies. The
// target stays in memory as long as a delegate to it does, but may have been destroyed when the call comes.
template <class Signature>
class Delegate;

template <class R, class... A>
class Delegate<R(A...)> {
public:
    Delegate() = default;
    Delegate(std::nullptr_t) {}
    Delegate(R (*function)(A...)) {
        if (function) m_call = std::make_shared<FunctionCall>(function);
    }
    // T is a Ref, a std::shared_ptr, or a pointer to a Counted object.
    template <class T, class C, class Result, class... B>
    Delegate(T&& target, Result (C::*method)(B...)) {
        Bind(Holder(std::forward<T>(target)), method);
    }
    template <class T, class C, class Result, class... B>
    Delegate(T&& target, Result (C::*method)(B...) const) {
        Bind(Holder(std::forward<T>(target)), method);
    }
    template <class F>
    requires(!std::is_same_v<std::remove_cvref_t<F>,
                             Delegate> && std::is_invocable_r_v<R, F&, A...> && !std::is_convertible_v<F, R (*)(A...)>)
        Delegate(F&& function)
        : m_call(std::make_shared<LambdaCall<std::remove_cvref_t<F>>>(std::forward<F>(function))) {}
    template <class F>
    requires(
        !std::is_same_v<
            std::remove_cvref_t<F>,
            Delegate> && !std::is_pointer_v<std::remove_cvref_t<F>> && !std::is_function_v<std::remove_cvref_t<F>> && !std::is_null_pointer_v<std::remove_cvref_t<F>> && std::is_convertible_v<F, R (*)(A...)>)
        Delegate(F&& function)
        : Delegate(static_cast<R (*)(A...)>(function)) {}

    explicit operator bool() const { return m_call != nullptr; }
    R operator()(A... arguments) const {
        if (!m_call) throw NullReferenceError("call of an empty delegate");
        const auto keep = m_call;  // the call may replace this delegate
        return keep->Run(std::forward<A>(arguments)...);
    }
    // The same for callers that see to it that this delegate is neither empty nor changed meanwhile.
    R CallKept(A... arguments) const { return m_call->Run(std::forward<A>(arguments)...); }
    friend bool operator==(const Delegate& a, const Delegate& b) {
        return a.m_call == b.m_call || (a.m_call && b.m_call && a.m_call->Same(*b.m_call));
    }

private:
    struct Call {
        virtual ~Call() = default;
        virtual R Run(A... arguments) const = 0;
        virtual bool Same(const Call& other) const = 0;
    };
    struct FunctionCall : Call {
        explicit FunctionCall(R (*function)(A...)) : Function(function) {}
        R Run(A... arguments) const override { return Function(std::forward<A>(arguments)...); }
        bool Same(const Call& other) const override {
            const auto* same = dynamic_cast<const FunctionCall*>(&other);
            return same && same->Function == Function;
        }
        R (*Function)(A...);
    };
    template <class F>
    struct LambdaCall : Call {
        explicit LambdaCall(F function) : Function(std::move(function)) {}
        R Run(A... arguments) const override { return Function(std::forward<A>(arguments)...); }
        bool Same(const Call& other) const override {
            // Functions with slightly other parameters come here too.
            if constexpr (std::equality_comparable<F>) {
                const auto* same = dynamic_cast<const LambdaCall*>(&other);
                return same && same->Function == Function;
            }
            return false;
        }
        mutable F Function;
    };
    template <class H, class M>
    struct MethodCall : Call {
        MethodCall(H target, M method) : Target(std::move(target)), Method(method) {}
        R Run(A... arguments) const override {
            if constexpr (std::is_void_v<R>)
                ((*Target).*Method)(std::forward<A>(arguments)...);
            else
                return ((*Target).*Method)(std::forward<A>(arguments)...);
        }
        bool Same(const Call& other) const override {
            const auto* same = dynamic_cast<const MethodCall*>(&other);
            return same && same->Target == Target && same->Method == Method;
        }
        H Target;
        M Method;
    };

    template <class T>
    static Ref<T> Holder(T* target) {
        return Ref<T>(target);
    }
    template <class T>
    static Ref<T> Holder(const Ref<T>& target) {
        return target;
    }
    template <class T>
    static std::shared_ptr<T> Holder(const std::shared_ptr<T>& target) {
        return target;
    }
    template <class T>
    static bool IsSet(const Ref<T>& target) {
        return target.Get();  // a destroyed target counts
    }
    template <class T>
    static bool IsSet(const std::shared_ptr<T>& target) {
        return target != nullptr;
    }
    template <class H, class M>
    void Bind(H target, M method) {
        if (IsSet(target) && method) m_call = std::make_shared<MethodCall<H, M>>(std::move(target), method);
    }

    std::shared_ptr<const Call> m_call;
};

// A list of delegates in the order of adding, duplicates included. Firing walks the list as it was at that moment, so
// listeners may add, remove and destroy as they like; what one of them throws is logged, and the others still run.
template <class Signature>
class Listeners;

template <class... A>
class Listeners<void(A...)> {
public:
    using Listener = Delegate<void(A...)>;

    void Add(Listener listener) {
        if (listener) Own().push_back(std::move(listener));
    }
    // Removes the last one that is equal.
    bool Remove(const Listener& listener) {
        if (!m_list) return false;
        const auto last = std::find(m_list->rbegin(), m_list->rend(), listener);
        if (last == m_list->rend()) return false;
        const auto index = m_list->rend() - last - 1;
        auto& own = Own();
        own.erase(own.begin() + index);
        return true;
    }
    void Clear() { m_list.reset(); }
    bool IsEmpty() const { return !m_list || m_list->empty(); }
    size_t Count() const { return m_list ? m_list->size() : 0; }

    void Fire(A... arguments) const {
        FireWhile([] { return true; }, arguments...);
    }
    // Stops when the condition no longer holds, such as that the sender still lives.
    template <class F>
    void FireWhile(F&& holds, A... arguments) const {
        const auto list = m_list;
        if (!list) return;
        for (const Listener& listener : *list) {
            if (!holds()) return;
            Guarded("listener", [&] { listener(arguments...); });
        }
    }

private:
    std::vector<Listener>& Own() {
        if (!m_list)
            m_list = std::make_shared<std::vector<Listener>>();
        else if (m_list.use_count() > 1)
            m_list = std::make_shared<std::vector<Listener>>(*m_list);
        return *m_list;
    }
    std::shared_ptr<std::vector<Listener>> m_list;
};

}  // namespace Engine
