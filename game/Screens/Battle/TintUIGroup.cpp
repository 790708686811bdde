#include "game/Screens/Battle/TintUIGroup.h"

#include "game/Tables/Config/Battle/BattleInGameConfig.h"

namespace VK_UI {

ENGINE_REGISTER(TintUIGroup, UIFormBase);

void TintUIGroup::Fade(ScreenTint tint, float alpha, float seconds) {
    Fade(m_Tint[tint].Get(), alpha, seconds);
}

void TintUIGroup::Fade(const Ref<Engine::Graphic>& graphic, float alpha, float seconds, Call end) {
    Engine::Tweens::Kill(graphic);
    Engine::Tweens::Start(graphic, graphic->Alpha(), alpha, seconds, Clock::Game,
                          [=](float value) { graphic->SetAlpha(value); }, {.OnComplete = std::move(end)});
}

void TintUIGroup::ShowHurt(UIFormBase& form, const Ref<Image>& edges) {
    if (!edges || edges->Object().IsActive()) return;
    const auto* rates = DamageRateConfig::Get();
    SetShow(edges, true);
    Fade(edges, 1, 0.2f);
    form.After(rates ? rates->underAttackFadeTime + 1 : 1, Clock::Game,
               [edges] { Fade(edges, 0, 0.2f, [edges] { SetShow(edges, false); }); });
}

}  // namespace VK_UI
