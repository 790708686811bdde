/*
 * Shows the progress of a load in a window that is driven by triggers. Awake subscribes to the
 * news; opening resets the bar, each progress report replaces the amount shown, and closing only
 * marks the window, which Update then hides once no curtain is down. OnDestroy takes the
 * subscriptions back, since they call into this object.
 */
#include "game/World/Scenes/Progress/LoadingWindow.h"

#include "engine/App/Application.h"
#include "engine/Render/Painter.h"
#include "engine/UI/Curtain.h"
#include "game/Basics/Events/LoadingNews.h"

ENGINE_REGISTER(LoadingWindow, Engine::Component);
ENGINE_REGISTER(DontDestoryWhenLoad, Engine::Component);
ENGINE_REGISTER(UIRootInit, Engine::Component);

void LoadingWindow::Awake() {
    using AI::TriggerBus;
    mProcessSlider = Object().GetComponentInChildren<Engine::Slider>(true);
    m_triggers = {
        TriggerBus::AddTrigger(LoadingNews::Opened, [this](int32_t total) { Open(total); }),
        TriggerBus::AddTrigger(LoadingNews::Progress, [this](float amount) { ShowProcess(amount); }),
        TriggerBus::AddTrigger(LoadingNews::Tip,
                               [this](const std::string& tips) {
                                   if (mTipsText) mTipsText->SetText(tips);
                               }),
        TriggerBus::AddTrigger(LoadingNews::Ended, [this] { Close(); }),
    };
}

void LoadingWindow::Start() {
    // Whatever it covers next, its picture is there at once.
    if (Engine::Painter* const painter = Engine::Application::Paint())
        for (const auto& image : Object().GetComponentsInChildren<Engine::Image>(true))
            if (image->Sprite()) painter->Prepare(*image->Sprite(), true);
    // Hides the window at the start, unless news of a load has already opened it.
    if (!m_opened) Close();
}

void LoadingWindow::Close() {
    m_closes = true;
    // Tries at once, so that without a curtain the window goes in this very call.
    Update();
}

void LoadingWindow::Update() {
    // While a curtain is down the window stays active, so the next Update tries again.
    if (m_closes && !Engine::Curtain::IsAnyDown()) Object().SetActive(false);
}

void LoadingWindow::OnDestroy() {
    for (const auto& trigger : std::exchange(m_triggers, {})) AI::TriggerBus::RemoveTrigger(trigger);
}

void LoadingWindow::ReleaseReferences() {
    mTipsText = nullptr;
    mProcessSlider = nullptr;
}

void LoadingWindow::Open(int32_t total) {
    m_opened = true;
    // Calls off a close that still waits for a curtain.
    m_closes = false;
    // At least 1, because ShowProcess divides by it.
    mTatol = std::max(total, 1);
    Object().SetActive(true);
    ShowProcess(0);
}

void LoadingWindow::ShowProcess(float amount) {
    mNowAll = amount;
    // With a total of 2, an amount of 1 gives 0.5 and the text "50%"; an amount of 2 would give 1
    // and is held at 0.96.
    const float shown = std::min(MostShown, mNowAll / static_cast<float>(mTatol));
    if (mProcessSlider) mProcessSlider->SetValue(shown);
    if (const auto percent = Object().Find("m_process/Percent"))
        if (const auto text = percent->GetComponent<Engine::Text>())
            text->SetText(Engine::Format("{0}%", static_cast<int32_t>(shown * 100)));
}
