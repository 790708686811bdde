/*
 * Leads through the pages of rules while the game is paused. OnInit takes the pause and binds the
 * buttons, SetCurrentPage decides what shows on each page, and OnClosing gives the pause back.
 */
#include "game/Screens/Common/RuleUIForm.h"

#include "game/Basics/Events/EventDispatcher.h"
#include "game/World/Scenes/GameManager.h"

namespace VK_UI {

ENGINE_REGISTER(RuleUIForm, UIFormBase);

void RuleUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit(userdata);
    if (const bool* mayLeave = userdata.TryGet<bool>()) {
        SetShow(m_QuitButton, *mayLeave);
        SetShow(m_DamageDetail, true);
        AddClick(m_DamageDetail, [] { VKUIManager::Open("StatisticsDetailUIForm", UIScene::Battle); });
    }
    Varnok::GameManager::SetGamePause(true, ClassName());
    // Notes that this form holds a pause, so that OnClosing releases it once, and not at all if
    // OnInit never came this far.
    m_pauses = true;

    AddClick(m_Shadow, [this] {
        if (m_CurrentPage == Pages) Close();
    });
    // The left button steps by -1, the other two by 1.
    for (const Bound<Button>* button : {&m_LeftButton, &m_RightButton, &m_Nextpage}) {
        (*button)->Clicked.Clear();
        (*button)->Clicked.Add(
            [this, step = button == &m_LeftButton ? -1 : 1] { SetCurrentPage(m_CurrentPage + step); });
    }
    AddClick(m_QuitButton, [this] {
        Close();
        // Runs from the timer after Close, and captures nothing of the form, which may be gone by
        // then.
        AI::Timer::WaitMainThread(0, [] {
            Varnok::EventDispatcher::TriggerEvent(Varnok::Events::SceneEvent::ChangeSceneState,
                                                  Varnok::SceneStateID::Lobby);
        });
    });
    SetCurrentPage(1);
}

void RuleUIForm::SetCurrentPage(int32_t value) {
    // Keeps the page within the lists: a step back from 1 gives 0 and ends at 1, a step on from 4
    // gives 5 and ends at 4.
    m_CurrentPage = std::clamp(value, 1, Pages);
    for (int32_t page = 1; page <= Pages; ++page) {
        SetShow(m_page[page], page == m_CurrentPage);
        SetShow(m_dot[page], page == m_CurrentPage);
    }
    SetShow(m_LeftButton, m_CurrentPage > 1);
    SetShow(m_RightButton, m_CurrentPage < Pages);
    if (m_CurrentPage < Pages) return;
    SetShow(m_Nextpage, false);
    SetShow(m_readtext, true);  // and from now on a tap on the last page closes it
}

void RuleUIForm::OnClosing() {
    if (std::exchange(m_pauses, false)) Varnok::GameManager::SetGamePause(false, ClassName());
}

}  // namespace VK_UI
