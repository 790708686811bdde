/*
 * Fades colours over the battle screen in game time. A tint is looked up by its enum value and
 * handed to the static Fade, which also moves the red edges of ShowHurt. ShowHurt reads the hero's
 * health, raises the edges to the share of life he has lost, and lets a timer of the calling form
 * take them away again.
 */
#include "game/Screens/Battle/TintUIGroup.h"

#include "game/Tables/Config/Battle/BattleInGameConfig.h"
#include "game/World/Damage/HealthComponents.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Units/PlayerSelfDatabase.h"

namespace VK_UI {

ENGINE_REGISTER(TintUIGroup, UIFormBase);

void TintUIGroup::Fade(ScreenTint tint, float alpha, float seconds) {
    Fade(m_Tint[tint].Get(), alpha, seconds);
}

void TintUIGroup::Fade(const Ref<Engine::Graphic>& graphic, float alpha, float seconds, Call end) {
    // An earlier fade would go on writing the same alpha. The new one starts from the present
    // alpha, so the picture doesn't jump.
    Engine::Tweens::Kill(graphic);
    Engine::Tweens::Start(graphic, graphic->Alpha(), alpha, seconds, Clock::Game,
                          [=](float value) { graphic->SetAlpha(value); }, {.OnComplete = std::move(end)});
}

// The more of his life is gone, the redder.
void TintUIGroup::ShowHurt(UIFormBase& form, const Ref<Image>& edges) {
    Varnok::HealthComponent health;
    Varnok::EntityCommonManager::QueryComponent(Varnok::PlayerSelfDatabase::entity, health);
    if (!edges || edges->Object().IsActive() || health.limit() <= 0) return;
    // With 30 of 100 life left, lost is 0.7, and the edges fade in to that alpha.
    const float lost = 1 - static_cast<float>(health.current) / static_cast<float>(health.limit());
    constexpr float scratch = 0.05f;  // nobody would see it, but a heavy hit right after it would have to wait
    if (lost < scratch) return;
    const auto* rates = DamageRateConfig::Get();
    SetShow(edges, true);
    Fade(edges, std::min(lost, 1.0f), 0.2f);
    form.After(rates ? rates->underAttackFadeTime + 1 : 1, Clock::Game,
               [edges] { Fade(edges, 0, 0.2f, [edges] { SetShow(edges, false); }); });
}

}  // namespace VK_UI
