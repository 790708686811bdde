// In reserve: for a panel with which developers call bosses and special fish.

#include "engine/Core/Class.h"
#include "engine/UI/Control.h"
#include "game/Basics/Utilities/RandomUtils.h"
#include "game/Fishery/Fish/FishManager.h"
#include "game/World/Simulation/SynchronizationTimeManager.h"

namespace Varnok {
namespace {

// The button calls a fish onto one of these lines.
class FishButton : public Engine::Component {
public:
    void Start() override {
        if (m_Button) m_Button->Clicked.Add({this, &FishButton::OnTestClick});
    }
    // Queues a fish as a server's announcement would be queued, so it appears in a later
    // FishManager::Tick and is dropped while fish are ignored.
    void OnTestClick() {
        FishManager::FishElement fish;
        fish.uniqueID = 100001;
        fish.fishValue = 0;
        // Kind returns a whole FishData, so it has to come before the two times, which it would
        // otherwise overwrite with its own.
        fish.fishData = Kind();
        fish.fishData.liveTime = 120;
        // Stamped with the present server time, the fish is due as soon as the queue reaches it,
        // and of its 120 seconds it loses just those it waits there.
        fish.fishData.serverTime = SynchronizationTimeManager::GetServerTime();
        fish.lineData.lineName = RandomUtils::GetRandomElement(m_LineID);
        fish.lineData.lineSpeed = static_cast<float>(RandomUtils::GetRandomInt(1, 8));
        FishManager::AddFish(fish);
    }

    Engine::Ref<Engine::Button> m_Button;
    std::vector<std::string> m_LineID{"94001", "92001", "93001"};
    ENGINE_RECORD(FishButton, m_Button, m_LineID)

protected:
    // Says which fish comes, by type, behaviour and classifyID. It is asked anew at each click,
    // which lets DebugSpecial draw another kind each time.
    virtual FishManager::FishData Kind() const = 0;
};

class DebugBoss final : public FishButton {
    FishManager::FishData Kind() const override {
        return {.fishType = FishType::Boss, .behaviorType = FishBehaviorType::Perform, .classifyID = m_FishID};
    }

public:
    int32_t m_FishID = 3000;
    ENGINE_RECORD_OF(DebugBoss, FishButton, m_FishID)
};
class DebugSpecial final : public FishButton {
    FishManager::FishData Kind() const override {
        return {.fishType = FishType::Special,
                .behaviorType = FishBehaviorType::Special,
                .classifyID = RandomUtils::GetRandomElement(m_FishID)};
    }

public:
    std::vector<int32_t> m_FishID{2001, 2002, 2003, 2004};
    ENGINE_RECORD_OF(DebugSpecial, FishButton, m_FishID)
};
ENGINE_REGISTER(DebugBoss, Engine::Component);
ENGINE_REGISTER(DebugSpecial, Engine::Component);

}  // namespace
}  // namespace Varnok
