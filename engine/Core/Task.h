#pragma once

#include <coroutine>
#include <cstddef>
#include <exception>
#include <functional>
#include <list>
#include <memory>
#include <optional>
#include <vector>

#include "engine/Core/Ref.h"
#include "engine/Core/Time.h"

// Asynchronous methods, on the main thread.
//
//     Task<bool> LoginForm::Enter() {
//         auto reply = SendLogin();          // starts at once
//         auto account = co_await reply;     // waits, if it hasn't ended already
//         if (!*this) co_return false;       // nothing is cancelled: test what may have ended meanwhile
//
// A task runs up to its first real wait within the call, and keeps the object whose method it is. Somebody waits for
// it: a task that is thrown away doesn't compile. Work that may go on alone says so in its return type, FreeTask. An
// error reaches whoever awaits the task; when nobody does, it is logged. Start a task in a statement of its own and
// await it in the next, and write no coroutine as a lambda with captures: GCC 12 destroys some temporaries of a
// co_await twice.
namespace Engine {

template <class T = void>
class Task;

namespace Detail {

// What a task leaves for those who await it.
template <class T>
class TaskState;
template <>
class TaskState<void> {
public:
    TaskState() = default;
    TaskState(const TaskState&) = delete;
    ~TaskState();

    bool IsDone() const { return m_done; }
    void Wait(std::coroutine_handle<> waiter) { m_waiters.push_back(waiter); }
    void Leave(std::coroutine_handle<> waiter) { std::erase(m_waiters, waiter); }
    // Resumes the waiters within this call.
    void Finish();
    void Fail(std::exception_ptr error) { m_error = std::move(error); }
    void Result() {
        m_errorSeen = true;
        if (m_error) std::rethrow_exception(m_error);
    }

private:
    std::vector<std::coroutine_handle<>> m_waiters;
    std::exception_ptr m_error;
    bool m_done = false;
    bool m_errorSeen = false;
};

template <class T>
class TaskState : public TaskState<void> {
public:
    template <class U>
    void Set(U&& value) {
        m_result.emplace(std::forward<U>(value));
    }
    const T& Result() {
        TaskState<void>::Result();
        return *m_result;
    }

private:
    std::optional<T> m_result;
};

// Coroutines that wait are kept in a list, so that those that nothing will ever resume can be freed at exit.
class TaskPromiseBase {
public:
    TaskPromiseBase();
    ~TaskPromiseBase();
    std::suspend_never initial_suspend() noexcept { return {}; }

protected:
    // The first argument of a method's coroutine is the object itself.
    static Ref<const Counted> Keep(const Counted* self) { return self; }
    static Ref<const Counted> Keep(const volatile void*) { return {}; }
    void Register(std::coroutine_handle<> frame);

    Ref<const Counted> m_self;

private:
    std::list<std::coroutine_handle<>>::iterator m_place;
    bool m_registered = false;
};

template <class T>
class TaskPromiseOf : public TaskPromiseBase {
public:
    template <class U>
    void return_value(U&& value) {
        m_state->Set(std::forward<U>(value));
    }

protected:
    std::shared_ptr<TaskState<T>> m_state = std::make_shared<TaskState<T>>();
};
template <>
class TaskPromiseOf<void> : public TaskPromiseBase {
public:
    void return_void() {}

protected:
    std::shared_ptr<TaskState<void>> m_state = std::make_shared<TaskState<void>>();
};

template <class T>
class TaskPromise : public TaskPromiseOf<T> {
public:
    TaskPromise() = default;
    template <class First, class... Rest>
    explicit TaskPromise(First&& first, Rest&&...) {
        this->m_self = TaskPromiseBase::Keep(&first);
    }

    Task<T> get_return_object() {
        this->Register(std::coroutine_handle<TaskPromise>::from_promise(*this));
        return Task<T>(this->m_state);
    }
    void unhandled_exception() { this->m_state->Fail(std::current_exception()); }

    // The coroutine's locals go before its waiters run.
    struct Final {
        bool await_ready() noexcept { return false; }
        void await_suspend(std::coroutine_handle<TaskPromise> frame) noexcept {
            const auto state = frame.promise().m_state;
            frame.destroy();
            state->Finish();
        }
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }
};

}  // namespace Detail

template <class T>
class [[nodiscard]] Task {
public:
    using promise_type = Detail::TaskPromise<T>;

    // Whoever only waits for the end takes any task.
    template <class U>
    requires(std::is_void_v<T> && !std::is_void_v<U>) Task(const Task<U>& work) : m_state(work.m_state) {}

