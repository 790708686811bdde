/*
 * Shows a health change as a number that grows or shrinks, rises and fades. StartFigure is put
 * into the StartHealthFigure hook and calls Init before DoAnim, because Init picks the text that
 * DoAnim then colours and fades. Update counts the copy's time down on its own and gives it back
 * to the pool.
 */
#include "game/Screens/Battle/Field/DamageTextLogic.h"

#include "engine/Core/Random.h"
#include "engine/Core/Time.h"
#include "engine/Tween/Tween.h"
#include "game/Rules/Look/HealthFigures.h"
#include "game/World/Effects/EffectPoolManager.h"

using Engine::Ref, Engine::SceneObject, Engine::Vector3;
using VK_Battle::DamageType;

ENGINE_REGISTER(DamageTextLogic, Engine::Component)
    .Method("OnBorrow", &DamageTextLogic::OnBorrow)
    .Method("OnRevert", &DamageTextLogic::OnRevert);

namespace {

void StartFigure(const Ref<SceneObject>& effect, Varnok::HealthAdjustType type, int32_t value) {
    const auto figure = effect->GetComponent<DamageTextLogic>();
    if (!figure) return;
    figure->Init(type, value);
    figure->DoAnim();
}

[[maybe_unused]] const bool s_filled = Varnok::StartHealthFigure.Fill(&StartFigure);

}  // namespace

// A critical heal looks like a plain one, and each type not named here falls to Nomal.
DamageType DamageTextLogic::Convert(Varnok::HealthAdjustType adjustType) {
    using enum Varnok::HealthAdjustType;
    return adjustType == CritDamage                       ? DamageType::Strike
           : adjustType == Heal || adjustType == CritHeal ? DamageType::Heal
                                                          : DamageType::Nomal;
}

void DamageTextLogic::oninit(DamageType damageType, int32_t damageNum) {
    // A copy still has the text of its last number.
    if (damageText) damageText->Object().SetActive(false);
    // The child is found by the name of the damage type. If there is none, damageText stays empty:
    // the object still moves and scales, but shows no number.
    const auto child = Object().Find(Engine::ToText(damageType));
    damageText = child ? child->GetComponent<Engine::Text>() : Ref<Engine::Text>();
    if (damageText) {
        child->SetActive(true);
        damageText->SetText(std::to_string(damageNum));
    }
    Object().SetLocalScale(startScale);
}

void DamageTextLogic::DoAnim() {
    constexpr auto clock = Engine::TweenClock::Game;
    SceneObject* const object = &Object();
    if (damageText) {
        // The last fade left a reused text transparent, so its alpha has to be set back first.
        Engine::Colour colour = damageText->GetColour();
        colour.a = 1;
        damageText->SetColour(colour);
    }
    Engine::Tweens::Start(this, startScale, endScale, duration, clock,
                          [object](Vector3 scale) { object->SetLocalScale(scale); });
    // With a duration of 1, the fade starts at 0.5 and takes 0.49. It ends at 0.99, just before
    // Update gives the copy back.
    Engine::Tweens::Call(this, duration / 2, clock, [this] { FadeColor(); });
    // The drift sideways is random within offset either way; with the default offset of 0 the
    // number rises straight up.
    const Vector3 from = object->Position(), way(Engine::SharedRandom().Float(-offset, offset), height, 0);
    Engine::Tweens::Start(this, from, from + way, duration, clock,
                          [object](Vector3 place) { object->SetPosition(place); });
}

void DamageTextLogic::FadeColor() {
    if (!damageText) return;
    Engine::Tweens::Start(this, 1.0f, 0, duration / 2 - 0.01f, Engine::TweenClock::Game,
                          [text = damageText](float alpha) {
                              Engine::Colour colour = text->GetColour();
                              colour.a = alpha;
                              text->SetColour(colour);
                          });
}

void DamageTextLogic::Update() {
    // Below zero the time has already run out. Without this test the copy would be given back
    // again at the next update; OnBorrow sets the timer anew.
    if (durationTimer < 0) return;
    durationTimer -= Engine::Time::Delta();
    const auto pool = durationTimer < 0 ? Varnok::EffectPoolManager::DefaultPool() : nullptr;
    if (pool) pool->Revert(&Object());
}
