/*
 * Runs each task on its own thread and lets it repeat when Update signals a frame. DoTask and
 * EndTask find the component through a weak reference under s_lock; the list of tasks and the
 * flags of each task have locks of their own. A task ends in two steps, Stop and then Join, and
 * the list isn't locked during Join, so a running function can still start or end tasks.
 */
#include "game/Basics/Threads/ThreadController.h"

#include <condition_variable>
#include <thread>

#include "engine/Scene/Scene.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {
namespace {

ENGINE_REGISTER(ThreadController, Engine::Component);

std::mutex s_lock;
Engine::Weak<ThreadController> s_instance;

Engine::Ref<ThreadController> Live() {
    std::lock_guard guard(s_lock);
    Engine::Ref<ThreadController> controller = s_instance.Lock();
    if (!controller) LogManager::Error("ThreadController instance is null!!!");
    return controller;
}

}  // namespace

class ThreadController::ThreadElement {
public:
    static Task Start(Engine::Action<> function) {
        const auto element = std::make_shared<ThreadElement>();
        // The thread's function shares ownership of the element, so the element stays alive while
        // Run uses it, even after the list has dropped it.
        element->m_thread = std::thread([element, function = std::move(function)] { element->Run(function); });
        return element;
    }
    void NextFrame() {
        std::lock_guard guard(m_lock);
        m_isDue = true;
        m_changed.notify_one();
    }
    void Stop() {
        std::lock_guard guard(m_lock);
        m_isRunning = false;
        m_changed.notify_one();
    }
    void Join() {
        // A thread can't join itself. When a function ends its own task, the thread is detached
        // and leaves Run once the function returns.
        if (m_thread.get_id() == std::this_thread::get_id())
            m_thread.detach();
        else if (m_thread.joinable())
            m_thread.join();
    }

private:
    void Run(const Engine::Action<>& function) {
        while (Engine::Guarded("task", function)) {
            // This lock lasts until the end of the pass, so the function runs without it and
            // NextFrame and Stop don't have to wait for the function.
            std::unique_lock guard(m_lock);
            // Signals don't add up: three frames during one long run lead to one further run.
            m_changed.wait_for(guard, std::chrono::milliseconds(100), [&] { return m_isDue || !m_isRunning; });
            if (!m_isRunning) return;
            m_isDue = false;
        }
    }

    std::mutex m_lock;
    std::condition_variable m_changed;
    bool m_isRunning = true, m_isDue = true;
    std::thread m_thread;
};

ThreadController::Task ThreadController::DoTask(Engine::Action<> taskFunc) {
    const auto controller = Live();
    if (!controller) return nullptr;
    // Held until Start returns, so m_thread is set before EndTask or Reset can take the task from
    // the list and join it.
    std::lock_guard guard(controller->m_lock);
    return controller->m_Elements.emplace_back(ThreadElement::Start(std::move(taskFunc)));
}
void ThreadController::EndTask(const Task& task) {
    const auto controller = Live();
    if (!controller || !task) return;
    task->Stop();
    {
        std::lock_guard guard(controller->m_lock);
        // Whoever takes the task out of the list joins it, which keeps two callers from joining
        // the same thread.
        if (std::erase(controller->m_Elements, task) == 0) return;  // Reset waits for it
    }
    task->Join();
}

void ThreadController::Awake() {
    std::lock_guard guard(s_lock);
    s_instance = this;
    Engine::Scenes::Unloaded().Add({this, &ThreadController::EventSceneUnloaded});
}
void ThreadController::Update() {
    std::lock_guard guard(m_lock);
    for (const Task& task : m_Elements) task->NextFrame();
}
void ThreadController::OnDestroy() {
    Engine::Scenes::Unloaded().Remove({this, &ThreadController::EventSceneUnloaded});
    Reset();
}
void ThreadController::Reset() {
    std::vector<Task> ended;
    {
        std::lock_guard guard(m_lock);
        ended.swap(m_Elements);
    }
    // All are told to stop before the first is waited for, so they wind down side by side and not
    // one after another.
    for (const Task& task : ended) task->Stop();
    for (const Task& task : ended) task->Join();
}

}  // namespace Varnok