    // A task that has ended already.
    template <class U = T>
    requires(
        !std::is_void_v<T> && std::is_convertible_v<U, T> && !std::is_same_v<std::remove_cvref_t<U>, Task>) static Task
        From(U&& result) {
        auto state = std::make_shared<Detail::TaskState<T>>();
        state->Set(std::forward<U>(result));
        state->Finish();
        return Task(state);
    }

    static Task Done() requires std::is_void_v<T> {
        auto state = std::make_shared<Detail::TaskState<T>>();
        state->Finish();
        return Task(state);
    }

    bool IsDone() const { return m_state->IsDone(); }
    // Of a task that has ended; throws what it threw.
    decltype(auto) Result() const { return m_state->Result(); }

    struct Awaiter {
        explicit Awaiter(std::shared_ptr<Detail::TaskState<T>> state) : State(std::move(state)) {}
        Awaiter(const Awaiter&) = delete;
        ~Awaiter() { State->Leave(Waiter); }  // whoever is freed while he waits isn't resumed
        bool await_ready() const { return State->IsDone(); }
        void await_suspend(std::coroutine_handle<> waiter) { State->Wait(Waiter = waiter); }
        T await_resume() { return State->Result(); }
        std::shared_ptr<Detail::TaskState<T>> State;
        std::coroutine_handle<> Waiter;
    };
    Awaiter operator co_await() const { return Awaiter(m_state); }

private:
    friend class Detail::TaskPromise<T>;
    template <class U>
    friend class Task;
    template <class U>
    friend class Completion;
    explicit Task(std::shared_ptr<Detail::TaskState<T>> state) : m_state(std::move(state)) {}
    std::shared_ptr<Detail::TaskState<T>> m_state;
};

template <class T>
inline constexpr bool IsTask = false;
template <class T>
inline constexpr bool IsTask<Task<T>> = true;

// A task whose work may go on alone, such as filling a list. It can be awaited like any other.
template <class T = void>
class FreeTask : public Task<T> {
public:
    FreeTask(Task<T> work) : Task<T>(std::move(work)) {}
};

// What buttons, timers and news call. It takes no function that returns a Task: nobody would wait for it.
template <class... A>
class Action : public std::function<void(A...)> {
public:
    Action() = default;
    Action(std::nullptr_t) {}
    template <class F>
    requires(!std::is_base_of_v<Action, F> && std::is_invocable_v<F&, A...> && !IsTask<std::invoke_result_t<F&, A...>>)
        Action(F function)
        : std::function<void(A...)>(std::move(function)) {}

    // An empty one does nothing, also after it has become a plain std::function, which never counts as empty then.
    void operator()(A... args) const {
        if (*this) std::function<void(A...)>::operator()(std::forward<A>(args)...);
    }
};

// A task that is ended from outside: settled once, later settlements are ignored. Whoever awaits it goes on within the
// settling call. Copies settle the same task.
template <class T = void>
class Completion {
public:
    Task<T> Wait() const { return Task<T>(m_state); }
    bool IsSettled() const { return m_state->IsDone(); }

    template <class... U>
    requires(sizeof...(U) == (std::is_void_v<T> ? 0 : 1)) bool Settle(U&&... result) const {
        if (m_state->IsDone()) return false;
        const auto state = m_state;
        if constexpr (!std::is_void_v<T>) state->Set(std::forward<U>(result)...);
        state->Finish();
        return true;
    }
    bool Fail(std::exception_ptr error) const {
        if (m_state->IsDone()) return false;
        const auto state = m_state;
        state->Fail(std::move(error));
        state->Finish();
        return true;
    }

private:
    std::shared_ptr<Detail::TaskState<T>> m_state = std::make_shared<Detail::TaskState<T>>();
};

// Lets tasks through one after the other, in the order of asking.
class AsyncLock {
public:
    // Hold the result for as long as the others shall wait.
    class Guard {
    public:
        explicit Guard(AsyncLock* lock) : m_lock(lock, [](AsyncLock* held) { held->Leave(); }) {}

    private:
        std::shared_ptr<AsyncLock> m_lock;
    };
    Task<Guard> Enter();

private:
    void Leave();
    std::vector<Completion<Guard>> m_waiting;
    bool m_held = false;
};

namespace Tasks {

// Real time, whatever the game's time does. Resumes at the start of a frame; 0 resumes at the next one.
Task<> Delay(WaitTime milliseconds);

// For what nobody tells: asks now, and then at the start of each frame.
//
//     const auto closed = Tasks::Until([] { return !VKUIManager::Has<ShopUIForm>(); });
//     co_await closed;
Task<> Until(std::function<bool()> condition);

// Resumes the delays that are due; the frame loop calls this.
void RunDue();

size_t WaitingCount();
// Frees every coroutine that still waits, with all it holds. At exit, and between tests.
void ReleaseWaiting();

}  // namespace Tasks
}  // namespace Engine
