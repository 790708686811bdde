/*
 * Turns clicks in the world into time for the skill behaviours: one on a target lets their timers
 * run, one beside all targets sets them to the maximum.
 */
#include "game/World/LegacyUI/SkillClicks.h"

#include "game/World/Collision/MouseClickManager.h"
#include "game/World/LegacyUI/UILayerManager.h"

namespace Varnok {
namespace {

const Engine::Query Behaviours = Engine::All<SkillBehaviorComponent>();

}  // namespace

bool SkillBehaviorComponent::CheckTime(float delta) {
    // Tested before delta is added: with an interval of 1 and steps of 0.5 from 0, the calls give
    // false, false, true.
    const bool isTime = elapsedTime >= intervalTime;
    elapsedTime = isTime ? 0 : elapsedTime + delta;
    return isTime;
}

void SkillClickResponseSystem::Create(Engine::World&) {
    Require(Behaviours);
}
void SkillClickResponseSystem::Update(Engine::World& world) {
    MouseClickManager::ClickData click;
    // A pointer over the UI leaves all timers as they are.
    if (UILayerManager::CheckUIRaycast() || !MouseClickManager::GetClickData(click)) return;
    world.Each(Behaviours, [&](SkillBehaviorComponent& behaviour) {
        if (click.ExistTarget())
            behaviour.CheckTime(world.Delta());
        else
            behaviour.MaxTime();
    });
}

}  // namespace Varnok
