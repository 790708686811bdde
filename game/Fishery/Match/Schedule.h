#pragma once

#include <vector>

#include "engine/Core/Task.h"
#include "engine/Core/Time.h"

namespace Varnok {

// What shall happen later in a match, in seconds of real time. What is left at its end is forgotten.
class Schedule {
public:
    void After(double seconds, Engine::Action<> action) {
        m_plans.push_back({Engine::Time::Real() + seconds, std::move(action)});
    }
    void Tick() {
        const double now = Engine::Time::Real();
        const auto due = std::ranges::stable_partition(m_plans, [now](const Plan& plan) { return now < plan.At; });
        const std::vector<Plan> happens(due.begin(), due.end());  // which may plan more
        m_plans.erase(due.begin(), due.end());
        for (const Plan& plan : happens) plan.Action();
    }
    void Clear() { m_plans.clear(); }

private:
    struct Plan {
        double At;
        Engine::Action<> Action;
    };
    std::vector<Plan> m_plans;
};

}  // namespace Varnok
