#pragma once

#include "game/Screens/Levels/LevelPanel.h"

namespace VK_UI {

// What awaits the player in a resource level.
class CollectLevelDesUIGroup final : public LevelPanel {
public:
    void OnInit(const Value& userdata) override;
    void Open(const MapDesConfig& level);

private:
    bool CanHelp(const MapDesConfig&) const override { return true; }
    void Fight(const MapDesConfig& level) override;
    void Enter(const MapDesConfig& level, bool useHelp);

    Bound<Button> m_change{this, "m_Leveldb/content/m_change"};
};

}  // namespace VK_UI
