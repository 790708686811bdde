/*
 * Turns the event for a special behaviour into what happens on the field. TriggerSpecial finds the
 * row, does to the target what elementMode says, and then calls the function that Kinds holds
 * under the row's behaviorName. Those functions place an effect, queue a change of state, hand
 * over an artifact or create fish, from the row and the parameter alone. Elements that were placed
 * this way may report their hits through SendHit, with the occurrence's uniqueID to verify them
 * by.
 */
#include "game/Fishery/Behaviours/SpecialBehaviors.h"

#include "engine/Core/Numbers.h"
#include "game/Basics/Net/NetConnectorManager.h"
#include "game/Basics/Text/StringConverter.h"
#include "game/Fishery/Behaviours/Artifacts.h"
#include "game/Fishery/Behaviours/SpecialBehaviorElement.h"
#include "game/Fishery/Fish/ElementStateManager.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/Fishery/Hits/PoolEffects.h"
#include "game/Rules/Life/ElementDieManager.h"
#include "game/World/Animation/AnimationComponents.h"
#include "game/World/Cameras/CameraCenterLocator.h"
#include "game/World/Entities/EntityCommonManager.h"
#include "game/World/Entities/FishMarkers.h"
#include "game/World/Movement/MovementComponents.h"
#include "game/World/Simulation/RemovalTags.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {
namespace {

using Engine::Vector3;

// An effect with a SpecialBehaviorElement appears at the target.
void PlaceObject(const SpecialBehavior& special, const SpecialParameter& parameter) {
    // Row and parameter are captured by copy, so the callback holds good even if the pool calls it
    // after this function has returned. A template without a SpecialBehaviorElement is still
    // placed, but there is nothing to fill.
    PoolEffects::Borrow(special.effectName, [special, parameter](const EffectPool::Copy& effect) {
        effect->SetParent(nullptr);
        effect->SetPosition(parameter.targetData.position);
        if (const auto element = effect->GetComponent<SpecialBehaviorElement>()) element->Fill(special, parameter);
    });
}

void ChaseBite(const SpecialBehavior&, const SpecialParameter& parameter) {
    // An id of 0 or less stands for no target, and then nothing is queued. The three values have
    // no names, so whoever reads them goes by their order: end, tag, id to verify by.
    if (parameter.targetData.uniqueID > 0)
        ElementStateManager::AddChangeStateQueue(parameter.targetData.uniqueID, "FishStates.ChaseBite",
                                                 {parameter.serverTime, parameter.tag.Wire(), parameter.uniqueID});
}

// The behaviours of the artifacts have their numbers.
void AcquireArtifact(const SpecialBehavior& special, const SpecialParameter& parameter) {
    Vector3 place = parameter.targetData.position;
    Engine::Entity entity;
    // The position in the parameter serves when there is no target id. With one, the element is
    // asked for its present place, as it may have moved.
    if (parameter.targetData.uniqueID > 0)
        EntityCommonManager::QueryEntity(parameter.targetData.uniqueID, entity, place);
    // The cast checks nothing: the number of a row of this kind has to be a value of ArtifactType.
    ArtifactManager::Acquire({.type = static_cast<ArtifactType>(special.behaviorID),
                              .tag = parameter.tag,
                              .verifyID = parameter.uniqueID,
                              .serverTime = parameter.serverTime,
                              .acquirePos = place});
}

// "3001,12,2.5,30;...": their kind, how many, the radius of the swarm, and how far in front of the camera it begins.
// Their unique ids are the occurrence's own and the next ones: whoever gives it one keeps these free.
void SwarmBattle(const SpecialBehavior& special, const SpecialParameter& parameter) {
    // The effect is placed even when the time is already over; the swarms are not.
    PlaceObject(special, parameter);
    // What remains until the end: an end at 100 and a server time of 97.5 leave 2.5. An occurrence
    // that is heard too late brings no fish.
    const float live = parameter.serverTime - SynchronizationTimeManager::GetServerTime();
    if (live <= 0) return;
    const Vector3 origin = CameraCenterLocator::LocatorPosition();
    // With uniqueID 500 and groups of 12 and 5, the first swarm starts at 500 and the second at
    // 512, and 517 is the first id left free. The verifyID stays 500 for both.
    int32_t firstID = parameter.uniqueID;
    for (const std::string_view group : Engine::Split(special.extra, ";")) {
        const auto fields = Engine::Split(group, ",");
        // A group that is too short, like the empty piece after a closing semicolon, is passed
        // over and uses up no ids.
        if (fields.size() < 4) continue;
        const auto number = [&](size_t index) { return Engine::Parse<float>(Engine::Trim(fields[index])).value_or(0); };
        // Fields are read as floats and cut here, so 12.9 gives 12. What can't be read as a number
        // counts as 0.
        const auto count = static_cast<int32_t>(number(1));
        // The fourth field is taken from the locator's z: with 30 and a locator at z 0, the swarm
        // begins at -30.
        FishManager::CreateEffectBoid({.tag = parameter.tag,
                                       .classifyID = static_cast<int32_t>(number(0)),
                                       .uniqueID = firstID,
                                       .verifyID = parameter.uniqueID,
                                       .count = count,
                                       .radius = number(2),
                                       .liveTime = live,
                                       .initialPos = origin - Vector3(0, 0, number(3)),
                                       .targetPos = parameter.targetData.position});
        // A negative count must not move the ids back onto those of an earlier group.
        firstID += std::max(count, 0);
    }
}

void Summon(const SpecialBehavior& special, const SpecialParameter& parameter) {
    const auto speed = Engine::Parse<float>(Engine::Trim(Engine::Split(special.extra, ",").front()));
    // Without a readable speed in the first field, or without a kind to summon, no fish is added.
    if (!speed || parameter.summonData.classifyID <= 0) return;
    const float now = SynchronizationTimeManager::GetServerTime();
    // One reading of the clock serves both liveTime and serverTime, so that the two add up to the
    // end of the occurrence: 2.5 and 97.5 for an end at 100.
    FishManager::AddFish({.uniqueID = parameter.summonData.uniqueID,
                          .fishValue = 0,
                          .fishData = {.fishType = FishType::Special,
                                       .behaviorType = FishBehaviorType::Special,
                                       .classifyID = parameter.summonData.classifyID,
                                       .liveTime = parameter.serverTime - now,
                                       .serverTime = now},
                          .lineData = {*speed, ""}});
}

using Kind = void (*)(const SpecialBehavior& special, const SpecialParameter& parameter);
// The keys are what behaviorName may say in a row, and being literals they outlive the views.
// "Common" does nothing more, so such a row has just the effect of its elementMode. A new kind
// needs an entry here, or TriggerSpecial logs an error for it.
const std::unordered_map<std::string_view, Kind> Kinds = {
    {"Common", [](const SpecialBehavior&, const SpecialParameter&) {}},
    {"Bomb", &PlaceObject},
    {"Fog", &PlaceObject},
    {"Popup", &PlaceObject},
    {"ChaseBite", &ChaseBite},
    {"Artifact", &AcquireArtifact},
    {"SwarmBattle", &SwarmBattle},
    {"Summon", &Summon},
};

}  // namespace

