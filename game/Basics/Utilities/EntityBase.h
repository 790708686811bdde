#pragma once

#include "engine/Core/Enum.h"
#include "engine/Scene/SceneObject.h"
#include "game/Basics/Utilities/EcsUtils.h"
#include "game/Basics/Utilities/Utils.h"

namespace Varnok {

ENGINE_ENUM(EntityType, int32_t, Author = 1, Building, Hero, Soldier, Neutrality)

// An entity that is a scene object. BaseEntityManager knows it as long as the object exists. On the ground means
// without heights.
class EntityBase : public Engine::Component {
public:
    using Vector2 = Engine::Vector2;
    using Vector3 = Engine::Vector3;

    void Awake() override;
    void Start() override { PostAwakeInitialize(); }
    void OnDestroy() override;

    virtual std::string Name() const { return Component::Name(); }
    virtual void SetName(const std::string& name) { Object().SetName(name); }
    virtual bool CaptureDrag() const { return false; }  // whether it takes drags
    virtual bool IsValid() const { return Object().IsActiveSelf(); }
    virtual void ValidOn() { ActiveOn(); }
    virtual void ValidOff() { ActiveOff(); }
    virtual void Initialize() {}  // called by who creates it
    virtual void PostAwakeInitialize() {}
    // The pointer on it.
    virtual void ClickDown(Vector3 /*worldPos*/) {}
    virtual void ClickDrag(Vector3 /*worldPos*/) {}
    virtual void ClickUp(Vector3 /*worldPos*/) {}

    uint32_t UniqueID() const { return m_UniqueID; }
    int32_t EntityID() const { return m_EntityID; }  // of its row
    Varnok::EntityType EntityType() const { return m_EntityType; }
    bool IsEntityType(Varnok::EntityType type) const { return m_EntityType == type; }
    void SetEntityID(int32_t id) { m_EntityID = id; }
    void SetEntityType(Varnok::EntityType type) { m_EntityType = type; }

    Vector3 Position() const { return Object().Position(); }
    Vector3 PositionYZero() const { return Position() * Vector3(1, 0, 1); }
    Vector3 Face() const { return Object().Forward(); }
    Vector3 Side() const { return Object().Right(); }
    Vector3 LocalScale() const { return Object().LocalScale(); }
    void SetPosition(Vector3 position) { Object().SetPosition(position); }
    void SetPositionNoY(Vector2 position) { SetPosition({position.x, Position().y, position.y}); }
    void SetPositionNoY(Vector3 position) { SetPositionNoY(Vector2(position.x, position.z)); }
    void SetFace(Vector3 face) { Object().SetForward(face); }

    // To the point on the ground; without `face`, to the point opposite of it across the middle of the world.
    void LookAt(Vector3 position, bool face);
    void RotateFace(float angle, bool clockwise) { Object().Turn({0, clockwise ? angle : -angle, 0}); }
    // Whether a point lies to the left, and whether a direction leads forward.
    bool IsFaceLeft(Vector3 position) const { return Utils::IsLeft(Face(), position - PositionYZero()); }
    bool IsFaceForward(Vector3 direction) const { return Utils::IsLeft(Side(), direction); }

    float GetDistanceToPosition(Vector3 to) const { return glm::distance(Position(), to); }
    float GetDistanceToPositionSqr(Vector3 to) const { return Utils::LengthSqr(to - Position()); }
    float GetDistanceToPositionYZero(Vector3 to) const { return std::sqrt(GetDistanceToPositionYZeroSqr(to)); }
    float GetDistanceToPositionYZeroSqr(Vector3 to) const {
        return Utils::LengthSqr((to - Position()) * Vector3(1, 0, 1));
    }

    // Of the scale with which it was made. 1 changes nothing; RecoverDefaultScale goes back.
    void ChangeScale(float factor);
    void RecoverDefaultScale() { Object().SetLocalScale(m_LocalScale); }
    void ActiveOn() { Object().SetActive(true); }
    void ActiveOff() { Object().SetActive(false); }

protected:
    void RotateBack() { Object().Turn({0, 180, 0}); }

private:
    uint32_t m_UniqueID = 0;
    int32_t m_EntityID = 0;
    Varnok::EntityType m_EntityType{};
    Vector3 m_LocalScale{1, 1, 1};
};

}  // namespace Varnok
