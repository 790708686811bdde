#include "game/Screens/Hub/PlayModeLevelUIForm.h"

#include "game/Framework/Data/Lifetime.h"
#include "game/Screens/Tools/ControlTools.h"
#include "game/Tables/Config/Ids.h"

namespace VK_UI {

ENGINE_REGISTER(PlayModeLevelUIForm, UIFormBase);

void PlayModeLevelUIForm::OnInit(const Value& userdata) {
    m_modes.Listen([this](const HubEntry& mode) {
        SetShow(m_PlayModGuide, false);
        VKUIManager::Open(mode.Form, UIScene::OutSide);
    });
    m_modes.ShowLocks(false);
    // Once: who had other plans isn't asked again.
    static std::string& pointedAt = PerSession();
    if (const std::string taught(TaughtMode()); taught != pointedAt) {
        m_modes.PointAt(taught, m_PlayModGuide);
        pointedAt = taught;
    }
    m_Diamond->Show(ItemId::Diamonds);
    m_Coin->Show(ItemId::Copper);
    m_modes.ShowDots();
    Every(1, Clock::Real, [this] { m_modes.ShowDots(); });
    VKTools::AddListener(m_return, [this] { Close(); });
    UIFormBase::OnInit(userdata);
}

}  // namespace VK_UI