void SpecialBehaviorSet::Initialize() {
    EventDispatcher::AddEventListener(FisheryEvents::TriggerSpecial, &SpecialBehaviorSet::TriggerSpecial);
}
void SpecialBehaviorSet::Exit() {
    EventDispatcher::RemoveEventListener(FisheryEvents::TriggerSpecial, &SpecialBehaviorSet::TriggerSpecial);
}

void SpecialBehaviorSet::TriggerSpecial(int32_t behaviorID, const SpecialParameter& parameter) {
    const SpecialBehavior* special = SpecialBehaviorManager::Instance().GetData(behaviorID);
    if (!special)
        return LogManager::FormatError("SpecialBehaviorManager trigger nonexistent behavior: {0}", behaviorID);
    // The target is dealt with before the name is looked at, and so also when the name is empty or
    // unknown. The kinds therefore run when the target may already be marked for removal.
    if (parameter.targetData.uniqueID > 0) HandleElement(special->elementMode, parameter.targetData.uniqueID);
    if (special->behaviorName.empty()) return;
    const auto kind = Kinds.find(special->behaviorName);
    if (kind == Kinds.end())
        return LogManager::Error("BehaviorManager trigger an unregistered behavior: " + special->behaviorName);
    kind->second(*special, parameter);
}

// Die needs no more than the id. The other modes act on an entity and do nothing when none is
// found; whatever isn't Keep, Die or Remove changes the animation.
void SpecialBehaviorSet::HandleElement(SpecialBehaviorElementMode mode, int32_t uniqueID) {
    using Mode = SpecialBehaviorElementMode;
    if (mode == Mode::Die) return ElementDieManager::Die(uniqueID);
    Engine::Entity entity;
    Vector3 place;
    if (mode == Mode::Keep || !EntityCommonManager::QueryEntity(uniqueID, entity, place)) return;
    if (mode == Mode::Remove) return EntityCommonManager::AddTag<PrepareRemoveTag>(entity);
    // The state goes in before the tag that marks the change, so whoever finds the tag finds the
    // state too.
    EntityCommonManager::AddComponent(entity, AnimLinkComponent{.stateID = AnimStateID::Variant});
    EntityCommonManager::AddTag<AnimStateChangeTag>(entity);
}

const Engine::Query& SpecialBehaviorSet::QueryDesc() {
    // Built at the first call and shared from then on. FiltrationBomb has a narrower query of its
    // own, so a change here doesn't reach it.
    static const Engine::Query desc = Engine::Any<SpecialTargetTag>().None<MoveOutsideTag, DieTag, RemoveTag>();
    return desc;
}

void SpecialBehaviorSet::SendHit(const HitReport& report) {
    // Names and values take turns in this list. The names are part of the message and can't be
    // changed on this side alone.
    NetSendData data(
        {"BehaviorID", report.id, "VerifyID", report.verifyID, "HitUniqueIDs", NetSendData::List(report.hitUniqueIDs)});
    NetConnectorManager::Send("特殊行为命中", static_cast<int32_t>(NetProtocol::SpecialMultiHit), data);
}

}  // namespace Varnok
