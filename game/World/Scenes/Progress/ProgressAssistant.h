#pragma once

#include "engine/Core/Delegate.h"
#include "engine/Core/Task.h"
#include "engine/UI/Slider.h"
#include "engine/UI/Text.h"

namespace Varnok {

// The progress of the start-up, from 0 to 1. It moves towards its target by a fixed step a frame, and never back but by
// a reset. Displays register what shows and what hides them.
class ProgressAssistant : public Engine::Component {
public:
    using ProgressFunc = Engine::Delegate<void(float current)>;
    using ProgressHide = Engine::Delegate<void()>;

    static void ResetProgress();
    static void ProgressUpdate(int32_t progress);  // in percent
    static void ProgressUpdate(float progress);
    // Full for a frame, then empty.
    static void ProgressRollback();
    // Full; then, in the next frame, the call.
    static void ProgressFinished(const Engine::Action<>& finished);
    static void ImmediateHide(const Engine::Action<>& hidden);
    static void Clear();

    static void Register(ProgressFunc func) { ms_ProgressFunc = std::move(func); }
    static void Register(ProgressHide func) { ms_HideFunc = std::move(func); }
    static void Unregister(const ProgressFunc& func);
    static void Unregister(const ProgressHide& func);

    void Awake() override { ResetProgress(); }
    void Update() override { Advance(); }
    void OnDestroy() override { Forget(); }

private:
    static void Advance();
    static void ShowFull();
    static void Show();
    static void Forget();

    static inline float ms_Current = 0, ms_RealProgress = 0;
    static inline ProgressFunc ms_ProgressFunc;
    static inline ProgressHide ms_HideFunc;
};

// Displays of the start-up progress: a slider on its own object, and an image that fills, with a text.
class LoadingProgress : public Engine::Component {
public:
    void Awake() override;
    void OnDestroy() override;
    void ShowProgress(float progress);
    void Hide() { Object().SetActive(false); }
};

class UIInitialProgressLoader : public Engine::Component {
public:
    void Awake() override;
    void OnDestroy() override;
    void ReleaseReferences() override;
    void ShowProgress(float progress);
    void Hide() { Object().SetActive(false); }

    Engine::Ref<Engine::Image> m_Slider;
    Engine::Ref<Engine::Text> m_Text;
    ENGINE_RECORD(UIInitialProgressLoader, m_Slider, m_Text)
};

}  // namespace Varnok
