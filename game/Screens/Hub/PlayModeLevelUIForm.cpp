#include "game/Screens/Hub/PlayModeLevelUIForm.h"

#include <set>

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
    // Once at each: who had other plans isn't asked again.
    static std::set<std::string_view>& pointedAt = PerSession();
    const auto modes = TaughtModes();
    const auto next = std::ranges::find_if(modes, [](std::string_view mode) { return !pointedAt.contains(mode); });
    if (next != modes.end()) {
        m_modes.PointAt(*next, m_PlayModGuide);
        pointedAt.insert(*next);
    }
    m_Diamond->Show(ItemId::Diamonds);
    m_Coin->Show(ItemId::Copper);
    m_modes.ShowDots();
    Every(1, Clock::Real, [this] { m_modes.ShowDots(); });
    VKTools::AddListener(m_return, [this] { Close(); });
    UIFormBase::OnInit(userdata);
}

}  // namespace VK_UI
