/*
 * Runs what is seen of an artifact at each seat, from its arrival until it is used.
 * ArtifactUIManager finds the seat's node by tag and queues a flight there; the node's Update
 * takes the flight at the front through Begin, Tick and End, then starts the next. The player's
 * own flight also picks a target and passes it to ArtifactManager, while another player's flight
 * waits for TriggerArtifactGo or runs out its time. UIBegin and UIEnd carry the seat's direction,
 * so that the seat and the player's own UI can make room and come back.
 */
#include "game/Fishery/Behaviours/ArtifactUI.h"

#include "engine/Core/Time.h"
#include "game/Fishery/Hits/PoolEffects.h"
#include "game/World/Cameras/CameraCenterLocator.h"
#include "game/World/Cameras/CameraManager.h"
#include "game/World/Cameras/UIToucher.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

using namespace Events;
using Engine::Ref, Engine::Vector3;
using Find = EntityCommonManager;

ENGINE_REGISTER(ArtifactUINode, AnimBaseAssistor);

namespace {

constexpr Event<SeatDirection> UIBegin{ArtifactEvent::UIBegin}, UIEnd{ArtifactEvent::UIEnd};

// The sweep starts and ends at the same point, so it is a ball at rest around the centre of the
// view, and it looks for special fish only. Callers must test the entity for null, which means
// that none was found.
HitResultData AtScreenCentre() {
    const Vector3 centre = CameraCenterLocator::LocateCenter(Find::CENTER_Z);
    return Find::SphereSingleQueryByDesc(centre, centre, Find::CENTER_RADIUS, SpecialBehaviorSet::QueryDesc(), true);
}

}  // namespace

// --- On its way

void ArtifactFlight::Begin() {
    // With comeTime 1, chooseTime 5 and goTime 1, a flight begun at 100 can choose from 101,
    // chooses by itself from 106 and would end at 107. Go replaces that end with one of its own.
    const double now = Engine::Time::Real();
    m_ChooseFrom = now + m_Data.comeTime;
    m_EndTime = m_ChooseFrom + m_Data.chooseTime + m_Data.goTime;
    // The callback holds a Ref, so the flight stays alive for it even if the object comes later.
    PoolEffects::Borrow(m_Data.uiPrefab, [self = Ref(this)](const auto& object) { self->Come(object); });
    if (!m_Parameter.tag.IsSelf()) return;
    EventDispatcher::TriggerEvent(WeaponEvent::SelfWeaponOff);
    // Hold has to come before HighlightBegin and ChooseTarget, since both do nothing while no
    // artifact is held.
    ArtifactManager::Hold(m_Parameter);
    const HitResultData first = AtScreenCentre();
    if (first.entity.IsNull()) return;
    // ChooseByItself goes back to this fish first if the player taps none.
    m_LastTarget = first.entity;
    ArtifactManager::HighlightBegin();
    ArtifactManager::ChooseTarget(first.entity, first.position);
}

// Without an ArcMover the object stays where it was put, but the flight still runs to its end,
// because its phases depend on the clock and not on the mover.
void ArtifactFlight::Come(const Ref<Engine::SceneObject>& object) {
    m_Object = object;
    object->SetPosition(m_Parameter.acquirePos);
    object->SetParent(m_Mount.Get());
    object->SetLocalAngles(m_Data.localEA);
    const auto mover = object->GetComponent<ArcMover>();
    if (!mover) return LogManager::Error(object->Name() + " lack of component<ArcMover>!");
    mover->Destination(m_Data.localPos, m_Data.comeTime, true);
    mover->Moving();
    mover->TriggerAnim(m_Data.animCome);
}

// Only the player's own flight chooses, and only once: m_Went shuts this off after Go. Taps count
// from the arrival until chooseTime has passed; from then on the flight decides without the
// player.
void ArtifactFlight::Tick() {
    const double now = Engine::Time::Real();
    if (!m_Parameter.tag.IsSelf() || m_Went || now < m_ChooseFrom) return;
    if (now >= m_ChooseFrom + m_Data.chooseTime)
        ChooseByItself();
    else if (TouchManager::Down())
        FindTapped();
}

// Tries the exact ray first, so that a fish right under the finger wins over a neighbour. Only if
// it meets nothing is a ball of CLICK_RADIUS swept along the same ray, which forgives a near miss.
// If both fail, nothing changes and the player can tap again.
bool ArtifactFlight::FindTapped() {
    const auto ray = CameraManager::ClickRay();
    const auto& special = SpecialBehaviorSet::QueryDesc();
    const Engine::ContactHit exact = Find::RaycastSingleQueryByDesc(ray, Find::CLICK_DISTANCE, special);
    if (!exact.Entity.IsNull()) return Choose(exact.Entity, exact.Position), true;
    const HitResultData near = Find::ClosestQueryByDesc(ray.Origin, ray.Origin + ray.Direction * Find::CLICK_DISTANCE,
                                                        Find::CLICK_RADIUS, special, true);
    if (near.entity.IsNull()) return false;
    return Choose(near.entity, near.position), true;
}

