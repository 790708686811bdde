#pragma once

#include <deque>

#include "engine/Scene/Component.h"
#include "game/Basics/Containers/JsonManagers.h"

namespace Varnok {

// Lets fish come as the table "PerformFish" says: when, where, and what else happens then. A scene has areas with a
// programme each; that of the current area runs. It begins paused, but its time doesn't wait.
class FishPerformManager final : public Engine::Component {
public:
    struct PerformElement {
        int32_t performID = 0, sceneID = 0, areaID = 0;
        bool boid = false;  // a swarm
        bool areaTag = true;
        int32_t classifyID = 0, fishType = 2, fishCount = 0;
        float ariseTime = 0;  // seconds after the start
        float liveTime = 0, lineTime = 0, lineSpeed = 0;
        std::string lineList, eventIDs, eventArgs;  // separated by commas; one of the lines is drawn
        ENGINE_RECORD(PerformElement, performID, sceneID, areaID, boid, areaTag, classifyID, fishType, fishCount,
                      ariseTime, liveTime, lineTime, lineSpeed, lineList, eventIDs, eventArgs)

        static constexpr float mc_MinLive = 10, mc_BoidRadius = 5;
        void Perform() const;
    };

    void Initialize();
    void Exit() { m_Queues.clear(); }
    void PauseOn() { m_Pause = true; }
    void PauseOff() { m_Pause = false; }
    void ChangeScene(int32_t sceneID) { m_Scene = sceneID; }  // for the next Initialize
    void ChangeArea(int32_t areaID) { m_CurrentArea = areaID; }
    // Everything comes so many seconds earlier. What would have come before is left out, if asked for.
    void ChangeAriseOffset(float offsetTime, bool discard);

    void Awake() override;
    void Update() override;
    void OnDestroy() override;

    int32_t m_Scene = 0;
    ENGINE_RECORD(FishPerformManager, m_Scene)

private:
    bool m_Pause = true;
    int32_t m_CurrentArea = 0;
    float m_AriseOffset = 0;
    double m_start = 0;
    std::map<int32_t, std::deque<PerformElement>> m_Queues;  // by area
};

}  // namespace Varnok
