/*
 * Spreads the batches of a job over the calling thread and helper threads that sleep in between.
 * Share keeps a Work on its stack and asks idle helpers to join; they and the caller draw batch
 * numbers from one counter until none is left. A helper's State carries the whole agreement: Idle,
 * Asking, the job's number, its negative while at work, then Idle again.
 */
#include "engine/Jobs/Team.h"

#include <algorithm>
#include <exception>
#include <limits>
#include <mutex>
#include <system_error>

namespace Engine::Jobs {
namespace {
thread_local int t_number = 0;
}

struct Team::Work {
    const std::function<void(int)>& Run;
    const int End;
    std::atomic<int> Next;
    std::once_flag Failed{};
    std::exception_ptr Fault = nullptr;  // the first

    void Take() {
        try {
            // Each number is drawn by one thread only. With End at 8, whoever draws 8 or more
            // stops.
            for (int batch; (batch = Next.fetch_add(1, std::memory_order_relaxed)) < End;) Run(batch);
        } catch (...) {
            // Batches that have begun go on, but nobody draws a number below End any more.
            Next = End;
            std::call_once(Failed, [this] { Fault = std::current_exception(); });
        }
    }
};

struct Team::Helper {
    // A job's number asks for help, its negative says that help is at work.
    static constexpr int Idle = 0, Asking = std::numeric_limits<int>::min(), Leave = std::numeric_limits<int>::max();
    std::atomic<int> State = Idle;
    Work* Wanted = nullptr;
    std::thread Thread;  // begins when it is first needed

    bool Ask(int job, Work& work, int number) {
        int idle = Idle;
        // Claims the helper before Wanted is touched, since two threads may be sharing jobs at
        // once.
        if (!State.compare_exchange_strong(idle, Asking)) return false;
        // The job is named last: from then on somebody else may ask.
        if (!Begin(number)) {
            State = Idle;
            return false;
        }
        Wanted = &work;
        State = job;
        State.notify_one();
        return true;
    }
    bool Begin(int number) {
        try {
            if (!Thread.joinable()) Thread = std::thread([this, number] { Help(number); });
            return true;
        } catch (const std::system_error&) {  // the machine has no thread left
            return false;
        }
    }
    // Whoever hasn't begun needn't any more.
    void Release(int job) {
        // The request can be taken back only while the helper hasn't answered it. Otherwise the
        // wait lasts until State is no longer -job.
        if (int asked = job; State.compare_exchange_strong(asked, Idle)) return;
        State.wait(-job);
    }
    void Help(int number) {
        t_number = number;
        for (int state; (state = State) != Leave;) {
            if (state == Idle || state == Asking)
                State.wait(state);
            else if (State.compare_exchange_strong(state, -state)) {
                Wanted->Take();
                // From here on Share may return and its Work be gone, so Wanted must not be used
                // after this.
                State = Idle;
                State.notify_all();
            }
        }
    }
};

Team::Team(int count) {
    for (int i = 1; i < count; ++i) m_helpers.push_back(std::make_unique<Helper>());
}

Team::~Team() {
    for (const auto& helper : m_helpers) {
        // No Share may be running now: a helper at work would overwrite Leave with Idle, and the
        // join would never end.
        helper->State = Helper::Leave;
        helper->State.notify_all();
        if (helper->Thread.joinable()) helper->Thread.join();
    }
}

int Team::Number() {
    return t_number;
}

void Team::Share(int job, int first, int end, int helpers, const std::function<void(int)>& run) {
    Work work{run, end, first};
    std::vector<Helper*> asked;
    // This thread takes batches too, so 3 batches need at most 2 helpers.
    helpers = std::min(helpers, end - first - 1);
    for (size_t i = 0; i < m_helpers.size() && static_cast<int>(asked.size()) < helpers; ++i)
        if (m_helpers[i]->Ask(job, work, static_cast<int>(i) + 1)) asked.push_back(m_helpers[i].get());
    work.Take();
    // Comes before the exception is passed on, because the helpers use work and run, which end
    // with this call.
    for (Helper* helper : asked) helper->Release(job);
    if (work.Fault) std::rethrow_exception(work.Fault);
}

}  // namespace Engine::Jobs
