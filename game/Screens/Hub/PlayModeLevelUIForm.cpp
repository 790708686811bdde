/*
 * Fills the cards of the battle modes and opens the form of the one pressed. At opening it also
 * looks for the first taught mode whose guide isn't over and points at that card. A press on the
 * pointer's own button hides it and marks that mode's guide as over, so the next opening moves on
 * to the following one.
 */
#include "game/Screens/Hub/PlayModeLevelUIForm.h"

#include "game/Screens/Guides/GuideUIForm.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Screens/Tools/OnceSeen.h"
#include "game/Tables/Config/Ids.h"

namespace VK_UI {

ENGINE_REGISTER(PlayModeLevelUIForm, UIFormBase);

void PlayModeLevelUIForm::OnInit(const Value& userdata) {
    m_modes.Listen([this](const HubEntry& mode) {
        SetShow(m_PlayModGuide, false);
        VKUIManager::Open(mode.Form, UIScene::OutSide);
    });
    m_modes.ShowLocks(false);
    // Who has other plans isn't asked again.
    const auto modes = TaughtModes();
    const auto next = std::ranges::find_if_not(modes, &GuideUIForm::IsOver, &HubEntry::Node);
    if (next != modes.end()) {
        m_modes.PointAt((*next)->Node, m_PlayModGuide);
        ClickOnceSeen(*this, {m_PlayModGuide->Object().GetComponent<Button>()}, [this, mode = (*next)->Node] {
            SetShow(m_PlayModGuide, false);
            GuideUIForm::SetOver(mode);
        });
    }
    m_Diamond->Show(ItemId::Diamonds);
    m_Coin->Show(ItemId::Copper);
    m_modes.ShowDots();
    // Asks again each second, so a dot can change while the screen stays open.
    Every(1, Clock::Real, [this] { m_modes.ShowDots(); });
    VKTools::AddListener(m_return, [this] { Close(); });
    UIFormBase::OnInit(userdata);
}

}  // namespace VK_UI
