#include "game/Screens/Common/TipsUIForm.h"

#include "engine/Core/Text.h"
#include "game/Battle/InGamingData.h"
#include "game/Screens/Battle/BattleForm.h"
#include "game/Screens/Battle/BattleWindow.h"
#include "game/World/Scenes/GameManager.h"

namespace VK_UI {
namespace {

// Whole seconds count; one without an end is none.
double SecondsOf(const TipsData& tip) {
    return std::isfinite(tip.time) ? std::trunc(tip.time) : 0;
}

}  // namespace

ENGINE_REGISTER(TipsUIForm, UIFormBase);

void TipsUIForm::OnInit(const Value& userdata) {
    UIFormBase::OnInit({});
    const TipsData* tip = userdata.TryGet<TipsData>();
    if (!tip) return;
    m_TipStr->SetText(Engine::Trim(tip->str));  // lists end with a line break
    // While a battle runs, bosses, news and what soldiers have gained stand at the upper edge.
    const bool isFighting = VKUIManager::Get<BattleForm>() && !VKUIManager::Get<BattleWindow>()
                            && !VK_Base::InGamingData::IsDecided() && !Varnok::GameManager::TimeScalePause();
    m_Line->SetAnchoredPosition({0, isFighting ? -384 : -10});
    After(SecondsOf(*tip), Clock::Real, [this] { Close(); });
}

bool TipsUIForm::Says(std::string_view text) const {
    return m_TipStr->GetText() == Engine::Trim(text);
}

}  // namespace VK_UI
