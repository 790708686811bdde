#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>
#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/Core/Random.h"

// Work that is split over the processor's cores. Results never depend on the number of workers, as long as a job writes
// only to what its own batch covers.
namespace Engine::Jobs {

inline constexpr int MostWorkers = 64;
inline constexpr int MostThreads = MostWorkers + 1;  // the workers, and the one for scheduled jobs

// The main thread is one of the workers. With 1 everything runs on it, at the moment it is asked for.
void SetWorkers(int count);
int Workers();
// Whether scheduled jobs, too, end at once: then no result depends on how fast the machine is.
void SetSynchronous(bool synchronous);
// Batches are shared out only while what is left of them will last longer than this: to wake the other cores and to
// gather them again takes time and battery. With 0 everything is shared, for tests.
inline constexpr std::chrono::microseconds UsualLeastShared{200};
void SetLeastShared(std::chrono::nanoseconds time);

// Below MostThreads; the thread that runs this, for scratch memory.
int Worker();

namespace Detail {
extern constinit thread_local int t_job, t_batch;
extern constinit std::atomic<int> s_started;
void Run(int batches, void (*run)(void* function, int batch), void* function);
void InOrder(std::function<void()> call);
}  // namespace Detail

// The batch that runs on this thread, or -1.
inline int Batch() {
    return Detail::t_batch;
}
// True within a batch or a scheduled job.
inline bool IsInJob() {
    return Batch() >= 0;
}
// The number of the job whose batch runs on this thread; outside of batches, of the last one that began.
inline int Number() {
    return Batch() >= 0 ? Detail::t_job : Detail::s_started.load(std::memory_order_relaxed);
}

// Makes a call at once, or, from a job's batch, when the job ends: in the order of the batches, so that nothing depends
// on which worker was faster. Whatever takes things from jobs into a list of its own does it so.
template <class F>
void InOrder(F&& call) {
    if (IsInJob())
        Detail::InOrder(std::forward<F>(call));
    else
        call();
}
// Hands a call to the main thread in this order, for the start of the next frame.
void Post(std::function<void()> call);

// Calls function(batch) for each from 0 to batches - 1, and returns when all have ended. An exception ends the call
// after the batches that had begun. Within a job the batches run one after the other.
template <class F>
void ForBatches(int batches, F&& function) {
    using Function = std::remove_reference_t<F>;
    Detail::Run(
        batches, [](void* f, int batch) { (*static_cast<Function*>(f))(batch); },
        const_cast<void*>(static_cast<const void*>(&function)));
}

// Calls function(index) for each index from 0 to count - 1, `batchSize` of them at a time in order.
template <class F>
void For(int count, int batchSize, F&& function) {
    ForBatches((count + batchSize - 1) / batchSize, [&](int batch) {
        const int end = batchSize * (batch + 1) < count ? batchSize * (batch + 1) : count;
        for (int i = batchSize * batch; i < end; ++i) function(i);
    });
}

// One T per worker, kept between jobs.
template <class T>
class Scratch {
public:
    T& Mine() { return m_values[static_cast<size_t>(Worker())].Value; }

private:
    struct alignas(64) Slot {
        T Value{};
    };
    std::vector<Slot> m_values = std::vector<Slot>(MostThreads);
};

class Scheduler;

// Work that goes on over several frames. It sees nothing but what it was given: the world moves on meanwhile. All such
// jobs run one after the other on a thread of their own, which costs less battery than many that wait for each other; a
// job's batches are shared out only when they would take a good part of a frame. With one worker it has ended when
// Schedule returns.
class Job {
public:
    Job() = default;
    bool IsDone() const;  // true for no job
    void Wait() const;

private:
    friend class Scheduler;
    friend Job Schedule(std::function<void()>);
    struct State;
    std::shared_ptr<State> m_state;
};
// Starts when those scheduled before have ended, failed or not. Errors are logged.
Job Schedule(std::function<void()> work);

// Random numbers for one item of a job: the same whichever worker takes it.
XorShift32 RandomFor(uint32_t seed, int item);

}  // namespace Engine::Jobs
