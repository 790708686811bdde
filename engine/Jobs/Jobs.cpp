#include "engine/Jobs/Jobs.h"

#include <tbb/global_control.h>
#include <tbb/parallel_for.h>
#include <tbb/task_arena.h>

#include <thread>

#include "engine/Core/Log.h"
#include "engine/Core/MainThread.h"

namespace Engine {

constinit thread_local int Jobs::Detail::t_batch = -1;
constinit std::atomic<int> Jobs::Detail::s_started = 0;

namespace {

struct Team {
    explicit Team(int count)
        : Count(count), Limit(tbb::global_control::max_allowed_parallelism, size_t(count)), Arena(count) {}
    int Count;
    tbb::global_control Limit;
    tbb::task_arena Arena;
};

std::unique_ptr<Team>& TheTeam() {
    // Never destroyed: a scheduled job may still run when the program ends.
    static auto* team = new std::unique_ptr<Team>(std::make_unique<Team>(
        std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, Jobs::MostWorkers)));
    return *team;
}

bool s_synchronous = false;
std::atomic<int> s_scheduled = 0;  // and not ended

using Jobs::Detail::s_started;
using Jobs::Detail::t_batch;

constexpr int Scheduled = std::numeric_limits<int>::max();  // in place of a batch's number

// What the batches of a job post, kept by worker until the job ends.
struct PostedCalls {
    struct Call {
        int Batch;
        std::function<void()> Function;
    };
    std::array<std::vector<Call>, Jobs::MostWorkers> ByWorker;

    ~PostedCalls() {
        std::vector<Call> calls;
        for (auto& some : ByWorker) std::move(some.begin(), some.end(), std::back_inserter(calls));
        std::stable_sort(calls.begin(), calls.end(), [](const Call& a, const Call& b) { return a.Batch < b.Batch; });
        for (Call& call : calls) MainThread::Post(std::move(call.Function));
    }
};
thread_local PostedCalls* t_posted = nullptr;

struct InBatch {
    explicit InBatch(int batch, PostedCalls* posted = nullptr)
        : Outer(std::exchange(t_batch, batch)), OuterPosted(std::exchange(t_posted, posted)) {}
    ~InBatch() {
        t_batch = Outer;
        t_posted = OuterPosted;
    }
    int Outer;
    PostedCalls* OuterPosted;
};

}  // namespace

void Jobs::SetWorkers(int count) {
    if (!ENGINE_EXPECT(!IsInJob())) return;
    count = std::clamp(count, 1, MostWorkers);
    if (count == Workers()) return;
    for (int left; (left = s_scheduled) != 0;) s_scheduled.wait(left);
    TheTeam().reset();
    TheTeam() = std::make_unique<Team>(count);
}

void Jobs::SetSynchronous(bool synchronous) {
    s_synchronous = synchronous;
}

int Jobs::Workers() {
    return TheTeam()->Count;
}
int Jobs::Worker() {
    return std::max(tbb::this_task_arena::current_thread_index(), 0);
}
void Jobs::Post(std::function<void()> call) {
    if (t_posted)
        t_posted->ByWorker[static_cast<size_t>(Worker())].push_back({Batch(), std::move(call)});
    else
        MainThread::Post(std::move(call));
}

void Jobs::Detail::Run(int batches, void (*run)(void*, int), void* function) {
    const bool withinBatch = IsInJob() && Batch() != Scheduled;
    if (withinBatch) {
        for (int batch = 0; batch < batches; ++batch) run(function, batch);
        return;
    }
    s_started.fetch_add(1, std::memory_order_relaxed);
    if (batches <= 1 || Workers() == 1) {
        for (int batch = 0; batch < batches; ++batch) {
            const InBatch in(batch);
            run(function, batch);
        }
        return;
    }
    PostedCalls posted;
    // Isolated: a thread that waits for these batches takes up no other work, which might be long.
    TheTeam()->Arena.execute([&] {
        tbb::this_task_arena::isolate([&] {
            tbb::parallel_for(0, batches, [&](int batch) {
                const InBatch in(batch, &posted);
                run(function, batch);
            });
        });
    });
}

struct Jobs::Job::State {
    std::mutex Lock;
    std::atomic<bool> Done = false;
    std::vector<std::function<void()>> Next;

    void Finish() {
        std::vector<std::function<void()>> next;
        {
            std::lock_guard guard(Lock);
            Done = true;
            next.swap(Next);
        }
        Done.notify_all();
        for (auto& start : next) start();
    }
};

bool Jobs::Job::IsDone() const {
    return !m_state || m_state->Done;
}
void Jobs::Job::Wait() const {
    if (m_state) m_state->Done.wait(false);
}

Jobs::Job Jobs::Schedule(std::function<void()> work, const Job& after) {
    Job job;
    if (Workers() == 1 || s_synchronous) {
        after.Wait();
        const InBatch in(Scheduled);
        Guarded("scheduled job", work);
        return job;
    }
    job.m_state = std::make_shared<Job::State>();
    ++s_scheduled;
    auto start = [state = job.m_state, work = std::move(work)] {
        TheTeam()->Arena.enqueue([state, work] {
            {
                const InBatch in(Scheduled);
                Guarded("scheduled job", work);
            }
            state->Finish();
            --s_scheduled;
            s_scheduled.notify_all();
        });
    };
    if (after.m_state) {
        std::unique_lock guard(after.m_state->Lock);
        if (!after.m_state->Done) {
            after.m_state->Next.push_back(std::move(start));
            return job;
        }
    }
    start();
    return job;
}

XorShift32 Jobs::RandomFor(uint32_t seed, int item) {
    // Mixed, since neighbouring seeds would give neighbouring first numbers.
    uint32_t mixed = seed + static_cast<uint32_t>(item) * 0x9E3779B9u;
    mixed = (mixed ^ (mixed >> 16)) * 0x85EBCA6Bu;
    mixed = (mixed ^ (mixed >> 13)) * 0xC2B2AE35u;
    return XorShift32(mixed ^ (mixed >> 16));
}

}  // namespace Engine
