/*
 * Keeps one start-up progress in static fields and passes it to the display that is registered.
 * ProgressUpdate sets the target, and Advance, called by it and by every Update, brings the
 * current value closer and shows it. Displays join in Awake and leave in OnDestroy; there is room
 * for one, so a later one takes the place of the one before. The closing calls jump to full and
 * post what follows to the main thread, so that the full bar is seen first.
 */
#include "game/World/Scenes/Progress/ProgressAssistant.h"

#include "engine/Core/MainThread.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

ENGINE_REGISTER(ProgressAssistant, Engine::Component);
ENGINE_REGISTER(LoadingProgress, Engine::Component);
ENGINE_REGISTER(UIInitialProgressLoader, Engine::Component);

namespace {

// From empty to full this takes about 100 steps.
constexpr float StepOfAFrame = 0.01f;

// Registers delegates that point at the display itself, so it has to leave before it is destroyed.
template <class T>
void Join(T& display) {
    ProgressAssistant::Register(ProgressAssistant::ProgressFunc(&display, &T::ShowProgress));
    ProgressAssistant::Register(ProgressAssistant::ProgressHide(&display, &T::Hide));
}
template <class T>
void Leave(T& display) {
    // Builds delegates equal to those of Join. If another display has registered since, they no
    // longer match and its registration stays.
    ProgressAssistant::Unregister(ProgressAssistant::ProgressFunc(&display, &T::ShowProgress));
    ProgressAssistant::Unregister(ProgressAssistant::ProgressHide(&display, &T::Hide));
}

}  // namespace

void ProgressAssistant::ResetProgress() {
    ms_Current = ms_RealProgress = 0;
    Show();
}

void ProgressAssistant::ProgressUpdate(int32_t progress) {
    // Whole numbers are percent: 50 becomes 0.5. The type of the argument decides, so 1 means one
    // percent and 1.0f means full.
    ProgressUpdate(static_cast<float>(progress) * 0.01f);
}
void ProgressAssistant::ProgressUpdate(float progress) {
    ms_RealProgress = std::clamp(progress, 0.0f, 1.0f);
    Advance();
}

void ProgressAssistant::Advance() {
    // A target below the current value leaves the display where it is until the target overtakes
    // it.
    if (ms_Current >= ms_RealProgress) return;
    ms_Current = std::clamp(ms_Current + StepOfAFrame, 0.0f, 1.0f);
    Show();
}

void ProgressAssistant::ProgressRollback() {
    ShowFull();
    Engine::MainThread::Post(&ProgressAssistant::ResetProgress);
}

void ProgressAssistant::ProgressFinished(const Engine::Action<>& finished) {
    ShowFull();
    if (finished) Engine::MainThread::Post(finished);
}

void ProgressAssistant::ImmediateHide(const Engine::Action<>& hidden) {
    ShowFull();
    Engine::MainThread::Post([hidden] {
        // Looked up when the posted call runs, so a display that has left in the meantime is not
        // called.
        if (ms_HideFunc) ms_HideFunc();
        if (hidden) hidden();
    });
}

void ProgressAssistant::Clear() {
    // Before the reset, so that the old display is not set back to empty.
    Forget();
    ResetProgress();
}

void ProgressAssistant::Unregister(const ProgressFunc& func) {
    if (ms_ProgressFunc == func) ms_ProgressFunc = nullptr;
}
void ProgressAssistant::Unregister(const ProgressHide& func) {
    if (ms_HideFunc == func) ms_HideFunc = nullptr;
}

void ProgressAssistant::ShowFull() {
    // The target stays as it is. Since none is above 1, Advance does nothing from here until a
    // reset.
    ms_Current = 1;
    Show();
}
void ProgressAssistant::Show() {
    if (ms_ProgressFunc) ms_ProgressFunc(ms_Current);
}
void ProgressAssistant::Forget() {
    ms_ProgressFunc = nullptr;
    ms_HideFunc = nullptr;
}

void LoadingProgress::Awake() {
    // Empties its own display before joining; it then shows 0 until the next change of the
    // progress reaches it.
    ShowProgress(0);
    Join(*this);
}
void LoadingProgress::OnDestroy() {
    Leave(*this);
}
void LoadingProgress::ShowProgress(float progress) {
    const float shown = std::clamp(progress, 0.0f, 1.0f);
    if (const auto slider = Object().GetComponent<Engine::Slider>()) slider->SetValue(shown);
    LogManager::FormatDebug("Loading progress: {0}", progress);
}

void UIInitialProgressLoader::Awake() {
    ShowProgress(0);
    Join(*this);
}
void UIInitialProgressLoader::OnDestroy() {
    Leave(*this);
}
void UIInitialProgressLoader::ReleaseReferences() {
    m_Slider = nullptr;
    m_Text = nullptr;
}
void UIInitialProgressLoader::ShowProgress(float progress) {
    const float shown = std::clamp(progress, 0.0f, 1.0f);
    if (m_Slider) m_Slider->SetFillAmount(shown);
    if (m_Text) m_Text->SetText(Engine::Format("{0:0%}", shown));
    LogManager::FormatDebug("UI loader progress: {0}", progress);
}

}  // namespace Varnok
