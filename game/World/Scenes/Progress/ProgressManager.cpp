/*
 * Holds the bar of the loading screen and the functions that feed it. ProgressManager turns the
 * progress of the scene load and of the steps after it into one share of the bar and sets that as
 * the target; the bar's Update moves the shown value there frame by frame. Resetting and ending
 * skip the movement and jump. The start-up goes another way: its amounts are summed up and posted
 * as a trigger for the loading window.
 */
#include "game/World/Scenes/Progress/ProgressManager.h"

#include "game/Basics/Events/LoadingNews.h"
#include "game/Basics/Settings/DataManagers.h"
#include "game/Framework/Log/LogManager.h"
#include "game/Framework/Triggers/TriggerBus.h"

namespace Varnok {

ENGINE_REGISTER(UIProgressLoader, Engine::Component);

const Engine::FieldTable& UIProgressLoader::Fields() {
    using Engine::StoredField;
    static const Engine::FieldTable fields({StoredField<&UIProgressLoader::m_StartHide>("m_StartHide"),
                                            StoredField<&UIProgressLoader::m_Slider>("m_Slider"),
                                            StoredField<&UIProgressLoader::m_Image>("m_Image"),
                                            StoredField<&UIProgressLoader::m_Text>("m_Text"),
                                            StoredField<&UIProgressLoader::m_Backgrounds>("m_Backgrounds")});
    return fields;
}

void UIProgressLoader::Awake() {
    // The latest bar to awake becomes the instance. The reference is weak and does not keep the
    // bar alive.
    ms_Instance = this;
    ResetProgress();
}

void UIProgressLoader::Start() {
    if (m_StartHide) Object().SetActive(false);
}

void UIProgressLoader::ReleaseReferences() {
    m_Slider = nullptr;
    m_Image = nullptr;
    m_Text = nullptr;
    m_Backgrounds.clear();
}

void UIProgressLoader::On() {
    if (const auto bar = Instance()) bar->Object().SetActive(true);
}
void UIProgressLoader::Off() {
    if (const auto bar = Instance()) bar->Object().SetActive(false);
}
void UIProgressLoader::ChangeStep(float step) {
    // The step is shared by all bars and outlasts them. Zero or less is ignored, as the bar would
    // then stand still or run backwards.
    if (step > 0) ms_Step = step;
}

void UIProgressLoader::UpdateProgress(int32_t current, int32_t total) {
    // A total below 1 means there is nothing left to wait for, so the bar jumps to full. Otherwise
    // 1 of 4 sets the target to 0.25.
    if (total < 1)
        EndProgress();
    else
        UpdateProgress(static_cast<float>(current) / static_cast<float>(total));
}

void UIProgressLoader::ChooseBackground(int32_t id) {
    // An id outside the list leaves the background as it is.
    if (id < 0 || static_cast<size_t>(id) >= m_Backgrounds.size()) return;
    for (size_t i = 0; i < m_Backgrounds.size(); ++i)
        if (m_Backgrounds[i]) m_Backgrounds[i]->SetActive(i == static_cast<size_t>(id));
}

void UIProgressLoader::Update() {
    // The bar does not move back to a lower target. At 0.02 a frame, the way from empty to full
    // takes about 50 frames.
    if (m_Current >= m_RealProgress) return;
    m_Current = std::clamp(m_Current + ms_Step, 0.0f, 1.0f);
    Show();
}

void UIProgressLoader::Jump(float progress) {
    // Both values are set, so Update finds nothing left to move.
    m_Current = m_RealProgress = progress;
    Show();
}

void UIProgressLoader::Show() {
    if (m_Slider) m_Slider->SetValue(m_Current);
    if (m_Image) m_Image->SetFillAmount(m_Current);
    if (m_Text) m_Text->SetText(Engine::Format("{0:0%}", m_Current));
}

void ProgressManager::ProgressOn() {
    // Before the bar is switched on, so that it does not appear with the fill of the last load.
    if (const auto bar = UIProgressLoader::Instance()) bar->ResetProgress();
    UIProgressLoader::On();
    LogManager::Info("Overall progress on");
}

void ProgressManager::ProgressOff() {
    UIProgressLoader::Off();
    LogManager::Info("Overall progress off");
}

void ProgressManager::ProgressReset() {
    if (const auto bar = UIProgressLoader::Instance()) bar->ResetProgress();
    LogManager::Info("Overall progress reset");
}

void ProgressManager::ProgressUpdate(int32_t current, int32_t total, Source src) {
    const auto bar = UIProgressLoader::Instance();
    if (!bar) return;
    // A scene load at 50 of 100 sets the target to 0.5 * 0.8 = 0.4. Step 1 of 2 sets it to 0.8 +
    // 0.5 * 0.2 = 0.9.
    const float share = total < 1 ? 1 : static_cast<float>(current) / static_cast<float>(total);
    // A scene without a total counts as loaded, which fills only its own part up to 0.8; a step
    // without a total ends the whole bar.
    if (src == Source::Scene)
        bar->UpdateProgress(share * ms_SceneTotal);
    else if (total < 1)
        bar->EndProgress();
    else
        bar->UpdateProgress(ms_SceneTotal + share * (1 - ms_SceneTotal));
}

void ProgressManager::ShowWayTo(SceneStateID next) {
    const SceneElementData* row = SceneDataManager::Instance().GetData(static_cast<int32_t>(next));
    const auto bar = UIProgressLoader::Instance();
    if (row && bar) bar->ChooseBackground(row->backID);
}

void ProgressManager::ChangeProgressStep(float step) {
    UIProgressLoader::ChangeStep(step);
    LogManager::FormatDebug("Overall progress step change: {0}", step);
}

void ProgressManager::StartupProgress(float amount) {
    ms_StartupTotal += amount;
    // Posts the sum and not the amount, since the loading window replaces its value with each
    // report.
    AI::TriggerBus::PostTrigger(LoadingNews::Progress, ms_StartupTotal);
}

}  // namespace Varnok
