#pragma once

#include "engine/UI/Slider.h"
#include "engine/UI/Text.h"
#include "game/Basics/Settings/SceneStateID.h"

namespace Varnok {

// The bar of a loading screen, from 0 to 1. It moves towards its target by a fixed step a frame. A scene holds one.
class UIProgressLoader : public Engine::Component {
public:
    static Engine::Ref<UIProgressLoader> Instance() { return ms_Instance.Lock(); }
    // These do nothing without a bar.
    static void On();
    static void Off();
    static void ChangeStep(float step);

    void ResetProgress() { Jump(0); }
    void EndProgress() { Jump(1); }
    void UpdateProgress(float progress) { m_RealProgress = std::clamp(progress, 0.0f, 1.0f); }
    void UpdateProgress(int32_t current, int32_t total);
    void ChooseBackground(int32_t id);
    float Current() const { return m_Current; }

    void Awake() override;
    void Start() override;
    void Update() override;
    void ReleaseReferences() override;
    static const Engine::FieldTable& Fields();

private:
    void Jump(float progress);
    void Show();

    static inline Engine::Weak<UIProgressLoader> ms_Instance;
    static inline float ms_Step = 0.02f;
    bool m_StartHide = true;
    float m_Current = 0, m_RealProgress = 0;
    Engine::Ref<Engine::Slider> m_Slider;
    Engine::Ref<Engine::Image> m_Image;
    Engine::Ref<Engine::Text> m_Text;
    std::vector<Engine::Ref<Engine::SceneObject>> m_Backgrounds;  // one shows at a time
};

// The progress of a scene change: the load of the scene fills the first part of the bar, the steps after it the rest.
class ProgressManager {
public:
    enum class Source { Scene, Step };

    static void ProgressOn();
    static void ProgressOff();
    static void ProgressReset();
    static void ProgressUpdate(int32_t current, int32_t total, Source src);
    static void ShowWayTo(SceneStateID next);  // its background
    static void ChangeProgressStep(float step);
    // Moves the bar of the start-up on by an amount; its scene is only one part of it.
    static void StartupProgress(float amount);

private:
    static constexpr float ms_SceneTotal = 0.8f;
    static inline float ms_StartupTotal = 0;
};

}  // namespace Varnok
