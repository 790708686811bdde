#pragma once

#include "engine/Contacts/SceneCollider.h"
#include "engine/Render/Sprites.h"
#include "game/Basics/Timers/TimeRegulator.h"
#include "game/Fishery/Swarms/BoidGrid.h"

// A swarm without entities: a program, written as for a graphics card, moves the records of all cells in place.
namespace Varnok {

// Both are laid out as the program and the shader read them.
struct FishData {
    Engine::Vector3 position;
    Engine::Vector3 velocity;  // the angles at which it looks, in degrees
    float moveSpeed = 0, turnSpeed = 0;
    float animSpeed = 0, animOffset = 0;
    float scale = 1;
    static constexpr int32_t Size() { return 44; }
};
static_assert(sizeof(FishData) == FishData::Size());

struct CollisionArea {
    Engine::Vector3 position;  // of a box the lowest corner, of a sphere the centre
    Engine::Vector3 size;      // of a sphere, x is the radius
    int32_t type = 1;          // 0: a box, 1: a sphere
    static constexpr int32_t Size() { return 28; }
};
static_assert(sizeof(CollisionArea) == CollisionArea::Size());

class BoidGpu {
public:
    static constexpr int32_t ThreadGroupSize = 256;

    // The program "BoidMain" on so many groups of cells.
    void Dispatch(int32_t groups);

    std::vector<FishData> FishBuffer;
    std::vector<CollisionArea> CollisionBuffer;
    int32_t FishCount = 0, CollisionCount = 0;
    BoidMovementAxis MovementMode = BoidMovementAxis::XYZ;
    float DeltaTime = 0, CollisionForce = 0, NeighbourDistance = 1;
    Engine::Vector3 CohesionScale, Target;

private:
    Engine::Vector3 PushOut(Engine::Vector3 position) const;
    BoidGrid m_grid;
};

// Shows such a swarm. In a scene:
//     <BoidController m_CellPicture="Fishery/Fish/Sardine.png" m_CellCount="300" m_MoveAxis="XY" m_Target="../Lure"/>
class BoidController final : public Engine::Component {
    using Vector2 = Engine::Vector2;
    using Vector3 = Engine::Vector3;

public:
    using ColliderRef = Engine::Ref<Engine::SceneCollider>;

    bool IsSingle() const override { return true; }
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override { Clear(); }

    // These take only what is above 0. Another count makes all cells anew, every 5 seconds at most.
    void SetRadius(float radius) { Set(m_InitialRadius, radius); }
    void SetCount(int32_t count) { Set(m_CellCount, count); }
    void SetNeighbourDistance(float distance) { Set(m_NeighbourDistance, distance); }
    void SetCollisionForce(float force) { Set(m_CollisionForce, force); }
    void SetMovementAxis(BoidMovementAxis axis) { m_MoveAxis = axis; }
    void AddCollider(const ColliderRef& collider);
    void ClearColliders();
    const BoidGpu& Gpu() const { return m_Gpu; }
    void Draw(Engine::SpriteList& sprites) const;

    BoidMovementAxis m_MoveAxis = BoidMovementAxis::XYZ;
    int32_t m_CellCount = 100;
    float m_InitialRadius = 5, m_NeighbourDistance = 5, m_FollowSpeed = 1, m_AnimFactor = 0.1f;
    Vector2 m_AnimOffset{0, 1}, m_MoveSpeed{2, 10}, m_TurnSpeed{2, 10}, m_BoidScale{0.1f, 0.9f};
    Vector3 m_CohesionScale;
    std::string m_CellPicture;  // of a cell that swims to the right
    // Another shape, where code wants one.
    Engine::Ref<const Engine::Mesh> m_CellMesh = Engine::Mesh::Quad(1);
    Engine::Ref<const Engine::Material> m_CellMaterial;
    bool m_ComputeShader = true;  // without its program, the cells rest
    float m_CollisionForce = 10;
    std::vector<ColliderRef> m_Colliders;
    Engine::Ref<Engine::SceneObject> m_Target;  // none: they stay with this object
    ENGINE_RECORD(BoidController, m_MoveAxis, m_CellCount, m_InitialRadius, m_NeighbourDistance, m_FollowSpeed,
                  m_AnimFactor, m_AnimOffset, m_MoveSpeed, m_TurnSpeed, m_BoidScale, m_CohesionScale, m_CellPicture,
                  m_ComputeShader, m_CollisionForce, m_Colliders, m_Target)

private:
    template <class T>
    static void Set(T& setting, T value) {
        if (value > 0) setting = value;
    }
    void InitializeBoid();
    void UpdateFishDatas();
    FishData CreateFishData() const;
    void UpdateAnchor();
    void UpdateCollisionData();
    void Clear();

    BoidGpu m_Gpu;
    int32_t m_CurrentCellCount = 0;
    float m_RealDistance = 1e-5f;
    SmoothDistance m_Distance;
    Vector3 m_BoidAnchor;
    TimeRegulator m_RefreshFish{5.0f}, m_RefreshCollision{0.5f};
};

}  // namespace Varnok
