#include "engine/Jobs/Jobs.h"

#include <condition_variable>
#include <deque>
#include <thread>

#include "engine/Core/Log.h"
#include "engine/Core/MainThread.h"
#include "engine/Jobs/Team.h"

namespace Engine {

constinit thread_local int Jobs::Detail::t_job = 0;
constinit thread_local int Jobs::Detail::t_batch = -1;
constinit std::atomic<int> Jobs::Detail::s_started = 0;

namespace {

using Jobs::Team;

std::unique_ptr<Team>& TheTeam() {
    // Never destroyed: a scheduled job may still run when the program ends.
    static auto* team = new std::unique_ptr<Team>(std::make_unique<Team>(
        std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, Jobs::MostWorkers)));
    return *team;
}

bool s_synchronous = false;
std::chrono::nanoseconds s_leastShared = Jobs::UsualLeastShared;
// Nobody waits for scheduled jobs before the next frame, so they leave the other cores alone for longer.
constexpr int ScheduledPatience = 20;
std::atomic<int> s_scheduled = 0;  // and not ended
thread_local bool t_isScheduler = false;

using Jobs::Detail::s_started;
using Jobs::Detail::t_batch;
using Jobs::Detail::t_job;

constexpr int Scheduled = std::numeric_limits<int>::max();  // in place of a batch's number

// Calls that have to wait for the end of their job.
class OrderedCalls {
public:
    ~OrderedCalls() {
        std::stable_sort(m_calls.begin(), m_calls.end(),
                         [](const auto& a, const auto& b) { return a.first < b.first; });
        for (const auto& [batch, call] : m_calls) Guarded("call in the order of a job", call);
    }
    void Add(int batch, std::function<void()> call) {
        std::lock_guard guard(m_lock);
        m_calls.emplace_back(batch, std::move(call));
    }

private:
    std::mutex m_lock;
    std::vector<std::pair<int, std::function<void()>>> m_calls;
};
thread_local OrderedCalls* t_ordered = nullptr;

struct InBatch {
    InBatch(int job, int batch, OrderedCalls* ordered)
        : OuterJob(std::exchange(t_job, job)),
          OuterBatch(std::exchange(t_batch, batch)),
          OuterOrdered(std::exchange(t_ordered, ordered)) {}
    ~InBatch() {
        t_job = OuterJob;
        t_batch = OuterBatch;
        t_ordered = OuterOrdered;
    }
    int OuterJob, OuterBatch;
    OrderedCalls* OuterOrdered;
};

void AwaitScheduled() {
    for (int left; (left = s_scheduled) != 0;) s_scheduled.wait(left);
}

struct Begun {
    int Batches;
    int Helpers;  // for the rest, each with enough to do
};
// Goes through the batches on this thread until what is left will last long enough to be worth the other cores' time.
Begun Begin(int job, int batches, void (*run)(void*, int), void* function, OrderedCalls& ordered) {
    using Clock = std::chrono::steady_clock;
    const bool alone = batches <= 1 || Jobs::Workers() == 1;
    if (!alone && s_leastShared.count() == 0) return {0, batches};
    const auto leastShared = s_leastShared * (t_batch == Scheduled ? ScheduledPatience : 1);
    const Clock::time_point start = alone ? Clock::time_point() : Clock::now();
    int done = 0;
    // Looking at the clock costs as much as a small batch, so it happens ever less often.
    for (int look = alone ? batches : 1; done < batches; look = std::min(2 * done, batches)) {
        for (; done < look; ++done) {
            const InBatch in(job, done, &ordered);
            run(function, done);
        }
        if (alone) continue;
        // The first batches alone tell too little: they wait for memory.
        const auto spent = Clock::now() - start;
        const auto left = spent * (batches - done) / done;
        if (spent > leastShared / 32 && left > leastShared) return {done, static_cast<int>(2 * left / leastShared)};
    }
    return {done, 0};
}

}  // namespace

void Jobs::SetWorkers(int count) {
    if (!ENGINE_EXPECT(!IsInJob())) return;
    count = std::clamp(count, 1, MostWorkers);
    if (count == Workers()) return;
    AwaitScheduled();
    TheTeam().reset();
    TheTeam() = std::make_unique<Team>(count);
}

void Jobs::SetSynchronous(bool synchronous) {
    s_synchronous = synchronous;
}

void Jobs::SetLeastShared(std::chrono::nanoseconds time) {
    s_leastShared = time;
}

int Jobs::Workers() {
    return TheTeam()->Count();
}
int Jobs::Worker() {
    return t_isScheduler ? MostWorkers : Team::Number();
}
void Jobs::Detail::InOrder(std::function<void()> call) {
    if (t_ordered)
        t_ordered->Add(Batch(), std::move(call));
    else
        call();
}
void Jobs::Post(std::function<void()> call) {
    InOrder([call = std::move(call)]() mutable { MainThread::Post(std::move(call)); });
}

void Jobs::Detail::Run(int batches, void (*run)(void*, int), void* function) {
    const bool withinBatch = IsInJob() && Batch() != Scheduled;
    if (withinBatch) {
        for (int batch = 0; batch < batches; ++batch) run(function, batch);
        return;
    }
    const int job = s_started.fetch_add(1, std::memory_order_relaxed) + 1;
    OrderedCalls ordered;
    const Begun begun = Begin(job, batches, run, function, ordered);
    if (begun.Batches == batches) return;
    TheTeam()->Share(job, begun.Batches, batches, begun.Helpers, [&](int batch) {
        const InBatch in(job, batch, &ordered);
        run(function, batch);
    });
}

struct Jobs::Job::State {
    std::function<void()> Work;
    std::atomic<bool> Done = false;
};

bool Jobs::Job::IsDone() const {
    return !m_state || m_state->Done;
}
void Jobs::Job::Wait() const {
    if (m_state) m_state->Done.wait(false);
}

// The thread on which scheduled jobs run.
class Jobs::Scheduler {
public:
    // Never destroyed: a job may still run when the program ends.
    static Scheduler& The() {
        static auto* scheduler = new Scheduler;
        return *scheduler;
    }
    void Add(std::shared_ptr<Job::State> job) {
        ++s_scheduled;
        {
            std::lock_guard guard(m_lock);
            m_waiting.push_back(std::move(job));
        }
        m_news.notify_one();
    }

private:
    Scheduler() {
        std::thread([this] { Run(); }).detach();
    }
    void Run() {
        t_isScheduler = true;
        for (;;) {
            std::unique_lock guard(m_lock);
            m_news.wait(guard, [this] { return !m_waiting.empty(); });
            const std::shared_ptr<Job::State> job = std::move(m_waiting.front());
            m_waiting.pop_front();
            guard.unlock();
            {
                const InBatch in(0, Scheduled, nullptr);
                Guarded("scheduled job", job->Work);
            }
            job->Work = nullptr;
            job->Done = true;
            job->Done.notify_all();
            --s_scheduled;
            s_scheduled.notify_all();
        }
    }

    std::mutex m_lock;
    std::condition_variable m_news;
    std::deque<std::shared_ptr<Job::State>> m_waiting;
};

Jobs::Job Jobs::Schedule(std::function<void()> work) {
    Job job;
    if (Workers() == 1 || s_synchronous) {
        AwaitScheduled();
        const InBatch in(0, Scheduled, nullptr);
        Guarded("scheduled job", work);
        return job;
    }
    job.m_state = std::make_shared<Job::State>();
    job.m_state->Work = std::move(work);
    Scheduler::The().Add(job.m_state);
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