// Falls back in three steps: the fish remembered in Begin, if it still exists and is in view; then
// a special fish at the centre of the view; then the bare centre point. The last step cannot fail,
// so the artifact leaves in any case.
void ArtifactFlight::ChooseByItself() {
    Vector3 position;
    if (Find::ExistEntity(m_LastTarget) && Find::QueryPosition(m_LastTarget, position)
        && CameraManager::WithinViewport(position))
        return Choose(m_LastTarget, position);
    const HitResultData found = AtScreenCentre();
    if (!found.entity.IsNull()) return Choose(found.entity, found.position);
    position = CameraCenterLocator::LocateCenter(Find::CENTER_Z);
    ArtifactManager::ChoosePosition(position);
    Go(position);
}

// ArtifactManager keeps the target until End triggers Usage; the flight itself needs only the
// position.
void ArtifactFlight::Choose(Engine::Entity entity, Vector3 position) {
    ArtifactManager::ChooseTarget(entity, position);
    Go(position);
}

// Starts the last leg, for the player's own choice as well as for one reported from another seat.
// The end is counted anew from now: with goTime 1, a choice made at 103 ends the flight at 104,
// however much of chooseTime was left.
void ArtifactFlight::Go(Vector3 position) {
    m_Went = true;
    m_EndTime = Engine::Time::Real() + m_Data.goTime;
    // m_Object is null until Come has run; the new end time holds even then.
    const auto mover = m_Object ? m_Object->GetComponent<LinearMover>() : Ref<LinearMover>();
    if (!mover) return;
    if (m_Parameter.tag.IsSelf()) NetworkMessageManager::SendSyncPosition(m_Parameter.verifyID, position);
    mover->Destination(position, m_Data.goTime, false);
    mover->Moving();
    mover->TriggerAnim(m_Data.animGo);
}

bool ArtifactFlight::IsOver() const {
    return Engine::Time::Real() >= m_EndTime;
}

// Gives the object back, then closes the player's turn: the light starts to fade, Usage makes
// ArtifactManager send the behaviour with the chosen target, and the weapon comes back on. For
// other players' flights only the object matters.
void ArtifactFlight::End() {
    if (m_Object) PoolEffects::Revert(*m_Object);
    m_Object = {};
    if (!m_Parameter.tag.IsSelf()) return;
    ArtifactManager::HighlightEnd();
    EventDispatcher::TriggerEvent(ArtifactEvent::Usage);
    EventDispatcher::TriggerEvent(WeaponEvent::SelfWeaponOn);
}

// --- At a seat

void ArtifactUINode::Awake() {
    AnimBaseAssistor::Awake();
    ArtifactUIManager::RegisterNode(*this);
    EventDispatcher::AddEventListener(UIBegin, {this, &ArtifactUINode::HideUI});
    EventDispatcher::AddEventListener(UIEnd, {this, &ArtifactUINode::ShowUI});
    EventDispatcher::AddEventListener(FisheryEvents::SeatEnter, {this, &ArtifactUINode::ShowUI});
}
// Mirrors Awake pair by pair; a listener added there needs its removal here, or events would still
// be aimed at a destroyed node.
void ArtifactUINode::OnDestroy() {
    EventDispatcher::RemoveEventListener(UIBegin, {this, &ArtifactUINode::HideUI});
    EventDispatcher::RemoveEventListener(UIEnd, {this, &ArtifactUINode::ShowUI});
    EventDispatcher::RemoveEventListener(FisheryEvents::SeatEnter, {this, &ArtifactUINode::ShowUI});
    ArtifactUIManager::UnregisterNode(*this);
}
void ArtifactUINode::ReleaseReferences() {
    AnimBaseAssistor::ReleaseReferences();
    // Each flight holds a Ref to its mount, the object of this very node, so the queue has to be
    // emptied to let go of it.
    m_Queue.clear();
}
// The event reaches the nodes of all directions, so each one answers only to its own.
void ArtifactUINode::ShowUI(SeatDirection direction) {
    if (direction == m_Direction) AnimPlay(m_ShowID);
}
void ArtifactUINode::HideUI(SeatDirection direction) {
    if (direction == m_Direction) AnimPlay(m_HideID);
}

// A flight begins at once only if it is alone. Otherwise it waits until Update has ended those
// before it.
void ArtifactUINode::Enqueue(const Ref<ArtifactFlight>& flight) {
    m_Queue.push_back(flight);
    if (m_Queue.size() == 1) BeginFirst();
}
void ArtifactUINode::BeginFirst() {
    if (m_Queue.empty()) return;
    EventDispatcher::TriggerEvent(UIBegin, m_Direction);
    m_Queue.front()->Begin();
}

