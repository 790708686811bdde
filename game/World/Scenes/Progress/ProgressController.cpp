/*
 * Runs a list of steps one after the other, with m_Current as the index of the step at work and
 * m_Dirty as the sign that it may begin. ProgressOn or Step sets the sign, the next Update takes
 * it, moves the bar and calls the step, whose owner then calls Step again. After the last step the
 * index returns to 0 and the finish function is posted.
 */
#include "game/World/Scenes/Progress/ProgressController.h"

#include "engine/Core/MainThread.h"
#include "game/World/Scenes/Progress/ProgressManager.h"

namespace Varnok {

ENGINE_REGISTER(ProgressController, Engine::Component);
ENGINE_REGISTER(ProgressFinishHider, Engine::Component);

void ProgressController::Exit() {
    Clear();
    m_Finish = nullptr;
}

void ProgressController::Clear() {
    // The finish function stays registered; Exit drops it as well.
    m_FuncList.clear();
    m_Current = 0;
    m_Dirty = false;
}

void ProgressController::Register(ProgressFunc func) {
    if (!func) return LogManager::Error("ProgressController register a null function!");
    m_FuncList.push_back(std::move(func));
}

void ProgressController::Unregister(const ProgressFunc& func) {
    // Removes every equal entry, so a step that was registered twice is gone altogether.
    if (func) std::erase(m_FuncList, func);
}

void ProgressController::UnregisterFinish(const ProgressFinish& func) {
    if (func && m_Finish == func) m_Finish = nullptr;
}

void ProgressController::Update() {
    // The sign is taken down before the step is called. A step that is done at once may therefore
    // call Step from within, and the next one begins a frame later.
    if (!std::exchange(m_Dirty, false) || m_Current >= StepCount()) return;
    ProgressManager::ProgressUpdate(m_Current + 1, StepCount(), ProgressManager::Source::Step);
    // A copy, since the step may change the list while it runs.
    const ProgressFunc func = m_FuncList[static_cast<size_t>(m_Current)];
    try {
        func(m_Current + 1, StepCount());
    } catch (const std::exception& error) {
        LogManager::FormatError("ProgressController call func( {0} ) exception: {1}", m_Current, error.what());
    }
}

void ProgressController::SceneProgressEnd() {
    // With an empty list, Step raises the index to 1, which is not below 0, and goes straight to
    // the finish with a total of 0.
    if (m_FuncList.empty()) Step();
}

void ProgressController::Step() {
    if (++m_Current < StepCount()) {
        m_Dirty = true;
        return;
    }
    m_Current = 0;
    // A total below 1 tells the bar to jump to its end.
    ProgressManager::ProgressUpdate(StepCount(), -1, ProgressManager::Source::Step);
    // The function and the count are copied now, so clearing the list before the call runs changes
    // neither.
    if (m_Finish) Engine::MainThread::Post([finish = m_Finish, total = StepCount()] { finish(total); });
}

void ProgressFinishHider::Awake() {
    if (!m_Hider) m_Hider = &Object();
    if (const auto controller = ProgressController::Instance())
        controller->RegisterFinish({this, &ProgressFinishHider::Hide});
}

void ProgressFinishHider::OnDestroy() {
    if (const auto controller = ProgressController::Instance())
        controller->UnregisterFinish({this, &ProgressFinishHider::Hide});
}

void ProgressFinishHider::Hide(int32_t total) {
    if (!m_Hider) return;
    m_Hider->SetActive(false);
    LogManager::FormatInfo("Overall ProgressFinishHider: {0}", total);
}

}  // namespace Varnok
