/*
 * Keeps effects pointed at an entity that may move or vanish. The base Update asks for the
 * position of Target() in every frame and hands it to Reach, or calls Hide when there is no entity
 * world or no position. The three trackers differ in how they reach: one sets the length of a
 * beam, one scales a line in proportion, one picks its beam and impact from a list of nodes. They
 * take their starting scale in Initialize and put it back in Hide, so a pooled object comes back
 * unstretched.
 */
#include "game/World/Effects/EntityTrackers.h"

#include "game/World/Cameras/CameraManager.h"
#include "game/World/Entities/EntityCommonManager.h"

namespace Varnok {

using Engine::Entity, Engine::SceneObject, Engine::Vector3;

// OnBorrow is virtual and OnRevert calls the virtual Hide, so both pointers end in the code of the
// derived tracker.
ENGINE_REGISTER(EntityTracker, Engine::Component)
    .Method("OnBorrow", &EntityTracker::OnBorrow)
    .Method("OnRevert", &EntityTracker::OnRevert);
ENGINE_REGISTER(EntityEffectTracker, EntityTracker);
ENGINE_REGISTER(EntityLineTracker, EntityTracker);
ENGINE_REGISTER(EntityScaleTracker, EntityTracker);

void EntityTracker::Update() {
    Vector3 position;
    if (EntityWorldManager::Exists() && EntityCommonManager::QueryPosition(Target(), position))
        Reach(position);
    else
        Hide();
}

void EntityTracker::Show() {
    if (!Object().IsActiveSelf()) Object().SetActive(true);
}

void EntityEffectTracker::Initialize() {
    if (m_Line) m_Scale = m_Line->LocalScale();
}

void EntityEffectTracker::Reach(Vector3 position) {
    if (m_Line) {
        const float distance = glm::distance(m_Line->Position(), position);
        // At distance 0 there is no direction to look in, so length and rotation stay as they
        // were.
        if (distance > 0) {
            const Vector3 scale = m_Line->LocalScale();
            m_Line->SetLocalScale({scale.x, scale.y, distance});
            m_Line->LookAt(position);
        }
    }
    if (m_Point) m_Point->SetPosition(position);
}

// The public target keeps its value here, so a tracker that is shown again goes on with it until
// another is set.
void EntityEffectTracker::Hide() {
    Object().SetActive(false);
    if (m_Line) m_Line->SetLocalScale(m_Scale);
}

void EntityLineTracker::AddRequired(SceneObject& object) {
    object.GetOrAddComponent<Engine::LineRenderer>();
}

void EntityLineTracker::Initialize() {
    if (!m_Renderer) m_Renderer = Object().GetComponent<Engine::LineRenderer>();
    if (!m_Renderer) return;
    m_Scale = m_Renderer->Object().LocalScale();
    // Reach measures to the last point, so an empty line gets two: its origin and one unit
    // forward.
    if (m_Renderer->Line.Points.empty()) m_Renderer->Line.Points = {{}, Engine::Axis::Forward};
}

void EntityLineTracker::Track(Entity entity) {
    m_Target = entity;
    Show();
}

void EntityLineTracker::Reach(Vector3 position) {
    if (!m_Renderer || m_Renderer->Line.Points.empty()) return;
    m_Renderer->Line.Enabled = true;
    SceneObject& node = m_Renderer->Object();
    const float now = glm::distance(m_Renderer->WorldPoint(m_Renderer->Line.Points.size() - 1), node.Position());
    const float wanted = glm::distance(position, node.Position());
    // A length of 0 can't be divided by, and scaling to 0 would leave a line that no factor makes
    // longer again.
    if (now <= 0 || wanted <= 0 || now == wanted) return;
    // With the last point 2 away and the target 6 away the factor is 3, on all axes alike.
    node.SetLocalScale(node.LocalScale() * (wanted / now));
    node.LookAt(position);
}

void EntityLineTracker::Hide() {
    ResetTarget();
    if (m_Renderer) {
        m_Renderer->Line.Enabled = false;
        m_Renderer->Object().SetLocalScale(m_Scale);
    }
    Object().SetActive(false);
}

void EntityScaleTracker::Node::Switch(bool on) const {
    for (const auto& effect : {linearFX, impactFX})
        if (effect) effect->SetActive(on);
}

void EntityScaleTracker::Initialize() {
    if (!m_Nodes.empty() && m_Nodes.front().linearFX) m_LocalScale = m_Nodes.front().linearFX->LocalScale();
}

// An index out of range means the first node: with 3 nodes, -1 and 5 both give node 0. The static
// empty node keeps the returned reference valid when the list is empty.
const EntityScaleTracker::Node& EntityScaleTracker::Current() const {
    static const Node none;
    if (m_Nodes.empty()) return none;
    const bool inRange = m_Index >= 0 && m_Index < static_cast<int32_t>(m_Nodes.size());
    return m_Nodes[inRange ? static_cast<size_t>(m_Index) : 0];
}

void EntityScaleTracker::Track(Entity entity) {
    m_Target = entity;
    Show();
}

void EntityScaleTracker::Reach(Vector3 position) {
    m_TargetPos = position;
    const auto beam = GetLinearFX();
    if (!beam) return;
    beam->LookAt(m_TargetPos);
    m_Distance = glm::distance(beam->Position(), m_TargetPos);
    RefreshLinearLength();
    // The impact sits half a unit short of the target, so LookAt has to come first: for a target 8
    // ahead, the beam gets length 8 and the impact lies at 7.5.
    ImpactFX(m_TargetPos - 0.5f * beam->Forward());
}

// The length goes back before the index, because ResetLinearLength finds its beam through the
// index.
void EntityScaleTracker::Hide() {
    ResetTarget();
    ResetLinearLength();
    ResetIndex();
    Object().SetActive(false);
}

// Hands out the old target whatever the answer. With the old one 6 away, a distance of 5 takes
// over, but 6 does not.
bool EntityScaleTracker::IsIdle(float distance, Entity& target) const {
    target = m_Target;
    return m_Target.IsNull() || (m_Viewport && !CameraManager::WithinViewport(m_TargetPos)) || distance < m_Distance;
}

void EntityScaleTracker::ResetTarget() {
    m_Target = {};
    m_TargetPos = {};
}
void EntityScaleTracker::ResetNode() {
    for (const Node& node : m_Nodes) node.Off();
}
void EntityScaleTracker::NodeOn(int32_t index) const {
    if (index >= 0 && index < static_cast<int32_t>(m_Nodes.size())) m_Nodes[static_cast<size_t>(index)].On();
}
void EntityScaleTracker::NodeOff(int32_t index) const {
    if (index >= 0 && index < static_cast<int32_t>(m_Nodes.size())) m_Nodes[static_cast<size_t>(index)].Off();
}
void EntityScaleTracker::ImpactFX(Vector3 position) const {
    if (const auto impact = GetImpactFX()) impact->SetPosition(position);
}
void EntityScaleTracker::ResetLinearLength() {
    m_Distance = 0;
    if (const auto beam = GetLinearFX()) beam->SetLocalScale(m_LocalScale);
}
void EntityScaleTracker::RefreshLinearLength() {
    if (const auto beam = GetLinearFX()) beam->SetLocalScale({m_LocalScale.x, m_LocalScale.y, m_Distance});
}

}  // namespace Varnok
