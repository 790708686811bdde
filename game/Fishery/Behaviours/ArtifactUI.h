#pragma once

#include <deque>

#include "game/Fishery/Behaviours/Artifacts.h"
#include "game/Fishery/Seats.h"
#include "game/World/Animation/AnimDataStorer.h"
#include "game/World/Movement/Movers.h"

namespace Varnok {

// An artifact on the screen: it comes to the seat, rests there, and flies to the target. That of the player chooses
// among the special fish: the one that he taps or, when his time is over, one by itself.
class ArtifactFlight final : public Engine::Counted {
public:
    ArtifactFlight(const ArtifactParameter& parameter, const ArtifactData& data, Engine::SceneObject& mount)
        : m_Parameter(parameter), m_Data(data), m_Mount(&mount) {}

    void Begin();
    void Tick();
    void End();
    bool IsOver() const;
    void Go(Engine::Vector3 position);
    int32_t VerifyID() const { return m_Parameter.verifyID; }

private:
    void Come(const Engine::Ref<Engine::SceneObject>& object);
    bool FindTapped();
    void ChooseByItself();
    void Choose(Engine::Entity entity, Engine::Vector3 position);

    const ArtifactParameter m_Parameter;
    const ArtifactData m_Data;
    const Engine::Ref<Engine::SceneObject> m_Mount;
    Engine::Ref<Engine::SceneObject> m_Object;
    double m_ChooseFrom = 0, m_EndTime = 0;  // real time
    bool m_Went = false;
    Engine::Entity m_LastTarget;
};

// Where the artifacts of a seat rest. They come one after the other.
class ArtifactUINode final : public AnimBaseAssistor {
public:
    void Awake() override;
    void OnDestroy() override;
    void Update() override;
    void ReleaseReferences() override;
    void Enqueue(const Engine::Ref<ArtifactFlight>& flight);
    Engine::Ref<ArtifactFlight> Find(int32_t verifyID) const;

    SeatDirection m_Direction = SeatDirection::Bottom;
    int32_t m_ShowID = 1, m_HideID = 2;  // animations of the seat, which makes room
    ENGINE_RECORD_OF(ArtifactUINode, AnimBaseAssistor, m_Direction, m_ShowID, m_HideID)

private:
    void BeginFirst();
    void ShowUI(SeatDirection direction);
    void HideUI(SeatDirection direction);
    std::deque<Engine::Ref<ArtifactFlight>> m_Queue;
};

class ArtifactUIManager {
public:
    static void Initialize();
    static void Exit();

    static void RegisterNode(ArtifactUINode& node);
    static void UnregisterNode(const ArtifactUINode& node);
    // If there is a place for it.
    static void ShowUI(const ArtifactParameter& parameter, const ArtifactData& data);
    // Another player has chosen.
    static void TriggerArtifactGo(int32_t verifyID, Engine::Vector3 position);

private:
    static ArtifactUINode* FindNode(SeatTag tag);
    static inline std::map<SeatDirection, ArtifactUINode*> ms_Nodes;
};

}  // namespace Varnok