void ArtifactUINode::Update() {
    if (m_Queue.empty()) return;
    // This copy of the Ref keeps the flight alive after pop_front, so that End can still be called
    // on it.
    const Ref<ArtifactFlight> flight = m_Queue.front();
    if (!flight->IsOver()) return flight->Tick();
    m_Queue.pop_front();
    flight->End();
    // UIEnd goes out before the next flight sends its UIBegin, so begin and end stay paired for
    // listeners even when flights follow each other directly.
    EventDispatcher::TriggerEvent(UIEnd, m_Direction);
    BeginFirst();
}

// Searches the waiting flights too, not just the one at the front. Null if no flight has this ID.
Ref<ArtifactFlight> ArtifactUINode::Find(int32_t verifyID) const {
    const auto found =
        std::ranges::find_if(m_Queue, [&](const auto& flight) { return flight->VerifyID() == verifyID; });
    return found == m_Queue.end() ? Ref<ArtifactFlight>() : *found;
}

// --- All seats

void ArtifactUIManager::Initialize() {
    EventDispatcher::AddEventListener(FisheryEvents::ArtifactGo, &ArtifactUIManager::TriggerArtifactGo);
}
void ArtifactUIManager::Exit() {
    EventDispatcher::RemoveEventListener(FisheryEvents::ArtifactGo, &ArtifactUIManager::TriggerArtifactGo);
}

void ArtifactUIManager::RegisterNode(ArtifactUINode& node) {
    // The first node of a direction stays; a second one is only logged. UnregisterNode compares
    // addresses, so the end of such a second node does not remove the first.
    if (!ms_Nodes.emplace(node.m_Direction, &node).second)
        LogManager::FormatError("ArtifactUIManager repeated registration ui node: {0}", node.m_Direction);
}
void ArtifactUIManager::UnregisterNode(const ArtifactUINode& node) {
    std::erase_if(ms_Nodes, [&](const auto& entry) { return entry.second == &node; });
}
// Null if the tag has no direction or no node is registered for it; ShowUI then drops the artifact
// without an error.
ArtifactUINode* ArtifactUIManager::FindNode(SeatTag tag) {
    SeatDirection direction{};
    if (!GlobalSeatData::FindDirectionByTag(tag, direction)) return nullptr;
    const auto found = ms_Nodes.find(direction);
    return found == ms_Nodes.end() ? nullptr : found->second;
}

void ArtifactUIManager::ShowUI(const ArtifactParameter& parameter, const ArtifactData& data) {
    if (data.uiPrefab.empty())
        return LogManager::FormatError("ArtifactUIManager show a no prefab ui: {0}", parameter.type);
    if (ArtifactUINode* node = FindNode(parameter.tag))
        node->Enqueue(Engine::Make<ArtifactFlight>(parameter, data, node->Object()));
}

// The message names no seat, so every node is asked. An ID of 0, the default of ArtifactParameter,
// or below matches nothing.
void ArtifactUIManager::TriggerArtifactGo(int32_t verifyID, Vector3 position) {
    for (const auto& [direction, node] : ms_Nodes)
        if (const auto flight = verifyID > 0 ? node->Find(verifyID) : Ref<ArtifactFlight>()) flight->Go(position);
}

// Makes room at the player's own seat while an artifact or a fight is there.
class ArtifactUIListener final : public AnimBaseAssistor {
public:
    // Both pairs share the same handlers, so an artifact and a turret event hide or show this UI
    // in the same way.
    void Start() override {
        for (const auto& event : {UIEnd, FisheryEvents::TurretShow})
            EventDispatcher::AddEventListener(event, {this, &ArtifactUIListener::ShowUI});
        for (const auto& event : {UIBegin, FisheryEvents::TurretHide})
            EventDispatcher::AddEventListener(event, {this, &ArtifactUIListener::HideUI});
    }
    void OnDestroy() override {
        for (const auto& event : {UIEnd, FisheryEvents::TurretShow})
            EventDispatcher::RemoveEventListener(event, {this, &ArtifactUIListener::ShowUI});
        for (const auto& event : {UIBegin, FisheryEvents::TurretHide})
            EventDispatcher::RemoveEventListener(event, {this, &ArtifactUIListener::HideUI});
    }

    int32_t m_ShowID = 1, m_HideID = 2;  // animations
    ENGINE_RECORD_OF(ArtifactUIListener, AnimBaseAssistor, m_ShowID, m_HideID)

private:
    // The player's direction is asked for at each event and not stored, so a change of seat needs
    // no new registration.
    void ShowUI(SeatDirection direction) {
        if (direction == GlobalSeatData::SelfDirection()) AnimPlay(m_ShowID);
    }
    void HideUI(SeatDirection direction) {
        if (direction == GlobalSeatData::SelfDirection()) AnimPlay(m_HideID);
    }
};
ENGINE_REGISTER(ArtifactUIListener, AnimBaseAssistor);

}  // namespace Varnok
