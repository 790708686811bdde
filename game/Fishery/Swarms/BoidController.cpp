/*
 * Moves and draws a swarm kept as plain records instead of entities. Awake prepares the material
 * and the anchor and settles the count, from which Start then makes the records, so the two must
 * run in this order. Update rebuilds the swarm when another count is wanted; otherwise it
 * refreshes the collision areas from time to time, moves the anchor and copies the settings into
 * BoidGpu. Dispatch there puts the fish into the grid, steers them and writes them back in place,
 * where Draw reads them for the enabled swarms.
 */
#include "game/Fishery/Swarms/BoidController.h"

#include "engine/App/WorldView.h"
#include "engine/Core/Class.h"
#include "engine/Core/Random.h"
#include "engine/Core/Time.h"
#include "engine/Jobs/Jobs.h"
#include "game/Framework/Log/LogManager.h"

namespace Varnok {

using Engine::Vector2, Engine::Vector3;

ENGINE_REGISTER(BoidController, Engine::Component);

// --- The program

// The shortest way out of an area that it is in.
Vector3 BoidGpu::PushOut(Vector3 position) const {
    // The first area that holds the position decides, so areas that overlap don't add up.
    for (size_t i = 0; i < static_cast<size_t>(CollisionCount); ++i) {
        const auto& [corner, size, type] = CollisionBuffer[i];
        const Vector3 centre = type == 0 ? corner + size * 0.5f : corner, way = position - centre;
        // Both tests are strict, so a position on the edge is outside. The sphere compares
        // squares: with radius 3, a way of (2, 2, 0) gives 8 < 9 and is inside.
        const bool isIn =
            type == 0 ? glm::all(glm::lessThan(glm::abs(way), size * 0.5f)) : glm::dot(way, way) < size.x * size.x;
        // Points away from the centre within the plane of movement, with the same strength at any
        // depth.
        if (isIn) return Engine::Normalize(InPlane(MovementMode, way)) * CollisionForce;
    }
    return {};
}

void BoidGpu::Dispatch(int32_t groups) {
    // Groups are rounded up by the caller, so the count has to be capped: 300 fish make 2 groups,
    // room for 512, and 300 are moved.
    const int32_t count = std::min(FishCount, groups * ThreadGroupSize);
    if (count < 1) return;
    // A single flock without obstacles, since the collision areas are handled by PushOut.
    m_grid.Begin({{MovementMode, NeighbourDistance}}, count);
    Engine::Jobs::For(count, ThreadGroupSize, [&](int i) {
        const FishData& fish = FishBuffer[static_cast<size_t>(i)];
        m_grid.Put(i, 0, {fish.position, 1, Engine::FromEuler(fish.velocity)});
    });
    // Stands between the two passes because Steer needs the sums. The grid now holds the places
    // from before the step, so a job can overwrite its own fish without changing what the others
    // see.
    m_grid.Merge();
    Engine::Jobs::For(count, ThreadGroupSize, [&](int i) {
        FishData& fish = FishBuffer[static_cast<size_t>(i)];
        const BoidGrid::Way way = m_grid.Steer(i, Target);
        // Not normalised, so this pull grows with the distance to the target, and each axis has
        // its own weight.
        const Vector3 together = InPlane(MovementMode, Target - fish.position) * CohesionScale;
        const Vector3 wanted = way.Wanted + together + PushOut(fish.position);
        // A turnSpeed of 10 over 0.02 seconds turns 0.2 of the way to the wanted direction. The
        // cap keeps a long frame from turning past it.
        const float turn = std::min(1.0f, fish.turnSpeed * DeltaTime);
        const Vector3 heading = Engine::Normalize(way.Heading + (wanted - way.Heading) * turn);
        fish.velocity = Engine::ToEuler(Engine::LookRotation(heading));
        fish.position += heading * (fish.moveSpeed * DeltaTime);
    });
}

// --- The swarm

void BoidController::Awake() {
    // A material set by code wins over the picture. It is filled before it is assigned, as the
    // member only gives const access.
    if (!m_CellMaterial && !m_CellPicture.empty()) {
        const auto material = Engine::Make<Engine::Material>(m_CellPicture);
        material->Set(Engine::Property::MainTex, Engine::Picture::Load(m_CellPicture));
        m_CellMaterial = material;
    }
    // UpdateAnchor goes just a part of the way to a target, so the anchor needs this place to
    // start from.
    m_BoidAnchor = Object().Position();
    UpdateAnchor();
    InitializeBoid();
}
void BoidController::Start() {
    UpdateFishDatas();
}

void BoidController::InitializeBoid() {
    // On refusal the current count stays 0, which makes Start create no records and Update return
    // at once.
    if (!m_CellMesh || !m_CellMaterial || m_CellCount < 1)
        return LogManager::Error("BoidController cell mesh or cell material is null: count = "
                                 + std::to_string(m_CellCount));
    m_CurrentCellCount = m_CellCount;
}

void BoidController::UpdateFishDatas() {
    m_Gpu.FishBuffer.clear();
    for (int32_t i = 0; i < m_CurrentCellCount; ++i) m_Gpu.FishBuffer.push_back(CreateFishData());
    m_RefreshCollision.Reset();
}

FishData BoidController::CreateFishData() const {
    Engine::Random& random = Engine::SharedRandom();
    const auto draw = [&](Vector2 range) { return random.Float(range.x, range.y); };
    FishData fish;
    // The plane applies to the sum, anchor included: with XY and an anchor at z 7, the cells still
    // start at z 0.
    fish.position = InPlane(m_MoveAxis, m_BoidAnchor + random.InsideUnitSphere() * m_InitialRadius);
    // Three tenths of the way from the object's rotation to a random one, so the cells look
    // roughly the same way.
    const auto look = Engine::Slerp(Object().Rotation(), Engine::LookRotation(random.OnUnitSphere()), 0.3f);
    const Vector3 heading = InPlane(m_MoveAxis, Engine::Rotate(look, Engine::Axis::Forward));
    fish.moveSpeed = draw(m_MoveSpeed);
    fish.velocity = Engine::ToEuler(Engine::LookRotation(heading));
    fish.turnSpeed = draw(m_TurnSpeed);
    // Tied to the speed, so faster cells also move their bodies faster: 10 with a factor of 0.1
    // gives 1.
    fish.animSpeed = fish.moveSpeed * m_AnimFactor;
    fish.animOffset = draw(m_AnimOffset);
    fish.scale = draw(m_BoidScale);
    return fish;
}

void BoidController::UpdateAnchor() {
    // With a follow speed of 1, a frame of 0.02 seconds closes 2 percent of the gap. The cap stops
    // the anchor at the target after a long frame.
    if (m_Target)
        m_BoidAnchor += (m_Target->Position() - m_BoidAnchor) * std::min(1.0f, Engine::Time::Delta() * m_FollowSpeed);
    else
        m_BoidAnchor = Object().Position();
}

void BoidController::AddCollider(const ColliderRef& collider) {
    if (!collider) return;
    m_Colliders.push_back(collider);
    m_RefreshCollision.Reset();
}
void BoidController::ClearColliders() {
    m_Colliders.clear();
    m_RefreshCollision.Reset();
}

void BoidController::UpdateCollisionData() {
    const auto gone = std::ranges::find_if(m_Colliders, [](const ColliderRef& collider) { return !collider; });
    if (gone != m_Colliders.end()) {
        // The index is that of the first null one, in the list as it was before the removal. The
        // loop below uses each collider without a test, so all null ones must go first.
        LogManager::Error("One of the colliders is null: index = " + std::to_string(gone - m_Colliders.begin()));
        std::erase_if(m_Colliders, [](const ColliderRef& collider) { return !collider; });
    }
    m_Gpu.CollisionBuffer.clear();
    for (const ColliderRef& collider : m_Colliders) {
        const Vector3 place = collider->Object().Position(), size = collider->Object().LocalScale() * collider->Size;
        // Of a sphere only x counts: a scale of 2 and a size of 3 give 6, thus a radius of 3.
        if (collider->Round)
            m_Gpu.CollisionBuffer.push_back({place, {size.x * 0.5f, 0, 0}, 1});
        else
            m_Gpu.CollisionBuffer.push_back({place - size * 0.5f, size, 0});
    }
    // Counted from the colliders and not from the buffer, so PushOut doesn't test the placeholder
    // added below.
    m_Gpu.CollisionCount = static_cast<int32_t>(m_Colliders.size());
    if (m_Colliders.empty()) m_Gpu.CollisionBuffer.emplace_back();  // a buffer can't be empty
}

void BoidController::Update() {
    if (m_CurrentCellCount < 1) return;
    if (m_CurrentCellCount != m_CellCount && m_RefreshFish.IsReady()) {
        // Must precede InitializeBoid, as it sets the count to 0. It also resets the settings in
        // m_Gpu, which the next Update writes again before it moves the new cells.
        Clear();
        InitializeBoid();
        return UpdateFishDatas();
    }
    if (m_RefreshCollision.IsReady()) UpdateCollisionData();
    UpdateAnchor();
    if (!m_ComputeShader) return;
    m_Gpu.DeltaTime = Engine::Time::Delta();
    m_Gpu.Target = m_BoidAnchor;
    m_Gpu.NeighbourDistance = m_RealDistance;
    m_Gpu.FishCount = m_CurrentCellCount;
    m_Gpu.CollisionForce = m_CollisionForce;
    m_Gpu.MovementMode = m_MoveAxis;
    m_Gpu.CohesionScale = m_CohesionScale;
    m_Gpu.Dispatch(m_CurrentCellCount / BoidGpu::ThreadGroupSize + 1);
    // Takes effect in the next frame. The first one runs with 1e-5, at which cells hardly ever
    // share a cube.
    m_RealDistance = m_Distance.Tick(m_NeighbourDistance);
}

// --- What it looks like

namespace {

std::vector<const BoidController*> s_swarms;

void DrawAll(Engine::SpriteList& sprites) {
    for (const BoidController* swarm : s_swarms) swarm->Draw(sprites);
}

}  // namespace

void BoidController::OnEnable() {
    // A static, so DrawAll is added once, however many swarms are enabled; the list decides which
    // of them it draws.
    [[maybe_unused]] static const bool joined = (Engine::WorldView::AddSource(DrawAll), true);
    s_swarms.push_back(this);
}
void BoidController::OnDisable() {
    std::erase(s_swarms, this);
}

void BoidController::Draw(Engine::SpriteList& sprites) const {
    const auto sideways = Engine::AngleAxis(-90, Engine::Axis::Up);  // to where it looks
    const auto now = static_cast<float>(Engine::Time::Game());
    for (const FishData& fish : m_Gpu.FishBuffer) {
        const Engine::LocalTransform place{fish.position, fish.scale, Engine::FromEuler(fish.velocity) * sideways};
        sprites.Add(m_CellMaterial, m_CellMesh, place.ToMatrix());
        // Offset and speed belong to the cell, which keeps the swarm from moving in step: 0.5 + 10
        // * 0.4 gives 4.5.
        sprites.Set(Engine::Property::TimeManual, fish.animOffset + now * fish.animSpeed);
    }
}

void BoidController::Clear() {
    m_Gpu = {};
    m_CurrentCellCount = 0;
}

}  // namespace Varnok
