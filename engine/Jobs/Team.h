#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <thread>
#include <vector>

namespace Engine::Jobs {

// The threads that help with a frame's jobs. They sleep as soon as a job has no batch left: it lasts a fraction of a
// millisecond, and to stay awake for the next one costs more battery than it saves time.
class Team {
public:
    explicit Team(int count);  // the caller of Share included
    ~Team();
    Team(const Team&) = delete;

    int Count() const { return static_cast<int>(m_helpers.size()) + 1; }
    // Calls run(batch) for each from first to end - 1, on this thread and on as many as `helpers` others, and returns
    // when all have ended. After an exception no further batch begins. No two jobs have the same number.
    void Share(int job, int first, int end, int helpers, const std::function<void(int batch)>& run);

    // Of the member that runs this; 0 for everybody else.
    static int Number();

private:
    struct Work;
    struct Helper;
    std::vector<std::unique_ptr<Helper>> m_helpers;
};

}  // namespace Engine::Jobs
