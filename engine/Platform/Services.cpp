/*
 * Records calls to services and passes each one to the provider registered for its service and
 * method, if there is one. Call copies the provision under s_lock and hands it to Workers, which
 * posts it to the main thread or starts a thread that first waits out the delay. s_lock guards the
 * record and the providers, while Workers has a lock of its own for its threads.
 */
#include "engine/Platform/Services.h"

#include <condition_variable>
#include <deque>
#include <thread>

#include "engine/Core/Log.h"
#include "engine/Core/MainThread.h"

namespace Engine {
namespace {

constexpr size_t MostRecorded = 256;

struct Provision {
    Services::Provider Provider;
    Services::Timing Timing;
};

// Runs providers that answer late or on another thread.
class Workers {
public:
    ~Workers() { Stop(); }

    void Start(ServiceCall call, Provision provision) {
        const Services::Timing timing = provision.Timing;
        const auto provide = [=, call = std::move(call), provider = std::move(provision.Provider)] {
            for (int i = 0; i < timing.Times; ++i) Guarded("service", [&] { provider(call); });
        };
        if (!timing.OnOtherThread && timing.Delay.count() == 0) return MainThread::Post(provide);
        std::lock_guard guard(m_lock);
        // The thread remembers the round in which it was started. When Stop raises m_round from 0
        // to 1, a waiting thread of round 0 wakes and leaves without calling its provider.
        m_threads.emplace_back([=, this, round = m_round] {
            {
                std::unique_lock lock(m_lock);
                if (m_stopped.wait_for(lock, timing.Delay, [&] { return m_round != round; })) return;
            }
            timing.OnOtherThread ? provide() : MainThread::Post(provide);
        });
    }

    void Stop() {
        std::vector<std::thread> threads;
        {
            std::lock_guard guard(m_lock);
            ++m_round;
            threads.swap(m_threads);
        }
        m_stopped.notify_all();
        // Joined without the lock, which a waking thread has to take again. A provider already
        // running on a worker is waited for, so it must not get here itself.
        for (std::thread& thread : threads) thread.join();
    }

private:
    std::mutex m_lock;
    std::condition_variable m_stopped;
    int m_round = 0;
    std::vector<std::thread> m_threads;
};

std::mutex s_lock;
std::deque<ServiceCall> s_recorded;
std::map<std::pair<Service, std::string>, Provision> s_providers;

Workers& TheWorkers() {
    static Workers workers;  // made at first use, so it ends before what its threads need
    return workers;
}

}  // namespace

bool Services::Call(ServiceCall call) {
    Provision provision;
    {
        std::lock_guard guard(s_lock);
        s_recorded.push_back({call.To, call.Method, call.Arguments});
        // The 257th call pushes out the oldest. Calls that nobody provides are recorded too.
        if (s_recorded.size() > MostRecorded) s_recorded.pop_front();
        const auto found = s_providers.find({call.To, call.Method});
        if (found == s_providers.end()) return false;
        provision = found->second;
    }
    TheWorkers().Start(std::move(call), provision);
    return true;
}

bool Services::IsProvided(Service service, const std::string& method) {
    std::lock_guard guard(s_lock);
    return s_providers.contains({service, method});
}

void Services::Provide(Service service, const std::string& method, Provider provider, Timing timing) {
    std::lock_guard guard(s_lock);
    s_providers[{service, method}] = {std::move(provider), timing};
}

std::vector<ServiceCall> Services::Recorded() {
    std::lock_guard guard(s_lock);
    return {s_recorded.begin(), s_recorded.end()};
}

void Services::Reset() {
    // Comes before s_lock is taken: a provider on a worker thread may be waiting for that lock in
    // Call, and joining its thread would then never end.
    TheWorkers().Stop();
    std::lock_guard guard(s_lock);
    s_recorded.clear();
    s_providers.clear();
}

}  // namespace Engine
