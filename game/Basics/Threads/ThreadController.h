#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "engine/Core/Task.h"
#include "engine/Scene/Component.h"

namespace Varnok {

// Repeats tasks on threads of their own, about once in a frame. Its tasks end with any scene.
class ThreadController : public Engine::Component {
public:
    class ThreadElement;
    using Task = std::shared_ptr<ThreadElement>;

    // Runs the function at once and then after each frame, or every 0.1 s when frames take longer. Null when there is
    // no controller. Whatever the function throws is logged and ends the task. From any thread.
    static Task DoTask(Engine::Action<> taskFunc);
    // Returns when the function no longer runs, unless the function itself calls this.
    static void EndTask(const Task& task);

    void Awake() override;
    void Update() override;
    void OnDestroy() override;
    void OnApplicationQuit() override { Reset(); }
    void EventSceneUnloaded(const std::string& /*name*/) { Reset(); }
    void Reset();  // ends all tasks

private:
    std::mutex m_lock;
    std::vector<Task> m_Elements;
};

}  // namespace Varnok
