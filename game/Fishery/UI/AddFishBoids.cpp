// In reserve: for test scenes in which a tap adds fish.

#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/World/LegacyUI/InputManager.h"
#include "game/World/LegacyUI/UILayerManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {

// Every tap adds a fish or a swarm, of any of these kinds on any of these lines.
class AddFishBoids final : public Engine::Component {
public:
    void Update() override {
        Engine::Vector3 place;
        // The UI is asked first, so a tap on a button or panel adds nothing to the scene behind
        // it.
        if (UILayerManager::CheckUIRaycast() || !InputManager::DetectionClickWorldPosition(30, place)) return;
        // Both lists are drawn from below, so each needs at least one entry; emptying either one
        // turns the taps off.
        if (m_FishID.empty() || m_LineName.empty()) return;
        // Kind and line are drawn once per tap, so all fish of a swarm share them. The server time
        // is that of the tap, from which the fish's life is to count.
        const FishManager::FishData fish{.fishType = m_AddBoid ? FishType::Boid : FishType::Middle,
                                         .classifyID = RandomUtils::GetRandomElement(m_FishID),
                                         .liveTime = m_LiveTime,
                                         .serverTime = SynchronizationTimeManager::GetServerTime()};
        const FishManager::LineData line{static_cast<float>(RandomUtils::GetRandomInt(1, 8)),
                                         RandomUtils::GetRandomElement(m_LineName)};
        // Count and radius matter only for a swarm; a single fish goes without them.
        if (m_AddBoid)
            FishManager::AddToolBoid(m_Count, m_Radius, fish, line);
        else
            FishManager::AddFish({.uniqueID = 100, .fishValue = 0, .fishData = fish, .lineData = line});
    }

    // Defaults for a swarm of 100; they are listed in ENGINE_RECORD so that a scene can set its
    // own.
    bool m_AddBoid = true;
    int32_t m_Count = 100;
    float m_LiveTime = 60, m_Radius = 10;
    std::vector<std::string> m_LineName{"1001", "1002"};
    std::vector<int32_t> m_FishID{101, 102, 103, 104, 105, 201};
    ENGINE_RECORD(AddFishBoids, m_AddBoid, m_Count, m_LiveTime, m_Radius, m_LineName, m_FishID)
};
ENGINE_REGISTER(AddFishBoids, Engine::Component);

}  // namespace Varnok
