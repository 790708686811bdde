/*
 * Shows the last stage of a death and then clears the unit away. Trigger leaves the showing to
 * DieSystem when the unit has a DieComponent, and otherwise starts it with ShowDeath; either way a
 * wait leads to OnDead, which reports the death where that is wanted and marks the unit for
 * removal. Units that may come back aren't marked: Lie keeps them where they are, and GetUp takes
 * off the tags that hold them.
 */
#include "game/Rules/Life/DieProcessTrigger.h"

#include "game/Battle/SummonManager.h"
#include "game/Framework/Timers/AITimer.h"
#include "game/Rules/Life/DieComponents.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/Rules/Look/AnimationTags.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Effects/ShaderProperties.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Records/BattleRecords.h"
#include "game/World/Units/UnitComponents.h"

namespace VK_Battle {

using namespace Varnok;
using Manager = EntityCommonManager;

void ShowDeath(Engine::Entity unit, bool noloop) {
    Die2DComponent die;
    if (Manager::QueryComponent(unit, die)) {
        // The time starts again from 0, in case the unit has died before and got up.
        die.time = 0;
        Manager::SetComponentImmediate(unit, die);
    }
    Manager::AddTag<DeadTag, DieEffectTag>(unit);
    if (die.stopMoving) Manager::AddTag<IgnoreMoveTag>(unit);
    Manager::AddBufferElement(unit, AnimBufElement{false, die.deathAnim, die.deathTime, noloop});
}

void ShowDieEffect(Engine::Entity unit, int32_t effectId, Engine::Vector3 offset, float seconds) {
    Engine::Vector3 position;
    if (effectId < 1 || !Manager::QueryPosition(unit, position)) return;
    const Engine::Entity effect =
        VK_Base::SummonManager::CreateEffectEntity(effectId, position + offset, false, 1, false);
    Manager::AddComponent(effect, LifeTimeComponent{.lifeTime = seconds});
}

// From then on the fallen fade.
static constexpr float Fallen = 0.55f;

// Whoever may come back lies there until then, and doesn't fade.
static void Lie(Engine::Entity unit) {
    DeadInformComponent inform;
    Die2DComponent die;
    AFPropertyManualComponent clock;
    // Whoever has got up during the wait has no DieTag any more and is left alone, and whoever is
    // to be removed may go on fading.
    if (!Manager::HasTag<DieTag>(unit) || !Manager::QueryComponent(unit, inform) || inform.remove) return;
    if (Manager::QueryComponent(unit, die, clock))
        Manager::SetComponentImmediate(unit, AFPropertyManualComponent{die.deathTime * Fallen});
    Manager::AddTagImmediate<IgnoreAnimTimeTag>(unit);
}

void DieProcessTrigger::Trigger(const DeadEventData& death) {
    const Engine::Entity unit = death.mTarget;
    if (!Manager::HasTag<DieTag>(unit)) return;
    DieComponent own;
    // Such a unit gets no ShowDeath and no Lie, only the wait for its own removeTime, after which
    // DieSystem removes it, too.
    if (Manager::QueryComponent(unit, own)) {  // DieSystem shows it
        AITIME::AITimer::ExWaitSecond(own.removeTime, [unit] { OnDead(unit); });
        return;
    }
    ShowDeath(unit, false);
    Die2DComponent die;
    Manager::QueryComponent(unit, die);
    AITIME::AITimer::ExWaitSecond(die.deathTime * Fallen, [unit] { Lie(unit); });
    AITIME::AITimer::ExWaitSecond(die.removeTime, [unit] { OnDead(unit); });
}

void GetUp(Engine::Entity unit) {
    if (!Manager::HasTag<DieTag>(unit)) return;
    Die2DComponent die;
    Manager::QueryComponent(unit, die);
    Manager::RemoveTagImmediate<DieTag>(unit);
    Manager::RemoveTagImmediate<DeadTag>(unit);
    Manager::RemoveTagImmediate<IgnoreAnimTimeTag>(unit);
    // Taken off only where ShowDeath has put it on by the same setting.
    if (die.stopMoving) Manager::RemoveTagImmediate<IgnoreMoveTag>(unit);
    Manager::AddBufferElement(unit, AnimBufElement{true, 1, 1, false});
}

void ForgetBlows(Engine::Entity unit) {
    Manager::ClearBufferElement<HitBuffer>(unit);
    Manager::ClearBufferElement<AttackBuffer>(unit);
    Manager::ClearBufferElement<HPReductionBuffer>(unit);
}

void DieProcessTrigger::OnDead(Engine::Entity unit) {
    int32_t id = -1;
    if (!Manager::QueryUniqueID(unit, id)) return;
    DeadInformComponent inform;
    // A unit without this component is marked with no report. One that has it is always reported,
    // but marked only if remove is set; otherwise it stays for GetUp.
    if (Manager::QueryComponent(unit, inform)) {
        ElementDieManager::InformDead(id);
        if (!inform.remove) return;
    }
    Manager::AddTag<PrepareRemoveTag>(unit);
}

}  // namespace VK_Battle
