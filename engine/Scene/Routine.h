#pragma once

#include <coroutine>
#include <functional>
#include <memory>
#include <string>

#include "engine/Core/Ref.h"

namespace Engine {

class Component;
struct RunningRoutine;

// What a routine waits for before it goes on.
struct Wait {
    enum class Kind { Frame, GameSeconds, RealSeconds, Until, EndOfFrame, FixedStep };
    Kind What = Kind::Frame;
    double Seconds = 0;
    std::function<bool()> Condition;

    static Wait Frame() { return {}; }
    static Wait ForSeconds(double seconds) { return {Kind::GameSeconds, seconds, {}}; }
    static Wait ForRealSeconds(double seconds) { return {Kind::RealSeconds, seconds, {}}; }
    static Wait Until(std::function<bool()> condition) { return {Kind::Until, 0, std::move(condition)}; }
    static Wait EndOfFrame() { return {Kind::EndOfFrame, 0, {}}; }
    static Wait FixedStep() { return {Kind::FixedStep, 0, {}}; }
};

// A method that runs in steps over several frames:
//     Routine Door::Open() {
//         for (int i = 0; i < 10; ++i) { Move(); co_yield Wait::Frame(); }
//     }
// Component::StartRoutine runs it up to the first wait at once.
class Routine {
public:
    class promise_type {
    public:
        promise_type() = default;
        template <class First, class... Rest>
        explicit promise_type(First&& first, Rest&&...) {
            m_self = Keep(&first);
        }
        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        std::suspend_always yield_value(Wait wait) {
            Next = std::move(wait);
            return {};
        }
        void return_void() {}
        void unhandled_exception() { throw; }
        Wait Next;

    private:
        static Ref<const Counted> Keep(const Counted* self) { return self; }
        static Ref<const Counted> Keep(const volatile void*) { return {}; }
        Ref<const Counted> m_self;
    };

    Routine(Routine&& other) noexcept : m_frame(std::exchange(other.m_frame, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(m_frame, other.m_frame);
        return *this;
    }
    ~Routine() {
        if (m_frame) m_frame.destroy();
    }

    // Runs up to the next wait; false when the routine has ended. An error ends it and comes out here.
    bool Step() {
        m_frame.resume();
        return !m_frame.done();
    }
    const Wait& Next() const { return m_frame.promise().Next; }

private:
    explicit Routine(std::coroutine_handle<promise_type> frame) : m_frame(frame) {}
    std::coroutine_handle<promise_type> m_frame;
};

// Refers to a running routine.
class RoutineHandle {
public:
    RoutineHandle() = default;
    bool IsRunning() const;
    void Stop();

private:
    friend class Routines;
    explicit RoutineHandle(std::weak_ptr<RunningRoutine> running) : m_running(std::move(running)) {}
    std::weak_ptr<RunningRoutine> m_running;
};

// The routines of all hosts; the frame loop steps them.
class Routines {
public:
    static RoutineHandle Start(Component& host, Routine routine, std::string name);
    static void Stop(const Component& host, std::string_view name);
    static void StopAll(const Component& host);

    // A host that survives scene loads, for code without an object of its own.
    static Component& Host();

    static void RunFrame();
    static void RunFixedStep();
    static void RunEndOfFrame();
};

}  // namespace Engine
