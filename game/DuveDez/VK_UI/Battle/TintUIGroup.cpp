/*
 * Fades the battle's tints, or a given graphic, to an alpha in game time.
 */
#include "game/DuveDez/VK_UI/Battle/TintUIGroup.h"

namespace VK_UI {

ENGINE_REGISTER(TintUIGroup, UIFormBase);

void TintUIGroup::Fade(ScreenTint tint, float alpha, float seconds) {
    Fade(m_Tint[tint].Get(), alpha, seconds);
}

void TintUIGroup::Fade(const Ref<Engine::Graphic>& graphic, float alpha, float seconds, Call end) {
    // Two fades would write the same alpha in turn. The new one starts from wherever the old one
    // stopped.
    Engine::Tweens::Kill(graphic);
    Engine::Tweens::Start(graphic, graphic->Alpha(), alpha, seconds, Clock::Game,
                          [=](float value) { graphic->SetAlpha(value); }, {.OnComplete = std::move(end)});
}

}  // namespace VK_UI
