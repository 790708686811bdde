#include "game/Screens/Common/TipsUIForm.h"

#include "engine/Core/Text.h"
#include "game/Minds/Skills/Special/SpecialParts.h"
#include "game/Screens/VKUIManager.h"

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
    After(SecondsOf(*tip), Clock::Real, [this] { Close(); });
}

// Skills show one for as long as they need it.
static const bool s_shows = Skill::SpecialParts::ShowTip.Fill([](const std::string& text, float seconds) {
    VKUIManager::Open<TipsUIForm>(UIScene::UIItem, TipsData{text, seconds});
}) && Skill::SpecialParts::HideTip.Fill([] {
    if (const auto tip = VKUIManager::Get<TipsUIForm>()) tip->Close();
});

}  // namespace VK_UI
