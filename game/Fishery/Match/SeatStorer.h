#pragma once

#include "game/Fishery/Seats.h"

namespace Varnok {

// A place in the scene: who sits there, and the mount of his weapon.
class SeatStorer : public Engine::Component, public ISeatStorer {
public:
    void Register(const std::shared_ptr<SeatData>& data) override;
    void Unregister() override;
    bool ExistData() const override { return m_Data != nullptr; }
    std::shared_ptr<SeatData> GetData() const override { return m_Data; }
    SeatDirection GetDirection() const override { return m_Direction; }
    Engine::Vector3 GetPosition() const override;
    Engine::Ref<Engine::SceneObject> GetMount() const override { return m_SeatMount; }
    void RefreshWeapon(bool initAnim) override;
    // Whoever asked for the clone ends it.
    void CloneWeapon(bool initAnim, float time) override;

    void Awake() override;
    void OnDestroy() override;
    void ReleaseReferences() override { m_SeatMount = nullptr; }

    SeatDirection m_Direction = SeatDirection::Bottom;
    Engine::Ref<Engine::SceneObject> m_SeatMount;  // by default its own object
    ENGINE_RECORD(SeatStorer, m_Direction, m_SeatMount)

protected:
    virtual void AddListeners();
    virtual void RemoveListeners();
    virtual void MountWeapon(const PlayerPersonalData& player, bool initAnim) = 0;
    void ClearMountChildren();

    bool m_Clone = false;

private:
    void SeatLeave(int32_t seatID);
    void RefreshPlayerWeapon(int32_t playerID, bool initAnim);

    std::shared_ptr<SeatData> m_Data;
};

// Carries the weapon of whoever sits there, whom swarms may attack.
class SeatDataStorer final : public SeatStorer {
public:
    void OnDestroy() override;

protected:
    void AddListeners() override;
    void RemoveListeners() override;
    void MountWeapon(const PlayerPersonalData& player, bool initAnim) override;

private:
    void SeatEnter(SeatDirection direction);
    void SeatExit(SeatDirection direction);
    void ArenaEnd();  // a clone goes
};

// Shows no weapon.
class ArenaSeatStorer final : public SeatStorer {
protected:
    void MountWeapon(const PlayerPersonalData&, bool) override {}
};

}  // namespace Varnok
