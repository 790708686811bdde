#pragma once

#include "engine/UI/Slider.h"
#include "engine/UI/Text.h"
#include "game/Framework/Triggers/TriggerBus.h"

// The window that covers the screen while something loads. The LoadingNews drive it; it goes when the screens below it
// are complete.
class LoadingWindow : public Engine::Component {
public:
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnDestroy() override;
    void ReleaseReferences() override;

    void Open(int32_t total);
    void ShowProcess(float amount);
    void Close();

    Engine::Ref<Engine::Text> mTipsText;
    ENGINE_RECORD(LoadingWindow, mTipsText)

private:
    static constexpr float MostShown = 0.96f;  // the last step is the window's end
    Engine::Ref<Engine::Slider> mProcessSlider;
    int32_t mTatol = 1;
    float mNowAll = 0;
    bool m_opened = false, m_closes = false;
    std::vector<AI::TriggerRef> m_triggers;
};

// Keep their objects when scenes change.
class DontDestoryWhenLoad : public Engine::Component {
public:
    void Start() override { Object().SurviveSceneLoads(); }
};
class UIRootInit : public Engine::Component {
public:
    void Start() override { Object().SurviveSceneLoads(); }
};
