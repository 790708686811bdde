#pragma once
// In reserve: for scenes that try fish out.

#include "engine/UI/Control.h"

// For test scenes.
namespace Varnok {

// From a press on the button on, no new fish come.
class UIFishIgnoreController final : public Engine::Component {
public:
    void Awake() override;
    void OnDestroy() override;

    Engine::Ref<Engine::Button> m_IgnoreButton;
    ENGINE_RECORD(UIFishIgnoreController, m_IgnoreButton)
};

// Sends swarms down a line. Their fish have the ids from 1000 on.
class FishBoidParameterTool final : public Engine::Component {
public:
    void CreateLineFishBoid(const std::string& lineName, float lineSpeed, int32_t fishID, float radius);
    void RefreshCount();

    float m_LiveTime = 300;
    std::vector<int32_t> m_UniqueIDs, m_Values;
    int32_t eCount = 10;
    ENGINE_RECORD(FishBoidParameterTool, m_LiveTime, m_UniqueIDs, m_Values, eCount)
};

}  // namespace Varnok
